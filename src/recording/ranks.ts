import { dataCache } from '@/platform/dataCache';
import { http } from '@/platform/http';
import { isRecord } from '@/text/record';
import { getCdnUrl } from '@/utils/cdn';

/** The words to record, each with its rank by frequency. */
export type Ranks = Readonly<Record<string, unknown>>;

export const RANKS = { file: '语言音频录制/录制词汇/word_frequency.json' };
const COPY = 'recordingWordRanks';

const isTable = (value: unknown): value is Ranks => isRecord(value) && !Array.isArray(value);

async function fetchRanks(): Promise<Ranks | undefined> {
  const { status, body } = await http.json(getCdnUrl(RANKS.file));
  if (status !== 200 || !isTable(body)) return undefined;
  void dataCache.set(COPY, body);
  return body;
}

/** Gives the copy on the device, if there is one, and fetches a newer one for the next time. */
export async function loadRanks(): Promise<Ranks | undefined> {
  const copy = await dataCache.get(COPY);
  const newer = fetchRanks();
  return isTable(copy) ? copy : newer;
}
