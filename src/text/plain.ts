import { simplified } from './hanzi';

/** Letters without their marks, as most keyboards have them. */
export const withoutMarks = (text: string): string =>
  text.normalize('NFD').replace(/\p{M}/gu, '').replace(/đ/g, 'd').replace(/Đ/g, 'D');

/** Marks that only change a letter, of alphabets and of phonetic writing; elsewhere they are vowels. */
const MARKS = /[\u02B9-\u02DF]|[\u0300-\u06FF](?<=\p{M})/gu;

/** What few keyboards have, as it is typed. Most of it looks the same, or has a stroke through it. */
const TYPED: Readonly<Record<string, string>> = {
  ...{ ʦ: 'ts', ʣ: 'dz', ʧ: 'tʃ', ʤ: 'dʒ', ʨ: 'tɕ', ʥ: 'dʑ', ɡ: 'g', ɑ: 'a', ı: 'i' },
  ...{ œ: 'oe', ß: 'ss', '’': "'" },
  ...{ đ: 'd', ø: 'o', ł: 'l', ɨ: 'i', ʉ: 'u' },
  ...{ '˥': '5', '˦': '4', '˧': '3', '˨': '2', '˩': '1' },
};
const RARE = new RegExp(`[${Object.keys(TYPED).join('')}]`, 'g');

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
      .replace(RARE, (letter) => TYPED[letter] ?? letter),
  );
