import { computed, shallowRef } from 'vue';
import { t } from '@/i18n';
import { bus } from '@/platform/bus';
import { sendFile } from '@/platform/cloud';
import { dataCache } from '@/platform/dataCache';
import { onNetworkChange } from '@/platform/network';
import { storage } from '@/platform/storage';
import { getUserInfo, signedInUser } from '@/session/user';
import { keepRecorded } from './knownProjects';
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
  /** The server will never take it: the word is still to be recorded. */
  isRefused?: boolean;
}

export type Outcome = 'sent' | 'offline' | 'otherAccount' | { refusal: string };

/** Why the server refuses something that no later try changes. */
const FOR_GOOD: ReadonlySet<unknown> = new Set([
  'badInput',
  'tooLarge',
  'fileTooLarge',
  'fileTypeUnsupported',
  'projectMissing',
]);

const PREFIX = 'waitingRecording_';
const keyOf = ({ owner, project, wordData }: Pick<Waiting, 'owner' | 'project' | 'wordData'>) =>
  `${PREFIX}${owner}_${project.id}_${wordData.word}`;

const all = shallowRef<ReadonlyMap<string, Waiting>>(new Map());

/** Those that lie on the device. For another one there was no room: it ends with the app. */
const onDevice = new WeakSet<Waiting>();

function change(key: string, recording?: Waiting): void {
  const next = new Map(all.value);
  if (recording) next.set(key, recording);
  else next.delete(key);
  all.value = next;
}

/** Takes over what lies on the device. */
function adopt(key: string, recording?: Waiting): void {
  if (recording) onDevice.add(recording);
  change(key, recording);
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
      if (recording && !all.value.has(key)) adopt(key, recording);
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
  if (await dataCache.set(key, kept)) onDevice.add(kept);
  return kept;
}

/** Whether the app may close without losing it. */
export const isSafe = (recording: Waiting): boolean =>
  onDevice.has(recording) || all.value.get(keyOf(recording)) !== recording;

/** The key of what has become of it. */
export function fateOf(recording: Waiting): string {
  if (all.value.get(keyOf(recording)) !== recording) return 'recorded';
  return recording.isRefused ? 'uploadFailed' : 'uploadPending';
}

async function remove(recording: Waiting): Promise<boolean> {
  const key = keyOf(recording);
  if (all.value.get(key) !== recording) return false;
  change(key);
  const newer = await dataCache.removeIf<Waiting>(key, ({ path }) => path === recording.path);
  if (newer && !all.value.has(key)) adopt(key, newer);
  return true;
}

/** False when another tab has sent, deleted or replaced it; a newer one takes its place here. */
async function isStillWanted(recording: Waiting): Promise<boolean> {
  const key = keyOf(recording);
  if (!onDevice.has(recording)) return true;
  const stored = await dataCache.read<Waiting>(key);
  if (!stored || stored.value?.path === recording.path) return true;
  if (all.value.get(key) === recording) adopt(key, stored.value);
  return false;
}

/** It stays the same object: whoever holds it finds it again. */
async function markRefused(recording: Waiting): Promise<void> {
  const key = keyOf(recording);
  if (all.value.get(key) !== recording) return;
  recording.isRefused = true;
  change(key, recording);
  await dataCache.update<Waiting | undefined>(key, (stored) =>
    stored?.path === recording.path ? recording : stored,
  );
}

async function refuse(recording: Waiting, refusal: string, reason: unknown): Promise<Outcome> {
  if (FOR_GOOD.has(reason)) await markRefused(recording);
  return { refusal };
}

function tellOf({ project, wordData: { word, frequency } }: Waiting): void {
  keepRecorded(project.id, word);
  const stored = storage.get('recordedWords');
  const words = Array.isArray(stored) ? stored : [];
  if (!words.includes(word)) storage.set('recordedWords', [...words, word]);
  bus.emit('recordingSaved', { word, frequency });
}

async function deliver(recording: Waiting): Promise<Outcome> {
  const { owner, project, wordData, file, path } = recording;
  // A newer one of the same word has taken its place, or it was sent already.
  if (all.value.get(keyOf(recording)) !== recording) return 'sent';
  if (!(await isStillWanted(recording))) return deliverNewer(recording);
  if (getUserInfo()?._id !== owner) return 'otherAccount';

  const { address: audioUrl, failed, reason } = await sendFile(path, file);
  if (failed) return 'offline';
  if (!audioUrl) return refuse(recording, t('audioUploadFailed'), reason);

  const user = getUserInfo();
  if (user?._id !== owner) return 'otherAccount';
  if (!(await isStillWanted(recording))) return deliverNewer(recording);
  const answer = await callRecording('saveRecording', {
    userInfo: { nickname: user.nickname, platform: 'unknown', platformId: user.id },
    languageInfo: project,
    wordData: { ...wordData, audioUrl },
    // Clocks differ from phone to phone; how long ago it was, doesn't.
    recordedAgo: Math.max(0, Date.now() - Date.parse(wordData.recordTime)) || 0,
  });
  if (answer.failed) return 'offline';
  if (!answer.ok) return refuse(recording, answer.message || t('saveFailed'), answer.reason);
  // Who listens can still see that it was waiting.
  tellOf(recording);
  await remove(recording);
  return 'sent';
}

async function deliverNewer(recording: Waiting): Promise<Outcome> {
  const newer = all.value.get(keyOf(recording));
  return newer ? deliver(newer) : 'sent';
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
    for (const recording of waiting.value.filter(({ isRefused }) => !isRefused)) {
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
