import { characterEntry } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const jiaguwen: StudyLanguage = {
  code: 'jiaguwen',
  source: 'cloud',
  byLine: 'mostly',
  course: STORE.jiaguwen.levels,
  fields: {
    word: ['wordData', 'word', 'jiagu', 'char', 'character'],
    meaning: ['mandarin', 'meaning', 'definition'],
    mandarin: ['mandarin', 'meaning', 'definition'],
  },
  card: { word: ['word'] },
  font: 'Jiaguwen',
  keyboard: true,
  dialectReadings: true,
  routes: { characters: '/pages/memo/jiaguwen' },
  dictionary: {
    search: rankedBy(characterEntry, 'word', 'reading', 'mandarin'),
    lines: [{ field: 'reading', label: 'soundLabel' }, 'mandarin'],
    unmarked: true,
    keyboard: true,
  },
  detail: {
    fields: { word: ['word'] },
    sections: [
      { label: 'pronunciation', field: 'reading' },
      { label: 'definition', field: 'meaning' },
    ],
  },
};
