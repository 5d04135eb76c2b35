/*
 * Finds the component and props for a route. The route is looked up first among the page files,
 * then among the entries of the page configuration, and last among the routes of the study
 * languages. The lookup yields a loader and not a component, so asking whether a route has a
 * screen fetches no code; that happens when the screen is opened.
 */
import type { Component } from 'vue';
import { DICTIONARY_ROUTES, LANGUAGES, WORD_DETAIL_ROUTES } from './languages';
import { PAGES, type SharedScreen } from './pages.config';
import type { Screen } from './runtime/pages';

type Load = () => Promise<Component>;

interface Source {
  load: Load;
  props?: Screen['props'];
}

/**
 * Without `eager`, each value is a function that imports its file. The keys look like
 * "./pages/memo/index.vue", the form in which `sourceOf` asks for them.
 */
const files = import.meta.glob<Component>('./pages/**/*.vue', { import: 'default' });

/** The screens that several routes share. */
const SHARED: Readonly<Record<SharedScreen, Load>> = {
  book: async () => (await import('./reader/BookReader.vue')).default,
  card: async () => (await import('./pages/memo/detail.vue')).default,
  cards: async () => (await import('./pages/memo/index.vue')).default,
  converter: async () => (await import('./convert/ConvertScreen.vue')).default,
  dictionary: async () => (await import('./dictionary/DictionaryScreen.vue')).default,
  recordings: async () => (await import('./recording/UserAudios.vue')).default,
  signs: async () => (await import('./characters/SignScreen.vue')).default,
  word: async () => (await import('./word/WordDetail.vue')).default,
};

/** The prop that says what a shared screen shows; without it, the address or the route says so. */
const PROPS: Partial<Record<SharedScreen, string>> = {
  card: 'kind',
  cards: 'kind',
  dictionary: 'language',
  word: 'language',
};

function shared(screen: SharedScreen, value?: string): Source {
  const prop = PROPS[screen];
  // A screen without an entry in PROPS, or a call without a value, gets no `props` at all, as
  // spreading undefined or "" adds nothing.
  return { load: SHARED[screen], ...(prop && value && { props: { [prop]: value } }) };
}

/** The dictionary or word screen of the study language that names this route. */
function languageScreen(path: string): Source | undefined {
  for (const { code, dictionary, detail } of Object.values(LANGUAGES)) {
    if (dictionary && path === DICTIONARY_ROUTES[code]) return shared('dictionary', code);
    if (detail && path === WORD_DETAIL_ROUTES[code]) return shared('word', code);
  }
  return undefined;
}

function sourceOf(route: string): Source | undefined {
  // A page file wins over a configuration entry: "pages/memo/index" has its own file, so it gets
  // no props from here.
  const load = files[`./${route}.vue`];
  if (load) return { load };
  const { shows, what } = PAGES.get(route) ?? {};
  return shows ? shared(shows, what) : languageScreen(`/${route}`);
}

export const hasScreen = (route: string): boolean => sourceOf(route) !== undefined;

/** A screen's code loads when it opens. */
export async function findScreen(route: string): Promise<Screen | null> {
  const source = sourceOf(route);
  // Null means an unknown route; a failed import rejects instead.
  if (!source) return null;
  const { load, props } = source;
  return { component: await load(), props };
}
