/*
 * Covers rows with numbered definitions, English glosses and examples in three languages. Rows
 * with one filled column come first, and the later ones show how several are combined.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * Numbered definitions may have gaps: 1 and 3 give '水；河', or two separate lines on the word
 * screen, and definition is then left out. 'mukə муке' is split at the space there. In the last
 * row 满文 becomes a second line because word already supplies the headword.
 */
export default [
  ...inAny(
    ['manchu', 'word', 'manchu_word', '满语', '单词', '满文'],
    'ᠮᡠᡴᡝ',
    { transcription: 'muke', 'Definition 1': '水' },
    everywhere('ᠮᡠᡴᡝ', 'muke', '水'),
  ),
  ...inAny(
    ['transcription', '转写', '拼音', 'pinyin', 'phonetic', '音标'],
    'muke',
    { manchu: 'ᠮᡠᡴᡝ', 'Definition 1': '水' },
    everywhere('ᠮᡠᡴᡝ', 'muke', '水'),
  ),
  ...inAny(
    [
      'Definition 1',
      'Definition 10',
      '释义1',
      'definition_chinese',
      'translation',
      '中文释义',
      'meaning',
      '释义',
      'definition',
    ],
    '水',
    { manchu: 'ᠮᡠᡴᡝ' },
    everywhere('ᠮᡠᡴᡝ', '水'),
  ),
  ...inAny(
    ['definition_eng', '英文释义', 'english'],
    'water|river',
    { manchu: 'ᠮᡠᡴᡝ' },
    {
      dictionary: ['ᠮᡠᡴᡝ', '1. water\n2. river'],
      detail: ['ᠮᡠᡴᡝ', '1. water\n2. river'],
    },
  ),
  {
    row: {
      word: 'word',
      manchu: 'ᠮᡠᡴᡝ',
      transcription: 'muke',
      phonetic: 'mukə муке',
      'Definition 1': '水',
      'Definition 3': '河',
      definition: 'definition',
      满语例句: 'muke omimbi',
      中文例句: '喝水',
      英文例句: 'to drink water',
    },
    dictionary: ['ᠮᡠᡴᡝ', 'muke', '水；河', 'muke omimbi', '喝水', 'to drink water'],
    card: ['ᠮᡠᡴᡝ', 'muke', '水；河'],
    detail: ['word', 'muke', 'mukə', 'муке', '水', '河', 'muke omimbi / 喝水 / to drink water'],
  },
  {
    row: { word: 'muke', 满文: 'ᠮᡠᡴᡝ', meaning: '水' },
    dictionary: ['muke', 'ᠮᡠᡴᡝ', '水'],
  },
] satisfies Case[];
