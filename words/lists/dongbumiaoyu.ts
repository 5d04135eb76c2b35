import type { WordList } from '../entry';

export default {
  spelling: 'Xong of Layiping (Huayuan) in phonetic transcription; raised numbers = pitch.',
  word: /^[^\s\d]+( [^\s\d]+)*$/u,

  files: [
    {
      path: '苗语-苗族/东部苗语/词汇词典/dongbumiaoyu.csv',
      row: ({ word, zh }) => ({ word, definition: zh, examples: '' }),
    },
  ],
} satisfies WordList;
