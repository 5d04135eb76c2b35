import type { WordList } from '../entry';

export default {
  spelling:
    'Shanghainese in Chinese characters; the Wugniu spelling, without tones. Of about half of the words only the characters’ readings are confirmed.',
  word: /^[\p{Script=Han}〇]+$/u,
  reading: /^\S+( \S+)*$/,
  files: [
    {
      path: '沪语-汉族方言/沪语单词卡/huyu.csv',
      row: ({ word, reading, zh }) => ({ word, phonetic: reading, meaning: zh }),
    },
  ],
} satisfies WordList;
