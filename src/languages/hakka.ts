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
  detail: {
    badge: 'pos',
    sections: [
      { label: 'definition', field: 'meaning' },
      ...SOUNDS.map((field) => ({ label: field, field })),
      { label: 'mandarinEquivalent', field: 'mandarin_equiv' },
      { label: 'zhaoanRelated', field: 'zhaoan_related' },
      { label: 'zhaoanRelatedSound', field: 'zhaoan_related_pron' },
      { label: 'synonyms', field: 'synonym' },
    ],
  },
};
