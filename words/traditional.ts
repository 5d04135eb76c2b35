import { ConverterFactory, Locale } from 'opencc-js';

/** Characters of two origins, which OpenCC takes for the rarer one where they stand alone. */
const ALONE = [
  ['干', '乾'],
  ['钟', '鐘'],
  ['游', '游'],
] as const;

/** A Chinese text in traditional characters, as Taiwan writes them; its words stay the same. */
export const inTraditional = ConverterFactory(
  Locale.from.cn?.map((dictionaries) => [ALONE, ...dictionaries]) ?? [],
  Locale.to.tw ?? [],
);
