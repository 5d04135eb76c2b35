import { simplified } from './hanzi';

/** Letters without their marks, as most keyboards have them. */
export const withoutMarks = (text: string): string =>
  text.normalize('NFD').replace(/\p{M}/gu, '').replace(/đ/g, 'd').replace(/Đ/g, 'D');

/** Marks that only change a letter, of alphabets and of phonetic writing; elsewhere they are vowels. */
const MARKS = /[\u02B9-\u02DF]|[\u0300-\u06FF](?<=\p{M})/gu;

/** What few keyboards have, behind what is typed for it: most of it looks the same but for a hook. */
const TYPED = new Map(
  Object.entries({
    ...{ a: 'ɑɐɒᴀʌ', b: 'ɓβ', c: 'ɕ', d: 'đɗð', e: 'əɛɜɤ', f: 'ɸ', g: 'ɡɢɣγ', h: 'ɦ', i: 'ıɨɪɿʅ' },
    ...{ j: 'ɟ', l: 'łɬ', n: 'ȵɲɳɴ', o: 'øɔɵ', r: 'ɹɻʁ', s: 'ʂʃ', t: 'ȶʈ', u: 'ʉʊɯ', y: 'ʏ' },
    ...{ z: 'ʑʐʒ', ae: 'æ', er: 'ɚɝ', ng: 'ŋ', oe: 'œ', ss: 'ß', th: 'θ', "'": '’' },
    ...{ ts: 'ʦʧ', dz: 'ʣʤʥ', tc: 'ʨ' },
    ...{ 5: '˥', 4: '˦', 3: '˧', 2: '˨', 1: '˩' },
  }).flatMap(([typed, letters]) => [...letters].map((letter) => [letter, typed] as const)),
);
const RARE = new RegExp(`[${[...TYPED.keys()].join('')}]`, 'g');

/**
 * A text as somebody types it who doesn't care for capitals, marks, raised digits and letters that
 * look alike, nor for the difference between simplified and traditional characters.
 */
export const plain = (text: string): string =>
  simplified(
    text
      .toLowerCase()
      .normalize('NFKD')
      .replace(MARKS, '')
      .normalize()
      .replace(RARE, (letter) => TYPED.get(letter) ?? letter),
  );
