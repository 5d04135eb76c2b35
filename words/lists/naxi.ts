import type { WordList } from '../entry';

export default {
  spelling: 'Naxi of Lijiang in phonetic transcription; raised numbers = pitch.',
  word: /^(\p{L}+[¹³⁵]{2})+$/u,
  files: [
    {
      path: '东巴文_纳西族语言/东巴文字典/naxi.csv',
      row: ({ word, zh, en }) => ({
        character: word,
        name: word,
        ipa: word,
        chinese_meaning: zh,
        english_meaning: en,
      }),
    },
    {
      path: '东巴文_纳西族语言/东巴文字典/naxi_dictionary.json',
      reader: 'dictionary',
      row: ({ word, pos, zh, en }) => ({
        word,
        pronunciation: word,
        part_of_speech: pos,
        chinese_meaning: zh,
        english_meaning: en,
      }),
    },
  ],
} satisfies WordList;
