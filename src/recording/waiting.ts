import { t, type TextKey } from '@/i18n';
import { bus } from '@/platform/bus';
import { sendFile } from '@/platform/cloud';
import { dataCache } from '@/platform/dataCache';
import { isServerTimeKnown } from '@/platform/serverTime';
import { storage } from '@/platform/storage';
import { fateOf, say, type Fate } from '@/session/fate';
import { outbox, type Letter } from '@/session/outbox';
import { getUserInfo } from '@/session/user';
import { keepRecorded, knownProjects } from './knownProjects';
import { callRecording, type HandedOver } from './project';
import { cloudPath, type RecordingWordData } from './wordData';

/** A recorded word, with its sound. */
export interface OwnRecording {
  /** The account that has recorded it; no other one sends it. */
  owner: string;
  project: HandedOver;
  wordData: Omit<RecordingWordData, 'audioUrl'>;
  file: Blob;
  path: string;
  /** Whether `recordTime` is the server's time, not that of the phone's own clock. */
  hasServerTime?: boolean;
  /** When the older recordings were made that this one replaces; the server may have them. */
  replaced?: readonly string[];
}

export type WaitingRecording = Letter<OwnRecording>;

function tellOf({ project, wordData: { word, frequency } }: OwnRecording): void {
  keepRecorded(project.id, word);
  const stored = storage.get('recordedWords');
  const words = Array.isArray(stored) ? stored : [];
  if (!words.includes(word)) storage.set('recordedWords', [...words, word]);
  bus.emit('recordingSaved', { word, frequency });
}

/**
 * When a recording was made. If the server's time isn't known, only the age is sent: by a clock
 * that is behind, the recording would look older than the server's, which would then stay.
 */
function dateOf({ wordData, hasServerTime }: OwnRecording) {
  const time = Date.parse(wordData.recordTime);
  return hasServerTime
    ? { recordedAt: time }
    : { recordedAgo: Math.max(0, Date.now() - time) || 0 };
}

/** Sends the sound first, then the word with its details. */
async function send(recording: OwnRecording, isMeant: () => Promise<boolean>): Promise<Fate> {
  const { project, wordData, file, path } = recording;
  const upload = await sendFile(path, file);
  if (!upload.address) return fateOf(upload, t('audioUploadFailed'));

  if (!(await isMeant())) return { later: '' };
  const user = getUserInfo();
  const answer = await callRecording('saveRecording', {
    userInfo: { nickname: user?.nickname, platform: 'unknown', platformId: user?.id },
    languageInfo: project,
    wordData: { ...wordData, audioUrl: upload.address },
    ...dateOf(recording),
    replaced: recording.replaced,
  });
  if (!answer.ok) return fateOf(answer, t('saveFailed'));
  tellOf(recording);
  return 'sent';
}

/** When a recording and those it replaces were made: by that the server tells them apart. */
export const recordTimesOf = ({ replaced = [], wordData }: OwnRecording): readonly string[] => [
  ...replaced,
  wordData.recordTime,
];

/** Recordings on their way to the server: one of each word in a project. */
export const recordings = outbox<OwnRecording>({
  name: 'recordings',
  keyOf: ({ project, wordData }) => `${project.id}_${wordData.word}`,
  ownerOf: ({ owner }) => owner,
  join: (waiting, added) => ({
    ...added,
    replaced: [...new Set([...recordTimesOf(waiting), ...(added.replaced ?? [])])],
  }),
  send,
  async leftBefore() {
    const keys = (await dataCache.keys()).filter((key) => key.startsWith('waitingRecording_'));
    const left = keys.map(async (key) => {
      const recording = await dataCache.get<OwnRecording>(key);
      return { contents: recording ? [recording] : [], forget: () => dataCache.remove(key) };
    });
    return Promise.all(left);
  },
});

export async function findWaiting(
  project: string,
  word: string,
): Promise<WaitingRecording | undefined> {
  await recordings.ready();
  return recordings.letters.value.find(
    ({ content }) => content.project.id === project && content.wordData.word === word,
  );
}

/** Keeps a recording on the device, in the place of an older one of the same word. */
export const keepWaiting = (
  recording: Omit<OwnRecording, 'path' | 'hasServerTime'>,
): Promise<WaitingRecording> =>
  recordings.put({
    ...recording,
    path: cloudPath(recording.wordData.word),
    hasServerTime: isServerTimeKnown(),
  });

/** Whether a recording will be sent by itself, or is sent, even if the app closes now. */
export const comesByItself = (recording: WaitingRecording): boolean =>
  recording.refusal === undefined && recordings.isSafe(recording);

/** Why a recording won't be sent by itself; empty if it will, or has arrived. */
export function troubleWith(recording: WaitingRecording): string {
  if (!recordings.isHeld(recording) || comesByItself(recording)) return '';
  return recording.refusal === undefined ? t('recordingNotKept') : say(recording.refusal);
}

/**
 * Gives the status of a project's words as the device knows it, as text keys: that of the recording
 * on its way, if there is one, and else whether the server has one.
 */
export function statusIn(projectId?: string): (word: string) => TextKey {
  const own = recordings.letters.value.filter(({ content }) => content.project.id === projectId);
  const waiting = new Map(own.map((recording) => [recording.content.wordData.word, recording]));
  const known = new Set(knownProjects.value.find(({ id }) => id === projectId)?.words);
  return (word) => {
    const recording = waiting.get(word);
    if (recording) return statusOf(recording);
    return known.has(word) ? 'recorded' : 'toRecord';
  };
}

/** The text key of a recording's status. */
export function statusOf(recording: WaitingRecording): TextKey {
  if (!recordings.isHeld(recording)) return 'recorded';
  return comesByItself(recording) ? 'uploadPending' : 'uploadFailed';
}
