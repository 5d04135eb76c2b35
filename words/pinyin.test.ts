import { expect, it } from 'vitest';
import { pinyinOf } from './pinyin';

it.each([
  ['a common character as it is usually read', '咳', 'hāi', 'ké'],
  ['one that is read otherwise in today’s texts', '斗', 'dòu dǒu', 'dǒu'],
  ['a rare one as Unicode’s data says', '㐀', 'qiū', 'qiū'],
  ['the usual of several readings', '𠀾', 'qiū xū', 'qiū'],
])('reads %s', (_, character, inUnicode, reading) => {
  expect(pinyinOf(character, inUnicode)).toBe(reading);
});
