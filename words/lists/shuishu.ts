import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'The signs of the Shui script have no Unicode characters: Chinese characters of the same meaning stand for them. Readings: the Sui of Sandong in phonetic transcription, small numbers = tone classes.',
  word: /^\p{Script=Han}+$/u,
  reading: /^[^\s\d]+( [^\s\d]+)*$/u,
  files: [
    {
      path: STORE.shuishu.words,
      row: ({ word, reading, zh }) => ({
        shuiwen: word,
        yinjie: reading,
        shiyi: zh,
        hanzi: word,
      }),
    },
  ],
} satisfies WordList;
