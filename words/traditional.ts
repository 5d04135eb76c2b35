import { ConverterFactory, Locale } from 'opencc-js';
import { table } from './table';

/** Characters of two origins, which OpenCC takes for the rarer one where they stand alone. */
const ALONE = [
  ['干', '乾'],
  ['斗', '斗'],
  ['征', '征'],
  ['钟', '鐘'],
  ['游', '游'],
  ['侄', '姪'],
] as const;

/** Words with such characters that OpenCC doesn't know, or writes otherwise. */
const words = table('traditional.csv').map(
  ({ simplified = '', traditional = '' }): [string, string] => [simplified, traditional],
);

const from = Locale.from.cn?.map((dictionaries) => [ALONE, words, ...dictionaries]) ?? [];

/** A Chinese text in traditional characters, as Taiwan writes them; its words stay the same. */
export const inTraditional = ConverterFactory(from, Locale.to.tw ?? []);
