import type { WordList } from '../entry';

export default {
  spelling:
    'Tocharian B (Kuchean) in scholarly transliteration; verbs mostly in the third person singular.',
  word: /^[^\s\d]+( [^\s\d]+)*$/u,
  reading: /^[^\s\d]+( [^\s\d]+)*$/u,
  files: [
    {
      path: '吐火罗语-吐火罗族/词汇/tuhuoluoyu.csv',
      row: ({ word, zh, pos }) => ({ word, definition: zh, pos }),
    },
  ],
} satisfies WordList;
