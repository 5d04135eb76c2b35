import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling: 'Uyghur in its Arabic script, with Latin letters (ULY).',
  word: /^[\p{Script=Arabic}-]+( [\p{Script=Arabic}-]+)*$/u,
  reading: /^\S+( \S+)*$/,
  files: [
    {
      path: STORE.weiwueryu.words,
      row: ({ word, reading, zh, pos }) => ({ word, latin: reading, chinese: zh, pos }),
    },
    {
      path: STORE.weiwueryu.dictionary,
      reader: 'dictionary',
      row: ({ word, reading, zh, pos }) => ({ uyghur: word, latin: reading, chinese: zh, pos }),
    },
  ],
} satisfies WordList;
