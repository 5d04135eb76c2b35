import type { WordList } from '../entry';

export default {
  spelling: 'Cantonese in simplified characters; Jyutping.',
  word: /^[\p{Script=Han}〇]+$/u,
  reading: /^[a-z]+[1-6]( [a-z]+[1-6])*$/,
  files: [
    {
      path: '粤语_汉族方言/粤语单词卡/yueyu_word.json',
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
