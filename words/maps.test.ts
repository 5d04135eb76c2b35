import { expect, it } from 'vitest';
import { hannomPairs, readMeanings, readSyllables } from './maps';
import { readWords } from './make';

it.each([
  ['english', /^[a-z' ]+$/],
  ['german', /^[a-zäöüß' ]+$/],
  ['thai', /^[\u0E00-\u0E7F]+$/],
])(
  'the words of the %s converter can be matched and become Chinese characters',
  (name, letters) => {
    const words = readMeanings(name);
    const wrong = words.filter(
      ([word, hanzi]) =>
        !letters.test(word) ||
        !hanzi.length ||
        hanzi.some((text) => !/^\p{Script=Han}+$/u.test(text)),
    );
    expect(wrong).toEqual([]);
  },
);

it.each(['hannom', 'zhuang'])('each syllable of %s stands once, with characters alone', (name) => {
  const syllables = readSyllables(name);
  expect(new Set(syllables.map(({ reading }) => reading)).size).toBe(syllables.length);
  const signs = syllables.flatMap(({ characters, also }) => [...characters, ...also]);
  expect(signs.filter((sign) => !/^\p{Script=Han}+$/u.test(sign))).toEqual([]);
});

it('a character with several readings is read as in its commonest word', () => {
  const pairs = hannomPairs(readWords('hannom'));
  const readings = (sign: string) => pairs.filter(([, hannom]) => hannom === sign);
  expect(['羅', '些', '空', '學'].map(readings)).toEqual([
    [['là', '羅']],
    [['ta', '些']],
    [['không', '空']],
    [['học', '學']],
  ]);
});
