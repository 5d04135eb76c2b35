import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'Evenki in Cyrillic letters, without the strokes over long vowels; readings in phonetic transcription.',
  word: /^[\p{Script=Cyrillic}\p{M}-]+( [\p{Script=Cyrillic}\p{M}-]+)*$/u,
  reading: /^[^\s\d]+( [^\s\d]+)*$/u,
  files: [
    {
      path: STORE.ewenkeyu.words,
      row: ({ word, reading, zh }) => ({ cyrillic: word, latin: reading, meaning: zh }),
    },
  ],
} satisfies WordList;
