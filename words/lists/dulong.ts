import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling: 'Derung in phonetic transcription; raised numbers = pitch, ˘ = a short vowel.',
  word: /^([\p{L}\u0306]+[¹³⁵]{2})+$/u,
  files: [
    {
      path: STORE.dulong.words,
      row: ({ word, zh, en, pos }) => ({
        word,
        definition_zh: zh,
        definition_en: en,
        pos_zh: pos,
      }),
    },
    {
      path: STORE.dulong.dictionary,
      row: ({ word, zh, en, pos }) => ({
        word,
        definitions: [{ pos_chinese: pos, chinese: zh, english: en }],
      }),
      under: 'entries',
    },
  ],
} satisfies WordList;
