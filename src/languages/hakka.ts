import type { TextKey } from '@/i18n';
import { hakkaAudioBaseUrl } from '@/config';
import { first, type Names, type Row } from '@/text/record';
import { tiers } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

/** The columns that hold the readings of each accent; the first is also its text key. */
const SOUNDS: readonly (readonly [TextKey, ...Names])[] = [
  ['pron_sixian', 'pinyin', '四縣腔音讀'],
  ['pron_hailu', 'hailu', '海陸腔音讀'],
  ['pron_dapu', 'dapu', '大埔腔音讀'],
  ['pron_raoping', 'raoping', '饒平腔音讀'],
  ['pron_zhaoan', 'zhaoan', '詔安腔音讀'],
  ['pron_nansixian', 'nanxian', '南四縣腔音讀'],
];
const ACCENTS = SOUNDS.map(([accent]) => accent);

/** Fields that only the word screen shows, each with its two column names. */
const FURTHER = {
  category: ['詞目索引分類', 'category'],
  mandarin_equiv: ['對應國語', 'mandarin_equiv'],
  zhaoan_related: ['詔安腔相關字詞', 'zhaoan_related'],
  zhaoan_related_pron: ['詔安腔相關字詞音讀', 'zhaoan_related_pron'],
  synonym: ['近義詞', 'synonym'],
};

function recording(row: Row, accent: number) {
  const id = first(row, ['系統編號', 'id']).toLowerCase();
  if (!hakkaAudioBaseUrl || !id) return [];
  return [[`${hakkaAudioBaseUrl}/static/audio/${id}-1-${accent}.mp3`]];
}

export const hakka: StudyLanguage = {
  code: 'hakka',
  source: STORE.hakka.words,
  fields: {
    word: ['word', '詞目', '词目', '詞', '词'],
    meaning: ['definition', 'mandarin_equiv', 'meaning', '釋義', '释义'],
    wordClass: ['pos', '詞性'],
    ...Object.fromEntries(SOUNDS.map((names) => [names[0], names])),
    ...FURTHER,
  },
  readings: ACCENTS,
  card: { reading: false, meaningLength: 30 },
  font: 'HanziDaQuan',
  dialectReadings: true,
  kangxi: true,
  routes: { dictionary: '/pages/dict/hakka' },
  dictionary: {
    search: tiers(['word'], [...ACCENTS, 'meaning']),
    lines: [...ACCENTS.map((field) => ({ field, label: field })), 'meaning'],
    badge: 'wordClass',
    placeholder: 'searchPlaceholderHakka',
  },
  detail: {
    fields: {
      meaning: ['釋義', 'definition', 'meaning'],
      ...Object.fromEntries(SOUNDS.map((names) => [names[0], names.slice(-1)])),
    },
    badge: 'wordClass',
    sections: [
      { label: 'definition', field: 'meaning' },
      ...ACCENTS.map((field, index) => ({
        label: field,
        field,
        clips: (row: Row) => recording(row, index + 1),
      })),
      { label: 'mandarinEquivalent', field: 'mandarin_equiv' },
      { label: 'zhaoanRelated', field: 'zhaoan_related' },
      { label: 'zhaoanRelatedSound', field: 'zhaoan_related_pron' },
      { label: 'synonyms', field: 'synonym' },
      { label: 'wordTopic', field: 'category' },
    ],
  },
  voice: { restarts: true },
};
