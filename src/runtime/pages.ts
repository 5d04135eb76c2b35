import { computed, shallowReactive, shallowRef, type Component, type Ref } from 'vue';
import { ENTRY_PAGE, PAGES, type PageConfigEntry } from '../pages.config';
import { parsePageUrl } from './url';

/** One open page. It keeps its state until it is closed, also while another covers it. */
export interface OpenPage {
  id: string;
  url: string;
  route: string;
  /** Values as they stand in the address; `decodeText` decodes one. */
  query: Record<string, string>;
  config: PageConfigEntry;
  screen: Component;
  /** Props that the route's screen gets: several routes can share one screen. */
  props: Record<string, unknown>;
  /** A title that the screen has set itself. */
  title: Ref<string | undefined>;
  /** What the screen wants to find again after a reload or a step forward. */
  saved: unknown;
}

export interface Screen {
  component: Component;
  props?: Record<string, unknown>;
}

type Snapshot = Pick<OpenPage, 'id' | 'url' | 'saved'>[];

/**
 * What the browser's history knows of an entry: the whole page stack, and the stacks of the
 * entries before it, so that going back in the app and in the browser are the same step.
 */
interface HistoryEntry {
  stack: Snapshot;
  trail: string[];
}

const TRAIL_LENGTH = 40;

let findScreen: (route: string) => Promise<Screen | null> = async () => null;

const stack = shallowRef<readonly OpenPage[]>([]);
/** Tabs stay open while another is shown. */
const tabs = shallowReactive(new Map<string, OpenPage>());

export const topPage = computed(() => stack.value.at(-1));
export const openPages = computed(() => [
  ...tabs.values(),
  ...stack.value.filter((page) => !tabs.has(page.route)),
]);
/** The page stack from the bottom up. */
export const getCurrentPages = () => stack.value;

const keyOf = (pages: readonly Pick<OpenPage, 'id'>[]) => pages.map((page) => page.id).join();

let lastId = 0;
const newId = () => `${Date.now().toString(36)}${(++lastId).toString(36)}`;

async function openPage(url: string, known?: Snapshot[number]): Promise<OpenPage | null> {
  const { route, query } = parsePageUrl(url);
  const config = PAGES.get(route);
  if (!config) return null;
  let found: Screen | null;
  try {
    found = await findScreen(route);
  } catch {
    return null;
  }
  if (!found) return null;
  return {
    id: known?.id ?? newId(),
    url: url.replace(/^\/?/, '/'),
    route,
    query,
    config,
    screen: found.component,
    props: found.props ?? {},
    title: shallowRef(),
    saved: known?.saved,
  };
}

const historyEntry = (): HistoryEntry | null => (history.state?.stack ? history.state : null);

function writeHistory(how: 'push' | 'replace', trail = historyEntry()?.trail ?? []): void {
  const pages = stack.value;
  const entry: HistoryEntry = {
    stack: pages.map(({ id, url, saved }) => ({ id, url, saved })),
    trail,
  };
  const address = `#${pages.at(-1)?.url ?? ''}`;
  if (how === 'push') history.pushState(entry, '', address);
  else history.replaceState(entry, '', address);
}

function show(pages: readonly OpenPage[], how: 'push' | 'replace'): void {
  const before = keyOf(stack.value);
  const trail = historyEntry()?.trail ?? [];
  stack.value = pages;
  writeHistory(how, how === 'push' ? [...trail, before].slice(-TRAIL_LENGTH) : trail);
}

/** Steps run one after another, so that a slow screen can't open over a later one. */
let queue: Promise<unknown> = Promise.resolve();
const pending = new Map<string, Promise<boolean>>();

/** A second tap while a page opens is the same wish, not a second page. */
function step(name: string, run: () => Promise<boolean>): Promise<boolean> {
  const running = pending.get(name);
  if (running) return running;
  const done = queue.then(run).finally(() => pending.delete(name));
  queue = done.catch(() => undefined);
  pending.set(name, done);
  return done;
}

const isTab = (url: string) => PAGES.get(parsePageUrl(url).route)?.meta.isTabBar === true;

/** Opens a page over the current one. Like the others below, it tells whether that worked. */
export const push = (url: string): Promise<boolean> =>
  step(`push ${url}`, async () => {
    const page = isTab(url) ? null : await openPage(url);
    if (page) show([...stack.value, page], 'push');
    return page !== null;
  });

/** Puts a page in the place of the current one. */
export const redirect = (url: string): Promise<boolean> =>
  step(`redirect ${url}`, async () => {
    const page = isTab(url) ? null : await openPage(url);
    if (page) show([...stack.value.slice(0, -1), page], 'replace');
    return page !== null;
  });

/** Closes every page, the tabs too, and opens one anew. */
export const relaunch = (url: string): Promise<boolean> =>
  step(`relaunch ${url}`, async () => {
    const page = await openPage(url);
    if (!page) return false;
    tabs.clear();
    if (page.config.meta.isTabBar) tabs.set(page.route, page);
    show([page], 'replace');
    return true;
  });

/** Shows a tab and closes the pages above it. */
export const switchTab = (url: string): Promise<boolean> =>
  step(`switchTab ${url}`, async () => {
    const page = isTab(url) ? (tabs.get(parsePageUrl(url).route) ?? (await openPage(url))) : null;
    if (!page) return false;
    if (page === topPage.value) return true;
    const fromTab = topPage.value?.config.meta.isTabBar === true;
    tabs.set(page.route, page);
    show([page], fromTab ? 'push' : 'replace');
    return true;
  });

/** Closes the top pages; from the last one the way back leads home. */
export function back(delta = 1): Promise<boolean> {
  const below = stack.value.slice(0, -delta);
  if (below.length === 0) return switchTab(`/${ENTRY_PAGE}`);
  return step('back', async () => {
    const trail = historyEntry()?.trail ?? [];
    const position = trail.lastIndexOf(keyOf(below));
    if (position < 0) {
      show(below, 'replace');
      return true;
    }
    await travel(position - trail.length);
    return followHistory();
  });
}

/** A browser that doesn't move (a copied tab, say) must not hold up the app. */
const TRAVEL_LIMIT = 1000;
let arrived: (() => void) | undefined;

/** Moves through the browser's history and waits until it is there. */
async function travel(steps: number): Promise<void> {
  await new Promise<void>((resolve) => {
    arrived = resolve;
    setTimeout(resolve, TRAVEL_LIMIT);
    history.go(steps);
  });
  arrived = undefined;
}

/** Lets the screen find `value` again when its page is opened anew from the history. */
export function rememberInPage(page: OpenPage, value: unknown): void {
  page.saved = value;
  if (stack.value.includes(page)) writeHistory('replace');
}

/** Brings back the stack of a history entry; pages that are still open keep their state. */
async function restore(snapshot: Snapshot): Promise<boolean> {
  const open = new Map(openPages.value.map((page) => [page.id, page]));
  const pages: OpenPage[] = [];
  for (const entry of snapshot) {
    const tab = isTab(entry.url) ? tabs.get(parsePageUrl(entry.url).route) : undefined;
    const page = open.get(entry.id) ?? tab ?? (await openPage(entry.url, entry));
    if (page) pages.push(page);
  }
  if (pages.length === 0) return false;
  for (const page of pages) if (page.config.meta.isTabBar) tabs.set(page.route, page);
  stack.value = pages;
  return true;
}

const addressUrl = () => location.hash.slice(1);

async function followHistory(): Promise<boolean> {
  const entry = historyEntry();
  if (entry) return restore(entry.stack);
  // Somebody typed an address: it opens over the current page, as a link would.
  const url = addressUrl();
  const page = tabs.get(parsePageUrl(url).route) ?? (await openPage(url));
  if (!page) {
    writeHistory('replace');
    return false;
  }
  if (page.config.meta.isTabBar) tabs.set(page.route, page);
  stack.value = page.config.meta.isTabBar ? [page] : [...stack.value, page];
  writeHistory('replace');
  return true;
}

export interface PagesOptions {
  /** The screen behind a route, or null when there is none. */
  findScreen: (route: string) => Promise<Screen | null>;
  /** Opens first, whatever the address says. */
  first?: string;
}

/** Opens the pages that the address and the history name, else the entry page. */
export async function startPages(options: PagesOptions): Promise<void> {
  findScreen = options.findScreen;
  history.scrollRestoration = 'manual';
  addEventListener('popstate', () => {
    if (arrived) arrived();
    else queue = queue.then(followHistory, followHistory);
  });
  if (options.first) {
    await relaunch(options.first);
    return;
  }
  const entry = historyEntry();
  if (entry && (await restore(entry.stack))) return;
  const url = addressUrl();
  if (url && (await relaunch(url))) return;
  await relaunch(`/${ENTRY_PAGE}`);
}
