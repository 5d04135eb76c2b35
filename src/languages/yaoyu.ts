import { yaoAudioBaseUrl } from '@/config';
import { first } from '@/text/record';
import { alike } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

const WORD = ['word', '瑶文'];

export const yaoyu: StudyLanguage = {
  code: 'yaoyu',
  source: STORE.yaoyu.words,
  byLine: true,
  maxWords: 500,
  fields: {
    word: WORD,
    meaning: ['chinese', '中文', 'meaning'],
    inEnglish: ['english', '英文'],
  },
  card: { reading: false, meaningLength: 30 },
  dictionary: {
    search: alike('word', 'inEnglish', 'meaning'),
    lines: [{ field: 'meaning', always: true }],
  },
  detail: {
    sections: [
      { label: 'chineseDefinition', field: 'meaning' },
      { label: 'englishDefinition', field: 'inEnglish' },
    ],
  },
  voice: {
    clips: (row) => {
      const name = first(row, WORD).trim().toLowerCase().replace(/\s+/g, '_');
      return yaoAudioBaseUrl && name ? [[`${yaoAudioBaseUrl}/static/sounds/${name}.mp3`]] : [];
    },
  },
};
