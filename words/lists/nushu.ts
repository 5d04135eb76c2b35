import type { WordList } from '../entry';

/** The interface languages that a meaning can be given in, besides Chinese and English. */
const TRANSLATIONS =
  'ja ko vi th id hmn tl km lo my ta te hi es fr it pt ru nl he ar bo ug mn kk ne jv ur'.split(' ');

export default {
  spelling:
    'Nüshu signs with the Chinese characters that they stand for; readings of Jiangyong, numbers = pitch. A sign that stands for several characters has one reading for all, so the single words written with it have none.',
  word: /^\p{Script=Nushu}+$/u,
  reading: /^[a-z]+\d+( [a-z]+\d+)*$/,
  files: [
    {
      path: '女书词汇音频文件/nushu.csv',
      row: ({ word, reading, zh, en, ...more }) => ({
        word,
        phonetic: reading,
        dialect: '',
        mandarin: zh,
        usage: '',
        en,
        ...Object.fromEntries(TRANSLATIONS.map((code) => [code, more[code] ?? ''])),
      }),
    },
  ],
} satisfies WordList;
