import { callFunction } from '@/platform/cloud';
import { dataCache } from '@/platform/dataCache';
import { http } from '@/platform/http';
import { isRecord } from '@/text/record';
import { getCdnUrl } from '@/utils/cdn';
import { shared } from '@/utils/shared';

/** Where a table comes from: a file of the content store, else a cloud function. */
export interface TableSource {
  /** Its stored copy's name. */
  key: string;
  file?: string;
  call?: readonly [name: string, data: object];
}

export interface Tables {
  tables: readonly unknown[];
  /** They are copies that newer ones are due for. */
  isOld: boolean;
}

const TIMEOUT = 30_000;
const WEEK = 604_800_000;

const isTable = (value: unknown): value is object =>
  isRecord(value) && Object.keys(value).length > 0;

interface Answer {
  table?: object;
  refusal?: string;
}

async function fetchTable({ file, call }: TableSource): Promise<Answer> {
  if (file) {
    const { status, body } = await http.json(getCdnUrl(file), { timeout: TIMEOUT });
    if (status === 200 && isTable(body)) return { table: body };
  }
  if (!call) return {};
  const { ok, data, message } = await callFunction(...call);
  if (!ok) return { refusal: message };
  return isTable(data) ? { table: data } : {};
}

const ask = shared(fetchTable, ({ key }) => key);

/**
 * Tables that belong together: all of them from one time, or none. Those on the device serve at once,
 * and after a week newer ones are fetched for the next time. `time` names when they came; `tell` gets
 * the words of a refusal.
 */
export async function loadTables(
  sources: readonly TableSource[],
  time: string,
  tell?: (refusal: string) => void,
): Promise<Tables | undefined> {
  const copies = await Promise.all(sources.map(({ key }) => dataCache.get(key)));
  const areStored = copies.every(isTable);
  const age = Date.now() - ((await dataCache.get<number>(time)) ?? -Infinity);
  if (areStored) {
    const isOld = age < 0 || age >= WEEK;
    if (isOld) void fetchTables(sources, time);
    return { tables: copies, isOld };
  }
  const tables = await fetchTables(sources, time, tell);
  return tables && { tables, isOld: false };
}

async function fetchTables(
  sources: readonly TableSource[],
  time: string,
  tell?: (refusal: string) => void,
): Promise<readonly unknown[] | undefined> {
  const answers = await Promise.all(sources.map((source) => ask(source)));
  for (const { refusal } of answers) if (refusal) tell?.(refusal);
  const tables = answers.map(({ table }) => table);
  if (!tables.every(isTable)) return undefined;
  void Promise.all(sources.map(({ key }, index) => dataCache.set(key, tables[index]))).then(
    (stored) => stored.every(Boolean) && dataCache.set(time, Date.now()),
  );
  return tables;
}
