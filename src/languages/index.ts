import { t } from '@/i18n';
import type { NamedCode, StudyLanguage } from './types';

export type { NamedCode, StudyLanguage } from './types';
export { toWord, type WordRecord } from './word';

const files = import.meta.glob<Record<string, StudyLanguage>>(
  ['./*.ts', '!./{index,current}.ts', '!./*.test.ts'],
  { eager: true },
);

/** The study languages by code: each stands in the file of its name, under its name. */
export const LANGUAGES: Readonly<Record<string, StudyLanguage>> = Object.fromEntries(
  Object.entries(files).flatMap(([path, file]) => {
    const language = file[path.slice(2, -3)];
    return language ? [[language.code, language]] : [];
  }),
);

const all = Object.values(LANGUAGES);

/** A table of those languages for which `read` gives a value. */
const table = <T>(read: (language: StudyLanguage) => T | null | undefined): Record<string, T> =>
  Object.fromEntries(
    all.flatMap((language) => {
      const value = read(language);
      return value ? [[language.code, value]] : [];
    }),
  );

const codes = (has: (language: StudyLanguage) => unknown): string[] => Object.keys(table(has));

const own = <T>(entries: Readonly<Record<string, T>>, code: string): T | undefined =>
  Object.hasOwn(entries, code) ? entries[code] : undefined;

export interface LangDataConfig {
  /** Where the words come from; "cloud-default" is the backend's vocabulary of any code. */
  sourceType: 'cdn-csv' | 'cdn-json' | 'cloud' | 'special' | 'mixin' | 'cloud-default';
  /** Path in the content store. */
  url?: string;
  /** The most words that a deck takes. */
  maxDataSize: number | null;
  read?: StudyLanguage['read'];
  postProcess?: StudyLanguage['fold'];
}

function sourceTypeOf({ source = '', sampled, read }: StudyLanguage): LangDataConfig['sourceType'] {
  if (source === 'cloud') return 'cloud';
  if (sampled) return 'mixin';
  if (read) return 'special';
  return source.endsWith('.json') ? 'cdn-json' : 'cdn-csv';
}

const CLOUD: LangDataConfig = { sourceType: 'cloud', maxDataSize: null };

export const LANG_DATA_CONFIGS: Readonly<Record<string, LangDataConfig>> = {
  ...table<LangDataConfig>((language) =>
    language.source
      ? {
          sourceType: sourceTypeOf(language),
          url: language.source === 'cloud' ? undefined : language.source,
          maxDataSize: language.maxWords ?? null,
          read: language.read,
          postProcess: language.fold,
        }
      : null,
  ),
  manyu: CLOUD,
  menggu: CLOUD,
  miaoyu: CLOUD,
  default: { sourceType: 'cloud-default', maxDataSize: null },
};

export const DICTIONARY_ROUTES = table(
  ({ code, routes }) => routes?.dictionary ?? `/pages/dict/${code}vue`,
);

/** The screen that shows a word of any language. */
export const GENERAL_DETAIL = '/pages/index/wordDetail';

/**
 * Some records name a language that isn't a study language: the screen of the nearest one shows
 * them.
 */
export const WORD_DETAIL_ROUTES: Readonly<Record<string, string>> = {
  ...table(({ code, routes }) => routes?.detail ?? `/pages/wordDetail/${code}`),
  su: '/pages/wordDetail/suzhouhua',
  ningbo: '/pages/wordDetail/ningbohua',
  ningyuan: '/pages/wordDetail/ningyuanpinghua',
  kejia: '/pages/wordDetail/hakka',
  minnan: '/pages/wordDetail/yueyu',
  bulangyu: '/pages/wordDetail/yaoyu',
  wa: '/pages/wordDetail/yaoyu',
  li: '/pages/wordDetail/zhuang',
  buyei: '/pages/wordDetail/buyiyu',
  kangxi: '/pages/wordDetail/kangxi',
  xiangyu: GENERAL_DETAIL,
};

const GENERAL_CHARACTERS = '/pages/memo/index';

export const CHARACTER_ROUTES: Readonly<Record<string, string>> = {
  ...table(({ routes }) => routes?.characters),
  dongba: '/pages/memo/dongba',
  default: GENERAL_CHARACTERS,
};

export const TRANSLATE_ROUTES: Readonly<Record<string, string>> = {
  ...table(({ routes }) => routes?.translate),
  ladingzhuang: '/pages/translate/zhuang_guzhuang_translate',
  thai: '/pages/translate/thai_hanzi_translate',
  english: '/pages/translate/english_hanzi_translate',
  german: '/pages/translate/german_hanzi_translate',
};

/** Translators whose tile has a text of its own. */
export const TRANSLATE_ROUTE_OBJECTS = table(({ routes }) => routes?.ownTranslate);

export const LANGUAGE_CONFIG = {
  NO_PINYIN_LANGUAGES: codes(({ card }) => card?.reading === false),
  VERTICAL_LANGUAGES: codes(({ direction }) => direction === 'vertical'),
  LANGUAGES_WITH_INPUT: [...codes(({ keyboard }) => keyboard), 'tailue'],
  /** Codes of interface languages that an old version stored as the study language. */
  APP_LANGUAGES: ['zh-CN', 'zh-TW', 'en-US', 'en', 'zh'],
  MEANING_TRUNCATE_LENGTH: { ...table(({ card }) => card?.meaningLength), default: 25 } as Record<
    string,
    number
  >,
  CHARACTER_ROUTES,
  DICTIONARY_ROUTES,
  TRANSLATE_ROUTES,
  TRANSLATE_ROUTE_OBJECTS,
};

/** The settings of a study language; a code without a file gets those of an ordinary one. */
export const getLanguage = (code: string): StudyLanguage =>
  own(LANGUAGES, code) ?? { code, handOver: 'wordDetail' };

/** Each study language has its names in the catalogues. */
export const isStudyLanguage = (code: string): code is NamedCode => Object.hasOwn(LANGUAGES, code);

/** The name of a study language or of the Kangxi dictionary; any other code is its own name. */
export function languageName(code: string): string {
  if (code === 'kangxi') return t('kangxiDictionary');
  return isStudyLanguage(code) ? t(`${code}Title`) : code;
}

export const getFlashcardHandlerConfig = (code: string): LangDataConfig | null =>
  code ? (own(LANG_DATA_CONFIGS, code) ?? (LANG_DATA_CONFIGS.default as LangDataConfig)) : null;

export const isMixinLanguage = (code: string): boolean =>
  own(LANG_DATA_CONFIGS, code)?.sourceType === 'mixin';

export const getDictionaryRoute = (code: string): string =>
  own(DICTIONARY_ROUTES, code) ?? '/pages/dict/search';

export const getWordDetailRoute = (code: string): string =>
  own(WORD_DETAIL_ROUTES, code) ?? GENERAL_DETAIL;

export const getCharacterRoute = (code: string): string =>
  own(CHARACTER_ROUTES, code) ?? GENERAL_CHARACTERS;

export const getTranslateRoute = (code: string): string | null =>
  own(TRANSLATE_ROUTES, code) ?? null;

export const getTranslateRouteObject = (code: string) => own(TRANSLATE_ROUTE_OBJECTS, code) ?? null;

/** The picture of a study language on the language tab. */
export function getLanguageIconPath(code: string): string {
  const language = own(LANGUAGES, code);
  const name = !language || language.plainTab ? 'morentouxian' : (language.emblem ?? code);
  return `/static/images/${name}.png`;
}

const NUSHU_EMBLEM = '/static/icon/nvshu.svg';

export function getLanguageEmblem(code: string): string {
  const language = own(LANGUAGES, code);
  if (!language || code === 'nushu') return NUSHU_EMBLEM;
  return `/static/chuangguang/${language.emblem ?? code}.svg`;
}

/**
 * The emblem in a small size: the picture, where there is one, since a drawing takes a phone twice
 * as long.
 */
export const getSmallEmblem = (code: string): string =>
  own(LANGUAGES, code)?.plainTab ? getLanguageEmblem(code) : getLanguageIconPath(code);
