import { first, unpacked, type Row } from '@/text/record';
import { anywhere } from '@/text/rules';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

/** The parts of a sense, each with its columns for rows that have no list of senses. */
const SENSE = {
  zhs: ['definition_zh', 'mandarin', '汉语释义', '释义', 'definition', 'meaning', 'zhs'],
  pos: ['pos'],
  eng: ['definition_en'],
  example: ['example'],
  example_tran: ['example_translation'],
};

const onlySense = (row: Row): Row =>
  Object.fromEntries(Object.entries(SENSE).map(([part, names]) => [part, first(row, names)]));

export const yiyu: StudyLanguage = {
  code: 'yiyu',
  byLine: 'mostly',
  course: STORE.yiyu.levels,
  fields: {
    word: ['yi_word', 'word', '彝语', 'yiyu'],
    reading: ['reading', 'phonetic', '拼音', '音标'],
    meaning: ['senses.zhs', 'meaning', 'definition', 'zhs', 'sense.zhs'],
    senses: ['senses', 'sense'],
    syllables: ['pinyin', 'phonetic', '拼音'],
    ipa: ['ipa', '音标'],
  },
  derive: (row) => ({
    reading: [row.pinyin, row.ipa].filter(Boolean).join('/'),
    senses: unpacked(row.senses),
    sense: [onlySense(row)],
    related_words: unpacked(row.related_words),
  }),
  card: {
    word: ['word'],
    meaning: ['definition_zh', 'mandarin', '汉语释义', '释义', 'definition', 'meaning'],
    meaningLength: 30,
  },
  font: 'Yiyu',
  dictionary: {
    search: rankedBy(anywhere, 'word', 'reading', 'meaning'),
    lines: ['reading', { field: 'meaning', always: true }],
    unmarked: true,
    handOver: 'word_detail',
    detail: '/pages/index/wordDetail',
  },
  detail: {
    source: STORE.yiyu.words,
    syllables: 'syllables',
    sections: [
      { label: 'romanization', field: 'syllables' },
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
