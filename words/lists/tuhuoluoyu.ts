import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'Tocharian B (Kuchean) in scholarly transliteration; verbs mostly in the third person singular.',
  word: /^[^\s\d]+( [^\s\d]+)*$/u,
  reading: /^[^\s\d]+( [^\s\d]+)*$/u,
  files: [
    {
      path: STORE.tuhuoluoyu.words,
      row: ({ word, zh, pos }) => ({ word, definition: zh, pos }),
    },
  ],
} satisfies WordList;
