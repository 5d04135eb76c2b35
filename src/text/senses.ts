/** The second looks like the first on a phone and is the Suzhou numeral one. */
const SENSE_BORDER = /[|\u3021]/;
const MEANING_BORDER = /[|\u3021;；؛]\s*/;
const WORD_BORDER = /[|\u3021;；؛、，,。/]/;

/** What a sense brings along that has its own number: ❶, "2." or "(3)". */
const NUMBER = /\s*([❶-❿①-⑳]|(?<!\d)\d{1,2}\.(?!\d)|[(（]\d{1,2}[)）])/g;
const REMARK = /\s*[(（](?!\d{1,2}[)）])[^)）]*[)）]/g;

const split = (text: string, border: RegExp): string[] =>
  text
    .split(border)
    .map((part) => part.trim())
    .filter(Boolean);

/** The senses that are numbered where a text is shown whole. */
export const sensesOf = (text: string): string[] => split(text, SENSE_BORDER);

/** Everything that a text says a word can mean. */
export const meaningsIn = (text: string): string[] =>
  split(text.replace(NUMBER, ';'), MEANING_BORDER);

/** The same, with each of the words that a meaning lists by itself. */
export const wordsIn = (text: string): string[] => split(text.replace(NUMBER, ';'), WORD_BORDER);

/** What stands between the meanings of a text, as its language writes it. */
export const separatorIn = (text: string): string | undefined => text.match(MEANING_BORDER)?.[0];

const MEANING = /(?:[(（][^)）]*[)）]|[^(（;；؛、])+/.source;
const FIRST_MEANINGS = new RegExp(`^${MEANING}(?:[;；؛、]${MEANING}){0,2}`);

/** As much of a long text as a question has room for, with what is told in brackets. */
export const firstMeanings = (text: string): string =>
  (text.match(FIRST_MEANINGS)?.[0] ?? text).replace(/\s*…$/, '');

/** A text without what is told in brackets. */
export const withoutRemarks = (text: string): string => text.replace(REMARK, '').trim();

const FIRST_NUMBER = new RegExp(`^${NUMBER.source}\\s*`);

/** A sense that gets another number than it brings along. */
export const withoutNumber = (sense: string): string => sense.replace(FIRST_NUMBER, '');

/** Numbers the senses that only a line parts, each on a line of its own. */
export function numberedSenses(text: string): string {
  const senses = sensesOf(text);
  return senses.length > 1
    ? senses.map((sense, index) => `${index + 1}. ${sense}`).join('\n')
    : text;
}

/** Also begins a line at each number that a sense brings along. */
export const senseLines = (text: string): string =>
  sensesOf(text).length > 1
    ? numberedSenses(text)
    : text.replace(SENSE_BORDER, '').replace(NUMBER, '\n$1').trim();
