import type { WordList } from '../entry';

export default {
  spelling:
    'The signs of the Shui script have no Unicode characters: Chinese characters of the same meaning stand for them. Readings: the Sui of Sandong in phonetic transcription, small numbers = tone classes.',
  word: /^\p{Script=Han}+$/u,
  reading: /^[^\s\d]+( [^\s\d]+)*$/u,
  files: [
    {
      path: '水书_水族文字/水书单词卡/shui.json',
      row: ({ word, reading, zh }) => ({
        shuiwen: word,
        yinjie: reading,
        shiyi: zh,
        hanzi: word,
      }),
    },
  ],
} satisfies WordList;
