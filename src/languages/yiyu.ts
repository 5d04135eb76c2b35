import type { StudyLanguage } from './types';

export const yiyu: StudyLanguage = {
  code: 'yiyu',
  fields: {
    word: ['yi_word', 'word'],
    meaning: ['definition_zh', 'senses.zhs', 'meaning'],
  },
  card: { reading: [['pinyin'], ['ipa']], meaningLength: 30 },
  font: 'Yiyu',
};
