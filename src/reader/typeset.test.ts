/*
 * Checks `typeset`: runs at odd indexes must not break, and empty runs keep that alternation where
 * two touch or one ends the text.
 */
import { expect, it } from 'vitest';
import { typeset } from './typeset';

it.each([
  ['дао кэ дао ，фэй》', ['дао кэ да', 'о ，', 'фэй》']],
  ['だおˋこーˇ。', ['だ', 'おˋ', 'こ', 'ーˇ', '', '。', '']],
  ['シ\u2060ャ\u2060ˋニ\u2060ー，べ。', ['', 'シャˋ', '', 'ニー', '', '，', 'べ', '。', '']],
  ['ཏའོ་།མིང་', ['ཏའོ་', '།', 'མིང་']],
  ['ꡀꡁ ꡁꡂ\uA874 ꡀꡁ。', ['ꡀꡁ ꡁ', 'ꡂ\uA874', ' ꡀꡁ', '。', '']],
])('keeps the marks of %s on the line of their letters', (text, runs) => {
  expect(typeset(text)).toEqual(runs);
});
