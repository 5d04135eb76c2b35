import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling: 'New Tai Lue script of Xishuangbanna; readings in phonetic transcription.',
  word: /^\p{Script=New_Tai_Lue}+( \p{Script=New_Tai_Lue}+)*$/u,
  reading: /^\S+( \S+)*$/,
  files: [
    {
      path: STORE.dailu.words,
      row: ({ word, reading, zh, en, pos }) => ({
        word,
        pronunciation: reading,
        definition_zh: zh,
        definition: en,
        pos,
      }),
    },
    {
      path: STORE.dailu.dictionary,
      reader: 'dictionary',
      row: ({ word, reading, zh, en, pos }) => ({
        词条: word,
        音标: reading,
        释义_中文: zh,
        definition: en,
        词性: pos,
      }),
    },
  ],
} satisfies WordList;
