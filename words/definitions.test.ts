// @vitest-environment jsdom
import { readFileSync } from 'node:fs';
import { beforeAll, expect, it, vi } from 'vitest';
import { CARD_SETS, type CardSet } from '@/characters/cardSets';
import { loadDefinitions } from '@/vocabulary/meanings';
import { shownSections } from '@/word/sections';
import { definitionInTraditional } from './definitions';

beforeAll(() => {
  vi.stubGlobal(
    'fetch',
    async (url: string) => new Response(readFileSync(url.slice(url.indexOf('content/')))),
  );
});

const INFO = '部首 一 + 1 画 · 共 2 画 · 第 75 页';

it.each([
  [
    'kangxi',
    'zh-CN',
    { Orig: '爸', Trans: 'bà\nfather', zh: '父亲', Info: INFO },
    'bà\n称呼父亲，多用于口语',
  ],
  [
    'kangxi',
    'zh-TW',
    { Orig: '爸', Trans: 'bà\nfather', zh: '父亲', Info: INFO },
    'bà\n稱呼父親，多用於口語',
  ],
  ['kangxi', 'en', { Orig: '爸', Trans: 'bà\nfather', Info: INFO }, 'bà\nfather'],
  ['kangxi', 'zh-CN', { Orig: '𠉪', Trans: 'small, light', Info: INFO }, '微小；轻微；不足道'],
  ['kangxi', 'zh-CN', { Orig: '𠂈', Trans: 'jié', Info: INFO }, 'jié'],
  // An entry of another dictionary, which the operator has laid in its place.
  ['kangxi', 'zh-CN', { Orig: '爸', Trans: '父也', Info: '父部' }, '父也'],
  ['hannom', 'zh-CN', { id: '㓟', 汉喃字: '㓟', pinyin: 'pí' }, 'pí 剥皮；削；剖开；展开'],
  [
    'hannom',
    'zh-TW',
    { id: '㓟', 汉喃字: '㓟', '汉语（释义）': 'to peel' },
    '剝皮；削；剖開；展開',
  ],
  ['hannom', 'en', { id: '㓟', 汉喃字: '㓟', '汉语（释义）': 'to peel' }, 'to peel'],
  ['hannom', 'zh-CN', { id: '7', 汉喃字: '㓟', pinyin: 'pí' }, 'pí'],
  ['hannom', 'zh-CN', { id: '日', 汉喃字: '日', '汉语（释义）': '日子' }, '日子'],
])('a card of %s tells readers of %s: %o means "%s"', async (kind, reader, card, told) => {
  await loadDefinitions(reader);
  const sections = shownSections(card, (CARD_SETS.get(kind) as CardSet).about, reader);
  const meanings = sections.filter(({ field }) => /meaning|inChinese/.test(field));
  expect(meanings.map(({ text, entries }) => text || entries[0]?.lines.join(' '))).toEqual([told]);
});

it.each([
  ['詩', '讲究节奏；特指《诗经》', '講究節奏；特指《詩經》'],
  ['姪', '同“侄”，弟兄的子女', '同“侄”，弟兄的子女'],
  ['溼', '同“湿”，与“干”相对', '同“濕”，與“乾”相對'],
])('%s: "%s" is "%s" in traditional characters', (character, simplified, traditional) => {
  expect(definitionInTraditional(character, simplified)).toBe(traditional);
});
