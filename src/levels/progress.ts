import { computed, ref } from 'vue';
import { bus } from '@/platform/bus';
import { callFunction } from '@/platform/cloud';
import { storage } from '@/platform/storage';
import { accountId } from '@/session/user';
import { isLevel } from './course';
import { mergeProgressData, missingIn } from './merge';
import { keepPassed, passedLevels, waitingProgress } from './passedLevels';

const STORED = 'userProgress';
const stored = storage.watch(STORED);
const passed = computed(() => new Set(Object.values(mergeProgressData(stored.value)).flat()));

/** Reactive: a template that calls this is drawn again when a level is passed. */
export const isCompleted = (language: string, nodeId: string): boolean =>
  passed.value.has(`${language}:${nodeId}`);

/** Whether the backend was asked for the passed levels of this account. */
export const isProgressLoaded = ref(false);
bus.on('userStateCleared', () => (isProgressLoaded.value = false));

/**
 * Brings together what the device and the backend know, and sends what the backend lacks. False if the
 * backend didn't answer.
 */
export async function loadUserProgress(): Promise<boolean> {
  const user = accountId();
  if (!user) return false;
  await passedLevels.ready();
  const { ok, data } = await callFunction('getUserLevelProgress', { user_id: user });
  // Another account may have signed in meanwhile.
  if (accountId() !== user) return false;
  const there = mergeProgressData(ok && data);
  const all = mergeProgressData(there, storage.get(STORED), waitingProgress());
  storage.set(STORED, all);
  isProgressLoaded.value = true;
  if (!ok) return false;
  await keepPassed(user, missingIn(all, there));
  void passedLevels.sendWaiting();
  return true;
}

/**
 * Records a passed level on the device, announces it on the bus and sends it. "kept": the backend
 * hasn't taken it yet. "unknown": the course has no such level, the address was wrong.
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
  const isNew = !isCompleted(language, nodeId);
  storage.set(STORED, mergeProgressData(storage.get(STORED), entry));
  const keeping = user && isNew ? keepPassed(user, entry) : undefined;
  bus.emit('levelCompleted', { ...details, levelId: nodeId });
  if (!user) return 'guest';
  const [kept] = (await keeping) ?? [];
  // A level that was passed before may still wait to be sent.
  const letter =
    kept ?? passedLevels.letters.value.find(({ content }) => content.language === language);
  return !letter || (await passedLevels.send(letter)) === 'sent' ? 'saved' : 'kept';
}
