import { expect, it } from 'vitest';
import {
  convertHanNomToVietnamese,
  convertVietnameseToHanNom,
  indexHomons,
  readingsOf,
} from '@/convert/hannom';
import { hannomPairs, readMeanings, readSyllables } from './maps';
import { readWords } from './make';

it.each([
  ['english', /^[a-z' ]+$/],
  ['german', /^[a-zäöüßçéãığłńóśşź' ]+$/],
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
  const readings = (sign: string) => pairs.filter(([, hannom, part]) => hannom === sign && !part);
  const read = [...'羅些空學坦齊泥播'].map(readings);
  expect(read.map((found) => found.map(([reading]) => reading).join())).toEqual(
    'là ta không học đất tề nê bá'.split(' '),
  );
});

it('words and characters that only the vocabulary or the dictionary has are converted, too', () => {
  const pairs = hannomPairs(readWords('hannom'));
  const flags = { showAll: false, showDualText: false };
  const text = 'Tôi ăn gạo và chuối';
  expect(convertVietnameseToHanNom(text, indexHomons(pairs), flags)).toBe('碎咹𥺊吧桎');
  expect(convertHanNomToVietnamese('拱𥺊擴', readingsOf(pairs))).toBe('cũng gạo khuếch');
});
