import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling: 'Oroqen in phonetic transcription (y = j); a verb stands as its stem, with a hyphen.',
  word: /^[^\s\d]+( [^\s\d]+)*$/u,

  files: [
    {
      path: STORE.elunchunyu.words,
      row: ({ word, pos, zh }) => ({ word, pos, def: zh }),
    },
  ],
} satisfies WordList;
