import type { TextKey, TextValues } from '@/i18n';
import { simplified } from '@/text/hanzi';
import { plain } from '@/text/plain';
import { readQuery } from '@/text/search';
import catalogues from './catalogues.json';

export interface Sign {
  sign: string;
  /** The sound or the meaning of the sign. */
  label: string;
  /** Further text by which a search finds the sign. */
  also?: string;
  /** Text key of an explanation beside the sign, which then has a line of its own. */
  note?: TextKey;
}

/** Signs under one heading; `title` and `subtitle` are text keys. */
export interface SignSection {
  title: TextKey;
  /** Values for the placeholders of the title. */
  values?: TextValues;
  subtitle?: TextKey;
  signs: readonly Sign[];
}

export interface SignTable {
  face?: string;
  isRightToLeft?: boolean;
  sections: readonly SignSection[];
  /** Text keys of the paragraph about the script at the end. */
  about?: { title: TextKey; text: TextKey };
  /** A tap enlarges the sign; this is the text key of the line below it. */
  enlarged?: TextKey;
  /** The address that a tap opens, to which the sign's `also`, or the sign itself, is added. */
  opens?: string;
  /** Route and text key of a button above the signs. */
  leadsTo?: { route: string; name: TextKey };
  /** A search looks up each typed character by itself, and shows which are missing. */
  looksUp?: true;
}

/**
 * The sound of each New Tai Lue letter. Two letters for one sound belong to the two classes of
 * tones.
 */
const SOUNDS: Readonly<Record<string, string>> = Object.fromEntries(
  Object.entries({
    ʔ: 'ᦀᦁ',
    k: 'ᦂᦅ',
    x: 'ᦃᦆ',
    ŋ: 'ᦄᦇ',
    ʦ: 'ᦈᦋ',
    s: 'ᦉᦌ',
    j: 'ᦊᦍ',
    t: 'ᦎᦑ',
    tʰ: 'ᦏᦒ',
    n: 'ᦐᦓ',
    p: 'ᦔᦗ',
    pʰ: 'ᦕᦘ',
    m: 'ᦖᦙ',
    f: 'ᦚᦝ',
    v: 'ᦛᦞ',
    l: 'ᦜᦟ',
    h: 'ᦠᦣ',
    d: 'ᦡᦤ',
    b: 'ᦢᦥ',
    kʷ: 'ᦦᦨ',
    xʷ: 'ᦧᦩ',
    i: 'ᦲ',
    u: 'ᦳ',
    uː: 'ᦴ',
    e: 'ᦵ',
    ɛ: 'ᦶ',
    o: 'ᦷ',
    ɔ: 'ᦸ',
    ɯ: 'ᦹ',
    ai: 'ᦺ',
    aːi: 'ᦻ',
    aː: 'ᦱ',
    '-ʔ': 'ᦰ',
    '-u': 'ᧁ',
    '-n': 'ᧃ',
    '-m': 'ᧄ',
    '-ŋ': 'ᧂ',
    '-k': 'ᧅ',
    '-t': 'ᧆ',
    '-p': 'ᧇ',
  }).flatMap(([sound, letters]) => [...letters].map((letter) => [letter, sound])),
);
const letters = (text: string): Sign[] =>
  [...text].map((sign) => ({ sign, label: SOUNDS[sign] ?? '' }));

const dailu: SignTable = {
  face: 'Tailue',
  sections: [
    { title: 'alphabetVowels', subtitle: 'dailuVowelCount', signs: letters('ᦲᦳᦴᦵᦶᦷᦸᦹᦺᦻᦱ') },
    {
      title: 'dailuHighInitials',
      subtitle: 'dailuHighCount',
      signs: letters('ᦔᦕᦖᦚᦛᦢᦎᦏᦡᦐᦜᦈᦉᦊᦂᦄᦃᦦᦧᦀᦠ'),
    },
    {
      title: 'dailuLowInitials',
      subtitle: 'dailuLowCount',
      signs: letters('ᦗᦘᦙᦝᦞᦥᦑᦒᦤᦓᦟᦋᦌᦍᦅᦇᦆᦨᦩᦁᦣ'),
    },
    { title: 'dailuFinals', subtitle: 'dailuFinalCount', signs: letters('ᦰᧁᧃᧄᧂᧅᧆᧇ') },
    {
      title: 'dailuTones',
      subtitle: 'dailuToneCount',
      signs: [
        { sign: 'ᦂ', label: '55', note: 'dailuTone55', also: '无标记 高平 阴平、短阴入' },
        { sign: 'ᦂᧈ', label: '35', note: 'dailuTone35', also: '高升 阴去、长阴入' },
        { sign: 'ᦂᧉ', label: '13', note: 'dailuTone13', also: '低升 阴上' },
        { sign: 'ᦅ', label: '51', note: 'dailuTone51', also: '（降） 阳平' },
        { sign: 'ᦅᧈ', label: '33', note: 'dailuTone33', also: '（中） 阳去、阳入' },
        { sign: 'ᦅᧉ', label: '11', note: 'dailuTone11', also: '（低） 阳上' },
      ],
    },
  ],
  about: { title: 'dailuAbout', text: 'dailuAboutText' },
};

const UYGHUR =
  'ئا A a|ئە E æ|ب B b|پ P p|ت T t|ج J dʒ|چ Ch tʃ|خ X x|د D d|ر R r|ز Z z|ژ Zh ʒ|س S s|ش Sh ʃ|غ Gh ɣ|' +
  'ف F f|ق Q q|ك K k|گ G g|ڭ Ng ŋ|ل L l|م M m|ن N n|ھ H h|ئو O o|ئۇ U u|ئۆ Ö ø|ئۈ Ü y|ۋ W w|ئې Ë e|' +
  'ئى I i|ي Y j';
const uyghurLetters = UYGHUR.split('|').map((row) => {
  const [arabic = '', latin = '', label = ''] = row.split(' ');
  return { arabic, latin, label };
});

const weiwueryu: SignTable = {
  face: 'Naskh',
  isRightToLeft: true,
  sections: [
    {
      title: 'uyghurArabic',
      subtitle: 'uyghurArabicNote',
      signs: uyghurLetters.map(({ arabic, label }) => ({ sign: arabic, label })),
    },
    {
      title: 'uyghurLatin',
      subtitle: 'uyghurLatinNote',
      signs: uyghurLetters.map(({ latin, label }) => ({ sign: latin, label })),
    },
    {
      title: 'alphabetVowels',
      subtitle: 'uyghurVowelCount',
      signs: [...'AEËIOÖUÜ'].map((latin) => ({
        sign: `${latin}/${latin.toLowerCase()}`,
        label: uyghurLetters.find((letter) => letter.latin === latin)?.label ?? '',
      })),
    },
    {
      title: 'alphabetNumbers',
      signs: Array.from({ length: 11 }, (_, number) => ({
        sign: String(number).replace(/\d/g, (digit) => String.fromCodePoint(0x660 + Number(digit))),
        label: String(number),
      })),
    },
  ],
  about: { title: 'uyghurAbout', text: 'uyghurAboutText' },
};

const yangwen: SignTable = {
  face: 'Yangwen',
  sections: [
    {
      title: 'sheepAlphabet',
      signs: [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ'].map((sign) => ({ sign, label: sign })),
    },
  ],
};

const catalogue = (
  kind: 'zhongshanzhuan' | 'chuguoboshu' | 'niaochongzhuan',
  face: string,
): SignTable => ({
  face,
  looksUp: true,
  enlarged: `${kind}Note`,
  sections: [
    {
      title: `${kind}Heading`,
      signs: [...catalogues[kind]].map((sign) => ({ sign, label: sign })),
    },
  ],
});

const TRADITIONAL = [...catalogues.daojiaTraditional];

const cloudSeals: SignTable = {
  face: 'DaojiaYunzhuan',
  looksUp: true,
  opens: '/pages/memo/daojiaoyunzhuan-detail?char=',
  leadsTo: { route: '/pages/dict/daojiaoyunzhuantongyi', name: 'taoistCharacters' },
  sections: [
    {
      title: 'cloudSealHeading',
      signs: [...catalogues.daojia].map((sign, place) => ({
        sign,
        label: sign,
        also: TRADITIONAL[place],
      })),
    },
  ],
};

/** The tables by the route that shows them. */
export const SIGN_TABLES: Readonly<Record<string, SignTable>> = {
  '/pages/character/dailu': dailu,
  '/pages/character/uighur': weiwueryu,
  '/pages/memo/yangwen-char': yangwen,
  '/pages/memo/daojiaoyunzhuan': cloudSeals,
  '/pages/memo/zhongshanzhuan': catalogue('zhongshanzhuan', 'ZhongshanZhuan'),
  '/pages/memo/chuguoboshu': catalogue('chuguoboshu', 'ChuguoBoshu'),
  '/pages/memo/niaochongzhuan': catalogue('niaochongzhuan', 'NiaoChongZhuan'),
};

/**
 * The signs that match a search. A character that a catalogue lacks gets an entry with an empty
 * sign.
 */
export function findSigns(
  { looksUp }: SignTable,
  signs: readonly Sign[],
  typed: string,
): readonly Sign[] {
  if (!typed.trim()) return signs;
  if (looksUp) {
    const known = new Map([
      ...signs.map((entry) => [simplified(entry.sign), entry] as const).reverse(),
      ...signs.map((entry) => [entry.also, entry] as const).reverse(),
      ...signs.map((entry) => [entry.sign, entry] as const),
    ]);
    return (typed.match(/[\u4E00-\u9FA5]/g) ?? []).map(
      (label) => known.get(label) ?? known.get(simplified(label)) ?? { sign: '', label },
    );
  }
  const { sought } = readQuery(typed);
  return signs.filter(({ sign, label, also = '' }) =>
    [sign, label, also].some((text) => plain(text).includes(sought) || text.includes(sought)),
  );
}
