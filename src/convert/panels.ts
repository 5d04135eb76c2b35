import type { TextKey } from '@/i18n';
import { conversionOf, type ScriptName } from '@/vocabulary/conversions';
import type { WordRules } from './words';
import {
  readHannom,
  readZhuang,
  writeHannom,
  writeSounds,
  writeWords,
  writeZhuang,
  type LivingLanguage,
  type Writer,
} from './writers';

/** Text keys of a button that switches a flag: its label while the flag is off, and while it is on. */
type Toggle = readonly [TextKey, TextKey];

/** The settings of a panel. All texts are text keys. */
export interface Panel {
  /** The label of the panel's tab, on screens with several panels. */
  name?: TextKey;
  heading?: TextKey;
  placeholder: TextKey;
  longest: number;
  /** Shows the number of characters, as a warning from this one on. */
  warnsFrom?: number;
  /** The message for an empty text; without it the button is disabled until there is a text. */
  blank?: TextKey;
  /** The script that is written. */
  script: TextKey;
  face?: string;
  /** The language code of the result, where the phone has a font for it. */
  lang?: string;
  /** Shows the source with the result, character by character or line by line. */
  shape?: 'pairs' | 'lines';
  showAll?: Toggle;
  showDualText?: Toggle;
  /** The languages that a text can be in, by their codes. */
  languages?: Readonly<Record<string, TextKey>>;
  /** Gives the languages for a translation before the conversion, or undefined if none is needed. */
  translation?: (language: string) => readonly [from: string, to: string] | undefined;
  /** The last result is removed when a new conversion starts, even if that fails. */
  forgets?: true;
  /** The forms of the script that can be chosen. */
  forms?: Readonly<Record<string, TextKey>>;
  /** The study language whose keyboard types the script, and what opens it. */
  keyboard?: readonly [language: string, opener: 'field' | 'button'];
  /** The message over the screen during a conversion. */
  busy: TextKey;
  /** Throws a `Refused` when the table doesn't come. */
  load: (form: string) => Promise<Writer>;
}

const CHARACTERS = {
  showAll: ['allCharacters', 'oneCharacter'],
  showDualText: ['dual', 'charactersOnly'],
} as const;
const SENSES = { showAll: ['multiple', 'collapse'], showDualText: ['dual', 'single'] } as const;

/** Writes the words of a living language in Chinese characters. */
const words = (
  language: LivingLanguage,
  rules: WordRules,
  toggles: Partial<Panel> = SENSES,
): Panel => ({
  placeholder: `pleaseInput${language}`,
  longest: 999_999,
  blank: `pleaseInput${language}`,
  script: 'script_hanzi',
  face: 'HanziDaQuan',
  ...toggles,
  busy: 'loadingMapping',
  load: writeWords(language, rules),
});

/** Writes Chinese by its sound. */
const chinese = (type: ScriptName, rest: Partial<Panel>): Panel => ({
  heading: 'inputHanzi',
  placeholder: 'hanziToConvert',
  longest: 5000,
  blank: 'inputHanziFirst',
  script: `script_${type}`,
  face: conversionOf(type)?.face,
  forms: conversionOf(type)?.forms,
  busy: 'loadingMapping',
  load: writeSounds(type),
  ...rest,
});

const hannom = {
  longest: 999_999,
  script: 'script_hannom',
  face: 'Hannom',
  busy: 'converting',
  load: writeHannom,
} as const;

const guzhuang = { longest: 5000, face: 'Huanzhuangzisong', busy: 'loadingMapping' } as const;

/** The panels of each screen; several stand behind tabs. */
export const SCREENS: Readonly<Record<string, readonly Panel[]>> = {
  'pages/translate/index': [
    chinese('nushu', {
      heading: 'languageToScript',
      placeholder: 'pleaseInputText',
      longest: 500,
      warnsFrom: 451,
      blank: 'textToTranslateFirst',
      languages: {
        zh: 'chinese',
        en: 'english',
        ja: 'japanese',
        ko: 'korean',
        fr: 'french',
        ru: 'russian',
        de: 'german',
        es: 'spanish',
        it: 'italian',
        th: 'thai',
        vi: 'vietnamese',
      },
      translation: (language) => (language === 'zh' ? undefined : [language, 'zh-CHS']),
      forgets: true,
      busy: 'translating',
    }),
  ],
  'pages/translate/homon_translate': [
    {
      ...hannom,
      ...CHARACTERS,
      name: 'vi2nom',
      placeholder: 'inputVietnamese',
      longest: 9_999_999,
      blank: 'textToConvertFirst',
    },
    {
      ...hannom,
      name: 'nom2vi',
      placeholder: 'inputHannom',
      blank: 'inputHannom',
      script: 'script_vietnamese',
      keyboard: ['hannom', 'field'],
      load: readHannom,
    },
    {
      ...hannom,
      name: 'zh2nom',
      placeholder: 'inputChinese',
      blank: 'inputChinese',
      translation: () => ['zh-CHS', 'vi'],
    },
  ],
  'pages/translate/zhuang_guzhuang_translate': [
    {
      ...guzhuang,
      ...CHARACTERS,
      name: 'latin2guzhuang',
      placeholder: 'inputLatinZhuang',
      blank: 'inputLatinZhuang',
      script: 'script_guzhuang',
      load: writeZhuang,
    },
    {
      ...guzhuang,
      name: 'guzhuang2latin',
      placeholder: 'inputGuzhuang',
      blank: 'inputGuzhuang',
      script: 'script_latinZhuang',
      keyboard: ['zhuang', 'button'],
      load: readZhuang,
    },
  ],
  'pages/translate/thai_hanzi_translate': [words('Thai', { keepsBlanks: true }, CHARACTERS)],
  'pages/translate/english_hanzi_translate': [words('English', { joint: '/', keepsNames: true })],
  'pages/translate/german_hanzi_translate': [words('German', { joint: '/' })],
  'pages/memo/xiaoerjing-converter': [
    chinese('xiaoerjing', { longest: 3_000_000, shape: 'lines' }),
  ],
  'pages/memo/hanyujiaming-converter': [
    chinese('jiaming', {
      blank: undefined,
      script: 'script_hanyujiaming',
      lang: 'ja',
      shape: 'pairs',
      busy: 'preparingMapping',
    }),
  ],
  'pages/memo/hanyuyangwen-converter': [
    chinese('yanwen', { script: 'script_hanyuyanwen', lang: 'ko', shape: 'pairs' }),
  ],
};
