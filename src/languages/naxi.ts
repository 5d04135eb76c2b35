import { first, type Row } from '@/text/record';
import { firstText } from '@/text/rules';
import { tableRows } from '@/text/table';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';
import { STORE } from '../../rows/store';

const FOLDER = '东巴文_纳西族语言';
const COLUMNS = ['index', 'dongba', 'ipa', 'english', 'chinese', 'domain', 'unicode'];

/**
 * Cleans a glyph's fields: the sounds are set in TeX, and some domains are only marks of the
 * table's own.
 */
export const plainGlyph = (glyph: Row): Row => ({
  sound: first(glyph, ['ipa']).replace(/[\\{}$^]/g, ''),
  area: first(glyph, ['domain']).replace(/^[FL]:.*/, ''),
});

/** Reads the glyphs from the table of an HTML page; its other rows are headings. */
export const readGlyphs = (text: string): Row[] =>
  tableRows(text)
    .map((cells) => Object.fromEntries(COLUMNS.map((name, at) => [name, cells[at] ?? ''])))
    .filter(({ unicode }) => unicode?.startsWith('U+'))
    .map((glyph) => ({ ...glyph, ...plainGlyph(glyph) }));

export const naxi: StudyLanguage = {
  code: 'naxi',
  source: STORE.naxi.words,
  sampled: true,
  maxWords: 300,
  fields: {
    word: ['word', 'character', 'Unicode', 'wordData', 'dongba'],
    reading: ['pronunciation', 'name', '名称', 'phonetic', 'pinyin'],
    meaning: ['chinese_meaning', '中文含义', 'meaning', 'mandarin', 'chinese'],
    inEnglish: ['english_meaning', 'englishMeaning', 'english'],
    wordClass: ['part_of_speech', 'pos'],
  },
  card: { word: ['character', 'word'], reading: [['name', 'pinyin']] },
  font: 'NAXI',
  keyboard: true,
  routes: { dictionary: '/pages/dict/dongba', characters: '/pages/memo/dongba' },
  dictionary: {
    partsAsTabs: true,
    parts: [
      {
        id: 'dongba',
        name: 'dongbaGlyphs',
        source: `${FOLDER}/东巴文字典/dongbawen.txt`,
        read: readGlyphs,
        picture: (row) => `${FOLDER}/svgs/${encodeURIComponent(first(row, ['unicode']))}.svg`,
        search: rankedBy(firstText, 'dongba', 'chinese', 'ipa', 'english', 'domain', 'unicode'),
        lines: [
          { field: 'sound', label: 'soundLabel' },
          { field: 'english', label: 'englishLabel' },
          { field: 'meaning', label: 'chineseLabel' },
          'area',
        ],
      },
      { id: 'naxi', name: 'naxiWords', source: STORE.naxi.dictionary },
    ],
    search: rankedBy(
      firstText,
      'word',
      'meaning',
      'inEnglish',
      'reading',
      'wordClass',
      'example',
      'example_translation',
    ),
    lines: ['reading', 'meaning', 'inEnglish', 'example', 'example_translation'],
    badge: 'wordClass',
    keyboard: true,
    handOver: 'wordDetailData',
    detail: '/pages/index/wordDetail',
  },
  detail: {
    source: STORE.naxi.dictionary,
    fields: { word: ['character', 'Unicode'], reading: ['name', '名称'] },
    badge: 'wordClass',
    sections: [
      { label: 'pronunciation', field: 'reading' },
      { label: 'ipa', field: 'ipa' },
      { label: 'chineseMeaning', field: 'meaning' },
      { label: 'englishMeaning', field: 'inEnglish' },
      {
        label: 'examples',
        field: 'examples',
        list: { columns: ['example', 'example_translation'] },
      },
    ],
  },
};
