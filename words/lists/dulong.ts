import type { WordList } from '../entry';

export default {
  spelling: 'Derung in phonetic transcription; raised numbers = pitch, ˘ = a short vowel.',
  word: /^([\p{L}\u0306]+[¹³⁵]{2})+$/u,
  files: [
    {
      path: '独龙语-独龙族/词汇词典/dulong.csv',
      row: ({ word, zh, en, pos }) => ({
        word,
        definition_zh: zh,
        definition_en: en,
        pos_zh: pos,
      }),
    },
    {
      path: '独龙语-独龙族/词汇词典/dulongyu.json',
      row: ({ word, zh, en, pos }) => ({
        word,
        definitions: [{ pos_chinese: pos, chinese: zh, english: en }],
      }),
      under: 'entries',
    },
  ],
} satisfies WordList;
