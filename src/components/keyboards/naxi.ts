import { keyboard, LETTERS } from './settings';

const MOST = 10;

/** The table has a text for each reading; the blanks between syllables aren't typed. */
function lookupIn(table: Readonly<Record<string, string>>) {
  const entries = Object.entries(table).map(([reading, text]) => ({
    reading: reading.replace(/\s/g, ''),
    text,
  }));
  return (buffer: string): string[] =>
    entries
      .filter(({ reading }) => buffer && reading.startsWith(buffer))
      .slice(0, MOST)
      .map(({ text }) => text);
}

export const naxi = keyboard({
  file: '东巴文_纳西族语言/输入法映射/dongbawenshurufa.json',
  failure: 'naxiKeyboardFailed',
  placeholder: 'naxiPinyinPlaceholder',
  start: 'naxiStartInput',
  face: 'NAXI',
  rows: [...LETTERS, ['newline', 'space', 'confirm']],
  lookupIn,
});
