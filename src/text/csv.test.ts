import { expect, test } from 'vitest';
import { parseCSVRows } from './csv';

test.each([
  ['no text', '', []],
  ['names alone', 'a,b\n\n  \n', []],
  ['a byte-order mark and CRLF', '\uFEFFa,b\r\n1,2\r\n', [{ a: '1', b: '2' }]],
  ['commas, quotes and line feeds in quotes', 'a,b\n"1,""x""\ny",2', [{ a: '1,"x"\ny', b: '2' }]],
  [
    'quotes within a cell and behind a blank',
    'a,b,c\n一,a,"one"x\n二, "b,c" ,y"1,""2\n"z\n""\n三,"""",""',
    [
      { a: '一', b: 'a', c: 'onex' },
      { a: '二', b: 'b,c', c: 'y1,"2\nz' },
      { a: '三', b: '"', c: '' },
    ],
  ],
  ['a quote that nothing ends', 'a,b\n1,"2,3\n4', [{ a: '1', b: '2,3\n4' }]],
  [
    'a short and a long row',
    'a,b\n1\n1,2,3',
    [
      { a: '1', b: '' },
      { a: '1', b: '2' },
    ],
  ],
  ['blanks around cells and names', ' a , b\n 1 ," 2 "', [{ a: '1', b: '2' }]],
  ['two columns of one name', 'a,a\n1,2', [{ a: '2' }]],
  [
    'a part of speech',
    'pos,b\nn.,1\n,2',
    [
      { pos: 'n.', b: '1', word_class: 'n.' },
      { pos: '', b: '2' },
    ],
  ],
])('reads %s', async (_, text, rows) => {
  expect(await parseCSVRows(text)).toEqual(rows);
});

test.each([
  ['a quote in a quoted cell', '"1","6" 管, 2"","x","y"', ['1', '6" 管, 2"', 'x']],
  ['a quote that nothing ends', '1,"2,3', ['1', '2,3', '']],
  ['quotes as anywhere', '"1, ""x"", 2",a "b,c" "d","e"f', ['1, "x", 2', 'a b,c d', 'ef']],
])('reads %s line by line', async (_, line, [a, b, c]) => {
  const rows = await parseCSVRows(`a,b,c\r\n${line}\r\n7,8,9`, { byLine: true });
  expect(rows).toEqual([
    { a, b, c },
    { a: '7', b: '8', c: '9' },
  ]);
});

test('reads a long file whole, and lets others work meanwhile', async () => {
  const lines = Array.from({ length: 200_000 }, (_, index) => `${index},"x\n${index}"`);
  let turns = 0;
  const timer = setInterval(() => turns++);
  const rows = await parseCSVRows(`a,b\n${lines.join('\n')}`);
  clearInterval(timer);
  expect(rows).toHaveLength(200_000);
  expect(rows.every(({ a, b }, index) => a === `${index}` && b === `x\n${index}`)).toBe(true);
  expect(turns).toBeGreaterThan(3);
});
