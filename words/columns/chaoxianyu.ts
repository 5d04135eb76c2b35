/*
 * Pairs rows with the texts to be shown, first where the screens agree, then where they choose
 * different meanings.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * In the last row the card takes meaning, while the dictionary and word screen show the Korean and
 * then the Chinese definition.
 */
export default [
  ...inAny(
    ['definition_zh', 'meaning', 'chinese_definitions', 'definitions'],
    '水',
    { word: '물' },
    everywhere('물', '水'),
  ),
  { row: { word: '물', chinese_definitions: ['水', '河'] }, ...everywhere('물', '水；河') },
  { row: { word: '물', chinese_definitions: '["水", "河"]' }, ...everywhere('물', '水；河') },
  {
    row: {
      word: '학생',
      meaning: '学生',
      definition_zh: '在学校读书的人',
      definition_ko: '학교에서 공부하는 사람',
      chinese_title: '學生',
      conjugation: 'conjugation',
    },
    dictionary: ['학생', '學生', '학교에서 공부하는 사람', '在学校读书的人'],
    card: ['학생', '學生', '学生'],
    detail: ['학생', '學生', '학교에서 공부하는 사람', '在学校读书的人', 'conjugation'],
  },
] satisfies Case[];
