import type { StudyLanguage } from './types';

export const jingpoyu: StudyLanguage = {
  code: 'jingpoyu',
  source: '景颇族景颇语/词汇/jingpoyu.json',
  card: { reading: false },
};
