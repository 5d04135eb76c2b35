/** Interface languages in the order of every picker: code, picker name, further device tags. */
const LANGUAGES = [
  ['zh-CN', '简体中文', 'zh'],
  ['zh-TW', '繁體中文', 'zh-Hant zh-HK zh-MO yue-Hant yue-HK yue-MO'],
  ['en', 'English（英语）'],
  ['ja', '日本語（日语）'],
  ['ko', '한국어（韩语）'],
  ['vi', 'Tiếng Việt（越南语）'],
  ['fr', 'Français（法语）'],
  ['it', 'Italiano（意大利语）'],
  ['th', 'ภาษาไทย（泰语）'],
  ['es', 'Español（西班牙语）'],
  ['my', 'မြန်မာစာ（缅甸语）', 'bur'],
  ['hi', 'हिन्दी（印地语）', 'hin'],
  ['mn', 'Монгол хэл（蒙古语）', 'mong'],
  ['ar', 'العربية（阿拉伯语）', 'ara'],
  ['de', 'Deutsch（德语）', 'ger'],
  ['ru', 'Русский（俄语）', 'rus'],
  ['ms', 'Bahasa Melayu（马来语）', 'malay'],
  ['id', 'Bahasa Indonesia（印尼语）', 'indonesian in'],
  ['jv', 'Bahasa Jawa（爪哇语）', 'javanese'],
  ['pt', 'Português（葡萄牙语）', 'por'],
  ['eo', 'Esperanto（世界语）', 'esperanto'],
  ['ur', 'اردو（乌尔都语）', 'urd'],
  ['he', 'עברית（希伯来语）', 'heb iw'],
  ['fa', 'فارسی（波斯语）', 'per persian'],
  ['bo', 'བོད་ཡིག（藏语）', 'tibetan tib'],
  ['km', 'ខ្មែរ（高棉语）', 'khmer'],
  ['lo', 'ລາວ（老挝语）', 'lao'],
  ['ug', 'ئۇيغۇرچە（维吾尔语）', 'uyghur uigur'],
  ['nl', 'Nederlands（荷兰语）', 'dutch dut'],
  ['ta', 'தமிழ்（泰米尔语）', 'tamil tam'],
  ['te', 'తెలుగు（泰卢固语）', 'telugu tel'],
  ['tl', 'Filipino（菲律宾语）', 'filipino fil'],
  ['ne', 'नेपाली（尼泊尔语）', 'nepali nep'],
  ['sa', 'संस्कृतम्（梵语）', 'sanskrit san'],
  ['kk', 'Қазақша（哈萨克语）', 'kazakh kaz'],
  ['hmn', 'Hmoob（苗语）', 'hmn苗 meao'],
] as const;

export type AppLanguageCode = (typeof LANGUAGES)[number][0];

export interface AppLanguageOption {
  code: AppLanguageCode;
  name: string;
}

export const APP_LANGUAGES: readonly AppLanguageOption[] = LANGUAGES.map(([code, name]) => ({
  code,
  name,
}));

/** The interface language for each tag that a device may have for it. */
export const TAGS: ReadonlyMap<string, AppLanguageCode> = new Map<string, AppLanguageCode>(
  LANGUAGES.flatMap(([code, , tags = '']) =>
    [code, ...tags.split(' ').filter(Boolean)].map((tag) => [tag, code] as const),
  ),
);

/** The interface language for a device's language tag; if "fr-CH" is unknown, "fr" decides. */
export const languageOfTag = (tag: string): AppLanguageCode | undefined =>
  TAGS.get(tag) ?? (tag.includes('-') ? languageOfTag(tag.replace(/-[^-]*$/, '')) : undefined);

/** Tags of China's languages that the app has no texts in: their speakers get Chinese. */
export const OF_CHINA =
  /^(cmn|yue|wuu|hak|nan|gan|hsn|cjy|cdo|mnp|cpx|czh|czo|lzh|za|ii|pcc|kmc|doc|swb|tdd|nxq|bca|mnc|sjo)\b/;

/** The first of a device's languages that the app speaks, else Chinese or English. */
export const languageOfDevice = (tags: readonly string[]): AppLanguageCode =>
  tags.map(languageOfTag).find(Boolean) ??
  (tags.some((tag) => OF_CHINA.test(tag)) ? 'zh-CN' : 'en');

const RIGHT_TO_LEFT = new Set(['ar', 'he', 'fa', 'ur']);

export const isRightToLeft = (code: string): boolean => RIGHT_TO_LEFT.has(code);
