import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'Wa of Zhenkang in phonemic transcription; in the readings ᴬ marks a tense and ᴮ a breathy syllable.',
  word: /^[^\s\d]+( [^\s\d]+)*$/u,

  files: [
    {
      path: STORE.wayu.dictionary,
      reader: 'dictionary',
      row: ({ word, zh }) => ({ word, meaning: zh }),
    },
    {
      path: STORE.wayu.words,
      row: ({ word, zh }) => ({ wa_word: word, chinese_meaning: zh }),
    },
  ],
} satisfies WordList;
