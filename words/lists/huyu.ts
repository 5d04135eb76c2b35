import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'Shanghainese in Chinese characters; readings in the letters of the input method rime-wugniu (头 doe, 好 ho), without tones. Of the words whose only source is wugniu, some have no more than their characters’ readings confirmed.',
  word: /^\p{Script=Han}+$/u,
  reading: /^[a-z]+( [a-z]+)*$/,
  files: [
    {
      path: STORE.huyu.words,
      row: ({ word, reading, zh }) => ({ word, phonetic: reading, meaning: zh }),
    },
  ],
} satisfies WordList;
