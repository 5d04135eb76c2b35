import type { WordList } from '../entry';

export default {
  spelling: 'Dongxiang in the Latin spelling of the dictionary; verbs as bare stems.',
  word: /^[a-z]+( [a-z]+)*$/,
  files: [
    {
      path: '东乡族-东乡语/词条词汇/dongxiangyu.csv',
      row: ({ word, pos, zh }) => ({ word, definition: zh, pos }),
    },
  ],
} satisfies WordList;
