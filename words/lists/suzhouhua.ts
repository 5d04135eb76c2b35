import type { WordList } from '../entry';

export default {
  spelling:
    'Suzhou dialect in Chinese characters; readings in phonetic transcription, raised numbers = pitch, lowered ones = pitch in connected speech.',
  word: /^[\p{Script=Han}〇]+$/u,
  reading: /^([^\s⁰¹²³⁴⁵₀-₅]+[⁰¹²³⁴⁵]+[₀-₅]*)+$/,
  files: [
    {
      path: 'cloud/suzhouhua.csv',
      row: ({ word, reading, zh }, place) => ({
        id: place + 1,
        word,
        pinyin: reading,
        meaning: zh,
      }),
    },
  ],
} satisfies WordList;
