import { $t } from '@/i18n';
import type { StudyLanguage } from '@/languages';
import { yueyu } from '@/languages/yueyu';
import { first, type Row } from '@/text/record';

/**
 * The details of an entry: radical with further strokes, all strokes, and page in the dictionary.
 */
const DETAILS = /^\S+ (\S*) \+ (-?\d+) \S+ · \S+ (\d+) \S+ · \S+ (\d+) \S+$/;

function detailsFor(info: string): string {
  const [, radical, further, strokes, page] = DETAILS.exec(info) ?? [];
  return radical && further && strokes && page
    ? $t('kangxiDetails', { radical, further, strokes, page })
    : info;
}

/**
 * An entry of the Kangxi dictionary looks the same in every study language, and is read aloud in
 * Cantonese.
 */
export const kangxi: StudyLanguage = {
  code: 'kangxi',
  fields: { word: ['Orig', 'word'], meaning: ['Trans'], chinese_meaning: ['zh'] },
  font: 'Kangxi',
  detail: {
    title: 'kangxiDictionary',
    sections: [
      { label: 'definition', field: 'meaning', senses: true },
      { label: 'chinese', field: 'chinese_meaning', onlyTranslated: true },
      { label: 'detailedInfo', field: 'Info', write: detailsFor },
    ],
  },
  voice: { speech: yueyu.voice?.speech },
};

export const isKangxiRecord = (record: Row): boolean =>
  first(record, ['Orig', 'Trans', 'Info']) !== '';
