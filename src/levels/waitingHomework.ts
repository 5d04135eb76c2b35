import { callFunction } from '@/platform/cloud';
import { storage } from '@/platform/storage';
import { accountId } from '@/session/user';
import { latest } from '@/utils/latest';

const WAITING = 'waitingHomework';
const waiting = storage.watch<string[]>(WAITING);
const levelOf = (language: string, nodeId: string): string => `${language}:${nodeId}`;

/** Whether homework for a level waits for its review, as far as this device knows. */
export const isWaiting = (language: string, nodeId: string): boolean =>
  Boolean(waiting.value?.includes(levelOf(language, nodeId)));

const ask = latest();

/** Notes homework that was just handed in. */
export function noteWaiting(language: string, nodeId: string): void {
  // An answer that is on its way doesn't know of it yet.
  ask();
  storage.set(WAITING, [...(waiting.value ?? []), levelOf(language, nodeId)]);
}

/** Asks the server what still waits: homework may have been reviewed, or handed in elsewhere. */
export async function loadWaiting(): Promise<void> {
  const isCurrent = ask();
  const user = accountId();
  if (!user) return;
  const { ok, data } = await callFunction('homeworkService', { action: 'getWaitingHomework' });
  // Another account may have signed in meanwhile.
  if (!ok || !data?.list || !isCurrent() || accountId() !== user) return;
  storage.set(
    WAITING,
    data.list.map(({ language, nodeId }) => levelOf(language, nodeId)),
  );
}
