import { hakkaAudioBaseUrl } from '@/config';
import { first, type Names, type Row } from '@/text/record';
import { tiers } from './dictionary';
import type { StudyLanguage } from './types';

/** The accents, each a text key with the columns that hold its readings. */
const SOUNDS: Readonly<Record<string, Names>> = {
  pron_sixian: ['pron_sixian', 'pinyin', '四縣腔音讀'],
  pron_hailu: ['pron_hailu', 'hailu', '海陸腔音讀'],
  pron_dapu: ['pron_dapu', 'dapu', '大埔腔音讀'],
  pron_raoping: ['pron_raoping', 'raoping', '饒平腔音讀'],
  pron_zhaoan: ['pron_zhaoan', 'zhaoan', '詔安腔音讀'],
  pron_nansixian: ['pron_nansixian', 'nanxian', '南四縣腔音讀'],
};
const ACCENTS = Object.keys(SOUNDS);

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
  source: '客家话_汉族方言/词汇/hakka.csv',
  fields: {
    word: ['word', '詞目', '词目', '詞', '词'],
    meaning: ['definition', 'mandarin_equiv', 'meaning', '釋義', '释义'],
    wordClass: ['pos', '詞性'],
    ...SOUNDS,
    ...FURTHER,
  },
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
      ...Object.fromEntries(
        Object.entries(SOUNDS).map(([field, names]) => [field, names.slice(-1)]),
      ),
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
