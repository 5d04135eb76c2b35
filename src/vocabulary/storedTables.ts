import { isOwnStore } from '@/config';
import { callFunction, type CallResult } from '@/platform/cloud';
import { dataCache } from '@/platform/dataCache';
import type { ActionName, DataOf, FunctionName } from '@/platform/functions';
import { http } from '@/platform/http';
import { FILE_PATIENCE } from '@/platform/silence';
import { isRecord } from '@/text/record';
import { getCdnUrl } from '@/utils/cdn';
import { shared } from '@/utils/shared';

type CallOf<N extends FunctionName> = readonly [name: N, data: DataOf<N, ActionName<N>>];
export type TableCall = CallOf<'vocabService'> | CallOf<'hanziToXiaoerjing'>;

/** Where a table comes from: a file of the content store, else a cloud function. */
export interface TableSource {
  /** The key of its stored copy. */
  key: string;
  file?: string;
  call?: TableCall;
}

export interface Tables {
  tables: readonly unknown[];
  /** The tables are old copies, for which newer ones are due. */
  isOld: boolean;
}

interface Wishes {
  /** Gets the answer of a call that brought no table. */
  onRefusal?: (answer: CallResult) => void;
  /** The stored copies are too old to serve. */
  needsNewer?: boolean;
  /** Runs once newer tables lie on the device. */
  onKept?: () => void;
}

const WEEK = 604_800_000;

const isTable = (value: unknown): value is object =>
  isRecord(value) && Object.keys(value).length > 0;

interface Answer {
  table?: object;
  refusal?: CallResult;
}

async function fetchTable({ file, call }: TableSource, cache: RequestCache): Promise<Answer> {
  if (file) {
    const { status, body } = await http.json(getCdnUrl(file), { cache });
    if (status === 200 && isTable(body)) return { table: body };
    // The server that gives the file is the one that would be called.
    if (status === 0 && isOwnStore) return {};
  }
  if (!call) return {};
  // Whichever function it is, it answers with a table.
  const [name, data] = call as CallOf<'vocabService'>;
  const answer = await callFunction(name, data, { timeout: FILE_PATIENCE });
  if (!answer.ok) return { refusal: answer };
  return isTable(answer.data) ? { table: answer.data } : {};
}

const ask = shared(fetchTable, ({ key }) => key);

/**
 * Loads tables that belong together: all of them from one time, or none. Those on the device serve
 * at once, and after a week newer ones are fetched for the next time. `time` is the key under which
 * their time is kept.
 */
export async function loadTables(
  sources: readonly TableSource[],
  time: string,
  wishes: Wishes = {},
): Promise<Tables | undefined> {
  const copies = await Promise.all(sources.map(({ key }) => dataCache.get(key)));
  const areStored = copies.every(isTable);
  const age = Date.now() - ((await dataCache.get<number>(time)) ?? -Infinity);
  if (areStored && !wishes.needsNewer) {
    const isOld = age < 0 || age >= WEEK;
    if (isOld) void fetchTables(sources, time, 'no-cache');
    return { tables: copies, isOld };
  }
  // Where there are copies, the browser's cache has nothing newer.
  const cache = areStored || wishes.needsNewer ? 'no-cache' : 'default';
  const tables = await fetchTables(sources, time, cache, wishes);
  return tables && { tables, isOld: false };
}

async function fetchTables(
  sources: readonly TableSource[],
  time: string,
  cache: RequestCache,
  { onRefusal, onKept }: Wishes = {},
): Promise<readonly unknown[] | undefined> {
  const answers = await Promise.all(sources.map((source) => ask(source, cache)));
  for (const { refusal } of answers) if (refusal) onRefusal?.(refusal);
  const tables = answers.map(({ table }) => table);
  if (!tables.every(isTable)) return undefined;
  void Promise.all(sources.map(({ key }, index) => dataCache.set(key, tables[index]))).then(
    (stored) => {
      if (!stored.every(Boolean)) return;
      void dataCache.set(time, Date.now());
      onKept?.();
    },
  );
  return tables;
}
