import type { WordList } from '../entry';

export default {
  spelling:
    'White Hmong in the Romanised Popular Alphabet, without hyphens; the last letter of a syllable is its tone.',
  word: /^[a-z]+( [a-z]+)*$/i,

  files: [
    {
      path: '苗语-苗族/西部苗语/词汇/xibumiaoyu.csv',
      row: ({ word, zh }) => ({ word, meaning: zh }),
    },
  ],
} satisfies WordList;
