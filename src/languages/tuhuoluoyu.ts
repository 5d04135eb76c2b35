import type { StudyLanguage } from './types';

export const tuhuoluoyu: StudyLanguage = {
  code: 'tuhuoluoyu',
  source: '吐火罗语-吐火罗族/词汇/tuhuoluoyu.csv',
  fields: { meaning: ['definition', 'meaning'] },
  card: { reading: false, meaningLength: 30 },
};
