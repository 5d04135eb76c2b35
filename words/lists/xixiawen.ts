import type { WordList } from '../entry';

export default {
  spelling:
    'Tangut characters with their numbers in Li Fanwen’s dictionary; readings as reconstructed by Gong Hwang-cherng, small numbers = tones. What no level teaches is marked.',
  word: /^\p{Script=Tangut}$/u,
  reading: /^\S+$/,
  files: [
    {
      path: '西夏文/输入法映射/xixiawen.csv',
      row: ({ word, reading, zh, en, structure, code }) => ({
        char: word,
        structure,
        code,
        unicode: `U+${word.codePointAt(0)?.toString(16).toUpperCase()}`,
        phonetic: '',
        level: '',
        syllable: reading,
        chinese_meaning: zh,
        english_meaning: en,
      }),
    },
  ],
} satisfies WordList;
