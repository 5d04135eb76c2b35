import type { StoreFile, WordList } from '../entry';

const row: StoreFile['row'] = ({ word, reading, pos, zh }) => ({
  word,
  transliteration: reading,
  pos,
  definition: zh,
});

export default {
  spelling: 'Written Tibetan; readings are its letters after Wylie, not its sounds.',
  word: /^[\u0F00-\u0FFF]+( [\u0F00-\u0FFF]+)*$/,
  reading: /^[a-z'+.]+( [a-z'+.]+)*$/i,
  files: [
    { path: '藏语-藏族语言/藏语字典/zangyu.csv', row },
    { path: '藏语-藏族语言/藏语字典/藏汉大辞典.json', row, under: 'entries' },
  ],
} satisfies WordList;
