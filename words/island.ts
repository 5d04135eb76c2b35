import type { WordList } from './entry';

/** The list of one Ryukyuan island; none of the recordings that the columns are for exist yet. */
export const island = (name: string, about: Omit<WordList, 'files'>): WordList => ({
  ...about,
  files: [
    {
      path: `琉球族-琉球语/琉球语大集合/琉球方言/${name}.tsv`,
      row: ({ word, note, reading, zh }) => ({
        词头: note ? `${word}【${note}】` : word,
        写法: reading,
        汉语释义: zh,
        音频数量: 0,
        音频引用: '',
      }),
    },
  ],
});

export const SOUNDS = {
  spelling:
    'Transcription of the speech of the place; ˀ = glottalised consonant, ɴ = syllabic n, ï = central i, c = ts, j = y.',
  word: /^[^\s\d]+( [^\s\d]+)*$/,
};
