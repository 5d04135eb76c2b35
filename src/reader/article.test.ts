/*
 * Checks how `pairPages` cleans two texts of markup, cuts them into sentences and sets these side
 * by side by position.
 */
import { expect, it } from 'vitest';
import { pairPages } from './article';

const pair = (hanNom: string, vietnamese: string) => ({ hanNom, vietnamese });
const long = 'x'.repeat(400);

it.each([
  ['一。<b>二</b>！', 'Một. Hai!', [pair('一', 'Một'), pair('二', 'Hai')]],
  ['一。二。', `${long}. 1.000`, [pair('一', long), pair('二', '1.000')]],
  ['一<br>二。三', '<p>Một</p>Hai?', [pair('一\n二', 'Một\nHai'), pair('三', '')]],
])('sets %s beside its Vietnamese', (textHanNom, text, pairs) => {
  expect(pairPages({ textHanNom, text })).toEqual([pairs]);
});

it('takes the summaries where there is no text, and makes no pairs if one text is missing', () => {
  expect(pairPages({ summaryHanNom: '一', summary: 'Một' })).toEqual([[pair('一', 'Một')]]);
  // `<br>` turns into a line break, which trims to nothing, so the Vietnamese side has no
  // sentence.
  expect(pairPages({ textHanNom: '一', text: '<br>' })).toEqual([]);
});

it('makes pages of eight pairs from the first fifty sentences', () => {
  // Sixty sentences are cut to 50: six pages of eight, then two.
  const pages = pairPages({ textHanNom: '一。'.repeat(60), text: 'Một. Hai.' });
  expect(pages.map(({ length }) => length)).toEqual([8, 8, 8, 8, 8, 8, 2]);
});
