import { $t } from '@/i18n';
import { callFunction, type CallResult } from '@/platform/cloud';
import { dataCache } from '@/platform/dataCache';
import { http } from '@/platform/http';
import { onNetworkChange } from '@/platform/network';
import { getCdnUrl } from '@/utils/cdn';
import { addParts, layOver, partsOf, takeOff, type SinicizationMap } from './sinicization';

export const SHARED = { file: '英语汉化/映射/基础词汉化工作.json' };
/** The whole map as this device last read and saved it: for whoever has no network. */
const COPY = 'word_mapping_edits';
/**
 * What was typed and hasn't reached the shared file yet. It is everybody's: a sign-out leaves it
 * here, and it goes with the next network, whoever is signed in then.
 */
const UNSENT = 'unsentWords';
/** What the shared file never takes: it stays on this device as long as the copy does. */
const REFUSED = 'refusedWords';

/** Gives a map what another one has besides, and the words that only that one has. */
const merge = (map: SinicizationMap, other: SinicizationMap): SinicizationMap =>
  layOver({ ...other, ...map }, other);

const read = async (key: string): Promise<SinicizationMap> =>
  (await dataCache.get<SinicizationMap>(key)) ?? {};

/**
 * The shared file, with what only this device has besides; without it, the status of the answer, 0
 * for none.
 */
export async function readWorkFile(): Promise<{ map?: SinicizationMap; status: number }> {
  const { status, body } = await http.text(getCdnUrl(SHARED.file), { timeout: 15_000 });
  try {
    const map: SinicizationMap | null = status === 200 ? JSON.parse(body ?? '') : null;
    if (!map) return { status };
    return { map: layOver(layOver(map, await read(REFUSED)), await read(UNSENT)), status };
  } catch {
    return { status };
  }
}

export async function readCopy(): Promise<SinicizationMap | undefined> {
  const copy = await dataCache.get<SinicizationMap>(COPY);
  return Object.keys(copy ?? {}).length > 0 ? copy : undefined;
}

/** What has gone from the shared file goes from the device too. */
export const renewCopy = (map: SinicizationMap): Promise<boolean> => dataCache.set(COPY, map);

/** Lays the map over the device's copy, to which another tab may have added. */
export const keepCopy = (map: SinicizationMap): Promise<boolean> =>
  dataCache.update<SinicizationMap>(COPY, (copy = {}) => merge(copy, map));

interface Answer extends CallResult {
  refused?: { word: string; part: string }[];
}

/** The backend adds to the shared file what it doesn't have yet. */
async function share(added: SinicizationMap): Promise<Answer> {
  const answer: Answer = await callFunction('updateWordMapping', {
    action: 'updateMapping',
    wordData: added,
    updateTime: new Date().toISOString(),
  });
  // What it refuses by name it never takes; the rest has arrived then.
  for (const { word, part } of answer.refused ?? []) {
    const kept = { [word]: { 汉化: part } };
    await dataCache.update<SinicizationMap>(REFUSED, (refused = {}) => merge(refused, kept));
  }
  if (answer.ok || answer.refused) {
    await dataCache.update<SinicizationMap>(UNSENT, (unsent = {}) => takeOff(unsent, added));
  }
  return answer;
}

/**
 * Says where the map is now. What earlier saves have left goes by itself: the answer speaks of what
 * was typed now.
 */
export async function saveMap(map: SinicizationMap, changed: string, typed: string) {
  const added = { [changed]: { 汉化: addParts('', typed) } };
  await dataCache.update<SinicizationMap>(UNSENT, (unsent = {}) => merge(unsent, added));
  const isKept = await keepCopy(map);
  const answer = await share(added);
  if (answer.ok) void sendUnsent();
  const { refused } = answer;
  if (!refused) return { isKept, isShared: answer.ok, message: answer.message };
  const parts = partsOf(typed).filter((typedPart) =>
    refused.some(({ word, part }) => word === changed && part === typedPart),
  );
  const message = parts.length ? $t('partsRefused', { text: parts.join(' / ') }) : '';
  return { isKept, isShared: parts.length === 0, message };
}

async function sendUnsent(): Promise<void> {
  const unsent = await read(UNSENT);
  if (Object.keys(unsent).length > 0) await share(unsent);
}

/** From now on what was typed without a network goes with each one that comes. */
export function sendWhenPossible(): void {
  void sendUnsent();
  onNetworkChange((online) => void (online && sendUnsent()));
}
