import { first, type Row } from '@/text/record';
import { firstText } from '@/text/rules';
import { tableRows } from '@/text/table';
import { rankedBy } from './dictionary';
import type { StudyLanguage } from './types';

const FOLDER = '东巴文_纳西族语言';
const COLUMNS = ['index', 'dongba', 'ipa', 'english', 'chinese', 'domain', 'unicode'];

/** The glyphs of a page's table; its other rows are headings. */
const readGlyphs = (text: string): Row[] =>
  tableRows(text)
    .map((cells) => Object.fromEntries(COLUMNS.map((name, at) => [name, cells[at] ?? ''])))
    .filter(({ unicode }) => unicode?.startsWith('U+'));

export const naxi: StudyLanguage = {
  code: 'naxi',
  source: `${FOLDER}/东巴文字典/naxi.csv`,
  sampled: true,
  maxWords: 300,
  fields: {
    word: ['character', 'word', 'dongba'],
    reading: ['name', 'pronunciation'],
    meaning: ['chinese_meaning'],
    pos: ['part_of_speech', 'pos'],
  },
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
        picture: (row) => `${FOLDER}/svgs/${first(row, ['unicode'])}.svg`,
        search: rankedBy(firstText, 'dongba', 'chinese', 'ipa', 'english', 'domain', 'unicode'),
        lines: [
          { field: 'ipa', label: 'soundLabel' },
          { field: 'english', label: 'englishLabel' },
          { field: 'chinese', label: 'chineseLabel' },
        ],
      },
      { id: 'naxi', name: 'naxiWords', source: `${FOLDER}/东巴文字典/naxi_dictionary.json` },
    ],
    search: rankedBy(
      firstText,
      'word',
      'meaning',
      'english_meaning',
      'reading',
      'pos',
      'example',
      'example_translation',
    ),
    lines: ['reading', 'meaning', 'english_meaning', 'example'],
    badge: 'pos',
    keyboard: true,
    handOver: 'wordDetailData',
    detail: '/pages/index/wordDetail',
  },
  detail: {
    badge: 'pos',
    sections: [
      { label: 'pronunciation', field: 'reading' },
      { label: 'ipa', field: 'ipa' },
      { label: 'chineseMeaning', field: 'meaning' },
      { label: 'englishMeaning', field: 'english_meaning' },
      {
        label: 'examples',
        field: 'examples',
        list: { columns: ['example', 'example_translation'] },
      },
    ],
  },
};
