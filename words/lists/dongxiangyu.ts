import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling: 'Dongxiang in the Latin spelling of the dictionary; verbs as bare stems.',
  word: /^[a-z]+( [a-z]+)*$/,
  files: [
    {
      path: STORE.dongxiangyu.words,
      row: ({ word, pos, zh }) => ({ word, definition: zh, pos }),
    },
  ],
} satisfies WordList;
