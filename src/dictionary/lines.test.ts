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

it('a meaning is told also where it is the headword itself, and a further translation is small', async () => {
  const row = { word: '食物', definition_yue: '食物', definition_eng: 'food' };
  expect(await shown('yueyu', 'zh-CN', row)).toMatchObject([
    { text: '食物', isMeaning: true },
    { text: 'food', isFurther: true },
  ]);
});

it.each([
  ['zh-CN', ['nei5 hou2', '问候；打招呼', '1. hello\n2. hi', '你好，好高兴识到你。']],
  ['en', ['nei5 hou2', 'hello; hi', '你好，好高兴识到你。']],
])('one line says what the word means to a reader of %s', async (reader, texts) => {
  const row = {
    ...{ word: '你好', pinyin: 'nei5 hou2', definition_yue: '问候|打招呼' },
    ...{ definition_eng: 'hello|hi', example_yue_text: '你好，好高兴识到你。' },
  };
  const lines = await shown('yueyu', reader, row);
  expect(lines.map(({ text }) => text)).toEqual(texts);
  expect(lines.filter(({ isMeaning }) => isMeaning)).toEqual([lines[1]]);
});
