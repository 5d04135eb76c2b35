import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'Ningbo speech of the old town in Chinese characters; readings in the Latin letters of the Wu schools, with a tone (1 to 8) where a single syllable has one in the source.',
  word: /^\p{Script=Han}+$/u,
  reading: /^[a-z]+([1-8]|( [a-z]+)*)$/,
  files: [
    {
      path: STORE.ningbohua.words,
      row: ({ word, reading, zh }) => ({ word, pronunciation: reading, definition: zh }),
      quotes: true,
    },
  ],
} satisfies WordList;
