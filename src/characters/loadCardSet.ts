import type { Row } from '@/text/record';
import { loadDictData } from '@/vocabulary/load';
import { loadAllMeanings } from '@/vocabulary/meanings';
import { shared } from '@/utils/shared';
import type { CardSet } from './cardSets';
import { toCards } from './cards';

const DAY = 86_400_000;

const load = shared(async (kind: string, set: CardSet, force: boolean): Promise<Row[]> => {
  const { source, read, about } = set;
  const options = { cacheKey: `memo_data_${kind}`, source, read, force, maxAge: DAY };
  const [rows] = await Promise.all([loadDictData(about.code, options), loadAllMeanings()]);
  return toCards(rows, set);
});

/** The cards of a set as they lie on the device; `force` asks the network for them. */
export const loadCardSet = (set: CardSet, force = false): Promise<Row[]> =>
  load(set.kind, set, force);
