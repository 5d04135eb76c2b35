const TONE = '[\\u0300\\u0301\\u0303\\u0309\\u0323]';
const BEFORE = '(?<![\\p{L}\\p{M}])';
const BEHIND = '(?![\\p{L}\\p{M}])';

/** "hòa", whose tone stands on the second vowel in "hoà". */
const EARLY_TONE = new RegExp(`(o(?=${TONE}[ae])|u(?=${TONE}y))(${TONE})([aey])${BEHIND}`, 'giu');
/** "lý", which is also written "lí". */
const FINAL_Y = new RegExp(`${BEFORE}(qu|[b-df-hj-np-tv-xzđ])y(${TONE}?)${BEHIND}`, 'giu');

/** Writes Vietnamese syllables that have two spellings in one of them. */
export const inOneSpelling = (text: string): string =>
  text.normalize('NFD').replace(EARLY_TONE, '$1$3$2').replace(FINAL_Y, '$1i$2').normalize();
