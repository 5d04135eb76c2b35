import type { StudyLanguage } from './types';

export const hakka: StudyLanguage = {
  code: 'hakka',
  source: '客家话_汉族方言/词汇/hakka.csv',
  fields: { meaning: ['definition', 'mandarin_equiv'] },
  card: { reading: false, meaningLength: 30 },
  font: 'HanziDaQuan',
  dialectReadings: true,
  kangxi: true,
  routes: { dictionary: '/pages/dict/hakka' },
};
