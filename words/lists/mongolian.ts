import type { WordList } from '../entry';
import { STORE } from '../../rows/store';

export default {
  spelling:
    'Mongolian script; readings are its letters after the usual scholarly transcription, beside them the Cyrillic spelling of Mongolia. Where the source has a word in Cyrillic only, the script follows the classical spelling.',
  word: /^[\u1820-\u1842\u180E]+( [\u1820-\u1842\u180E]+)*$/,
  reading: /^[a-zγöüčšē-]+( [a-zγöüčšē-]+)*$/,
  files: [
    {
      path: STORE.mongolian.words,
      row: ({ word, reading, cyrillic, pos, zh, en }) => ({
        word,
        phonetic: cyrillic,
        transcription: reading,
        partOfSpeech: pos,
        translation: zh,
        definition_eng: en,
      }),
    },
  ],
} satisfies WordList;
