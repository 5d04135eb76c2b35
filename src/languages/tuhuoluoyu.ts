import { alike, alsoIn } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const tuhuoluoyu: StudyLanguage = {
  code: 'tuhuoluoyu',
  source: STORE.tuhuoluoyu.words,
  fields: {
    word: ['word', '词汇'],
    meaning: ['definition', 'meaning', '中文释义'],
    grammar: ['grammar', '中文语法'],
    wordClass: ['pos', 'partOfSpeech', 'type', 'category'],
  },
  forms: () => import('./forms/tuhuoluoyu'),
  card: { reading: false, meaningLength: 30 },
  font: 'Brahmi',
  dictionary: {
    search: alsoIn(alike('word', 'meaning'), 'grammar'),
    welcome: 'dictionaryWelcomeTip',
    lines: [{ field: 'meaning', always: true }, 'grammar'],
  },
  detail: {
    badge: 'wordClass',
    sections: [
      { label: 'definition', field: 'meaning' },
      { label: 'grammar', field: 'grammar' },
    ],
  },
};
