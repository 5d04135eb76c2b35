import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'The script has no Unicode characters: Southern Nisu of Mojiang, a language written in it, in phonetic transcription; raised numbers = pitch, a line below = a tense vowel.',
  word: /^([\p{L}\u0303\u0331]+[¹²³⁵]{2})+$/u,
  files: [
    {
      path: STORE.diannanguyiwen.words,
      row: ({ word, reading, zh }) => ({ word, phonetic: reading, mandarin: zh }),
    },
  ],
} satisfies WordList;
