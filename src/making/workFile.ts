import { $t } from '@/i18n';
import { callFunction } from '@/platform/cloud';
import { dataCache } from '@/platform/dataCache';
import { http } from '@/platform/http';
import { getCdnUrl } from '@/utils/cdn';
import { layOver, partsOf, type SinicizationMap } from './sinicization';

const SHARED = { file: '英语汉化/映射/基础词汉化工作.json' };
/** The whole map as this device last saved it. */
const COPY = 'word_mapping_edits';

/** The shared file; without it, the status of the answer, 0 for none. */
export async function readWorkFile(): Promise<{ map?: SinicizationMap; status: number }> {
  const { status, body } = await http.text(getCdnUrl(SHARED.file), { timeout: 15_000 });
  try {
    return { map: (status === 200 && JSON.parse(body ?? '')) || undefined, status };
  } catch {
    return { status };
  }
}

export async function readCopy(): Promise<SinicizationMap | undefined> {
  const copy = await dataCache.get<SinicizationMap>(COPY);
  return Object.keys(copy ?? {}).length > 0 ? copy : undefined;
}

/** Lays the map over the device's copy, to which another tab may have added. */
export async function keepCopy(map: SinicizationMap) {
  let together = map;
  const isKept = await dataCache.update<SinicizationMap>(COPY, (copy) => {
    together = copy ? layOver({ ...map, ...copy }, map) : map;
    return together;
  });
  return { isKept, map: together };
}

interface Answer {
  refused?: { word: string; part: string }[];
}

/**
 * Says where the map is now; the backend adds to the shared file what it doesn't have yet.
 * What it refused of earlier saves is in the map still, and no news: only `typed` counts.
 */
export async function saveMap(map: SinicizationMap, changed: string, typed: string) {
  const { isKept, map: wordData } = await keepCopy(map);
  const answer = await callFunction('updateWordMapping', {
    action: 'updateMapping',
    wordData,
    updateTime: new Date().toISOString(),
  });
  const { refused } = answer as Answer;
  if (!refused) return { isKept, isShared: answer.ok, message: answer.message };
  const parts = partsOf(typed).filter((typedPart) =>
    refused.some(({ word, part }) => word === changed && part === typedPart),
  );
  const message = parts.length ? $t('partsRefused', { text: parts.join(' / ') }) : '';
  return { isKept, isShared: parts.length === 0, message };
}
