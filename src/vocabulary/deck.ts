import { getLanguage } from '@/languages';
import { columnsOf } from '@/languages/word';
import { dataCache } from '@/platform/dataCache';
import { storage } from '@/platform/storage';
import { whenQuiet } from '@/platform/system';
import { shuffled } from '@/utils/shuffled';
import { loadCloudDataForUnknown, openVocabulary } from './load';
import { inPieces } from '@/text/inPieces';
import { first, type Row } from '@/text/record';

const DAY = 86_400_000;
const COPY_VERSION = '1.0.1';
const COPY_SIZE = 200;

/** Facts about a stored deck, kept apart so that it needn't be read for them. */
export interface VocabCacheMeta {
  timestamp: number;
  version: string;
  size: number;
  language: string;
}

const keyOf = (code: string) => `vocabData_${code}`;
const metaKeyOf = (code: string) => `${keyOf(code)}_metadata`;

export const isFresh = (meta: VocabCacheMeta | undefined, now = Date.now()): boolean =>
  meta?.version === COPY_VERSION && now >= meta.timestamp && now - meta.timestamp <= DAY;

async function keep(code: string, deck: readonly Row[], timestamp: number): Promise<void> {
  const copy = deck.slice(0, COPY_SIZE);
  const size = copy.length;
  if (!(await dataCache.set(keyOf(code), copy))) return;
  storage.set(metaKeyOf(code), {
    timestamp,
    version: COPY_VERSION,
    size,
    language: code,
  } satisfies VocabCacheMeta);
}

const storedDeck = async (code: string): Promise<Row[]> =>
  (await dataCache.get<Row[]>(keyOf(code))) ?? [];

/**
 * Limits rows, or the indices of rows, to as many as the language's cards take, drawn at random.
 */
export function sample<One>(code: string, rows: readonly One[]): readonly One[] {
  const most = getLanguage(code).maxWords ?? Infinity;
  return rows.length > most ? shuffled(rows).slice(0, most) : rows;
}

/** Shuffles the rows that have a headword; the language's `firstWord` leads the deck. */
export function deckOf(code: string, rows: readonly Row[]): Row[] {
  const language = getLanguage(code);
  const { firstWord } = language;
  const headword = (row: Row) => first(row, columnsOf(language, 'word'));
  const deck = shuffled(sample(code, rows.filter(headword)));
  const place = firstWord ? deck.findIndex((row) => headword(row) === firstWord) : -1;
  if (place > 0) deck.unshift(...deck.splice(place, 1));
  return deck;
}

/** Makes a deck of a vocabulary's rows and stores it; empty when they hold no word. */
export function processLangData(code: string, rows: readonly Row[], timestamp = Date.now()): Row[] {
  const deck = deckOf(code, rows);
  if (deck.length > 0) void keep(code, deck, timestamp);
  return deck;
}

export interface Deck {
  /** The cards that are shown first. */
  first: readonly Row[];
  /** Reads all cards and stores them on the device: that can wait until the first are shown. */
  readAll: () => Promise<readonly Row[]>;
}

const whole = (rows: readonly Row[]): Deck => ({ first: rows, readAll: async () => rows });

/** The number of cards that are read before any is shown. */
const FIRST = 12;
/**
 * Swiping back from the first card shows the last: 5 of the first 12 cards go to the deck's end.
 */
const BESIDE = 5;

/**
 * Draws a deck from all words of a language. Only the first cards are read at once, unless a
 * certain word has to lead the deck.
 */
async function newDeck(code: string): Promise<Deck> {
  const { size, rowsAt } = await openVocabulary(code);
  const all = Array.from({ length: size }, (_, place) => place);
  const places = shuffled(sample(code, all));
  const hasLeader = Boolean(getLanguage(code).firstWord);
  const seen = hasLeader ? [] : deckOf(code, rowsAt(places.slice(0, FIRST)));
  if (seen.length <= BESIDE) return whole(processLangData(code, rowsAt(places)));

  async function readAll() {
    const others: Row[] = [];
    await inPieces(places.slice(FIRST), (piece) => void others.push(...rowsAt(piece)));
    const seam = seen.length - BESIDE;
    const deck = [...seen.slice(0, seam), ...deckOf(code, others), ...seen.slice(seam)];
    void keep(code, deck, Date.now());
    return deck;
  }
  return { first: seen, readAll };
}

/**
 * Milliseconds after which a new deck is made in the background, even if the network isn't quiet.
 */
const PATIENCE = 10_000;

/**
 * The flash cards of a language: the deck on the device, else a new one. When the stored deck is
 * older than a day, a new one is made for the next time. The rows become words when they are shown.
 */
export async function findDeck(code: string): Promise<Deck> {
  const meta = storage.get<VocabCacheMeta>(metaKeyOf(code));
  const copy = meta ? deckOf(code, await storedDeck(code)) : [];
  if (copy.length > 0) {
    if (!isFresh(meta)) whenQuiet(async () => void (await newDeck(code)).readAll(), PATIENCE);
    return whole(copy);
  }
  const deck = await newDeck(code);
  if (deck.first.length > 0) return deck;
  // These words stand in for the language's own. Stored as outdated, they make room for those the
  // next time.
  return whole(processLangData(code, await loadCloudDataForUnknown(code), 0));
}
