import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'Dungan in its Cyrillic letters, mostly the speech of Gansu; readings in phonetic transcription, raised numbers = pitch. No source has Xiao’erjing.',
  word: /^\p{Script=Cyrillic}+([ -]\p{Script=Cyrillic}+)*$/u,
  reading: /^[^\s\d]+( [^\s\d]+)*$/,
  files: [
    {
      path: STORE.huiyu.words,
      row: ({ word, zh, pos }) => ({ word, xiaojing: '', meaning: zh, pos, example: '' }),
    },
  ],
} satisfies WordList;
