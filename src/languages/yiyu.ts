import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

export const yiyu: StudyLanguage = {
  code: 'yiyu',
  course: '彝族_彝语/关卡目录/yiyu_data.json',
  fields: {
    word: ['yi_word', 'word'],
    reading: ['reading', 'pinyin', 'ipa'],
    meaning: ['definition_zh', 'senses.zhs', 'meaning'],
  },
  derive: ({ pinyin, ipa }) => ({ reading: [pinyin, ipa].filter(Boolean).join('/') }),
  card: { meaningLength: 30 },
  font: 'Yiyu',
  dictionary: {
    search: rankedBy(anywhere, 'word', 'reading', 'meaning'),
    lines: ['reading', { field: 'meaning', always: true }],
    unmarked: true,
    handOver: 'word_detail',
    detail: '/pages/index/wordDetail',
  },
  detail: {
    syllables: 'pinyin',
    sections: [
      { label: 'romanization', field: 'pinyin' },
      { label: 'ipa', field: 'ipa' },
      {
        label: 'definition',
        field: 'senses',
        list: { cutAt: '；', lines: [['zhs'], ['pos'], ['eng'], ['example'], ['example_tran']] },
      },
      { label: 'etymology', field: 'etymology' },
      { label: 'usage', field: 'usage' },
      { label: 'relatedWords', field: 'related_words' },
    ],
  },
};
