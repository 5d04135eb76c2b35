import { expect, it } from 'vitest';
import { soundParts } from './soundParts';

it.each([
  ['сайн байна уу', '', 'сайн байна уу'],
  ['dørøv дөрөв', 'dørøv', 'дөрөв'],
  ['sæn', 'sæn', ''],
  ['ŋɑ̆m й', 'ŋɑ̆m', 'й'],
])('parts "%s" into phonetic signs and Cyrillic', (phonetic, ipa, cyrillic) => {
  expect(soundParts(phonetic)).toEqual({ ipa, cyrillic });
});
