/*
 * Checks the three splitters for bilingual text, the pairing of their pieces, and the way from a
 * whole text to parts and passages.
 */
import { expect, it } from 'vitest';
import { pairsOf, portionsOf, passagesOf, SPLITTERS } from './sentences';

const { sentences, paragraphs, lines } = SPLITTERS;
/**
 * Splitting this gives nine sentences and an empty piece after the last mark. That makes ten, just
 * enough to escape the runs of five characters.
 */
const ten = '一。二！三？四\n五.六。七。八。九。';

// 甲，乙。 gives only two pieces at its full stop, one of them empty, so it is cut at its comma
// instead and keeps its 。.
it.each([
  ['sentences lose the marks that end them', sentences, `<b>${ten}</b>`, [...'一二三四五六七八九']],
  [
    'a quotation is closed where it ends',
    sentences,
    '曰：“知之乎？”对。' + ten,
    ['曰：“知之乎”', '对', ...'一二三四五六七八九'],
  ],
  [
    'a paragraph of one sentence is cut at its commas',
    sentences,
    `${ten}\n \n甲，乙。`,
    [...'一二三四五六七八九', '甲', '乙。'],
  ],
  [
    'a short text comes in runs of five characters',
    sentences,
    '你好。 我𠀀好。',
    ['你好。我𠀀', '好。'],
  ],
  ['paragraphs keep their lines', paragraphs, ' 一。\n二\n\n\n三 ', ['一。\n二', '三']],
  ['a short line stays whole', lines, '一。二。\n\n三', ['一。二。', '三']],
  [
    'a quotation that is cut at its commas keeps its marks',
    sentences,
    `${ten}\n\n甲，“乙。”`,
    [...'一二三四五六七八九', '甲', '“乙。”'],
  ],
  [
    'a long line comes in sentences with their marks',
    lines,
    `“${'一'.repeat(30)}？！” ${'二'.repeat(30)}。’”`,
    [`“${'一'.repeat(30)}？！”`, `${'二'.repeat(30)}。’”`],
  ],
])('%s', (_, split, text, pieces) => {
  expect(split(text)).toEqual(pieces);
});

it('sets two given texts side by side, piece by piece', () => {
  expect(pairsOf('a\n\nb\n\nc', '甲\n\n乙', paragraphs)).toEqual([
    { lines: [{ text: 'a' }], chinese: '甲' },
    { lines: [{ text: 'b' }], chinese: '乙' },
    { lines: [{ text: 'c' }], chinese: '' },
  ]);
});

it('shows a whole text in passages of titles, paragraphs and verses', () => {
  // With the title's 3 characters and 德。 this fills a passage exactly: 3 + 145 + 2 = 150. The
  // verse after it must therefore open a new one.
  const long = '道'.repeat(145);
  expect(passagesOf(`第一章\n\n　　${long}\n德。\n\n人之初。性本善。\n性相近。`)).toEqual([
    {
      lines: [
        { text: '第一章', kind: 'title', isFirst: true },
        { text: long, isFirst: true },
        { text: '德。' },
      ],
    },
    {
      lines: [
        { text: '人之初。', kind: 'verse', isFirst: true },
        { text: '性本善。', kind: 'verse' },
        { text: '性相近。', kind: 'verse' },
      ],
    },
  ]);
});

it('reads a book of a million characters in parts, and loses none', () => {
  // The second book has no mark to cut at, so it falls into 18 parts of exactly 50,000 characters
  // and a last one of 100,000.
  for (const book of ['天地玄黄。\n\n宇宙洪荒。\n'.repeat(80_000), '天'.repeat(1_000_000)]) {
    const parts = portionsOf(book);
    expect(parts.length).toBeGreaterThan(8);
    expect(parts.join('')).toBe(book);
    const drawn = passagesOf(book).flatMap(({ lines }) => lines.map(({ text }) => text));
    expect(drawn.join('')).toBe(book.replace(/\n/g, ''));
    expect(drawn.every((text) => text.length <= 500)).toBe(true);
  }
});
