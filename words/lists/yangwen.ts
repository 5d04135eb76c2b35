import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'The letters of a cartoon’s script, and the names of its characters and places in Chinese with their Pinyin; no source outside the project.',
  word: /^(\p{Script=Han}+|[a-z])$/u,
  reading: /^\p{Script=Latin}+( \p{Script=Latin}+)*$/u,
  files: [
    {
      path: STORE.yangwen.words,
      // Only the cartoon's characters have more to tell than their meaning.
      row: ({ word, reading, zh, about = '' }) => ({
        word,
        meaning: zh,
        definition: about || zh,
        角色名称: about && word,
        简介: about,
        拼音: reading,
      }),
    },
  ],
} satisfies WordList;
