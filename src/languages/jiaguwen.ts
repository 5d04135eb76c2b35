import { characterEntry } from '@/text/rules';
import { markless, rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

export const jiaguwen: StudyLanguage = {
  code: 'jiaguwen',
  source: 'cloud',
  course: '甲骨文学习/关卡目录/jiaguwen_data.json',
  fields: {
    word: ['word', 'jiagu', 'wordData'],
    meaning: ['mandarin', 'meaning', 'definition'],
    mandarin: ['mandarin', 'meaning', 'definition'],
  },
  font: 'Jiaguwen',
  keyboard: true,
  dialectReadings: true,
  routes: { characters: '/pages/memo/jiaguwen' },
  dictionary: {
    search: markless(rankedBy(characterEntry, 'word', 'phonetic', 'mandarin')),
    lines: [{ field: 'phonetic', label: 'soundLabel' }, 'mandarin'],
    unmarked: true,
    keyboard: true,
  },
  detail: {
    sections: [
      { label: 'pronunciation', field: 'phonetic' },
      { label: 'definition', field: 'meaning' },
    ],
  },
};
