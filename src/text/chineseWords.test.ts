import { expect, it } from 'vitest';
import { longest, walk } from './convert';
import { wordFinder } from './chineseWords';

const KEYS = ['行业', '音乐', '睡觉', '卡拉OK', '你好！', '单于'];

it.each([
  ['进行业务', '进 行 业 务'],
  ['行业', '行业'],
  ['我们听音乐会', '我 们 听 音乐 会'],
  ['音乐𠀀睡觉', '音乐 𠀀 睡觉'],
  ['去唱卡拉OK吧，你好！', '去 唱 卡拉OK 吧 ， 你好！'],
  [`${'啊'.repeat(300)}进行业务睡觉`, `${'啊 '.repeat(300)}进 行 业 务 睡觉`],
])('finds keys that are whole words: %s', (text, pieces) => {
  const table = new Map(KEYS.map((key) => [key, key]));
  const found = walk(text, [longest(table, undefined, wordFinder())]);
  expect(found.map(({ source }) => source).join(' ')).toBe(pieces);
});
