import { beforeEach, describe, expect, it, vi } from 'vitest';

const stored = new Map<string, string>();
vi.stubGlobal('localStorage', {
  getItem: (key: string) => stored.get(key) ?? null,
  setItem: (key: string, value: string) => void stored.set(key, value),
});

/** The module as it is right after a start on a device of this language. */
async function start(...languages: string[]) {
  vi.resetModules();
  vi.stubGlobal('navigator', { language: languages[0], languages, userAgent: '' });
  vi.stubGlobal('innerWidth', 390);
  vi.stubGlobal('innerHeight', 844);
  const i18n = await import('./index');
  await i18n.initLanguage();
  return i18n;
}

beforeEach(() => stored.clear());

describe('the interface language', () => {
  it.each([
    ['en-GB', 'en'],
    ['fr-CH', 'fr'],
    ['zh-HK', 'zh-TW'],
    ['yue-HK', 'zh-TW'],
    ['iw-IL', 'he'],
    ['zh', 'zh-CN'],
    ['zh-Hans-CN', 'zh-CN'],
    ['zh-Hant-TW', 'zh-TW'],
    ['bur', 'my'],
    ['fr_CH', 'en'],
    ['', 'en'],
    ['pl-PL', 'en'],
    ['yue', 'zh-CN'],
    ['pl-PL za-CN', 'zh-CN'],
    ['yue zh-Hant-HK', 'zh-TW'],
    ['pl-PL en-GB zh', 'en'],
  ])('of a device that speaks "%s" is %s', async (tags, code) => {
    expect((await start(...tags.split(' '))).getCurrentLanguage()).toBe(code);
  });

  it('loads no other language, and a code without texts shows the Chinese ones', async () => {
    expect([...(await start('fr')).translations.keys()]).toEqual(['fr']);
    stored.set('app_language', '"xx"');
    expect((await start('fr')).t('homeTab')).toBe('首页');
  });

  it('is the chosen one from then on, whatever the device speaks', async () => {
    const first = await start('en');
    await first.setLanguage('ko');
    expect(first.t('homeTab')).toBe('홈');
    expect((await start('en')).getCurrentLanguage()).toBe('ko');
  });

  it('stays when the texts of another one don’t come, and changes at the next try', async () => {
    const { setLanguage, getCurrentLanguage } = await start('en');
    let arrive = (_: object) => {};
    vi.doMock('./catalogues/de.ts', () => new Promise((resolve) => (arrive = resolve)));
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    const first = setLanguage('de');
    vi.advanceTimersByTime(15_000);
    expect(await first).toBe(false);
    vi.useRealTimers();
    expect(getCurrentLanguage()).toBe('en');
    const second = setLanguage('de');
    await vi.waitFor(() => arrive({ default: { homeTab: 'Start' } }));
    expect(await second).toBe(true);
    expect(getCurrentLanguage()).toBe('de');
    vi.doUnmock('./catalogues/de.ts');
  });
});

describe('a text', () => {
  it('takes the form that goes with its number', async () => {
    const { $t, translations } = await start('zh');
    translations.set('ru', {
      days: '{days} дней',
      days_one: '{days} день',
      days_few: '{days} дня',
    });
    translations.set('sa', { days: '{days} दिनानि', days_two: '{days} दिने' });
    const days = (lang: string, count: number) => $t('days', { days: count }, lang);
    expect([1, 2, 5, 21].map((count) => days('ru', count))).toEqual([
      '1 день',
      '2 дня',
      '5 дней',
      '21 день',
    ]);
    expect([1, 2, 3].map((count) => days('sa', count))).toEqual(['1 दिनानि', '2 दिने', '3 दिनानि']);
  });

  it('falls back to the Chinese one, then to its key', async () => {
    const { t, anyText, translations } = await start('zh');
    translations.set('en', { homeTab: 'Home', mineTab: '' });
    expect(t('homeTab', 'en')).toBe('Home');
    expect(t('mineTab', 'en')).toBe('我的');
    expect(anyText('no such key', {}, 'en')).toBe('no such key');
    expect(anyText('toString', {}, 'en')).toBe('toString');
    expect(t('homeTab', 'xx')).toBe('首页');
  });

  it('can be had in another language, whose texts come for it', async () => {
    expect(await (await start('en')).textIn('zh-CN', 'homeTab')).toBe('首页');
  });

  it('takes its values literally, in both forms of placeholders', async () => {
    const { $t, translations } = await start('en');
    translations.set('en', { days: '{{count}} of {all}, {count}' });
    expect($t('days', { count: 0, all: '$&' })).toBe('0 of $&, 0');
  });
});
