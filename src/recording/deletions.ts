import { isGone } from '@/platform/cloud';
import { serverTime } from '@/platform/serverTime';
import { outbox } from '@/session/outbox';
import { forgetRecorded } from './knownProjects';
import { callRecording } from './project';
import type { StoredRecording } from './useHeldSound';
import { recordings, recordTimesOf, type WaitingRecording } from './waiting';

/** A recording that its speaker has deleted, but that the server may still have. */
interface Deletion {
  owner: string;
  project: string;
  word: string;
  /** When the deleted recordings were made: a newer one, from another phone, stays. */
  recordTimes: readonly string[];
  /** When an unsent recording was deleted: it may have been under way, and arrive later. */
  unsentAt?: number;
}

/** How long after its deletion a recording may still arrive at the server, in milliseconds. */
const LONGEST_WAY = 600_000;

function mayStillArrive({ unsentAt = -Infinity }: Deletion): boolean {
  const age = serverTime() - unsentAt;
  return age >= 0 && age < LONGEST_WAY;
}

const deletions = outbox<Deletion>({
  name: 'deletedRecordings',
  keyOf: ({ project, word }) => `${project}_${word}`,
  ownerOf: ({ owner }) => owner,
  join: (waiting, added) => ({
    ...waiting,
    ...added,
    recordTimes: [...new Set([...waiting.recordTimes, ...added.recordTimes])],
  }),
  async send(deletion) {
    const { project: languageId, word, recordTimes } = deletion;
    const answer = await callRecording('deleteRecording', { languageId, word, recordTimes });
    if (answer.ok) forgetRecorded(languageId, word);
    if (answer.status === 0) return 'unanswered';
    const isOver = isGone(answer) || answer.reason === 'badInput';
    return isOver && !mayStillArrive(deletion) ? 'sent' : { later: '' };
  },
});

/**
 * Deletes a recording that the server has. The deletion is stored and sent in the background.
 * Without room to store it, this waits for the server; false if the server didn't get it.
 */
export async function deleteStored(deletion: Deletion): Promise<boolean> {
  const letter = await deletions.put(deletion);
  const sending = deletions.send(letter);
  if (!deletions.isSafe(letter)) await sending;
  if (!deletions.isSafe(letter)) {
    await deletions.drop(letter);
    return false;
  }
  forgetRecorded(deletion.project, deletion.word);
  return true;
}

/** Deletes a recording from this device at once, and from the server, which may have it already. */
export async function deleteWaiting(recording: WaitingRecording): Promise<boolean> {
  const { owner, project, wordData } = recording.content;
  const recordTimes = recordTimesOf(recording.content);
  const deletion = { owner, project: project.id, word: wordData.word, recordTimes };
  if (!recordings.isHeld(recording)) return deleteStored(deletion);
  // The recording goes first: on a full device, the deletion needs its room.
  const dropped = recordings.drop(recording);
  const letter = await deletions.put({ ...deletion, unsentAt: serverTime() });
  void dropped.then(() => deletions.send(letter));
  // The deletion also covers the server's older recording of the word.
  if (recording.content.replaced?.length) forgetRecorded(project.id, wordData.word);
  return true;
}

/** Whether a recording was deleted here, and the server doesn't know it yet. */
export async function isDeleted(word: string, stored: StoredRecording): Promise<boolean> {
  await deletions.ready();
  return deletions.letters.value.some(
    ({ content }) =>
      content.project === stored.languageId &&
      content.word === word &&
      content.recordTimes.includes(stored.recordTime ?? ''),
  );
}
