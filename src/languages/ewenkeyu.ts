import { everyCharacter } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

export const ewenkeyu: StudyLanguage = {
  code: 'ewenkeyu',
  source: '鄂温克语-鄂温克族/词汇/ewenkeyu.json',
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
