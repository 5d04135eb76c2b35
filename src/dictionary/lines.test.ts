// @vitest-environment jsdom
import { beforeAll, expect, it } from 'vitest';
import { initLanguage, setLanguage } from '@/i18n';
import { getLanguage } from '@/languages';
import type { Row } from '@/text/record';
import { shownLines } from './lines';

beforeAll(initLanguage);

const shown = async (code: string, reader: string, row: Row) => {
  await setLanguage(reader);
  const language = getLanguage(code);
  return shownLines({ ...row, ...language.derive?.(row) }, language);
};

it.each([
  ['mosuoyu', 'a|b|c|d|e', ['a', 'b', '还有 3 个例句...']],
  ['dongbumiaoyu', 'a|b', ['a', 'b']],
])(
  'a row of %s shows two of its examples, and how many more there are',
  async (code, examples, list) => {
    const lines = await shown(code, 'zh-CN', { word: 'dʑi³³', examples });
    expect(lines.map((line) => line.list)).toEqual([list]);
  },
);

it('the English meaning stands once, however its senses are parted', async () => {
  const row = { word: '唔该', definition_yue: '多谢人帮手', definition_eng: 'thank you|please' };
  const texts = async (reader: string) =>
    (await shown('yueyu', reader, row)).map(({ text }) => text);
  expect(await texts('en')).toEqual(['thank you; please']);
  expect(await texts('zh-CN')).toEqual(['多谢人帮手', '1. thank you\n2. please']);
});
