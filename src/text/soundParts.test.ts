import { expect, it } from 'vitest';
import { soundParts } from './soundParts';

it.each([
  ['сайн байна уу', '', 'сайн байна уу'],
  ['dørøv дөрөв', 'dørøv', 'дөрөв'],
  ['sæn', 'sæn', ''],
])('parts "%s" into phonetic signs and Cyrillic', (phonetic, ipa, cyrillic) => {
  expect(soundParts(phonetic)).toEqual({ ipa, cyrillic });
});
