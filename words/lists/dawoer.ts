import type { WordList } from '../entry';

export default {
  spelling: 'Daur in the phonetic transcription of the sources; verbs as bare stems.',
  word: /^[a-zŋəɣɬʃʒː]+( [a-zŋəɣɬʃʒː]+)*$/,
  files: [
    {
      path: '达斡尔族-达斡尔语/词汇/dawoer.csv',
      row: ({ word, pos, zh }) => ({ word, pos, definition: zh }),
    },
  ],
} satisfies WordList;
