import type { Row } from '@/text/record';
import { loadDictData } from '@/vocabulary/load';
import { loadAllMeanings } from '@/vocabulary/meanings';
import { shared } from '@/utils/shared';
import type { CardSet } from './cardSets';
import { toCards } from './cards';

const DAY = 86_400_000;

interface Asked {
  /** Asks the network, whatever lies on the device. */
  force?: boolean;
  /** Gets the first cards of a long set while the others are on their way. */
  onFirst?: (cards: Row[]) => void;
}

const load = shared(async (kind: string, set: CardSet, asked: Asked): Promise<Row[]> => {
  const { source, read, about } = set;
  const loading = loadDictData(about.code, {
    cacheKey: `memo_data_${kind}`,
    source,
    read,
    force: asked.force,
    maxAge: DAY,
    onFirst: (rows) => asked.onFirst?.(toCards(rows, set)),
  });
  const [rows] = await Promise.all([loading, loadAllMeanings()]);
  return toCards(rows, set);
});

/** The cards of a set as they lie on the device, else as the network has them. */
export const loadCardSet = (set: CardSet, asked: Asked = {}): Promise<Row[]> =>
  load(set.kind, set, asked);
