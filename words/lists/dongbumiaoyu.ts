import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling: 'Xong of Layiping (Huayuan) in phonetic transcription; raised numbers = pitch.',
  word: /^[^\s\d]+( [^\s\d]+)*$/u,

  files: [
    {
      path: STORE.dongbumiaoyu.words,
      row: ({ word, zh }) => ({ word, definition: zh, examples: '' }),
    },
  ],
} satisfies WordList;
