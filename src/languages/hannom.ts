import { inOneSpelling } from '@/text/vietnamese';
import type { DetailList } from './detail';
import { tiers } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

/** The words that a row gives as examples. */
export const exampleWords: DetailList = {
  columns: ['例词#（汉喃字）', '例词#（越南语）', '例词#（释义）'],
  spoken: 1,
  meaningAt: 2,
};

export const hannom: StudyLanguage = {
  code: 'hannom',
  source: STORE.hannom.words,
  course: STORE.hannom.levels,
  fields: {
    word: ['汉喃字', 'character', 'word', '词头'],
    reading: ['越南语', 'pinyin', 'phonetic'],
    meaning: ['释义', 'meaning', 'definition'],
    chinese: ['汉字', 'chinese', 'hanzi'],
    pos: ['pos', 'partOfSpeech', '词性'],
    usage: ['usage', '用法'],
    example: ['example', '例句'],
    related: ['related', '相关词汇'],
  },
  card: {
    word: ['wordRaw', 'word'],
    reading: [['pinyin']],
    meaning: ['meaning'],
  },
  spelling: inOneSpelling,
  font: 'Hannom',
  emblem: 'hannom logo',
  keyboard: true,
  routes: { characters: '/pages/memo/hannom', translate: '/pages/translate/homon_translate' },
  dictionary: {
    search: tiers(['word'], ['reading', 'meaning', 'chinese']),
    lines: ['reading', { field: 'meaning', always: true }],
    unmarked: true,
    failure: 'dataLoadFailedRetryLater',
  },
  detail: {
    fields: { word: ['word'], reading: ['pinyin'], meaning: ['meaning'] },
    badge: 'pos',
    sections: [
      { label: 'vietnamese', field: 'reading' },
      { label: 'definition', field: 'meaning' },
      { label: 'usage', field: 'usage' },
      { label: 'examples', field: 'example' },
      { label: 'relatedWords', field: 'related' },
      { label: 'exampleWords', field: 'examples', list: exampleWords },
    ],
  },
  voice: { speech: { call: 'hannomTTS', tags: ['vi'] }, says: 'reading' },
};
