import type { WordList } from '../entry';

export default {
  spelling: 'Uyghur in its Arabic script, with Latin letters (ULY).',
  word: /^[\p{Script=Arabic}-]+( [\p{Script=Arabic}-]+)*$/u,
  reading: /^\S+( \S+)*$/,
  files: [
    {
      path: '维吾尔语-维吾尔族/词汇/weiwueryu.csv',
      row: ({ word, reading, zh, pos }) => ({ word, latin: reading, chinese: zh, pos }),
    },
    {
      path: '维吾尔语-维吾尔族/词汇/weiwueryu.json',
      reader: 'dictionary',
      row: ({ word, reading, zh, pos }) => ({ uyghur: word, latin: reading, chinese: zh, pos }),
    },
  ],
} satisfies WordList;
