import { meaningsIn } from '@/text/senses';
import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

function definitionsOf(zh: string) {
  const [first, second, third] = meaningsIn(zh);
  return { 'Definition 1': first, 'Definition 2': second, 'Definition 3': third };
}

export default {
  spelling: 'Manchu script; readings after Möllendorff.',
  word: /^\p{Script=Mongolian}+( \p{Script=Mongolian}+)*$/u,
  reading: /^[a-zūš']+( [a-zūš']+)*$/,
  files: [
    {
      path: STORE.manchu.words,
      row: ({ word, reading, pos, zh, en }) => ({
        word,
        manchu: word,
        transcription: reading,
        pos,
        'Part of Speech': pos,
        definition: zh,
        ...definitionsOf(zh),
        definition_eng: en,
      }),
    },
    {
      path: '满文_满族语言/满语单词卡/manchu_words.json',
      reader: 'keyboard',
      row: ({ word, reading, pos, zh }) => ({
        manchu: word,
        transcription: reading,
        'Part of Speech': pos,
        ...definitionsOf(zh),
      }),
    },
  ],
} satisfies WordList;
