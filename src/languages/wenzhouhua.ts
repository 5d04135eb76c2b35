import { slots, type Row } from '@/vocabulary/record';
import type { StudyLanguage } from './types';

/** Sentences and their clips stand in two cells, paired by place. */
export function pairExamples(row: Row): unknown {
  if (!row.examples_text) return row.examples || [];
  const clips = slots(row.examples_audio, '|');
  return slots(row.examples_text, '｜')
    .map((text, place) => ({ text, audio: clips[place] ?? '' }))
    .filter(({ text }) => text);
}

export const wenzhouhua: StudyLanguage = {
  code: 'wenzhouhua',
  source: '汉族温州话/词汇句子/wenzhouhua.csv',
  fields: { meaning: ['definition', 'meaning'] },
  derive: (row) => ({ examples: pairExamples(row) }),
  card: { reading: false },
  font: 'HanziDaQuan',
  emblem: 'wuyu',
  plainTab: true,
  dialectReadings: true,
  handOver: 'wenzhouhuaWordDetail',
  dictionary: {
    search: [['word'], ['meaning']],
    lines: ['meaning'],
    placeholder: 'searchPlaceholderWenzhou',
    setsLanguage: true,
  },
  detail: {
    title: '温州话单词详情',
    sections: [
      { label: 'definition', field: 'meaning' },
      {
        label: 'examples',
        field: 'examples',
        list: { cutAt: '｜', lines: [['text', 'content', 'example']] },
      },
    ],
  },
};
