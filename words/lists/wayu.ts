import type { WordList } from '../entry';

export default {
  spelling:
    'Wa of Zhenkang in phonemic transcription; in the readings ᴬ marks a tense and ᴮ a breathy syllable.',
  word: /^[^\s\d]+( [^\s\d]+)*$/u,

  files: [
    {
      path: '佤语-佤族/词汇/wayu.csv',
      reader: 'dictionary',
      row: ({ word, zh }) => ({ word, meaning: zh }),
    },
    {
      path: '佤语-佤族/词汇/wayu.json',
      row: ({ word, zh }) => ({ wa_word: word, chinese_meaning: zh }),
    },
  ],
} satisfies WordList;
