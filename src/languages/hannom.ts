import { tiers } from './dictionary';
import type { StudyLanguage } from './types';

export const hannom: StudyLanguage = {
  code: 'hannom',
  source: '汉喃字越南语学习/汉喃词条大全/hannom.csv',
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
    search: tiers(['word'], ['reading', 'meaning', 'chinese']),
    preview: 'all',
    end: 'noMore',
    lines: ['reading', { field: 'meaning', always: true }],
    unmarked: true,
    failure: '数据加载失败，请稍后重试',
  },
  detail: {
    badge: 'pos',
    sections: [
      { label: '越南语', field: 'reading' },
      { label: 'definition', field: 'meaning' },
      { label: '用法', field: 'usage' },
      { label: 'examples', field: 'example' },
      { label: '相关词汇', field: 'related' },
      {
        label: '例词',
        field: 'examples',
        list: { columns: ['例词#（汉喃字）', '例词#（越南语）', '例词#（释义）'] },
      },
    ],
  },
};
