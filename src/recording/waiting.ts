import { computed, shallowRef } from 'vue';
import { t } from '@/i18n';
import { bus } from '@/platform/bus';
import { sendFile } from '@/platform/cloud';
import { dataCache } from '@/platform/dataCache';
import { onNetworkChange } from '@/platform/network';
import { storage } from '@/platform/storage';
import { getUserInfo, signedInUser } from '@/utils/auth';
import { callRecording, type HandedOver } from './project';
import { cloudPath, type RecordingWordData } from './wordData';

/**
 * Recordings on their way to the server. Each lies on the device, with its sound, until the server
 * has it: neither a lost network nor a closed app loses one.
 */
export interface Waiting {
  /** The account that has recorded it; no other one sends it. */
  owner: string;
  project: HandedOver;
  wordData: Omit<RecordingWordData, 'audioUrl'>;
  file: Blob;
  path: string;
  /** The device had no room for it: until it is sent, it ends with the app. */
  isOnlyInMemory?: boolean;
}

export type Outcome = 'sent' | 'offline' | 'otherAccount' | { refusal: string };

const PREFIX = 'waitingRecording_';
const keyOf = ({ owner, project, wordData }: Pick<Waiting, 'owner' | 'project' | 'wordData'>) =>
  `${PREFIX}${owner}_${project.id}_${wordData.word}`;

const all = shallowRef<ReadonlyMap<string, Waiting>>(new Map());

function change(key: string, recording?: Waiting): void {
  const next = new Map(all.value);
  if (recording) next.set(key, recording);
  else next.delete(key);
  all.value = next;
}

let found: Promise<void> | undefined;

/** Finds what an earlier run of the app has left. */
const findKept = (): Promise<void> =>
  (found ??= (async () => {
    const keys = (await dataCache.keys()).filter((key) => key.startsWith(PREFIX));
    const kept = await Promise.all(keys.map((key) => dataCache.get<Waiting>(key)));
    // What was recorded meanwhile is newer.
    keys.forEach((key, index) => {
      const recording = kept[index];
      if (recording && !all.value.has(key)) change(key, recording);
    });
  })());

/** Those of the signed-in user. */
export const waiting = computed(() =>
  [...all.value.values()].filter(({ owner }) => owner === signedInUser.value?._id),
);

export async function findWaiting(project: string, word: string): Promise<Waiting | undefined> {
  await findKept();
  return waiting.value.find((one) => one.project.id === project && one.wordData.word === word);
}

/** Keeps a recording on the device, in the place of an older one of the same word. */
export async function keepWaiting(recording: Omit<Waiting, 'path'>): Promise<Waiting> {
  await findKept();
  const kept: Waiting = { ...recording, path: cloudPath(recording.wordData.word) };
  const key = keyOf(kept);
  change(key, kept);
  if (!(await dataCache.set(key, kept))) kept.isOnlyInMemory = true;
  return kept;
}

/** Whether the app may close without losing it. */
export const isSafe = (recording: Waiting): boolean =>
  !recording.isOnlyInMemory || all.value.get(keyOf(recording)) !== recording;

async function remove(recording: Waiting): Promise<boolean> {
  const key = keyOf(recording);
  if (all.value.get(key) !== recording) return false;
  change(key);
  await dataCache.remove(key);
  return true;
}

function tellOf({ wordData: { word, frequency } }: Waiting): void {
  const stored = storage.get('recordedWords');
  const words = Array.isArray(stored) ? stored : [];
  if (!words.includes(word)) storage.set('recordedWords', [...words, word]);
  bus.emit('recordingSaved', { word, frequency });
}

async function deliver(recording: Waiting): Promise<Outcome> {
  const { owner, project, wordData, file, path } = recording;
  // A newer one of the same word has taken its place, or it was sent already.
  if (all.value.get(keyOf(recording)) !== recording) return 'sent';
  if (getUserInfo()?._id !== owner) return 'otherAccount';

  const { address: audioUrl, failed } = await sendFile(path, file);
  if (failed) return 'offline';
  if (!audioUrl) return { refusal: t('audioUploadFailed') };

  const user = getUserInfo();
  if (user?._id !== owner) return 'otherAccount';
  const answer = await callRecording('saveRecording', {
    userInfo: { nickname: user.nickname, platform: 'unknown', platformId: user.id },
    languageInfo: project,
    wordData: { ...wordData, audioUrl },
  });
  if (answer.failed) return 'offline';
  if (!answer.ok) return { refusal: answer.message || t('saveFailed') };
  // Who listens can still see that it was waiting.
  tellOf(recording);
  await remove(recording);
  return 'sent';
}

const underWay = new Map<string, Promise<Outcome>>();

/** Two recordings of one word arrive in the order in which they were made. */
export function sendRecording(recording: Waiting): Promise<Outcome> {
  const key = keyOf(recording);
  const before = underWay.get(key);
  const sending = before ? before.then(() => deliver(recording)) : deliver(recording);
  underWay.set(key, sending);
  void sending.finally(() => underWay.get(key) === sending && underWay.delete(key));
  return sending;
}

/** Takes a recording back; false when the server has it already. */
export async function dropWaiting(recording: Waiting): Promise<boolean> {
  await underWay.get(keyOf(recording));
  return remove(recording);
}

let round: Promise<void> | undefined;

/** Sends what waits, one after the other, as long as there is a network. */
export const sendWaiting = (): Promise<void> =>
  (round ??= (async () => {
    await findKept();
    for (const recording of waiting.value) {
      const outcome = await sendRecording(recording);
      if (outcome === 'offline' || outcome === 'otherAccount') break;
    }
  })().finally(() => (round = undefined)));

/** From now on what waits goes with each network that comes, and each sign-in. */
export function sendWhenPossible(): void {
  void sendWaiting();
  onNetworkChange((online) => void (online && sendWaiting()));
  bus.on('loginStateChanged', () => void sendWaiting());
}
