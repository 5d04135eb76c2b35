/*
 * Checks the table of screens against the modules that depend on it: the screens, the sets of
 * characters, the languages and the title lookup. Most checks collect the entries that break a
 * rule and expect an empty list, so a failure prints the offending routes or entries.
 */
import { describe, expect, it } from 'vitest';
import { CARD_SETS } from './characters/cardSets';
import { getTitleFromRoute } from './i18n/routeTitles';
import { LANGUAGES } from './languages';
import { PAGES, SCREENS, TAB_BAR } from './pages.config';
import { hasScreen } from './screens';

const entries = [...PAGES.values()];

describe('the pages configuration', () => {
  it('holds every route once', () => {
    // Taken from `SCREENS`, since the map `PAGES` would already have merged two rows with the same
    // route.
    const routes = SCREENS.map(([route]) => route);
    expect(routes.filter((route, index) => routes.indexOf(route) !== index)).toEqual([]);
  });

  it('gives the windows their settings', () => {
    expect(PAGES.get('pages/index/index')?.window.navigationStyle).toBe('custom');
    expect(PAGES.get('pages/dict/dongba')?.window.navigationStyle).toBeUndefined();
    expect(PAGES.get('pages/admin/homeworkAudit')?.window.enablePullDownRefresh).toBe(true);
    expect(PAGES.get('pages/dict/dongba')?.window.enablePullDownRefresh).toBeUndefined();
    expect(PAGES.get('pages/memo/dongba')?.window.bounce).toBeUndefined();
    expect(PAGES.get('pages/dict/dongba')?.window.bounce).toBe('none');
  });

  it('names only routes that have a screen', () => {
    expect([...PAGES.keys()].filter((route) => !hasScreen(route))).toEqual([]);
  });

  it('names only sets of characters and languages that there are', () => {
    const unknown = entries.filter(
      ({ what }) => what && !CARD_SETS.has(what) && !(what in LANGUAGES),
    );
    expect(unknown).toEqual([]);
  });

  it('marks the four tabs and no other page', () => {
    // Entry paths begin with "/" and the tab paths don't, hence the slice. Both lists are sorted
    // because the table has its own order.
    const tabs = entries.filter((entry) => entry.meta.isTabBar).map((entry) => entry.path.slice(1));
    expect(tabs.sort()).toEqual(TAB_BAR.list.map((tab) => tab.pagePath).sort());
  });

  it('gives every title a text key', () => {
    // Only a page that falls back to the app's name may lack a key.
    const keyless = entries.filter(
      ({ titleKey, window }) => !titleKey && window.navigationBarTitleText !== 'Tarmelo',
    );
    expect(keyless).toEqual([]);
  });

  it.each([
    ['pages/index/index', 'home'],
    ['pages/read/nushu-detail', 'nushuReader'],
    ['/pages/index/index', ''],
    ['pages/login/agreement', 'termsOfService'],
    ['pages/mine/registerProfile', ''],
  ])('names the title key of %s', (route, key) => {
    // An empty result stands for a route without a key, and also for one written with a leading
    // "/".
    expect(getTitleFromRoute(route)).toBe(key);
  });
});
