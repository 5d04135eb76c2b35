import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling: 'Cantonese in simplified characters; Jyutping.',
  word: /^[\p{Script=Han}〇]+$/u,
  reading: /^[a-z]+[1-6]( [a-z]+[1-6])*$/,
  files: [
    {
      path: STORE.yueyu.words,
      row: ({ word, reading, pos, zh, en, ...own }) => ({
        word,
        yueyu: word,
        pinyin: reading,
        part_of_speech: pos,
        mandarin: zh,
        definition_yue: own.definition_yue || zh,
        definition_eng: own.definition_eng || en,
        example_yue_text: own.example_yue_text,
        example_yue_pinyin: own.example_yue_pinyin,
        example_eng: own.example_eng,
      }),
    },
  ],
} satisfies WordList;
