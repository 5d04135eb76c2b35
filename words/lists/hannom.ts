import type { WordList } from '../entry';
import { hannomCharacters } from '../hannomCharacters';

export default {
  spelling: 'Chữ Nôm and Chinese characters; readings in today’s Vietnamese spelling.',
  word: /^\p{Script=Han}+$/u,
  reading: /^\p{L}+( \p{L}+)*$/u,
  files: [
    {
      path: '汉喃字越南语学习/汉喃词条大全/hannom.csv',
      row: ({ word, reading, zh }) => ({ word, character: word, pinyin: reading, meaning: zh }),
    },
  ],
  further: hannomCharacters,
} satisfies WordList;
