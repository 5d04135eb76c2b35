import { ConverterFactory, Locale } from 'opencc-js';

/** Characters of two origins, which OpenCC takes for the rarer one where they stand alone. */
const ALONE = [
  ['干', '乾'],
  ['斗', '斗'],
  ['征', '征'],
  ['钟', '鐘'],
  ['游', '游'],
  ['侄', '姪'],
] as const;

/** Words with such characters that OpenCC doesn't know. */
const WORDS = [
  ['六弦琴', '六弦琴'],
  ['刮台风', '颳颱風'],
  ['后、後', '后、後'],
  ['后後', '后後'],
  ['著着', '著着'],
  ['在面或饭上', '在麵或飯上'],
  ['束扎', '束紮'],
  ['油炸面', '油炸麵'],
  ['牵绳系人', '牽繩繫人'],
  ['傣历', '傣曆'],
] as const;

/** A Chinese text in traditional characters, as Taiwan writes them; its words stay the same. */
export const inTraditional = ConverterFactory(
  Locale.from.cn?.map((dictionaries) => [ALONE, WORDS, ...dictionaries]) ?? [],
  Locale.to.tw ?? [],
);
