import { promiseTimeout } from '@vueuse/core';
import { getCurrentLanguage } from '@/i18n';
import { readsChinese } from '@/i18n/translation';
import type { Search } from '@/languages/dictionary';
import { loadHanzi, placeOf } from '@/text/hanzi';
import { ranked } from '@/text/ranked';
import type { Row } from '@/text/record';
import { MEANING, searchableTexts } from '@/text/search';
import { withoutRemarks } from '@/text/senses';
import { alsoByMeaning, PATIENCE_WITHOUT_HITS } from '@/vocabulary/findByMeaning';
import {
  allMeanings,
  knownMeanings,
  loadDefinitions,
  loadOwed,
  translateField,
} from '@/vocabulary/meanings';
import { loadPinyin } from '@/vocabulary/pinyin';
import type { CardSet } from './cardSets';
import { textOf } from './cards';

/**
 * Milliseconds to wait for the pinyin table. Without it a search finds no Chinese characters by
 * pinyin.
 */
const PATIENCE = 1500;

/** Adds "nv" and "lve" to "nǚ" and "lüè", as one types them on Chinese keyboards. */
const alsoWithV = (text: string): string => text.replace(/([nl])[üǖǘǚǜ]([eēéěè]?)/g, '$&\n$1v$2');

const TONES = ['', '\u0304', '\u0301', '\u030C', '\u0300'];

/** "nǚ" as it is typed with the number of its tone: "nv3"; nothing for a syllable without one. */
function withToneNumber(syllable: string): string {
  const letters = syllable.normalize('NFD').replace('u\u0308', 'v');
  const tone = TONES.findLastIndex((mark) => letters.includes(mark));
  return tone > 0 ? letters.replace(/\p{M}/gu, '') + tone : '';
}

/** Finds the query as it was typed first, then its words in any order. */
const inAnyOrder =
  (find: (query: string) => Row[]) =>
  (query: string): Row[] => {
    const found = find(query);
    const [one, ...others] = query.trim().split(/\s+/);
    if (!one || others.length === 0) return found;
    const sets = others.map((word) => new Set(find(word)));
    const withAll = find(one).filter((row) => sets.every((rows) => rows.has(row)));
    return [...new Set([...found, ...withAll])];
  };

/** How a search learns of texts that are still on their way. */
interface Coming {
  /** Ends when all of them are here, or won't come. */
  arrival: () => Promise<unknown>;
  /** Differs when texts have come. */
  version: () => unknown;
}

/**
 * Answers with the texts that are here, and completes the answer when others have come. Only where
 * there are no hits the screen waits for a moment.
 */
const completing =
  (find: Search, { arrival, version }: Coming): Search =>
  async (query, complete) => {
    const before = version();
    const hits = await find(query, complete);
    const all = loadOwed()
      .then(arrival)
      .then(() => (version() === before ? hits : find(query)));
    void all.then((rows) => rows !== hits && complete?.(rows));
    if (hits.length > 0) return hits;
    return Promise.race([all, promiseTimeout(PATIENCE_WITHOUT_HITS).then(() => hits)]);
  };

const textsOf = (card: Row, set: CardSet, fields: readonly string[] = []): string =>
  fields.map((field) => textOf(card, set, field)).join('\n');

/** The card as its screen shows it to the reader. */
const shownCard = (card: Row, { about }: CardSet): Row =>
  about.detail?.told?.(card, getCurrentLanguage()) ?? card;

/** The names of a card, one a line, also as people type them. */
type NamesOf = (card: Row) => string;

async function namesIn(set: CardSet): Promise<NamesOf> {
  const { search, hanzi = '', pinyin = '' } = set;
  const pinyinOf = hanzi && (await Promise.race([loadPinyin(), promiseTimeout(PATIENCE)]));
  return (card) => {
    const ofHanzi = pinyinOf ? pinyinOf(textOf(card, set, hanzi)).split(' ') : [];
    const ownPinyin = pinyin ? (textOf(card, set, pinyin).split('\n')[0] ?? '').split(' ') : [];
    const numbered = [...ofHanzi, ...ownPinyin].map(withToneNumber).filter(Boolean);
    return [textsOf(card, set, search), ...ofHanzi, ...numbered].join('\n');
  };
}

/** The search through a large dictionary, which puts common characters first. */
async function searchDictionary(
  cards: readonly Row[],
  set: CardSet,
  namesOf: NamesOf,
): Promise<Search> {
  const reader = getCurrentLanguage();
  const common = ranked(cards, (card) => placeOf(textOf(card, set, 'word')));
  const everydayWord = (card: Row) => textOf(card, set, 'chinese_meaning');
  /** Everyday words count more than definitions, and those more than English. */
  function inChinese(card: Row): string {
    const [reading = '', ...english] = textsOf(card, set, set.meanings).split('\n');
    const shown = shownCard(card, set);
    const definition = shown === card ? '' : textsOf(shown, set, set.meanings);
    return [reading, everydayWord(card), definition.replace(/[（）]/g, '\n'), ...english].join(
      MEANING,
    );
  }
  function translated(card: Row): string {
    const chinese = everydayWord(card);
    const told = chinese && withoutRemarks(translateField(card, set.about, chinese).text);
    return `${textsOf(card, set, set.meanings)}\n${told}`;
  }
  // "long" and "can" are pinyin to those who read Chinese, and words to all others.
  const told = readsChinese(reader) ? inChinese : translated;
  const read = async () =>
    inAnyOrder(
      await searchableTexts(common, (card) => alsoWithV(`${namesOf(card)}\n${told(card)}`)),
    );

  let known = knownMeanings();
  let find = await read();
  const loading = Promise.all([allMeanings(reader), loadDefinitions(reader)]);
  let reading = Promise.resolve();
  /** Reads the cards anew where more texts have come; until then nobody waits for them. */
  async function renewed() {
    await loading;
    if (knownMeanings() > known) {
      known = knownMeanings();
      reading = reading.then(async () => {
        find = await read();
      });
    }
    await reading;
  }
  void renewed();
  return completing((query) => find(query), { arrival: renewed, version: () => find });
}

/** The search through any other set, by names and by what they mean in the reader's language. */
async function searchSet(cards: readonly Row[], set: CardSet, namesOf: NamesOf): Promise<Search> {
  const { about, meanings, hanzi } = set;
  const { spelling = (text: string) => text } = about;
  const isChinese = readsChinese(getCurrentLanguage());
  const isDefined = isChinese && !!about.detail?.told;
  const find = inAnyOrder(
    await searchableTexts(cards, (card) =>
      spelling(alsoWithV(`${namesOf(card)}${MEANING}${textsOf(card, set, meanings)}`)),
    ),
  );
  const signsOf = hanzi ? (card: Row) => Array.from(textOf(card, set, hanzi)) : undefined;
  const definitionsOf = (card: Row) =>
    ['meaning', 'inChinese']
      .map((field) => textOf(shownCard(card, set), set, field))
      .filter(Boolean);
  const byMeaning = alsoByMeaning(
    (query) => find(spelling(query)),
    cards,
    about,
    isDefined ? definitionsOf : signsOf,
    isChinese ? (card: Row) => alsoWithV(namesOf(card)).split('\n') : undefined,
  );
  if (!isDefined) return byMeaning;
  const loading = loadDefinitions();
  return completing(byMeaning, { arrival: () => loading, version: knownMeanings });
}

/** Prepares the search through the cards of a set. */
export async function searchIn(cards: readonly Row[], set: CardSet): Promise<Search> {
  const [namesOf] = await Promise.all([namesIn(set), loadHanzi()]);
  return (set.isDictionary ? searchDictionary : searchSet)(cards, set, namesOf);
}
