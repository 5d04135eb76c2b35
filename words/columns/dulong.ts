/*
 * Feeds glosses in as flat columns and as a structured list, both as objects and as JSON text, and
 * states how each screen lays them out.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * The first entry has both parts of speech and shows 名词, not noun; the second falls back to verb.
 * Its number comes out labelled, as 编号：12.
 */
const definitions = [
  {
    pos_chinese: '名词',
    pos_english: 'noun',
    chinese: '水',
    english: 'water',
    examples: [{ dulong: 'a', chinese: '甲' }],
    notes: '也指河',
  },
  { pos_english: 'verb', english: 'to flow', examples: ['b'], number: 12 },
];

/**
 * '水|河' becomes '水；河' in short form and a numbered list on the word screen, where the structured
 * entries follow the flat columns.
 */
export default [
  ...inAny(['word', 'dialect'], 'ŋɑŋ⁵⁵', { definition_zh: '水' }, everywhere('ŋɑŋ⁵⁵', '水')),
  ...inAny(
    ['phonetic', 'pronunciation'],
    'ŋɑŋ',
    { word: 'ŋɑŋ⁵⁵', definition_zh: '水' },
    everywhere('ŋɑŋ⁵⁵', 'ŋɑŋ', '水'),
  ),
  ...inAny(
    ['definition_zh', 'meaning', 'definition_en'],
    '水',
    { word: 'ŋɑŋ⁵⁵' },
    everywhere('ŋɑŋ⁵⁵', '水'),
  ),
  ...inAny(
    ['definitions'],
    JSON.stringify(definitions),
    { word: 'ŋɑŋ⁵⁵' },
    {
      dictionary: ['ŋɑŋ⁵⁵', '水'],
      card: ['ŋɑŋ⁵⁵', '水'],
      detail: ['ŋɑŋ⁵⁵', '水 / water / 名词 / a\n甲 / 也指河', 'to flow / verb / b / 编号：12'],
    },
  ),
  {
    row: {
      word: 'ŋɑŋ⁵⁵',
      phonetic: 'ŋɑŋ',
      definition_zh: '水|河',
      definition_en: 'water',
      examples: 'examples',
      definitions,
    },
    dictionary: ['ŋɑŋ⁵⁵', 'ŋɑŋ', '水；河'],
    card: ['ŋɑŋ⁵⁵', 'ŋɑŋ', '水；河'],
    detail: [
      'ŋɑŋ⁵⁵',
      'ŋɑŋ',
      '1. 水\n2. 河',
      'water',
      'examples',
      '水 / water / 名词 / a\n甲 / 也指河',
      'to flow / verb / b / 编号：12',
    ],
  },
] satisfies Case[];
