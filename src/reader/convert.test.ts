/*
 * Checks how tables are read, how text is written with them, and how it is cut into sentences.
 */
import { expect, it } from 'vitest';
import { convert, readTable, sentencesOf } from './convert';
import { SCRIPTS, type ReadingScript } from './scripts';

/**
 * One entry of each shape: a string, a list whose first item counts, and a record read by its
 * field.
 */
const table = readTable({ 人: 'ren', 天: ['tian', 'x'], 地: { hangul: 'di' } }, 'hangul');
const script = (type: string) => SCRIPTS[type] as ReadingScript;

it.each([
  ['cyrillic', '天地，人x', 'tian di，renx'],
  ['tibetan', '天地，人。', 'tiandi༔ren།'],
  ['mongolian', '天人。', 'tian ren᠃'],
  ['nushu', '天天　　1人', 'tian\u{1B1BF}　　1ren'],
])('writes Chinese in %s', (type, text, written) => {
  expect(convert(text, table, script(type))).toBe(written);
});

it('reads a list of characters too', () => {
  expect(readTable([{ c: '人', hn: 'れん' }], 'hn').get('人')).toBe('れん');
});

it('cuts a text into sentences and keeps its paragraphs apart', () => {
  // The '' marks the blank line; a single line break only ends a sentence.
  expect(sentencesOf('<b>一。二；三</b>\n四\n\n五！')).toEqual([
    '一。',
    '二；',
    '三',
    '四',
    '',
    '五！',
  ]);
});
