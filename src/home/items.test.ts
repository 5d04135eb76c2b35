import { existsSync } from 'node:fs';
import { expect, test } from 'vitest';
import texts from '@/i18n/catalogues/zh-CN';
import { LANGUAGES } from '@/languages';
import { PAGES } from '@/pages.config';
import { LANGUAGE_ITEMS } from './languageItems';
import { needsSignIn, tilesOf } from './tiles';

const tiles = (code: string, interfaceLanguage: string) =>
  tilesOf(code, interfaceLanguage).map(({ textKey }) => textKey);

test.each([
  ['huyu', 'zh-CN', 'createCharacter dictionary record character hanyin readTexts'],
  ['huyu', 'en', 'createCharacter dictionary record character readTexts'],
  [
    'nushu',
    'zh-TW',
    'createCharacter dictionary record translate character input hanyin readTexts',
  ],
  ['huiyu', 'en', 'createCharacter dictionary record character convert readTexts'],
  [
    'chaoxianyu',
    'en',
    'createCharacter dictionary record hanyuyangwenConverter character readTexts',
  ],
])('the tiles of %s in %s', (code, interfaceLanguage, keys) => {
  expect(tiles(code, interfaceLanguage).join(' ')).toBe(keys);
});

test.each([
  ['yangwen', '/pages/memo/yangwen-char'],
  ['huyu', '/pages/memo/kangxi'],
  ['weiwueryu', '/pages/character/uighur'],
  ['hasakeyu', null],
  ['tuyu', '/pages/memo/index'],
])('the characters of %s', (code, route) => {
  const tile = tilesOf(code, 'en').find(({ textKey }) => textKey === 'character');
  expect(tile?.route).toBe(route);
});

test('dictionaries, translators and recordings are for members', () => {
  const open = tilesOf('nushu', 'zh-CN').filter(({ route }) => route && !needsSignIn(route));
  expect(open.map(({ textKey }) => textKey)).toEqual(['createCharacter', 'character']);
});

test('the language screen offers every study language, and pages that exist', () => {
  const offered = LANGUAGE_ITEMS.filter(({ opens }) => !opens).map(({ code }) => code);
  expect(offered.sort()).toEqual(Object.keys(LANGUAGES).sort());
  for (const { code, title, subtitle, icon, opens } of LANGUAGE_ITEMS) {
    expect(existsSync(`public${icon}`), icon).toBe(true);
    expect(texts, code).toHaveProperty([title]);
    expect(texts, code).toHaveProperty([subtitle]);
    if (opens) expect(PAGES.has(opens.route.slice(1)), opens.route).toBe(true);
  }
});
