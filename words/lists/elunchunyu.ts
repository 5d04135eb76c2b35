import type { WordList } from '../entry';

export default {
  spelling: 'Oroqen in phonetic transcription (y = j); a verb stands as its stem, with a hyphen.',
  word: /^[^\s\d]+( [^\s\d]+)*$/u,

  files: [
    {
      path: '鄂伦春语-鄂伦春语/词汇/elunchun.json',
      row: ({ word, pos, zh }) => ({ word, pos, def: zh }),
    },
  ],
} satisfies WordList;
