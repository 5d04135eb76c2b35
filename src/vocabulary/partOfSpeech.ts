import { $t, type TextKey } from '@/i18n';
import { inSimplified } from './meanings';

/** Text keys for the Chinese names that the vocabularies use. */
const NAMES: Readonly<Record<string, TextKey>> = {
  名词: 'pos_noun',
  动词: 'pos_verb',
  形容词: 'pos_adjective',
  数词: 'pos_numeral',
  代词: 'pos_pronoun',
  副词: 'pos_adverb',
  语句: 'pos_sentence',
  时间词: 'pos_timeWord',
  短语: 'pos_phrase',
  俗语: 'pos_saying',
  量词: 'pos_measureWord',
  连词: 'pos_conjunction',
  地名: 'pos_placeName',
};

function keyOf(name: string): TextKey | undefined {
  const known = [name, inSimplified(name)].find((one) => Object.hasOwn(NAMES, one));
  return known ? NAMES[known] : undefined;
}

export const isNoun = (name: string): boolean => keyOf(name) === 'pos_noun';

/** A part of speech in the user's language; what isn't known stays as the vocabulary has it. */
export const partOfSpeech = (name: string): string => {
  const key = keyOf(name);
  return key ? $t(key) : name;
};
