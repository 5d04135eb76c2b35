import { readFileSync } from 'node:fs';
import type { WordList } from '../entry';
import { at } from '../table';
import { STORE } from '../../rows/store';

const SIGNS = '../content/汉字转女书映射文件/女书单字映射.json';
const signs = JSON.parse(readFileSync(at(SIGNS), 'utf8')) as Record<
  string,
  { pronunciations: Record<string, string> }
>;

/** The Chinese characters that each sign stands for, by reading. */
export const signCharacters = (): string[] =>
  Object.values(signs).flatMap(({ pronunciations }) => Object.values(pronunciations));

/** The readings of a sign, whatever it stands for; "" for a word of several signs. */
const signReading = (word: string): string =>
  Object.keys(signs[word]?.pronunciations ?? {}).join(' ');

export default {
  spelling:
    'Nüshu signs with the Chinese characters that they stand for; readings of Jiangyong, numbers = pitch. A sign that stands for several characters has one reading for all, so the single words written with it have none but the sign’s.',
  word: /^\p{Script=Nushu}+$/u,
  reading: /^[a-z]+\d+( [a-z]+\d+)*$/,
  signReading,
  files: [
    {
      path: STORE.nushu.words,
      row: ({ word, reading, zh, en }) => ({
        word,
        phonetic: reading,
        sign_reading: reading ? '' : signReading(word),
        dialect: '',
        mandarin: zh,
        usage: '',
        en,
      }),
    },
  ],
} satisfies WordList;
