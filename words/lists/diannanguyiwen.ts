import type { WordList } from '../entry';

export default {
  spelling:
    'The script has no Unicode characters: Southern Nisu of Mojiang, a language written in it, in phonetic transcription; raised numbers = pitch, a line below = a tense vowel.',
  word: /^([\p{L}\u0303\u0331]+[¹²³⁵]{2})+$/u,
  files: [
    {
      path: '彝文-滇南古彝文/彝文单词卡/diannanguyiwen.csv',
      row: ({ word, reading, zh }) => ({ word, phonetic: reading, mandarin: zh }),
    },
  ],
} satisfies WordList;
