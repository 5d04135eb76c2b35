import type { TextValues } from '@/i18n';
import {
  calculateTotalCharacterRequirement,
  countTotalCharacters,
  descriptionIn,
  getRequiredComponentCount,
  isDescription,
  parseIdsStructure,
} from './structures';

export interface Verdict {
  type: 'success' | 'error';
  textKey: string;
  values?: TextValues;
}

/** What is said of a description while it is typed; nothing of an empty one. */
export function validateTextInput(typed: string): Verdict | undefined {
  const text = descriptionIn(typed);
  if (!text) return undefined;
  if (!isDescription(text)) return { type: 'error', textKey: 'enterIdsFirstWithExamples' };
  const { symbol, components } = parseIdsStructure(text);
  const found = components.length;
  const required = getRequiredComponentCount(symbol);
  const count = countTotalCharacters(text);
  const total = calculateTotalCharacterRequirement(text);
  // The words agree with the first number.
  if (found !== required) {
    return { type: 'error', textKey: 'idsLacksComponents', values: { symbol, required, found } };
  }
  if (count !== total) {
    return { type: 'error', textKey: 'idsLacksCharacters', values: { total, count } };
  }
  const values = { symbol, found, required, count, total };
  return { type: 'success', textKey: 'idsComplete', values };
}
