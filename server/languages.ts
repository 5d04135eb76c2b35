import type { CSVForm } from '../rows/csv';

/** The study languages, each with its word list in the content store; '' if only in `cloud/`. */
const WORD_LISTS: Record<string, string> = {
  buyiyu: '布依语_布依族/布依语单词/buyiyu.csv',
  chaoxianyu: '朝鲜语-朝鲜族/词汇/chaoxianyu.csv',
  chaozhouhua: '',
  dailu: '傣叻文_西双版纳傣语/单词卡/dailu.csv',
  dawoer: '达斡尔族-达斡尔语/词汇/dawoer.csv',
  diannanguyiwen: '彝文-滇南古彝文/彝文单词卡/diannanguyiwen.csv',
  dongbumiaoyu: '苗语-苗族/东部苗语/词汇词典/dongbumiaoyu.csv',
  dongxiangyu: '东乡族-东乡语/词条词汇/dongxiangyu.csv',
  dulong: '独龙语-独龙族/词汇词典/dulong.csv',
  elunchunyu: '鄂伦春语-鄂伦春语/词汇/elunchun.json',
  ewenkeyu: '鄂温克语-鄂温克族/词汇/ewenkeyu.json',
  hakka: '客家话_汉族方言/词汇/hakka.csv',
  hannom: '汉喃字越南语学习/汉喃词条大全/hannom.csv',
  hasakeyu: '哈萨克语-哈萨克族/词汇/hasakeyu.csv',
  huiyu: '东干语-回族语言/词汇/huiyu.csv',
  huyu: '沪语-汉族方言/沪语单词卡/huyu.csv',
  jiaguwen: '甲骨文学习/甲骨文单词卡/jiaguwen.json',
  jingpoyu: '景颇族景颇语/词汇/jingpoyu.json',
  liuqiuyu: '',
  manchu: '满文_满族语言/满语单词卡/manchu.csv',
  mongolian: '蒙古文-蒙古语/蒙古文单词卡/mongolian.csv',
  mosuoyu: '摩梭语-摩梭族/词汇/mosuoyu.csv',
  naxi: '东巴文_纳西族语言/东巴文字典/naxi.csv',
  ningbohua: '宁波话-汉族/词汇/ningbohua.csv',
  nushu: '女书词汇音频文件/nushu.csv',
  shuishu: '水书_水族文字/水书单词卡/shui.json',
  suzhouhua: '',
  tuhuoluoyu: '吐火罗语-吐火罗族/词汇/tuhuoluoyu.csv',
  tuyu: '土族-土语/词条词汇/tuyu.csv',
  wayu: '佤语-佤族/词汇/wayu.json',
  weiwueryu: '维吾尔语-维吾尔族/词汇/weiwueryu.csv',
  wenzhouhua: '汉族温州话/词汇句子/wenzhouhua.csv',
  xibumiaoyu: '苗语-苗族/西部苗语/词汇/xibumiaoyu.csv',
  xixiawen: '西夏文/输入法映射/xixiawen.csv',
  yangwen: '喜羊羊与灰太狼文字/词典文件/yangwen.csv',
  yaoyu: '瑶语-瑶族/瑶语词汇/yaoyu.csv',
  yiwen: '嶷文-宁远平话/宁远平话词典单词卡片/yiwen.csv',
  yiyu: '彝族_彝语/规范彝语单词卡/yiyu.json',
  yueyu: '粤语_汉族方言/粤语单词卡/yueyu_word.json',
  zangyu: '藏语-藏族语言/藏语字典/zangyu.csv',
  zhuang: '方块壮文_壮族语言/壮族单词卡/lading_zhuangyu.json',
};

/** The languages whose CSV files may hold unpaired quotes, and how these are read (`byLine`). */
const BY_LINE: Record<string, CSVForm['byLine']> = {
  chaozhouhua: 'mostly',
  diannanguyiwen: true,
  huyu: true,
  jiaguwen: 'mostly',
  ningbohua: true,
  suzhouhua: 'mostly',
  wayu: true,
  wenzhouhua: true,
  yaoyu: true,
  yiwen: true,
  yiyu: 'mostly',
};

/** How the CSV files of a language are read. */
export const csvForm = (code: string): CSVForm =>
  Object.hasOwn(BY_LINE, code) ? { byLine: BY_LINE[code] } : {};

/** The study languages that have a course, each with the file of its levels' words. */
const LEVEL_FILES: Record<string, string> = {
  buyiyu: '布依语_布依族/关卡目录/buyiyu_data.json',
  chaoxianyu: '朝鲜语-朝鲜族/关卡目录/chaoxianyu_data.json',
  dailu: '傣叻文_西双版纳傣语/关卡目录/dailu_data.json',
  dawoer: '达斡尔族-达斡尔语/关卡目录/dawoeryu_data.json',
  dongxiangyu: '东乡族-东乡语/关卡目录/dongxiangyu_data.json',
  hannom: '汉喃字越南语学习/题库和关卡/vietnamese_data.json',
  hasakeyu: '哈萨克语-哈萨克族/关卡目录/hasakeyu_data.json',
  huiyu: '东干语-回族语言/关卡目录/huiyu_data.json',
  jiaguwen: '甲骨文学习/关卡目录/jiaguwen_data.json',
  manchu: '满文_满族语言/关卡题库/manchu_data.json',
  mongolian: '蒙古文-蒙古语/关卡和题库/data.json',
  mosuoyu: '摩梭语-摩梭族/关卡目录/mosuoyu_data.json',
  ningbohua: '宁波话-汉族/关卡目录/ningbohua_data.json',
  nushu: '答题题型文件/levelsData.json',
  shuishu: '水书_水族文字/关卡目录/shui_data.json',
  tuyu: '土族-土语/关卡目录/tuyu_data.json',
  weiwueryu: '维吾尔语-维吾尔族/关卡目录/weiwueryu_data.json',
  xixiawen: '西夏文/关卡目录/xixiawen_data.json',
  yiwen: '嶷文-宁远平话/关卡题型目录/ningyuan_data.json',
  yiyu: '彝族_彝语/关卡目录/yiyu_data.json',
  zangyu: '藏语-藏族语言/关卡目录/zangyu_data.json',
  zhuang: '方块壮文_壮族语言/关卡目录/xiandai_zhuangyu_data.json',
};

/** The file with the words of a language's levels; undefined if it has no course. */
export const levelFile = (code: string): string | undefined =>
  Object.hasOwn(LEVEL_FILES, code) ? LEVEL_FILES[code] : undefined;

export const courseFile = (code: string): string => `cloud/courses/${code}.json`;

/** Vocabularies that are asked for by a second name. */
const ALIASES: Record<string, string> = {
  manyu: 'manchu',
  menggu: 'mongolian',
  miaoyu: 'dongbumiaoyu',
};

export const isStudyLanguage = (code: string): boolean => Object.hasOwn(WORD_LISTS, code);

const INTERFACE_LANGUAGES = new Set(
  `zh-CN zh-TW en ja ko vi fr it th es my hi mn ar de ru ms id jv pt eo ur he fa bo km lo ug nl
   ta te tl ne sa kk hmn`.split(/\s+/),
);

export const isInterfaceLanguage = (code: string): boolean => INTERFACE_LANGUAGES.has(code);

/** The paths at which a vocabulary is looked for, in this order; none for a malformed name. */
export function wordListPaths(name: string): string[] {
  if (!/^[a-z]+$/.test(name)) return [];
  const code = Object.hasOwn(ALIASES, name) ? (ALIASES[name] as string) : name;
  const own = isStudyLanguage(code) && WORD_LISTS[code];
  const cloud = [...new Set([name, code])].flatMap((file) => [
    `cloud/${file}.csv`,
    `cloud/${file}.json`,
  ]);
  return own ? [...cloud, own] : cloud;
}
