import { shallowReactive } from 'vue';
import type { Row } from '@/text/record';
import { loadDictData } from '@/vocabulary/load';
import { loadAllMeanings } from '@/vocabulary/meanings';
import { shared } from '@/utils/shared';
import type { CardSet } from './cardSets';
import { toCards } from './cards';

const DAY = 86_400_000;

/** The first cards of long sets, which show while the others are on their way. */
export const firstCards = shallowReactive(new Map<string, readonly Row[]>());

/** The cards of a set as they lie on the device; `force` asks the network for them. */
export const loadCardSet = shared(
  async (set: CardSet, force?: boolean): Promise<Row[]> => {
    const { kind, source, read, about, groupOf } = set;
    const loading = loadDictData(about.code, {
      cacheKey: `memo_data_${kind}`,
      source,
      read,
      force,
      maxAge: DAY,
      // Under headings the others would come between them.
      onFirst: groupOf ? undefined : (rows) => void firstCards.set(kind, toCards(rows, set)),
    });
    const [rows] = await Promise.all([loading, loadAllMeanings()]);
    // What has lost its rest is no set.
    if (rows.length === 0) firstCards.delete(kind);
    return toCards(rows, set);
  },
  ({ kind }) => kind,
);
