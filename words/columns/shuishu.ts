/*
 * Rows on which the three screens agree, whichever of the alternative columns holds a value.
 */
import { everywhere, inAny, type Case } from '../columnCase';

/**
 * In the last row '2' and '3' mark columns that must lose: shuiwen, yinjie and shiyi win
 * everywhere over the others filled.
 */
export default [
  ...inAny(
    ['shuiwen', 'shui', '水书', 'word'],
    '水',
    { yinjie: 'nam³', shiyi: '河里的水' },
    everywhere('水', 'nam³', '河里的水'),
  ),
  ...inAny(
    ['yinjie', 'pinyin', '拼音', '音标', 'phonetic'],
    'nam³',
    { shuiwen: '水', shiyi: '河里的水' },
    everywhere('水', 'nam³', '河里的水'),
  ),
  ...inAny(
    ['shiyi', 'meaning', '含义', 'definition', 'translation'],
    '河里的水',
    { shuiwen: '水' },
    everywhere('水', '河里的水'),
  ),
  {
    row: {
      word: '3',
      shui: '2',
      shuiwen: '1',
      pinyin: '2',
      yinjie: 'yinjie',
      meaning: '2',
      shiyi: 'shiyi',
    },
    ...everywhere('1', 'yinjie', 'shiyi'),
  },
] satisfies Case[];
