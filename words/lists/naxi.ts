import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling: 'Naxi of Lijiang in phonetic transcription; raised numbers = pitch.',
  word: /^(\p{L}+[¹³⁵]{2})+$/u,
  files: [
    {
      path: STORE.naxi.words,
      row: ({ word, zh, en }) => ({
        character: word,
        name: word,
        ipa: word,
        chinese_meaning: zh,
        english_meaning: en,
      }),
    },
    {
      path: STORE.naxi.dictionary,
      reader: 'dictionary',
      row: ({ word, pos, zh, en }) => ({
        word,
        pronunciation: word,
        part_of_speech: pos,
        chinese_meaning: zh,
        english_meaning: en,
      }),
    },
  ],
} satisfies WordList;
