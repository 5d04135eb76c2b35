import { readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import { APP_LANGUAGES } from '@/i18n/languages';
import { getLanguage, LANGUAGES } from '@/languages';
import { columnsOf, toWord } from '@/languages/word';
import type { LevelRecord } from '@/levels/units';
import { explainer, wholeTexts, type Explain } from '@/text/meanings';
import { first, type Row } from '@/text/record';
import { levelFile } from '../server/languages';
import { meaningOf } from './courses';
import { readExplanations } from './explanations';
import { meanings, readLists, readWords } from './make';
import { table as cells } from './table';

const LONGEST = 36;

/** The readers that need the meanings in their own language. */
const readers = APP_LANGUAGES.map(({ code }) => code).filter(
  (code) => code !== 'zh-CN' && code !== 'en',
);

const explanations = readExplanations();
const lists = new Map(await readLists());

it.each(readers)('every shared meaning has a text in %s that fits a card', (code) => {
  const texts = explanations.get(code) ?? new Map<string, string>();
  const faults = meanings.flatMap(({ id }) => {
    const text = texts.get(id) ?? '';
    const isFit = text && text === text.trim() && text === text.normalize();
    return isFit && Array.from(text).length <= LONGEST ? [] : `${id}: ${text}`;
  });
  expect(faults).toEqual([]);
  expect(texts.size).toBe(meanings.length);
});

it('every other text that is taught has a translation of its own in every language', () => {
  const own = new Set([...meanings, ...cells('senses.csv')].map(({ zh }) => zh));
  const taught = [...lists.keys()].flatMap(readWords).map(meaningOf);
  // A sign's characters are a list, which is put together from theirs.
  expect(taught.filter((text) => !own.has(text) && !text.includes('、'))).toEqual([]);
  const texts = cells('senses.csv').map(({ zh = '' }) => zh);
  const isFit = (text = '') => text && text === text.trim() && text === text.normalize();
  const faults = readers
    .filter((code) => code !== 'zh-TW')
    .flatMap((code) => {
      const known = new Map(cells(`senses/${code}.csv`).map(({ zh, text }) => [zh, text]));
      return texts.filter((zh) => !isFit(known.get(zh))).map((zh) => `${code}: ${zh}`);
    });
  expect(faults).toEqual([]);
});

const stored = (file: string) =>
  JSON.parse(readFileSync(new URL(`../content/${file}`, import.meta.url), 'utf8'));
const table = (name: string) => stored(`meanings/${name}.json`);
/** Explains a text to the readers of a language, as the app does. */
const explainIn = (reader: string) => {
  const senses = reader === 'zh-TW' ? table('particular/zh-TW') : table(`senses/${reader}`);
  const rare = reader === 'en' ? table('particular/english') : {};
  return explainer(table(reader), { senses, rare });
};
const inEnglish = explainIn('en');

/** A word's Chinese meaning, the text by which it is translated, and its part of speech. */
interface Shown {
  meaning: string;
  chinese: string;
  partOfSpeech: string;
}

/** The texts of a language's words, as the app reads them. */
async function shownTexts(code: string): Promise<Shown[]> {
  const language = getLanguage(code);
  const list = lists.get(code);
  const file = list?.files.find(({ path }) => !path.endsWith('.txt'));
  return readWords(code).flatMap((word, place) => {
    const row = file?.row(word, place) as Row | undefined;
    if (!row) return [];
    const record = toWord(language, row);
    const partOfSpeech = first(record, columnsOf(language, 'wordClass'));
    const chinese = first(record, columnsOf(language, 'inMandarin')) || record.meaning;
    return [{ meaning: record.meaning, chinese, partOfSpeech }];
  });
}

const inTraditional = wholeTexts(table('zh-TW'), table('particular/zh-TW'));

it('readers of Traditional Chinese get every text, and the whole of it', async () => {
  const shown = await Promise.all(Object.keys(LANGUAGES).map(shownTexts));
  const missing = shown.flat().filter(({ meaning }) => !inTraditional(meaning));
  expect(missing).toEqual([]);
  expect(inTraditional('太阳；日子。象太阳之形')).toBe('太陽；日子。象太陽之形');
  expect(inTraditional('奶干')).toBe('奶乾');
});

const share = (texts: readonly Omit<Shown, 'meaning'>[], explain: Explain) =>
  texts.filter(({ chinese, partOfSpeech }) => explain(chinese, partOfSpeech)).length / texts.length;

/** A cartoon has names of its own: few are shared. */
const PARTICULAR = ['yangwen'];

it.each(Object.keys(LANGUAGES).filter((code) => code !== 'sanskrit'))(
  'the words of %s are explained in every interface language',
  async (code) => {
    const texts = await shownTexts(code);
    if (texts.length === 0) return;
    const unexplained = texts.filter(
      ({ chinese, partOfSpeech }) => !inEnglish(chinese, partOfSpeech),
    );
    expect(unexplained).toEqual([]);
    if (PARTICULAR.includes(code)) return;
    const poor = readers.flatMap((reader) => {
      const known = share(texts, explainIn(reader));
      return known < 0.9 ? `${reader}: ${known.toFixed(2)}` : [];
    });
    expect(poor).toEqual([]);
  },
);

const courses = Object.keys(LANGUAGES).flatMap((code) => {
  const file = levelFile(code);
  return file ? [{ code, file }] : [];
});

it.each(courses)('the course of $code is explained in every interface language', ({ file }) => {
  const levels = Object.values(stored(file) as Record<string, LevelRecord>);
  const texts = new Set(levels.flatMap(({ words }) => words.map(({ hanzi }) => String(hanzi))));
  const words = [...texts].map((chinese) => ({ chinese, partOfSpeech: '' }));
  const poor = readers.flatMap((reader) => {
    const known = share(words, explainIn(reader));
    return known < 0.95 ? `${reader}: ${known.toFixed(3)}` : [];
  });
  expect(poor).toEqual([]);
});
