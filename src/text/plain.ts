/** Letters without their marks, as most keyboards have them. */
export const withoutMarks = (text: string): string =>
  text.normalize('NFD').replace(/\p{M}/gu, '').replace(/đ/g, 'd').replace(/Đ/g, 'D');

/** Their marks only change a letter; in other scripts they are its vowels. */
const MARKED =
  /([\p{Script=Latin}\p{Script=Greek}\p{Script=Cyrillic}\p{Script=Arabic}\p{Script=Hebrew}])\p{M}+/gu;

/** A text as somebody types it who doesn't care for capitals and marks. */
export const forgiving = (text: string): string =>
  text.toLowerCase().normalize('NFD').replace(MARKED, '$1').normalize();
