import { everyCharacter } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const ewenkeyu: StudyLanguage = {
  code: 'ewenkeyu',
  source: STORE.ewenkeyu.words,
  fields: { word: ['cyrillic', 'word'], reading: ['latin', 'pinyin'] },
  forms: () => import('./forms/tungusic'),
  card: { meaningLength: 30 },
  routes: { dictionary: '/pages/dict/ewenkeyu' },
  dictionary: { search: rankedBy(everyCharacter, 'word', 'reading', 'meaning') },
  detail: {
    sections: [
      { label: 'latinTranscription', field: 'reading' },
      { label: 'basicDefinition', field: 'meaning' },
      { label: 'examples', field: 'examples' },
    ],
  },
};
