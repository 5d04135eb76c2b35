import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

export const dailu: StudyLanguage = {
  code: 'dailu',
  source: '傣叻文_西双版纳傣语/单词卡/dailu.csv',
  course: '傣叻文_西双版纳傣语/关卡目录/dailu_data.json',
  fields: {
    word: ['word', '词条'],
    reading: ['pronunciation', '音标'],
    meaning: ['definition_zh', '释义_中文', 'definition'],
    partOfSpeech: ['pos', '词性'],
    inEnglish: ['definition'],
  },
  font: 'Tailue',
  keyboard: true,
  routes: { characters: '/pages/character/dailu' },
  dictionary: {
    search: rankedBy(anywhere, 'word', 'reading', 'meaning'),
    source: '傣叻文_西双版纳傣语/单词卡/dailu_words.json',
    lines: ['reading', { field: 'meaning', always: true }],
    unmarked: true,
  },
  detail: {
    badge: 'partOfSpeech',
    sections: [
      { label: 'phonetic', field: 'reading' },
      { label: 'chineseDefinition', field: 'meaning' },
      { label: 'englishDefinition', field: 'definition' },
    ],
  },
};
