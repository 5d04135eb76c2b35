import type { TextKey, TextValues } from '@/i18n';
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
  textKey: TextKey;
  values?: TextValues;
}

/** The message about a description while the user types it; none for an empty one. */
export function validateTextInput(typed: string): Verdict | undefined {
  const text = descriptionIn(typed);
  if (!text) return undefined;
  if (!isDescription(text)) return { type: 'error', textKey: 'enterIdsFirstWithExamples' };
  const { symbol, components } = parseIdsStructure(text);
  const found = components.length;
  const required = getRequiredComponentCount(symbol);
  const count = countTotalCharacters(text);
  const total = calculateTotalCharacterRequirement(text);
  // The first value decides between singular and plural in the message.
  if (found !== required) {
    return { type: 'error', textKey: 'idsLacksComponents', values: { symbol, required, found } };
  }
  if (count !== total) {
    return { type: 'error', textKey: 'idsLacksCharacters', values: { total, count } };
  }
  const values = { symbol, found, required, count, total };
  return { type: 'success', textKey: 'idsComplete', values };
}
