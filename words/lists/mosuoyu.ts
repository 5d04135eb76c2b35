import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling: 'Mosuo (Na) of Yongning in phonetic transcription; raised numbers = pitch.',
  word: /^([\p{L}\u0303]+[¹³⁵]{2})+$/u,
  files: [
    {
      path: STORE.mosuoyu.words,
      row: ({ word, zh, en, pos }) => ({ word, dialect_note: zh, definition: en, pos }),
    },
  ],
} satisfies WordList;
