import type { WordList } from '../entry';

export default {
  spelling: 'Mien of Longding in phonetic transcription; raised numbers = pitch.',
  word: /^[^\s\d]+( [^\s\d]+)*$/u,

  files: [
    {
      path: '瑶语-瑶族/瑶语词汇/yaoyu.csv',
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
