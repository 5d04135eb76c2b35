import { callFunction } from '@/platform/cloud';
import { dataCache } from '@/platform/dataCache';
import { http } from '@/platform/http';
import { getCdnUrl } from '@/utils/cdn';
import type { SinicizationMap } from './sinicization';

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

export const keepCopy = (map: SinicizationMap): Promise<boolean> => dataCache.set(COPY, map);

/** Says where the map is now; the backend adds to the shared file what it doesn't have yet. */
export async function saveMap(wordData: SinicizationMap) {
  const isKept = await keepCopy(wordData);
  const { ok, message } = await callFunction('updateWordMapping', {
    action: 'updateMapping',
    wordData,
    updateTime: new Date().toISOString(),
  });
  return { isKept, isShared: ok, message };
}
