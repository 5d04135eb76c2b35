import type { StoreFile, WordList } from '../entry';
import { STORE } from '../../rows/store';

const row: StoreFile['row'] = ({ word, reading, pos, zh }) => ({
  word,
  transliteration: reading,
  pos,
  definition: zh,
});

export default {
  spelling: 'Written Tibetan; readings are its letters after Wylie, not its sounds.',
  word: /^[\u0F00-\u0FFF]+( [\u0F00-\u0FFF]+)*$/,
  reading: /^[a-z'+.]+( [a-z'+.]+)*$/i,
  files: [
    { path: STORE.zangyu.words, row },
    { path: STORE.zangyu.dictionary, row, under: 'entries' },
  ],
} satisfies WordList;
