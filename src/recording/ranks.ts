import { dataCache } from '@/platform/dataCache';
import { http } from '@/platform/http';
import { isRecord } from '@/text/record';
import { getCdnUrl } from '@/utils/cdn';

/** The words that are recorded, with their places among the most frequent. */
export type Ranks = Readonly<Record<string, unknown>>;

export const RANKS = { file: '语言音频录制/录制词汇/word_frequency.json' };
const COPY = 'recordingWordRanks';
const PATIENCE = 30_000;

const isTable = (value: unknown): value is Ranks => isRecord(value) && !Array.isArray(value);

async function fetchRanks(): Promise<Ranks | undefined> {
  const { status, body } = await http.json(getCdnUrl(RANKS.file), { timeout: PATIENCE });
  if (status !== 200 || !isTable(body)) return undefined;
  void dataCache.set(COPY, body);
  return body;
}

/** The device keeps them for the next time: a speaker may be far from any network. */
export async function loadRanks(): Promise<Ranks | undefined> {
  const copy = await dataCache.get(COPY);
  const newer = fetchRanks();
  return isTable(copy) ? copy : newer;
}
