import { markless, tiers } from './dictionary';
import type { StudyLanguage } from './types';

export const hannom: StudyLanguage = {
  code: 'hannom',
  source: '汉喃字越南语学习/汉喃词条大全/hannom.csv',
  course: '汉喃字越南语学习/题库和关卡/vietnamese_data.json',
  fields: {
    word: ['word', 'fullData.character', 'character', '汉喃字'],
    reading: ['phonetic', 'pinyin', '越南语'],
    meaning: ['meaning', 'definition', '释义'],
    chinese: ['汉字', 'chinese', 'hanzi'],
    pos: ['pos', 'partOfSpeech', '词性'],
    usage: ['usage', '用法'],
    example: ['example', '例句'],
    related: ['related', '相关词汇'],
  },
  font: 'Hannom',
  emblem: 'hannom logo',
  keyboard: true,
  routes: { characters: '/pages/memo/hannom', translate: '/pages/translate/homon_translate' },
  dictionary: {
    search: markless(tiers(['word'], ['reading', 'meaning', 'chinese'])),
    lines: ['reading', { field: 'meaning', always: true }],
    unmarked: true,
    failure: 'dataLoadFailedRetryLater',
  },
  detail: {
    badge: 'pos',
    sections: [
      { label: 'vietnamese', field: 'reading' },
      { label: 'definition', field: 'meaning' },
      { label: 'usage', field: 'usage' },
      { label: 'examples', field: 'example' },
      { label: 'relatedWords', field: 'related' },
      {
        label: 'exampleWords',
        field: 'examples',
        list: { columns: ['例词#（汉喃字）', '例词#（越南语）', '例词#（释义）'] },
      },
    ],
  },
  voice: { speech: { call: 'hannomTTS', tags: ['vi'] }, says: 'reading' },
};
