import { expect, it } from 'vitest';
import { readWords } from './make';

/** The columns of a list that hold readings. */
const COLUMNS = ['reading', 'hailu', 'dapu', 'raoping', 'zhaoan', 'nansixian'];

const SYLLABLE = /[^\s⁰¹²³⁴⁵₀-₅]+[⁰¹²³⁴⁵₀-₅]*/g;

/** Words that are said with a syllable less. */
const SHORTENED = ['明旦起'];

it.each([
  'chaozhouhua',
  'hakka',
  'hannom',
  'huyu',
  'jiaguwen',
  'ningbohua',
  'suzhouhua',
  'yiyu',
  'yueyu',
])('a reading of %s has a syllable for each character', (code) => {
  const faults = readWords(code).flatMap(({ word, ...cells }) => {
    const length = Array.from(word.replaceAll(' ', '')).length;
    const readings = COLUMNS.flatMap((column) => cells[column] || []);
    const others = readings.filter((reading) => reading.match(SYLLABLE)?.length !== length);
    return SHORTENED.includes(word) ? [] : others.map((reading) => `${word}: ${reading}`);
  });
  expect(faults).toEqual([]);
});

it('the Yi sign of repetition sounds like the sign before it', () => {
  const faults = readWords('yiyu').filter(({ word, reading }) => {
    const syllables = reading.split(' ');
    const signs = Array.from(word.replaceAll(' ', ''));
    return signs.some((sign, at) => sign === 'ꀕ' && syllables[at] !== syllables[at - 1]);
  });
  expect(faults.map(({ word, reading }) => `${word}: ${reading}`)).toEqual([]);
});
