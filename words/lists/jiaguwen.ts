import type { WordList } from '../entry';

export default {
  spelling:
    'The modern characters (traditional) that the signs of the oracle bones became; Mandarin readings in Pinyin.',
  word: /^\p{Script=Han}$/u,
  reading: /^[a-zāáǎàēéěèīíǐìōóǒòūúǔùǖǘǚǜü]+$/,
  files: [
    {
      path: 'cloud/jiaguwen.csv',
      row: ({ word, reading, zh }, place) => ({
        id: place + 1,
        wordData: word,
        word,
        phonetic: reading,
        mandarin: zh,
      }),
    },
  ],
} satisfies WordList;
