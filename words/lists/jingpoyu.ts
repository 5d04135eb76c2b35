import type { WordList } from '../entry';

export default {
  spelling: 'Jingpo in the Latin spelling of China.',
  word: /^[a-z-]+( [a-z-]+)*$/,

  files: [
    { path: '景颇族景颇语/词汇/jingpoyu.json', row: ({ word, zh }) => ({ word, meaning: zh }) },
  ],
} satisfies WordList;
