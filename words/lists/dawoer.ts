import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling: 'Daur in the phonetic transcription of the sources; verbs as bare stems.',
  word: /^[a-zŋəɣɬʃʒː]+( [a-zŋəɣɬʃʒː]+)*$/,
  files: [
    {
      path: STORE.dawoer.words,
      row: ({ word, pos, zh }) => ({ word, pos, definition: zh }),
    },
  ],
} satisfies WordList;
