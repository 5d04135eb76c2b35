import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling: 'Mien of Longding in phonetic transcription; raised numbers = pitch.',
  word: /^[^\s\d]+( [^\s\d]+)*$/u,

  files: [
    {
      path: STORE.yaoyu.words,
      row: ({ word, zh, en }) => ({
        word,
        english: en,
        chinese: zh,
        瑶文: word,
        英文: en,
        中文: zh,
      }),
    },
  ],
} satisfies WordList;
