import { tiers } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

const LATIN = ['拉丁壮文', 'zhuang', 'Zhuang', 'phonetic', 'pinyin'];

export const zhuang: StudyLanguage = {
  code: 'zhuang',
  source: STORE.zhuang.words,
  course: STORE.zhuang.levels,
  fields: {
    word: ['方块壮文', 'char', '单词', 'Headword', 'word', '词目', '词头'],
    latin: LATIN,
    reading: [...LATIN, 'ipa'],
    meaning: ['释义', 'meaning', '釋義', 'definition', 'Definition'],
    pos: ['词性', 'pos'],
    notes: ['notes', 'Notes'],
  },
  font: 'Huanzhuangzisong',
  emblem: 'fangkuaizhguangzi',
  keyboard: true,
  routes: {
    characters: '/pages/memo/fangkuaizhuangzi-input',
    translate: '/pages/translate/zhuang_guzhuang_translate',
  },
  dictionary: {
    search: tiers(['word', 'reading', 'pos', 'meaning']),
    lines: ['meaning'],
    badge: 'pos',
    setsLanguage: true,
  },
  detail: {
    badge: 'pos',
    sections: [
      { label: 'latinTranscription', field: 'latin' },
      { label: 'ipa', field: 'ipa' },
      { label: 'definition', field: 'meaning' },
      { label: 'notes', field: 'notes' },
    ],
  },
};
