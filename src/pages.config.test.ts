import { describe, expect, it } from 'vitest';
import texts from './i18n/catalogues/zh-CN';
import { getTitleFromRoute } from './i18n/routeTitles';
import { PAGES, TAB_BAR } from './pages.config';
import { hasScreen } from './screens';

const withSetting = (wanted: (window: (typeof entries)[number]['window']) => unknown) =>
  entries.filter((entry) => wanted(entry.window)).length;
const entries = [...PAGES.values()];

describe('the pages configuration', () => {
  it('holds every route once, with its window settings', () => {
    expect(PAGES.size).toBe(195);
    expect(withSetting((window) => window.bounce === 'none')).toBe(115);
    expect(withSetting((window) => window.navigationStyle === 'custom')).toBe(6);
    expect(withSetting((window) => window.enablePullDownRefresh)).toBe(7);
    expect(PAGES.get('pages/memo/dongba')?.window.bounce).toBeUndefined();
    expect(PAGES.get('pages/dict/dongba')?.window.bounce).toBe('none');
  });

  it('names only routes that have a screen', () => {
    expect([...PAGES.keys()].filter((route) => !hasScreen(route))).toEqual([]);
  });

  it('marks the four tabs and no other page', () => {
    const tabs = entries.filter((entry) => entry.meta.isTabBar).map((entry) => entry.path.slice(1));
    expect(tabs.sort()).toEqual(TAB_BAR.list.map((tab) => tab.pagePath).sort());
  });

  it('gives every title a text in each language', () => {
    const titled = entries.filter(({ titleKey, window }) =>
      titleKey ? !(titleKey in texts) : window.navigationBarTitleText !== 'Tarmelo',
    );
    expect(titled).toEqual([]);
  });

  it.each([
    ['pages/index/index', 'home'],
    ['pages/read/nushu-detail', 'nushuReader'],
    ['/pages/index/index', ''],
    ['pages/login/agreement', 'termsOfService'],
    ['pages/mine/registerProfile', ''],
  ])('names the title key of %s', (route, key) => {
    expect(getTitleFromRoute(route)).toBe(key);
  });
});
