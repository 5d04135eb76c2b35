import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'Mongghul of Huzhu in its Latin letters; words that the sources have in phonetic transcription (the column reading of the list) are put into the same letters. Verbs as bare stems.',
  word: /^[a-z]+( [a-z]+)*$/,
  files: [
    {
      path: STORE.tuyu.words,
      row: ({ word, pos, zh }) => ({ word, definition: zh, pos }),
    },
  ],
} satisfies WordList;
