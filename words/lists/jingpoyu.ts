import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling: 'Jingpo in the Latin spelling of China.',
  word: /^[a-z-]+( [a-z-]+)*$/,

  files: [{ path: STORE.jingpoyu.words, row: ({ word, zh }) => ({ word, meaning: zh }) }],
} satisfies WordList;
