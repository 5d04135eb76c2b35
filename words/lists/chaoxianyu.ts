import type { WordList } from '../entry';

export default {
  spelling:
    'Korean as it is spelled in China (녀자, 래일, 로인), with Chinese characters where a word has them.',
  word: /^[\p{Script=Hangul} ]+$/u,
  files: [
    {
      path: '朝鲜语-朝鲜族/词汇/chaoxianyu.csv',
      row: ({ word, hanja, pos, zh }) => ({ word, chinese_title: hanja, pos, definition_zh: zh }),
    },
  ],
} satisfies WordList;
