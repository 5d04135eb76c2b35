import type { Row } from '@/text/record';
import { loadDictData } from '@/vocabulary/load';
import { loadAllMeanings } from '@/vocabulary/meanings';
import type { CardSet } from './cardSets';
import { toCards } from './cards';

const DAY = 86_400_000;

const underWay = new Map<string, Promise<Row[]>>();

async function load(set: CardSet, force: boolean): Promise<Row[]> {
  const { kind, source, read, about } = set;
  const options = { cacheKey: `memo_data_${kind}`, source, read, force, maxAge: DAY };
  const [rows] = await Promise.all([loadDictData(about.code, options), loadAllMeanings()]);
  return toCards(rows, set);
}

/**
 * The cards of a set as they lie on the device; `force` asks the network for them. Whoever asks while
 * they are on their way shares them.
 */
export function loadCardSet(set: CardSet, force = false): Promise<Row[]> {
  const known = underWay.get(set.kind);
  if (known) return known;
  const loading = load(set, force).finally(() => underWay.delete(set.kind));
  underWay.set(set.kind, loading);
  return loading;
}
