/**
 * How Chinese characters are read by themselves, as their cards say it. Unicode's data often has a rare
 * reading for common characters, so these are read as pinyin-pro does, but for those of `pinyin.csv`
 * and the ones that `readings.csv` knows better for texts too.
 */
import { readFileSync } from 'node:fs';
import { pinyin } from 'pinyin-pro';
import { at, table } from './table';

const common = new Set(readFileSync(at('hanzi.txt'), 'utf8'));

const decided = new Map([
  ...table('readings.csv').map(({ word, pinyin }) => [word, pinyin] as const),
  ...table('pinyin.csv').map(({ character, pinyin }) => [character, pinyin] as const),
]);

/** `inUnicode` is what Unicode's data says; it may have several readings, of which the first is usual. */
export function pinyinOf(character: string, inUnicode = ''): string {
  const known = decided.get(character) ?? (common.has(character) ? pinyin(character) : '');
  // A character that pinyin-pro doesn't know comes back as it is.
  return known && known !== character ? known : (inUnicode.split(' ')[0] ?? '');
}
