/** A script that Chinese can be read in: each character has its sound, written in that script. */
export interface ReadingScript {
  type: string;
  /** The table of the content store: what is written for each character. */
  file: string;
  /** Which part of an entry, when it has several. */
  field?: string;
  /** Its forms, when the user can choose: the part of an entry, and a text key. */
  forms?: Readonly<Record<string, string>>;
  face?: string;
  /** Words of this script stand apart. */
  spaced?: true;
  /** Runs in columns from left to right, unless the reader wants lines. */
  vertical?: true;
  /** The script's own marks for those of Chinese. */
  marks?: Readonly<Record<string, string>>;
  /** Stands for a character that is the same as the one before. */
  repeat?: string;
}

const scripts: readonly ReadingScript[] = [
  {
    type: 'nushu',
    file: '汉字转女书映射文件/hanzi_nushu.json',
    face: 'Nushu',
    repeat: '\u{1B1BF}',
  },
  { type: 'yanwen', file: '谚文/汉语谚文/映射方案/putonghua.dict_yanwen.json', field: 'hangul' },
  {
    type: 'jiaming',
    file: '汉语假名/映射方案/putonghua_hanyukana.json',
    field: 'hn',
    forms: {
      h: 'kanaHiragana',
      k: 'kanaKatakana',
      hn: 'kanaHiraganaPlain',
      kn: 'kanaKatakanaPlain',
    },
  },
  {
    type: 'xiaoerjing',
    file: '小儿经_汉族汉语/pinyin_lib_xiaoerjing.json',
    face: 'Naskh',
    spaced: true,
  },
  {
    type: 'bahaspa',
    file: '汉语-八思巴文/hanzi_phagspa.json',
    face: 'Phagspa',
    spaced: true,
    vertical: true,
  },
  {
    type: 'mongolian',
    file: '蒙古文-蒙古语/蒙古化汉语/hanzi_mongolian.json',
    face: 'Mengguwen',
    spaced: true,
    vertical: true,
    marks: { '，': '\u1802', '、': '\u1802', '。': '\u1803', '：': '\u1804', '；': '\u1804' },
  },
  {
    type: 'tibetan',
    file: '藏语-藏族语言/藏文化汉语映射/hanzi_tibetan.json',
    face: 'Tibetan',
    marks: { '，': '\u0F14', '、': '\u0F14', '。': '\u0F0D' },
  },
  { type: 'cyrillic', file: '俄罗斯族-俄罗斯语/西里尔化汉语/hanyu_cyrillic.json', spaced: true },
  { type: 'sanskrit', file: '梵文/汉语梵文化映射/hanyu_sanskrit.json' },
  { type: 'siddham', file: '梵文/汉语梵文化映射/hanyu_siddham.json', face: 'Siddham' },
  { type: 'yi', file: '彝族_彝语/彝文化汉语/hanyu_yi.json', face: 'Yiyu' },
  { type: 'yangwen', file: '拼音映射/pinyin.json', face: 'Yangwen', spaced: true },
];

export const SCRIPTS: Readonly<Record<string, ReadingScript>> = Object.fromEntries(
  scripts.map((script) => [script.type, script]),
);

/** The screens that convert a text of the user's own, each with its script. */
export const CONVERTERS: Readonly<Record<string, string>> = {
  '/pages/memo/xiaoerjing-converter': 'xiaoerjing',
  '/pages/memo/hanyujiaming-converter': 'jiaming',
  '/pages/memo/hanyuyangwen-converter': 'yanwen',
};

/** The conversions that are offered; the others are reached by their address. */
export const OFFERED = scripts.slice(0, 10).map(({ type }) => type);

export const readerOf = (type: string): string =>
  `/pages/read/${type === 'nushu' ? 'book' : type}-reader`;
