import { hakkaAudioBaseUrl } from '@/config';
import { first, type Row } from '@/text/record';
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

function recording(row: Row, accent: number) {
  const id = first(row, ['系統編號', 'id']).toLowerCase();
  if (!hakkaAudioBaseUrl || !id) return [];
  return [[`${hakkaAudioBaseUrl}/static/audio/${id}-1-${accent}.mp3`]];
}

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
      ...SOUNDS.map((field, index) => ({
        label: field,
        field,
        clips: (row: Row) => recording(row, index + 1),
      })),
      { label: 'mandarinEquivalent', field: 'mandarin_equiv' },
      { label: 'zhaoanRelated', field: 'zhaoan_related' },
      { label: 'zhaoanRelatedSound', field: 'zhaoan_related_pron' },
      { label: 'synonyms', field: 'synonym' },
    ],
  },
  voice: { restarts: true },
};
