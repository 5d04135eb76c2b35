import { shallowReactive } from 'vue';
import type { Row } from '@/text/record';
import { loadDictData } from '@/vocabulary/load';
import { loadAllMeanings } from '@/vocabulary/meanings';
import { shared } from '@/utils/shared';
import type { CardSet } from './cardSets';
import { toCards } from './cards';

const DAY = 86_400_000;

/** The first cards of long sets, which show while the others load. */
export const firstCards = shallowReactive(new Map<string, readonly Row[]>());

/** The cards of a set, from the device if it has them; `force` asks the network. */
export const loadCardSet = shared(
  async (set: CardSet, force?: boolean): Promise<Row[]> => {
    const { kind, source, read, about, groupOf } = set;
    const loading = loadDictData(about.code, {
      cacheKey: `memo_data_${kind}`,
      source,
      read,
      force,
      maxAge: DAY,
      // Not for sets with headings: cards that load later would go between the first ones.
      onFirst: groupOf ? undefined : (rows) => void firstCards.set(kind, toCards(rows, set)),
    });
    const [rows] = await Promise.all([loading, loadAllMeanings()]);
    // The rest of the set didn't load: forget its first cards too.
    if (rows.length === 0) firstCards.delete(kind);
    return toCards(rows, set);
  },
  ({ kind }) => kind,
);
