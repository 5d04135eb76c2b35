import { $t } from '@/i18n';
import type { StudyLanguage } from '@/languages';
import { yueyu } from '@/languages/yueyu';
import { first, type Row } from '@/text/record';
import { definitionOf } from './meanings';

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

/** A syllable of pinyin with its tone, as "shī". */
const SYLLABLE = /^\p{L}*[\u0300-\u030C]\p{L}*$/u;

/** The first line of an entry, unless it has nothing but its English definition. */
function readingOf(entry: Row): string {
  const [line = '', ...others] = first(entry, ['Trans']).split('\n');
  return others.length > 0 || SYLLABLE.test(line.normalize('NFD')) ? line : '';
}

/**
 * The store's own entries explain themselves in English, below the reading: readers of Chinese get
 * our Chinese definition in its place. Entries of another dictionary stay as they are.
 */
function told(entry: Row, reader: string): Row {
  const isOurs = DETAILS.test(first(entry, ['Info']));
  const definition = isOurs && definitionOf(first(entry, ['Orig']), reader);
  if (!definition) return entry;
  return { ...entry, Trans: [readingOf(entry), definition].filter(Boolean).join('\n'), zh: '' };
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
    told,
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
