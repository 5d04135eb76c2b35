import type { WordList } from '../entry';

export default {
  spelling:
    'Sui of Sandong in phonetic transcription, small numbers = tone classes; the signs of the Shui script have no Unicode characters, the Chinese character of the meaning stands beside the word.',
  word: /^[^\s\d]+( [^\s\d]+)*$/u,

  files: [
    {
      path: '水书_水族文字/水书单词卡/shui.json',
      row: ({ word, zh }) => ({
        shuiwen: word,
        yinjie: word,
        shiyi: zh,
        hanzi: zh.split('；').find((text) => [...text].length === 1) ?? '',
      }),
    },
  ],
} satisfies WordList;
