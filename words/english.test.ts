import { pinyin } from 'pinyin-pro';
import { expect, it } from 'vitest';
import { baseWords, makeEnglish, readTranscriptions, soundOf } from './english';
import { ipaOf, zhuyinOf } from './phonemes';

it.each([
  ['water', 'ˈwɔtɚ', 'ㄨㄛㄊㄦ'],
  ['through', 'θru', 'ㄙㄖㄨ'],
  ['the', 'ðə', 'ㄗㄜ'],
  ['colonel', 'ˈkɝnəl', 'ㄎㄦㄋㄜㄌ'],
  ['mistake', 'mɪˈsteɪk', 'ㄇㄧㄙㄉㄟㄎ'],
  ['information', 'ˌɪnfɚˈmeɪʃən', 'ㄧㄣㄈㄦㄇㄟㄕㄣ'],
  ['any', 'ˈɛni', 'ㄝㄋㄧ'],
  ['around', 'əˈraʊnd', 'ㄜㄖㄠㄣㄉ'],
  ['year', 'jɪr', 'ㄧㄦ'],
  ["don't", 'doʊnt', 'ㄉㄡㄣㄊ'],
  ['live', 'lɪv', 'ㄌㄧㄪ'],
  ['hmm', 'hm', 'ㄏㄇ'],
])('"%s" sounds right', (word, ipa, zhuyin) => {
  const sounds = soundOf(word);
  expect([ipaOf(sounds), zhuyinOf(sounds)]).toEqual([ipa, zhuyin]);
});

it('short forms sound as they are said', () => {
  const [, text = ''] = makeEnglish()[0] ?? [];
  const sounds = JSON.parse(text) as Record<string, { ipa: string }>;
  const short = 'whats oclock maam hows thatll yall whos wheres theres heres fbi cia dna usa tv ok';
  expect(short.split(' ').filter((word) => !Object.hasOwn(sounds, word))).toEqual([]);
  expect([sounds.well?.ipa, sounds.whore?.ipa, sounds.were?.ipa]).toEqual(['wɛl', 'hɔr', 'wɝ']);
});

/** The initials in Pinyin that a transcription may begin with, by the first sound of its word. */
const INITIALS: Record<string, string> = {
  B: 'b p',
  P: 'p b',
  T: 't',
  D: 'd',
  K: 'k j q',
  G: 'g j',
  F: 'f',
  V: 'f w',
  TH: 's sh x',
  DH: 'z zh',
  S: 's sh x',
  Z: 'z',
  SH: 'sh x',
  CH: 'ch q',
  JH: 'j q zh',
  HH: 'h x',
  M: 'm',
  N: 'n',
  L: 'l',
  R: 'r l',
  W: 'w h',
  Y: 'y',
};

it('each transcription is of a base word, in Chinese characters, and begins like it', () => {
  const words = new Set(baseWords().map(([word]) => word));
  const wrong = [...readTranscriptions()].filter(([word, hanzi]) => {
    const [sound = ''] = soundOf(word).split(' ');
    const [initial = ''] = pinyin(hanzi, { pattern: 'initial', type: 'array' });
    const allowed = INITIALS[sound]?.split(' ') ?? ['', 'y', 'w'];
    return !words.has(word) || !/^\p{Script=Han}+$/u.test(hanzi) || !allowed.includes(initial);
  });
  expect(wrong).toEqual([]);
});

it('no two words are written alike', () => {
  const written = [...readTranscriptions().values()];
  expect(written.filter((hanzi, place) => written.indexOf(hanzi) !== place)).toEqual([]);
});
