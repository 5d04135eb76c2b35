import { expect, it } from 'vitest';
import { conversionOf, CONVERSIONS, makeConverter, type Conversion } from './conversions';

const table = new Map(Object.entries({ 人: 'a', 天: 'b', 地: 'c', 天地: 'd' }));
const write = (type: string, text: string, entries = table) =>
  makeConverter(conversionOf(type) as Conversion, entries).write(text);

const mongolian = new Map(Object.entries({ 中: 'ᠠ', 国: 'ᠪ', 人: 'ᠴ', 民: 'ᠳ' }));
const phagspa = new Map(Object.entries({ 中: 'ꡀ', 国: 'ꡁ' }));

it.each([
  ['the longest word wins', 'yanwen', '天地人天', 'dab'],
  [
    'Nüshu marks a repeated character',
    'nushu',
    '人人人，人人x',
    'a\u{1B1BF}\u{1B1BF}，a\u{1B1BF}x',
  ],
  ['but no other sign', 'nushu', '　　11２２！！xx', '　　11２２！！xx'],
  [
    'a blank stands between words, never beside a mark',
    'xiaoerjing',
    '人天，人。1人 天',
    'a b،a。1 a b',
  ],
  ['Arabic words stay whole', 'xiaoerjing', 'سلام，人سلام人', 'سلام،a سلام a'],
  ['a rare character stays whole', 'yangwen', '人𠀀，', 'a 𠀀 ，'],
  ['Cyrillic words stand apart', 'cyrillic', '人天。', 'a b 。'],
  ['marks come before the table', 'tibetan', '人，3.14...', 'a༔3།14…'],
])('%s', (_, type, text, written) => {
  expect(write(type, text)).toBe(written);
});

it('parts the words of scripts in columns, and keeps what is written in them', () => {
  expect(write('mongolian', '中国，人民。', mongolian)).toBe('ᠠ ᠪ\u1802 ᠴ ᠳ\u1803');
  expect(write('mongolian', '中ᠠ。', mongolian)).toBe('中ᠠ。');
  expect(write('bahaspa', '中国（中）国。', phagspa)).toBe('ꡀ ꡁ（ꡀ）ꡁ。');
});

it('writes a whole book in one go', () => {
  const book = '中国，人民。'.repeat(10_000);
  expect(write('mongolian', book, mongolian)).toHaveLength(9 * 10_000 + 9_999);
});

it('reads the tables of each script', () => {
  const { read: nushu } = conversionOf('nushu') as Conversion;
  const signs = nushu?.([{ 人: ['a', 'b'], 天: '' }, { 人: 'rén', 天: 'tiān' }, { tiān: 'c' }], '');
  expect([...(signs ?? [])].sort()).toEqual([
    ['人', 'a'],
    ['天', 'c'],
  ]);
  const { read: kana } = conversionOf('jiaming') as Conversion;
  const rows = [{ c: '人', h: 'れん', kn: 'レン' }, { c: '天' }];
  expect(kana?.([rows], 'katakana_no_tone')).toEqual(
    new Map([
      ['人', 'レン'],
      ['天', '天'],
    ]),
  );
  expect(kana?.([rows], 'katakana')?.get('人')).toBe('れん');
});

it('no table lies on the device where another one does', () => {
  const tables = CONVERSIONS.flatMap((conversion) => conversion.tables);
  const places = new Map(tables.map(({ key, file }) => [key, file]));
  expect(tables.filter(({ key, file }) => places.get(key) !== file)).toEqual([]);
});
