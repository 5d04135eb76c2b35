import { existsSync } from 'node:fs';
import { expect, test } from 'vitest';
import texts from '@/i18n/catalogues/zh-CN';
import { PAGES } from '@/pages.config';
import type { Row } from '@/text/record';
import { foldExamples } from './hasakeyu';
import {
  CHARACTER_ROUTES,
  DICTIONARY_ROUTES,
  getCharacterRoute,
  getDictionaryRoute,
  getFlashcardHandlerConfig,
  getLanguage,
  getLanguageEmblem,
  getLanguageIconPath,
  getTranslateRoute,
  getTranslateRouteObject,
  getWordDetailRoute,
  isMixinLanguage,
  LANGUAGE_CONFIG,
  LANGUAGES,
  toWord,
  TRANSLATE_ROUTES,
  WORD_DETAIL_ROUTES,
} from '.';
import { readRyukyuan } from './liuqiuyu';
import { readGlyphs } from './naxi';
import { rowOf } from './word';

const codes = Object.keys(LANGUAGES);

test('every language has its screens, its pictures, its word list and a name for its course', () => {
  for (const code of codes) {
    expect(existsSync(`public${getLanguageIconPath(code)}`), code).toBe(true);
    expect(existsSync(`public${getLanguageEmblem(code)}`), code).toBe(true);
    if (getLanguage(code).course) expect(texts).toHaveProperty(`${code}Practice`);
    const url = getFlashcardHandlerConfig(code)?.url;
    if (url) expect(existsSync(`content/${url}`), url).toBe(true);
  }
  const tables = [DICTIONARY_ROUTES, WORD_DETAIL_ROUTES, CHARACTER_ROUTES, TRANSLATE_ROUTES];
  const missing = tables
    .flatMap(Object.values)
    .filter((route) => !PAGES.has(route.replace(/^\/|\?.*/g, '')));
  expect(missing).toEqual([]);
  expect(Object.keys(DICTIONARY_ROUTES)).toEqual(codes);
});

test('a code without an entry gets the general screen, or none', () => {
  expect(getDictionaryRoute('ipa')).toBe('/pages/dict/search');
  expect(getWordDetailRoute('Nushu')).toBe('/pages/index/wordDetail');
  expect(getWordDetailRoute('dawoer')).toBe('/pages/index/wordDetail');
  expect(getCharacterRoute('hakka')).toBe('/pages/memo/index');
  expect(getTranslateRoute('chaoxianyu')).toBeNull();
  expect(getTranslateRouteObject('chaoxianyu')).toMatchObject({
    route: '/pages/memo/hanyuyangwen-converter',
  });
  expect(getTranslateRouteObject('constructor')).toBeNull();
  expect(getLanguageIconPath('en')).toBe('/static/images/morentouxian.png');
});

test.each([
  ['nushu', 'cdn-csv'],
  ['wayu', 'cdn-json'],
  ['suzhouhua', 'cloud'],
  ['liuqiuyu', 'special'],
  ['naxi', 'mixin'],
  ['huiyu', 'mixin'],
  ['yiyu', 'cloud-default'],
  ['tailue', 'cloud-default'],
  ['', undefined],
])('%j reads its words from %s', (code, sourceType) => {
  expect(getFlashcardHandlerConfig(code)?.sourceType).toBe(sourceType);
  expect(isMixinLanguage(code)).toBe(sourceType === 'mixin');
});

test('what cards show is said by the languages', () => {
  expect(LANGUAGE_CONFIG.NO_PINYIN_LANGUAGES).toContain('buyiyu');
  expect(LANGUAGE_CONFIG.VERTICAL_LANGUAGES).toEqual(['manchu', 'mongolian']);
  expect(LANGUAGE_CONFIG.LANGUAGES_WITH_INPUT).toEqual(expect.arrayContaining(['naxi', 'tailue']));
  expect(LANGUAGE_CONFIG.MEANING_TRUNCATE_LENGTH).toMatchObject({ default: 25, zangyu: 30 });
  expect(LANGUAGE_CONFIG.MEANING_TRUNCATE_LENGTH).not.toHaveProperty('nushu');
});

test.each<[string, Row | Row[], Row]>([
  [
    'huyu',
    { 沪语: '侬好', wupin: 'non ho', 汉字: '你好' },
    { word: '侬好', phonetic: 'non ho', meaning: '你好' },
  ],
  ['ewenkeyu', [{ cyrillic: 'умун', latin: 'umun' }], { word: 'умун', pinyin: 'umun' }],
  [
    'yiyu',
    { yi_word: 'ꆈꌠ', senses: [{ zhs: '诺苏' }, { zhs: '彝族' }] },
    { word: 'ꆈꌠ', meaning: '诺苏；彝族' },
  ],
  ['yiyu', { word: 'ꆈ', pinyin: 'nuo', ipa: 'nɔ˧' }, { pinyin: 'nuo/nɔ˧' }],
  ['yiyu', { word: 'ꆈ', ipa: 'nɔ˧' }, { pinyin: 'nɔ˧' }],
  ['liuqiuyu', { word: 'x【y】', pinyin: 'w' }, { word: 'x', pinyin: 'w', audioUrls: [] }],
  ['mosuoyu', { word: 'Na', examples: 'a| |b' }, { examples: ['a', 'b'] }],
  [
    'wenzhouhua',
    { word: '渠', examples_text: '甲｜｜乙｜丙', examples_audio: '1.mp3||3.mp3' },
    {
      examples: [
        { text: '甲', audio: '1.mp3' },
        { text: '乙', audio: '3.mp3' },
        { text: '丙', audio: '' },
      ],
    },
  ],
  ['wenzhouhua', { word: '渠', examples: '甲｜' }, { examples: [{ text: '甲', audio: '' }] }],
  ['dulong', { word: 'ti', definitions: '[{"zh": "一"}]' }, { definitions: [{ zh: '一' }] }],
  ['dulong', { word: 'ti', definitions: '[{' }, { word: 'ti', definitions: [] }],
  ['tailue', { word: 'a', definition: 'b' }, { word: 'a', meaning: 'b', definition: 'b' }],
])('a word of %s', (code, row, word) => {
  const made = toWord(getLanguage(code), row);
  expect(made).toMatchObject(word);
  // A word screen gets the word made anew from its row.
  expect(toWord(getLanguage(code), made.fullData)).toMatchObject(word);
});

test('Ryukyuan words come from a tab-separated file', () => {
  const [note, bare] = readRyukyuan(
    '词头\t写法\t汉语释义\nx【y】z\tw\tm\t2\ta.mp3; ;https://b/c.mp3\r\n【n】\tw\tm\nshort\tline\n',
  ).map((row) => toWord(getLanguage('liuqiuyu'), row));
  expect(note).toMatchObject({ word: 'xz', wordRaw: 'x【y】z', annotation: 'y', pinyin: 'w' });
  expect(note?.audioUrls).toEqual(['a.mp3', 'https://b/c.mp3']);
  expect(bare).toMatchObject({ word: '【n】', annotation: 'n', meaning: 'm' });
});

test('Dongba glyphs come from a table of a page', () => {
  const row = (...cells: string[]) => `<tr><td>${cells.join('</td><td>')}</td></tr>`;
  const glyphs = readGlyphs(
    row('No', 'Dongba', 'IPA', 'English', 'Chinese', 'Domain', 'Unicode') +
      row('1', '日', '$bi^{33}$', 'sun', '<b>太阳</b>', 'F: sky', 'U+13000'),
  );
  expect(glyphs.map((glyph) => toWord(getLanguage('naxi'), glyph))).toMatchObject([
    { word: '日', meaning: '太阳', inEnglish: 'sun', sound: 'bi33', area: '' },
  ]);
});

test('Kazakh rows of one word are one word with its examples', () => {
  const word = { arabic: 'سالەم', cyrillic: 'сәлем', latin: 'sälem', definition: '你好' };
  const rows = [
    word,
    { ...word, example_main_text: 'a' },
    { arabic: 'x' },
    { ...word, example_translation: 'b' },
  ];
  const folded = foldExamples(rows);
  expect(folded).toHaveLength(2);
  expect(folded[0]?.examples).toEqual([
    { arabic: '', main_text: 'a', translation: '' },
    { arabic: '', main_text: '', translation: 'b' },
  ]);
  expect(foldExamples([{ word: 'a' }, { word: 'b', examples: 'c|d' }])).toEqual([
    { word: 'a', examples: [] },
    { word: 'b', examples: ['c', 'd'] },
  ]);
});

test('empty fields of a record don’t hide those of the row in it', () => {
  const wrapped = { word: 'ཆུ', phonetic: '', fullData: { word: 'ཆུ', phonetic: 'tɕʰu' } };
  expect(rowOf(getLanguage('zangyu'), wrapped)).toMatchObject({ phonetic: 'tɕʰu' });
});
