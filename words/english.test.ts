import { dictionary } from 'cmu-pronouncing-dictionary';
import { expect, it } from 'vitest';
import { ipaOf, zhuyinOf } from './phonemes';

it.each([
  ['water', 'ˈwɔtɚ', 'ㄨㄛㄊㄦ'],
  ['through', 'θru', 'ㄙㄖㄨ'],
  ['the', 'ðə', 'ㄗㄜ'],
  ['colonel', 'ˈkɝnəl', 'ㄎㄦㄋㄜㄌ'],
  ['mistake', 'mɪˈsteɪk', 'ㄇㄧㄙㄉㄟㄎ'],
  ['information', 'ˌɪnfɚˈmeɪʃən', 'ㄧㄣㄈㄦㄇㄟㄕㄣ'],
  ['any', 'ˈɛni', 'ㄝㄋㄧ'],
  ['year', 'jɪr', 'ㄧㄦ'],
  ["don't", 'doʊnt', 'ㄉㄡㄣㄊ'],
])('"%s" sounds right', (word, ipa, zhuyin) => {
  const sounds = dictionary[word] ?? '';
  expect([ipaOf(sounds), zhuyinOf(sounds)]).toEqual([ipa, zhuyin]);
});
