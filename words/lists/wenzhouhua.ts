import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'Wenzhou dialect in Chinese characters, the usual ones where the surveys have none or a stand-in.',
  word: /^[\p{Script=Han}〇]+$/u,

  files: [
    {
      path: STORE.wenzhouhua.words,
      row: ({ word, zh, ...own }) => ({
        word,
        definition: zh,
        word_audio: '',
        examples_text: own.examples_text,
        examples_audio: '',
      }),
    },
  ],
} satisfies WordList;
