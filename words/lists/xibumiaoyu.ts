import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'White Hmong in the Romanised Popular Alphabet, without hyphens; the last letter of a syllable is its tone.',
  word: /^[a-z]+( [a-z]+)*$/i,

  files: [
    {
      path: STORE.xibumiaoyu.words,
      row: ({ word, zh }) => ({ word, meaning: zh }),
    },
  ],
} satisfies WordList;
