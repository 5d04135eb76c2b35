import { meaningsIn } from '@/text/senses';
import type { WordList } from '../entry';

export default {
  spelling: 'Manchu script; readings after Möllendorff.',
  word: /^\p{Script=Mongolian}+( \p{Script=Mongolian}+)*$/u,
  reading: /^[a-zūš']+( [a-zūš']+)*$/,
  files: [
    {
      path: '满文_满族语言/满语单词卡/manchu.csv',
      row: ({ word, reading, pos, zh, en }) => {
        const [first, second = '', third = ''] = meaningsIn(zh);
        return {
          word,
          manchu: word,
          transcription: reading,
          pos,
          'Part of Speech': pos,
          definition: zh,
          'Definition 1': first,
          'Definition 2': second,
          'Definition 3': third,
          definition_eng: en,
        };
      },
    },
    {
      path: '满文_满族语言/满语单词卡/manchu_words.json',
      row: ({ word, reading, pos, zh }) => {
        const [first, second] = meaningsIn(zh);
        return {
          manchu: word,
          transcription: reading,
          'Part of Speech': pos,
          'Definition 1': first,
          'Definition 2': second,
        };
      },
    },
  ],
} satisfies WordList;
