import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const yangwen: StudyLanguage = {
  code: 'yangwen',
  source: STORE.yangwen.words,
  fields: { name: ['拼音', '角色名称'], about: ['definition', '简介'] },
  readings: ['拼音'],
  card: { reading: false, more: [['角色名称']], meaningLength: 30 },
  firstWord: '喜羊羊',
  font: 'Yangwen',
  keyboard: true,
  routes: { dictionary: '/pages/dict/yangwen', characters: '/pages/memo/yangwen-char' },
  dictionary: {
    search: rankedBy(anywhere, 'word', '拼音', 'meaning', 'definition', '角色名称', '简介'),
    lines: ['name', { field: 'meaning', always: true }],
    unmarked: true,
    keyboard: true,
  },
  detail: {
    sections: [
      { label: 'sheepCharacter', field: 'meaning' },
      { label: 'pinyinLabel', field: '拼音' },
      { label: 'sheepIntroduction', field: 'about' },
    ],
  },
};
