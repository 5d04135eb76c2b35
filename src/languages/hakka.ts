import { tiers } from './dictionary';
import type { StudyLanguage } from './types';

/** The accents, each a column and a text key. */
const SOUNDS = [
  'pron_sixian',
  'pron_hailu',
  'pron_dapu',
  'pron_raoping',
  'pron_zhaoan',
  'pron_nansixian',
];

export const hakka: StudyLanguage = {
  code: 'hakka',
  source: '客家话_汉族方言/词汇/hakka.csv',
  fields: { meaning: ['definition', 'mandarin_equiv'] },
  card: { reading: false, meaningLength: 30 },
  font: 'HanziDaQuan',
  dialectReadings: true,
  kangxi: true,
  routes: { dictionary: '/pages/dict/hakka' },
  dictionary: {
    search: tiers(['word'], [...SOUNDS, 'meaning']),
    lines: [...SOUNDS.map((field) => ({ field, label: field })), 'meaning'],
    badge: 'pos',
    placeholder: 'searchPlaceholderHakka',
  },
};
