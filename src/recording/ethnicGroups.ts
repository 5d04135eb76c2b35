import { getCurrentLanguage, translations } from '@/i18n';
import { readsChinese } from '@/i18n/translation';
import { plain } from '@/text/plain';
import { withoutRemarks } from '@/text/senses';
import { asWritten, loadAllMeanings, translate } from '@/vocabulary/meanings';

/** China's ethnic groups in their official order, each with its name in Latin letters. */
const GROUPS: Readonly<Record<string, string>> = {
  汉族: 'Han',
  蒙古族: 'Mongol',
  回族: 'Hui',
  藏族: 'Tibetan',
  维吾尔族: 'Uyghur',
  苗族: 'Miao',
  彝族: 'Yi',
  壮族: 'Zhuang',
  布依族: 'Bouyei',
  朝鲜族: 'Korean',
  满族: 'Manchu',
  侗族: 'Dong',
  瑶族: 'Yao',
  白族: 'Bai',
  土家族: 'Tujia',
  哈尼族: 'Hani',
  哈萨克族: 'Kazakh',
  傣族: 'Dai',
  黎族: 'Li',
  傈僳族: 'Lisu',
  佤族: 'Wa',
  畲族: 'She',
  高山族: 'Gaoshan',
  拉祜族: 'Lahu',
  水族: 'Sui',
  东乡族: 'Dongxiang',
  纳西族: 'Naxi',
  景颇族: 'Jingpo',
  柯尔克孜族: 'Kyrgyz',
  土族: 'Tu',
  达斡尔族: 'Daur',
  仫佬族: 'Mulao',
  羌族: 'Qiang',
  布朗族: 'Blang',
  撒拉族: 'Salar',
  毛南族: 'Maonan',
  仡佬族: 'Gelao',
  锡伯族: 'Xibe',
  阿昌族: 'Achang',
  普米族: 'Pumi',
  塔吉克族: 'Tajik',
  怒族: 'Nu',
  乌孜别克族: 'Uzbek',
  俄罗斯族: 'Russian',
  鄂温克族: 'Evenki',
  德昂族: 'De’ang',
  保安族: 'Bonan',
  裕固族: 'Yugur',
  京族: 'Gin',
  塔塔尔族: 'Tatar',
  独龙族: 'Derung',
  鄂伦春族: 'Oroqen',
  赫哲族: 'Hezhen',
  门巴族: 'Monba',
  珞巴族: 'Lhoba',
  基诺族: 'Jino',
};

export const ethnicList: readonly string[] = Object.keys(GROUPS);

const latinName = (ethnic: string): string =>
  Object.hasOwn(GROUPS, ethnic) ? (GROUPS[ethnic] ?? '') : '';

/** Loads the groups' names in the reader's language; until they are here, the Latin ones stand. */
export const loadEthnicNames = (): Promise<void> => loadAllMeanings();

/** The group's name for the user: in his language, else in Latin letters. */
export function ethnicName(ethnic: string): string {
  const reader = getCurrentLanguage();
  if (readsChinese(reader)) return asWritten(ethnic, reader);
  if (!latinName(ethnic)) return ethnic;
  const { text, language } = translate(ethnic, {}, reader);
  return language === reader ? withoutRemarks(text) : latinName(ethnic);
}

/** The names of a group beside its Chinese one; the first is shown. */
export function ethnicNames(ethnic: string): string[] {
  const name = ethnicName(ethnic);
  return readsChinese(getCurrentLanguage()) ? [latinName(ethnic)] : [name, latinName(ethnic)];
}

/** The groups whose name for the user, or the Latin one, holds a text. */
export function ethnicGroupsNamed(text: string): string[] {
  const sought = plain(text.trim());
  return ethnicList.filter(
    (ethnic) =>
      sought &&
      [ethnicName(ethnic), latinName(ethnic)].some((name) => plain(name).includes(sought)),
  );
}

/**
 * A text with the group's name. An interface language without texts of its own shows Chinese texts,
 * which don't fit around a Latin name: there the name stands alone.
 */
export function aboutEthnic(ethnic: string, textWith: (name: string) => string): string {
  const name = ethnicName(ethnic);
  return name === ethnic || translations.has(getCurrentLanguage()) ? textWith(name) : name;
}
