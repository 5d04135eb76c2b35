import { expect, it } from 'vitest';
import { smartPaginate, splitIntoSentences } from './pages';

it.each([
  ['一。二！？三', ['一。', '二！？', '三']],
  ['Giá 1.500 đồng. Rẻ!  ', ['Giá 1.500 đồng.', 'Rẻ!']],
  ['“一。”二。', ['“一。”', '二。']],
  ['<img src="a.png?b">一。<b>二</b>。', ['<img src="a.png?b">一。', '<b>二</b>。']],
  [' \n', []],
])('cuts %j into sentences', (text, sentences) => {
  expect(splitIntoSentences(text)).toEqual(sentences);
});

it.each([
  ['keeps lines whole', '1234\n\n56\r\n789', 6, ['1234\n56', '789']],
  ['cuts a long line between sentences', '12. 45. 78.', 6, ['12. 45.', '78.']],
  ['goes on behind a long line', '1\n23. 5678.\n9', 5, ['1', '23.', '5678.', '9']],
  ['keeps a long sentence whole', '1234567. 9.', 3, ['1234567.', '9.']],
  ['gives blank lines a page', '\n \n', 9, ['\n \n']],
  ['gives nothing no page', '', 9, []],
])('%s', (_what, text, budget, pages) => {
  expect(smartPaginate(text, budget)).toEqual(pages);
});
