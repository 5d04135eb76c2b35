/** Separates senses: "|", or the Suzhou numeral one (U+3021), which looks the same on a phone. */
const SENSE_BORDER = /[|\u3021]/;
const MEANING_BORDER = /[|\u3021;；؛]\s*/;
const WORD_BORDER = /[|\u3021;；؛、，,。/]/;

/** The number that some senses bring along: ❶, "2." or "(3)". Blanks before it are read from the first one alone. */
const NUMBER = /(?<!\s)\s*([❶-❿①-⑳]|(?<!\d)\d{1,2}\.(?!\d)|[(（]\d{1,2}[)）])/g;
const REMARK = /(?<!\s)\s*[(（](?!\d{1,2}[)）])[^)）]*[)）]/g;

/** Scripts without spaces between words. */
export const UNPARTED =
  /[\p{Script=Han}\p{Script=Kana}\p{Script=Hira}\p{Script=Thai}\p{Script=Lao}\p{Script=Khmer}\p{Script=Mymr}\p{Script=Tibt}]/u;

const split = (text: string, border: RegExp): string[] =>
  text
    .split(border)
    .map((part) => part.trim())
    .filter(Boolean);

/** The senses of a text, as they are numbered where it is shown whole. */
export const sensesOf = (text: string): string[] => split(text, SENSE_BORDER);

/** The senses of a Chinese text, one behind the other. */
export const sensesInLine = (text: string): string => sensesOf(text).join('；');

/** The meanings in a text, one by one. */
export const meaningsIn = (text: string): string[] =>
  split(text.replace(NUMBER, ';'), MEANING_BORDER);

/** The words in a text, one by one: also parts the lists within a meaning. */
export const wordsIn = (text: string): string[] => split(text.replace(NUMBER, ';'), WORD_BORDER);

/** The separator between the meanings of a text, as its language writes it. */
export const separatorIn = (text: string): string | undefined => text.match(MEANING_BORDER)?.[0];

const MEANING = /(?:[(（][^)）]*[)）]|[^(（;；؛、])+/.source;
const FIRST_MEANINGS = new RegExp(`^${MEANING}(?:[;；؛、]${MEANING}){0,2}`);

/** The first three meanings of a long text, with their remarks: a question has no room for more. */
export const firstMeanings = (text: string): string =>
  (text.match(FIRST_MEANINGS)?.[0] ?? text).replace(/\s*…$/, '');

/** A text without its remarks in brackets. */
export const withoutRemarks = (text: string): string => text.replace(REMARK, '').trim();

const FIRST_NUMBER = new RegExp(`^${NUMBER.source}\\s*`);

/** A sense without the number that it brings along. */
export const withoutNumber = (sense: string): string => sense.replace(FIRST_NUMBER, '');

/** Numbers senses that are separated by "|", each on a line of its own. */
export function numberedSenses(text: string): string {
  const senses = sensesOf(text);
  return senses.length > 1
    ? senses.map((sense, index) => `${index + 1}. ${sense}`).join('\n')
    : text;
}

/** Like `numberedSenses`; in a text with numbers of its own, a line begins at each of them. */
export const senseLines = (text: string): string =>
  sensesOf(text).length > 1
    ? numberedSenses(text)
    : text.replace(SENSE_BORDER, '').replace(NUMBER, '\n$1').trim();
