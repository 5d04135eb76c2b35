import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling: 'Kazakh in the Arabic script of China, with the Cyrillic and the Latin spelling.',
  word: /^[\p{Script=Arabic}ٴ-]+( [\p{Script=Arabic}ٴ-]+)*$/u,
  reading: /^\S+( \S+)*$/,
  files: [
    {
      path: STORE.hasakeyu.words,
      row: ({ word, reading, cyrillic, pos, zh, ...examples }) => ({
        arabic: word,
        latin: reading,
        cyrillic,
        pos,
        definition: zh,
        example_arabic: examples.example_arabic,
        example_main_text: examples.example_main_text,
        example_translation: examples.example_translation,
      }),
    },
  ],
} satisfies WordList;
