import { dataCache } from '@/platform/dataCache';
import type { Row } from '@/text/record';
import { loadDictData } from '@/vocabulary/load';
import type { CardSet } from './cardSets';
import { toCards } from './cards';

const DAY = 86_400_000;

const underWay = new Map<string, Promise<Row[]>>();

async function load(set: CardSet, force: boolean): Promise<Row[]> {
  const { kind, source, read, about } = set;
  const cacheKey = `memo_data_${kind}`;
  const time = (await dataCache.get<number>(`${cacheKey}_time`)) ?? 0;
  const isOld = Date.now() - time > DAY;
  const rows = await loadDictData(about.code, {
    cacheKey,
    source,
    read,
    force: force || isOld,
  });
  if (rows.length > 0 && (force || isOld)) void dataCache.set(`${cacheKey}_time`, Date.now());
  return toCards(rows, set);
}

/**
 * The cards of a set, from the device for a day and whenever the network doesn't answer. Whoever asks
 * while they are on their way shares them.
 */
export function loadCardSet(set: CardSet, force = false): Promise<Row[]> {
  const known = underWay.get(set.kind);
  if (known) return known;
  const loading = load(set, force).finally(() => underWay.delete(set.kind));
  underWay.set(set.kind, loading);
  return loading;
}
