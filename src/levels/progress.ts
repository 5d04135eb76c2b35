import { computed, ref } from 'vue';
import { bus } from '@/platform/bus';
import { callFunction } from '@/platform/cloud';
import { storage } from '@/platform/storage';
import { accountId } from '@/session/user';
import { isLevel } from './course';
import { mergeProgressData, missingIn, type Progress } from './merge';

const STORED = 'userProgress';
const stored = storage.watch(STORED);
const passed = computed(() => new Set(Object.values(mergeProgressData(stored.value)).flat()));

/** Reactive: what is drawn from it follows every passed level. */
export const isCompleted = (language: string, nodeId: string): boolean =>
  passed.value.has(`${language}:${nodeId}`);

/** Whether the backend was asked what this account has passed. */
export const isProgressLoaded = ref(false);
bus.on('userStateCleared', () => (isProgressLoaded.value = false));

/** What the backend hasn't taken yet waits under the account's name, also after a sign-out. */
const unsentKey = (user: string) => `unsentLevels_${user}`;
const unsentOf = (user: string): Progress => mergeProgressData(storage.get(unsentKey(user)));

function setUnsent(user: string, unsent: Progress): void {
  if (Object.keys(unsent).length > 0) storage.set(unsentKey(user), unsent);
  else storage.remove(unsentKey(user));
}

/** Sends what waits, one language after the other; tells whether all of it was taken. */
async function send(user: string): Promise<boolean> {
  let isSent = true;
  for (const [language, entries] of Object.entries(unsentOf(user))) {
    const { ok } = await callFunction('saveLevelProgress', {
      user_id: user,
      progressData: { [language]: entries },
    });
    if (ok) setUnsent(user, missingIn(unsentOf(user), { [language]: entries }));
    isSent &&= ok;
  }
  return isSent;
}

/** Brings together what the device and the backend know, and sends what the backend lacks. */
export async function loadUserProgress(): Promise<void> {
  const user = accountId();
  if (!user) return;
  const { ok, data } = await callFunction('getUserLevelProgress', { user_id: user });
  // Another account may have signed in meanwhile.
  if (accountId() !== user) return;
  const there = mergeProgressData(ok && data);
  const all = mergeProgressData(there, storage.get(STORED), unsentOf(user));
  storage.set(STORED, all);
  isProgressLoaded.value = true;
  if (!ok) return;
  setUnsent(user, missingIn(all, there));
  await send(user);
}

/**
 * Records a passed level on the device, tells everybody and sends it. "kept": the backend didn't
 * take it; it is sent with the next progress. "unknown": an odd address led to what is no level.
 */
export async function completeLevel(
  language: string,
  nodeId: string,
  details: object = {},
): Promise<'saved' | 'kept' | 'guest' | 'unknown'> {
  const user = accountId();
  // Another account may have signed in meanwhile.
  if (!(await isLevel(language, nodeId)) || accountId() !== user) return 'unknown';
  const entry = { [language]: [`${language}:${nodeId}`] };
  if (user && !isCompleted(language, nodeId))
    setUnsent(user, mergeProgressData(unsentOf(user), entry));
  storage.set(STORED, mergeProgressData(storage.get(STORED), entry));
  bus.emit('levelCompleted', { ...details, levelId: nodeId });
  if (!user) return 'guest';
  return (await send(user)) ? 'saved' : 'kept';
}
