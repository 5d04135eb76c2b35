import type { WordList } from '../entry';

export default {
  spelling:
    'Bouyei in its official spelling where a source has it, else the speech of Wangmo in phonetic transcription.',
  word: /^[^\s\d]+( [^\s\d]+)*$/u,
  reading: /^[^\s\d]+( [^\s\d]+)*$/u,
  files: [
    {
      path: '布依语_布依族/布依语单词/buyiyu.csv',
      row: ({ word, zh }) => ({ word, definitions: zh }),
    },
  ],
} satisfies WordList;
