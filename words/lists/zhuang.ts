import type { WordList } from '../entry';

export default {
  spelling: 'Standard Zhuang in the spelling of 1982.',
  word: /^[a-z]+( [a-z]+)*$/i,
  reading: /^\S+( \S+)*$/,
  files: [
    {
      path: '方块壮文_壮族语言/壮族单词卡/lading_zhuangyu.json',
      row: ({ word, reading, zh, pos }) => ({
        单词: word,
        ipa: reading,
        词性: pos,
        释义: zh,
      }),
    },
  ],
} satisfies WordList;
