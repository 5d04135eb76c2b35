// @vitest-environment jsdom
import { beforeAll, expect, it, vi } from 'vitest';
import { setLanguage } from '@/i18n';
import { getLanguage } from '@/languages';
import { dictionaryOf } from '@/languages/dictionary';
import { storage } from '@/platform/storage';
import { alsoByMeaning } from './findByMeaning';
import { loadAllMeanings, translate } from './meanings';
import { partOfSpeech } from './partOfSpeech';

const STORE: Record<string, object> = {
  'meanings/fr.json': { 咖啡: 'café', 水: 'eau', 雨水: 'eau de pluie', 罪: 'péché', 桃: 'pêche' },
  'meanings/hi.json': { 水: 'पानी' },
  'meanings/en.json': {
    ...{ 咖啡: 'coffee', 水: 'water', 喝: 'to drink' },
    ...{ '画|名词': 'picture', '画|动词': 'to draw' },
    ...{ 糖: 'sugar', 吃: 'to eat', 肉: 'meat' },
  },
  'meanings/zh-TW.json': { 国家: '國家', 水: '水' },
  'meanings/particular/english.json': { 萨满: 'shaman', 饮: 'to drink' },
};
vi.mock('@/platform/http', () => ({
  http: {
    json: async (url: string) => {
      const body = STORE[url.replace(/.*(?=meanings)/, '')];
      return { status: body ? 200 : 404, body };
    },
  },
}));

beforeAll(async () => {
  storage.set('app_language', 'fr');
  await Promise.all(['fr', 'hi', 'zh-TW'].map((reader) => loadAllMeanings(reader)));
});

it.each([
  ['fr', '水', 'eau', 'fr'],
  ['fr', '饮', 'to drink', 'en'],
  ['fr', '萨满', 'shaman', 'en'],
  ['fr', '贝子', '贝子', 'zh-CN'],
  ['fr', '貝子', '貝子', 'zh-CN'],
  ['fr', '薩滿', 'shaman', 'en'],
  ['fr', '飲', 'to drink', 'en'],
  ['en', '萨满', 'shaman', 'en'],
  ['zh-TW', '萨满', '萨满', 'zh-CN'],
  ['zh-TW', '国家', '國家', 'zh-TW'],
  ['zh-TW', '❶国家。❷水的总称。', '❶国家。❷水的总称。', 'zh-CN'],
  ['zh-CN', '水', '水', 'zh-CN'],
])('a reader of %s gets %s as "%s", which is %s', (reader, chinese, text, language) => {
  expect(translate(chinese, {}, reader)).toEqual({ text, language });
});

it('a word that its own row explains in English keeps that', () => {
  expect(translate('贝子', { english: 'prince | lord' }, 'fr').text).toBe('prince; lord');
});

it('a part of speech in traditional characters is known, and tells two meanings apart', async () => {
  expect(translate('畫', { partOfSpeech: '動詞' }, 'fr').text).toBe('to draw');
  await setLanguage('en');
  expect(partOfSpeech('動詞')).toBe(partOfSpeech('动词'));
  await setLanguage('fr');
});

const WORDS = [
  { word: 'kaf', meaning: '咖啡；水' },
  { word: 'ja', meaning: '咖啡' },
  { word: 'jau', meaning: '雨水' },
  { word: 'eau', meaning: '喝' },
  { word: 'teau', meaning: '贝子' },
  { word: 'mee', meaning: '水' },
  { word: 'câf', meaning: '贝子' },
  { word: 'bo', meaning: '王', en: 'prince (heir, duke), lord' },
  { word: 'ta', meaning: '罪' },
  { word: 'to', meaning: '桃' },
];

it.each([
  // Words that mean just this, then words that mean it among others.
  ['cafe', 'ja kaf'],
  ['COFFEE', 'ja kaf'],
  ['drink', 'eau'],
  // The word itself, then words that mean it, whose meaning begins so, and that only contain it.
  ['eau', 'eau mee kaf jau teau'],
  ['to drink', 'eau'],
  ['lord', 'bo'],
  ['prince, lord', 'bo'],
  ['duke', ''],
  ['pluie', 'jau'],
  // Words that mean it, then those whose meaning contains it.
  ['水', 'mee kaf jau'],
  // The word that differs only by its marks, then words whose meaning begins so.
  ['caf', 'câf kaf ja'],
  // The meaning with the same marks, then the one with others.
  ['pêche', 'to ta'],
  ['péché', 'ta to'],
  ['peche', 'ta to'],
  // English has no marks.
  ['lôrd', ''],
])('"%s" finds %s', async (query, found) => {
  const here = (text: string) =>
    WORDS.filter(({ word, meaning }) => word.includes(text) || meaning.includes(text));
  const search = alsoByMeaning(here, WORDS, getLanguage('x'));
  expect((await search(query)).map(({ word }) => word).join(' ')).toBe(found);
});

it.each(['zh-CN', 'zh-TW'])('letters are pinyin to a reader of %s first', async (reader) => {
  await setLanguage(reader);
  const words = [
    { word: '故', meaning: '所以', en: 'so' },
    { word: '三', phonetic: 'so33', meaning: '三' },
  ];
  const search = alsoByMeaning(() => words.slice(1), words, getLanguage('x'));
  expect((await search('so')).map(({ word }) => word)).toEqual(['三', '故']);

  // A search that forgives slips also finds "taoer" for "water".
  const others = [
    { word: 'taoer', meaning: '桃' },
    { word: 'water pipe', meaning: '管' },
    { word: 'usu', meaning: '水' },
  ];
  const forgiving = alsoByMeaning(() => others.slice(0, 2), others, getLanguage('x'));
  const found = (await forgiving('water')).map(({ word }) => word);
  expect(found).toEqual(['water pipe', 'usu', 'taoer']);
});

it.each([
  ['en', 'hakka', 'su', '手 糖'],
  ['zh-CN', 'manchu', 'eat', 'jembi yali'],
  ['zh-CN', 'manchu', 'yal', 'yali'],
])('to a reader of %s, %s "%s" finds %s', async (reader, code, query, found) => {
  await setLanguage(reader);
  const words = [
    { word: '糖', definition: '糖', pron_sixian: 'tong11' },
    { word: '手', definition: '手', pron_sixian: 'su31' },
    { word: 'yali', definition: '肉', english: 'meat' },
    { word: 'jembi', definition: '吃', english: 'to eat' },
  ];
  const language = getLanguage(code);
  const search = alsoByMeaning(
    await dictionaryOf(language).search(words, language),
    words,
    language,
  );
  expect((await search(query)).map(({ word }) => word).join(' ')).toBe(found);
});
