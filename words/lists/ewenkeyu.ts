import type { WordList } from '../entry';

export default {
  spelling:
    'Evenki in Cyrillic letters, without the strokes over long vowels; readings in phonetic transcription.',
  word: /^[\p{Script=Cyrillic}\p{M}-]+( [\p{Script=Cyrillic}\p{M}-]+)*$/u,
  reading: /^[^\s\d]+( [^\s\d]+)*$/u,
  files: [
    {
      path: '鄂温克语-鄂温克族/词汇/ewenkeyu.json',
      row: ({ word, reading, zh }) => ({ cyrillic: word, latin: reading, meaning: zh }),
    },
  ],
} satisfies WordList;
