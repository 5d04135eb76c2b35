import type { WordList } from '../entry';

export default {
  spelling: 'Mosuo (Na) of Yongning in phonetic transcription; raised numbers = pitch.',
  word: /^([\p{L}\u0303]+[¹³⁵]{2})+$/u,
  files: [
    {
      path: '摩梭语-摩梭族/词汇/mosuoyu.csv',
      row: ({ word, zh, en, pos }) => ({ word, dialect_note: zh, definition: en, pos }),
    },
  ],
} satisfies WordList;
