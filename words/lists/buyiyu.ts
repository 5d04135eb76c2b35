import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'Bouyei in its official spelling where a source has it, else the speech of Wangmo in phonetic transcription.',
  word: /^[^\s\d]+( [^\s\d]+)*$/u,
  reading: /^[^\s\d]+( [^\s\d]+)*$/u,
  files: [
    {
      path: STORE.buyiyu.words,
      row: ({ word, zh }) => ({ word, definitions: zh }),
    },
  ],
} satisfies WordList;
