import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'Korean as it is spelled in China (녀자, 래일, 로인), with Chinese characters where a word has them.',
  word: /^[\p{Script=Hangul} ]+$/u,
  files: [
    {
      path: STORE.chaoxianyu.words,
      row: ({ word, hanja, pos, zh }) => ({ word, chinese_title: hanja, pos, definition_zh: zh }),
    },
  ],
} satisfies WordList;
