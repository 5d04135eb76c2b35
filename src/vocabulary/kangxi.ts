import type { StudyLanguage } from '@/languages';
import { first, type Row } from '@/text/record';

/** An entry of the Kangxi dictionary looks the same in whatever language it was found. */
export const kangxi: StudyLanguage = {
  code: 'kangxi',
  fields: { word: ['Orig', 'word'], meaning: ['Trans'] },
  font: 'Kangxi',
  detail: {
    sections: [
      { label: 'definition', field: 'meaning', senses: true },
      { label: 'detailedInfo', field: 'Info' },
    ],
  },
};

export const isKangxiRecord = (record: Row): boolean =>
  first(record, ['Orig', 'Trans', 'Info']) !== '';
