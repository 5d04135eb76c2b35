import type { Component } from 'vue';
import { DICTIONARY_ROUTES, LANGUAGES, WORD_DETAIL_ROUTES } from './languages';
import type { Screen } from './runtime/pages';

type Load = () => Promise<Component>;

interface Source {
  load: Load;
  props?: Screen['props'];
}

const files = import.meta.glob<Component>('./pages/**/*.vue', { import: 'default' });

const dictionaryScreen: Load = async () =>
  (await import('./dictionary/DictionaryScreen.vue')).default;
const wordDetail: Load = async () => (await import('./word/WordDetail.vue')).default;

const cardSet: Load = async () => (await import('./pages/memo/index.vue')).default;

const cardDetail: Load = async () => (await import('./pages/memo/detail.vue')).default;

const bookReader: Load = async () => (await import('./reader/BookReader.vue')).default;
const convertScreen: Load = async () => (await import('./convert/ConvertScreen.vue')).default;
const userAudios: Load = async () => (await import('./recording/UserAudios.vue')).default;
const signTable: Load = async () => (await import('./characters/SignScreen.vue')).default;

const BOOK_READER = /^\/pages\/read\/\w+-reader$/;
const CONVERTER = /^\/pages\/(translate\/\w+|memo\/\w+-converter)$/;

/** The screens that show the signs of one script. */
const SIGN_SCREENS = new Set([
  '/pages/character/dailu',
  '/pages/character/uighur',
  '/pages/memo/yangwen-char',
  '/pages/memo/daojiaoyunzhuan',
  '/pages/memo/zhongshanzhuan',
  '/pages/memo/chuguoboshu',
  '/pages/memo/niaochongzhuan',
]);

/** The screens that show one set of characters, whatever is studied. */
const CARD_SCREENS: Readonly<Record<string, string>> = {
  '/pages/memo/kangxi': 'kangxi',
  '/pages/memo/hannom': 'hannom',
  '/pages/memo/jiaguwen': 'jiaguwen',
  '/pages/memo/xixiawen': 'xixiawen',
  '/pages/memo/shuishu': 'shuishu',
  '/pages/memo/fangkuaizhuangzi-input': 'fangkuaizhuangzi',
  '/pages/memo/dongba': 'dongba',
};

/** Words that are shown at another address than that of their language. */
const WORD_SCREENS: Readonly<Record<string, string>> = {
  '/pages/memo/hannomDetail': 'hannom',
  '/pages/wordDetail/ningyuanpinghua': 'yiwen',
};

/** A screen that the study languages share, for those that have settings for it. */
function sharedScreen(path: string): Source | undefined {
  // This screen shows a word of any language.
  if (['/pages/index/wordDetail', '/pages/wordDetail/kangxi'].includes(path)) {
    return { load: wordDetail };
  }
  // The dictionary of the language that the address names.
  if (path === '/pages/dict/search') return { load: dictionaryScreen };
  if (/^\/pages\/(admin|yinpin)\/user-audios$/.test(path)) return { load: userAudios };
  if (SIGN_SCREENS.has(path)) return { load: signTable };
  if (BOOK_READER.test(path)) return { load: bookReader };
  if (CONVERTER.test(path)) return { load: convertScreen };
  const kind = CARD_SCREENS[path];
  if (kind) return { load: cardSet, props: { kind } };
  if (path === '/pages/memo/dongbaDetail') return { load: cardDetail, props: { kind: 'dongba' } };
  const language = WORD_SCREENS[path];
  if (language) return { load: wordDetail, props: { language } };
  for (const { code, dictionary, detail } of Object.values(LANGUAGES)) {
    if (dictionary && path === DICTIONARY_ROUTES[code]) {
      return { load: dictionaryScreen, props: { language: code } };
    }
    if (detail && path === WORD_DETAIL_ROUTES[code])
      return { load: wordDetail, props: { language: code } };
  }
  return undefined;
}

/** The screen of a route is the file at the route's path, or one that several routes share. */
function sourceOf(route: string): Source | undefined {
  const load = files[`./${route}.vue`];
  return load ? { load } : sharedScreen(`/${route}`);
}

export const hasScreen = (route: string): boolean => sourceOf(route) !== undefined;

/** A screen's code loads when it opens. */
export async function findScreen(route: string): Promise<Screen | null> {
  const source = sourceOf(route);
  if (!source) return null;
  const { load, props } = source;
  return { component: await load(), props };
}
