import { dataCache } from '@/platform/dataCache';
import type { Row } from '@/text/record';
import { loadDictData } from '@/vocabulary/load';
import { loadAllMeanings } from '@/vocabulary/meanings';
import type { CardSet } from './cardSets';
import { toCards } from './cards';

const DAY = 86_400_000;

const underWay = new Map<string, Promise<Row[]>>();

async function load(set: CardSet, force: boolean): Promise<Row[]> {
  const { kind, source, read, about } = set;
  const options = { cacheKey: `memo_data_${kind}`, source, read };
  const timeKey = `${options.cacheKey}_time`;
  const isOld = Date.now() - ((await dataCache.get<number>(timeKey)) ?? 0) > DAY;
  if (force || isOld) {
    const rows = await loadDictData(about.code, { ...options, force: true, onlyNew: true });
    if (rows.length > 0) void dataCache.set(timeKey, Date.now());
    if (rows.length > 0 || force) return toCards(rows, set);
  }
  return toCards(await loadDictData(about.code, options), set);
}

/**
 * The cards of a set, from the device for a day and whenever the network doesn't answer. Whoever asks
 * while they are on their way shares them.
 */
export function loadCardSet(set: CardSet, force = false): Promise<Row[]> {
  const known = underWay.get(set.kind);
  if (known) return known;
  const loading = Promise.all([load(set, force), loadAllMeanings()])
    .then(([cards]) => cards)
    .finally(() => underWay.delete(set.kind));
  underWay.set(set.kind, loading);
  return loading;
}
