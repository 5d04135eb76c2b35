import { describe, expect, it } from 'vitest';
import { layOut, wrapped, sizeFor } from './layout';
import { toCopy, withoutDashes } from './text';

/** Each character is 20 px wide. */
const lengthOf = (text: string) => 20 * Array.from(text).length;

describe('a text with dashes at its end', () => {
  it.each([
    ['a—', 'a', 'a'],
    ['a-b –', 'a-b ', 'a-b '],
    ['a\u00ad', 'a', 'a\u00ad'],
    ['——', '', ''],
  ])('%j', (text, shown, copied) => {
    expect([withoutDashes(text), toCopy(text)]).toEqual([shown, copied]);
  });
});

describe('the lines of a text', () => {
  it.each([
    ['characters', '一二三四五六七', ['一二三四五', '六七']],
    ['characters of two units', '𛅰𛅱𛅲𛅳𛅴𛅵', ['𛅰𛅱𛅲𛅳𛅴', '𛅵']],
    ['line breaks', '一\n\n二', ['一', '', '二']],
    ['words', 'ᠰᠠ ᠪᠠᠶ ᠤᠤ', ['ᠰᠠ ', 'ᠪᠠᠶ ', 'ᠤᠤ']],
    ['a suffix that belongs to its word', 'ᠰ ᠪᠠ\u202fᠶᠢ', ['ᠰ ', 'ᠪᠠ\u202fᠶᠢ']],
    ['a word without end', 'abcdefg', ['abcde', 'fg']],
    ['a blank behind a full line', 'abcde fg', ['abcde ', 'fg']],
  ])('%s', (_, text, lines) => {
    expect(wrapped(text, 100, lengthOf)).toEqual(lines);
  });
});

describe('a picture', () => {
  const page = { ...sizeFor(375), fontSize: 20, lengthOf };

  it('says what it has no room for', () => {
    expect(page).toMatchObject({ width: 335, height: 596 });
    const text = '𛅰'.repeat(500);
    expect(layOut(text.slice(0, 300), { ...page, inColumns: false }).cut).toBeUndefined();
    expect(layOut(text, { ...page, fontSize: 8, inColumns: false }).cut).toBe('exportCutLines');
    const small = { ...page, lengthOf: (part: string) => lengthOf(part) / 4 };
    expect(layOut(text, { ...small, inColumns: false }).cut).toBeUndefined();
    expect(layOut(`${text}𛅰`, { ...small, inColumns: false }).cut).toBe('exportCutLength');
    expect(layOut('一\n'.repeat(30), { ...page, inColumns: false }).lines).toHaveLength(12);
  });

  it('keeps its columns above the footer', () => {
    const { lines } = layOut('一'.repeat(300), { ...page, inColumns: true });
    expect(lines.map((column) => column.length)).toEqual(Array(9).fill(21));
  });
});
