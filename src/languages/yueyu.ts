import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

export const yueyu: StudyLanguage = {
  code: 'yueyu',
  source: STORE.yueyu.words,
  fields: {
    reading: ['pinyin', 'phonetic'],
    meaning: ['definition_yue', 'meaning'],
    inMandarin: ['mandarin'],
    example_yue_text: ['example_yue_text', 'example'],
    spoken: ['yueyu', 'word'],
  },
  forms: () => import('./forms/yueyu'),
  // For "jo san", "lai see" and "kung hei fat choy"; the longest spellings stand first.
  byEar: {
    eui: 'eoi',
    yue: 'jyu',
    yu: 'j(?:yu|u|a)',
    ch: 'c',
    ar: 'aa',
    ow: 'aa?u',
    oy: 'oi',
    ee: 'i',
    oo: 'u',
    ue: 'yu',
    eu: '(?:eu|oe|eo)',
    oh: 'ou?',
    ah: 'aa',
    aa: 'aa',
    j: '[jz]',
    k: '[kg]',
    y: 'j',
    o: '(?:ou?|oe)',
    a: 'aa?',
    u: '(?:yu|u|a)',
  },
  card: { reading: [['pinyin'], ['yueqie']], meaningLength: 20 },
  font: 'HanziDaQuan',
  dialectReadings: true,
  kangxi: true,
  dictionary: {
    lines: [
      { field: 'reading', label: 'jyutpingLabel' },
      { field: 'yueqie', label: 'yueqieLabel' },
      'meaning',
      { field: 'definition_eng', senses: true },
      'example_yue_text',
      'example_yue_pinyin',
      'example_yueqie',
      'example_eng',
    ],
    badge: 'part_of_speech',
    canBeHeard: true,
    setsLanguage: true,
  },
  detail: {
    badge: 'part_of_speech',
    sections: [
      { label: 'jyutping', field: 'reading' },
      { label: 'yueqieLabel', field: 'yueqie' },
      { label: 'definition', field: 'meaning', senses: true },
      { label: 'englishDefinition', field: 'definition_eng', senses: true },
      {
        label: 'examples',
        field: 'examples',
        list: {
          columns: ['example_yue_text', 'example_yue_pinyin', 'example_yueqie', 'example_eng'],
          spoken: 0,
        },
      },
    ],
  },
  voice: {
    speech: { call: 'yueyuTTS', tags: ['zh-HK', 'yue'] },
    says: 'spoken',
    reads: [
      { field: 'meaning', before: '释义' },
      { field: 'example_yue_text', section: 'examples', before: '例句' },
    ],
    restarts: true,
  },
};
