import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling: 'Standard Yi script of Liangshan; readings in the official romanisation.',
  word: /^\p{Script=Yi}+$/u,
  reading: /^[a-z]+( [a-z]+)*$/,
  files: [
    {
      path: STORE.yiyu.words,
      row: ({ word, reading, pos, zh, en }) => ({
        yi_word: word,
        word,
        pinyin: reading,
        pos,
        definition_zh: zh,
        senses: [{ zhs: zh, pos, eng: en }],
      }),
      under: 'entries',
    },
  ],
} satisfies WordList;
