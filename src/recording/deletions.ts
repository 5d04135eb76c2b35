import { fateOf } from '@/session/fate';
import { outbox } from '@/session/outbox';
import { forgetRecorded } from './knownProjects';
import { callRecording } from './project';
import type { StoredRecording } from './useHeldSound';
import { recordings, recordTimesOf, type WaitingRecording } from './waiting';

/** What its speaker has deleted of a word, and the server may still have. */
interface Deletion {
  owner: string;
  project: string;
  word: string;
  /** When it was recorded: a newer recording, from another phone, stays. */
  recordTimes: readonly string[];
}

const deletions = outbox<Deletion>({
  name: 'deletedRecordings',
  keyOf: ({ project, word }) => `${project}_${word}`,
  ownerOf: ({ owner }) => owner,
  join: ({ recordTimes }, added) => ({
    ...added,
    recordTimes: [...new Set([...recordTimes, ...added.recordTimes])],
  }),
  async send({ project: languageId, word, recordTimes }) {
    const answer = await callRecording('deleteRecording', { languageId, word, recordTimes });
    if (answer.ok) forgetRecorded(languageId, word);
    const fate = answer.ok ? 'sent' : fateOf(answer);
    // Refused for good, it isn't there: nothing is left to do.
    return typeof fate === 'object' && 'never' in fate ? 'sent' : fate;
  },
});

const tell = async (deletion: Deletion) => void deletions.send(await deletions.put(deletion));

/** Deletes a recording that the server has. Nobody waits for it. */
export function deleteStored(deletion: Deletion): Promise<void> {
  forgetRecorded(deletion.project, deletion.word);
  return tell(deletion);
}

/** Deletes a recording from this device at once, and from the server, which may have it already. */
export async function deleteWaiting(recording: WaitingRecording): Promise<void> {
  const { owner, project, wordData } = recording.content;
  const recordTimes = recordTimesOf(recording.content);
  const deletion = { owner, project: project.id, word: wordData.word, recordTimes };
  if (!recordings.isHeld(recording)) return deleteStored(deletion);
  await deletions.put(deletion);
  // Its sending may be under way, and would arrive after a deletion that goes now.
  void recordings.drop(recording).then(() => tell(deletion));
}

/** Whether the server still has to hear that a recording was deleted. */
export async function isDeleted(word: string, stored: StoredRecording): Promise<boolean> {
  await deletions.ready();
  return deletions.letters.value.some(
    ({ content }) =>
      content.project === stored.languageId &&
      content.word === word &&
      content.recordTimes.includes(stored.recordTime ?? ''),
  );
}
