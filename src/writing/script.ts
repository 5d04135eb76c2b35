import type { TextKey } from '@/i18n';
import { getLanguage } from '@/languages';

/** The study language whose script a code means; New Tai Lue has two codes. */
export const scriptOf = (code: string) => getLanguage(code === 'tailue' ? 'dailu' : code);

const NAMED: readonly TextKey[] = [
  'nushu',
  'hannom',
  'mongolian',
  'jiaguwen',
  'yiwen',
  'zhuang',
  'diannanguyiwen',
  'manchu',
  'dailu',
  'naxi',
  'huyu',
  'yueyu',
  'chaozhouhua',
  'xixiawen',
  'tailue',
];

/** Text key for what the user writes: the script's name, or just "text". */
export const nameOf = (code: string): TextKey => NAMED.find((name) => name === code) ?? 'text';
