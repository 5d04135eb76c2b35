import type { WordList } from '../entry';

export default {
  spelling: 'Teochew of Swatow; Peng’im, numbers = tones.',
  word: /^[\p{Script=Han}〇]+$/u,
  reading: /^[a-zê]+[1-8]( [a-zê]+[1-8])*$/,
  files: [
    {
      path: 'cloud/chaozhouhua.csv',
      row: ({ word, reading, zh }, place) => ({
        id: place + 1,
        word,
        pinyin: reading,
        meaning: zh,
        潮语: word,
        潮州拼音: reading,
        普通话: zh,
      }),
    },
  ],
} satisfies WordList;
