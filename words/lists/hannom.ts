import type { WordList } from '../entry';
import { hannomCharacters } from '../hannomCharacters';
import { STORE } from '../../rows/store';

export default {
  spelling: 'Chữ Nôm and Chinese characters; readings in today’s Vietnamese spelling.',
  word: /^\p{Script=Han}+$/u,
  reading: /^\p{L}+( \p{L}+)*$/u,
  files: [
    {
      path: STORE.hannom.words,
      row: ({ word, reading, zh }) => ({ word, character: word, pinyin: reading, meaning: zh }),
    },
  ],
  further: hannomCharacters,
} satisfies WordList;
