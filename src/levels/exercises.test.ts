// @vitest-environment jsdom
import { beforeEach, expect, it } from 'vitest';
import { setLanguage } from '@/i18n';
import { exerciseOf, formatUnitTitle, titleToRead, unitStudyRoute } from './exercises';

beforeEach(() => setLanguage('zh-CN'));

it.each([
  ['conversation', 'conversation?id=node2-1-1'],
  ['game', 'play?nodeId=node2-1-1&unitIndex=1&level=node2-1-1'],
  ['homework', 'homework?nodeId=node2-1-1&unitIndex=1&language=yiyu'],
  ['book', 'choose?nodeId=node2-1-1&unitIndex=1&level=node2-1-1'],
  ['star', 'choose?nodeId=node2-1-1&unitIndex=1&level=node2-1-1'],
  ['constructor', 'choose?nodeId=node2-1-1&unitIndex=1&level=node2-1-1'],
])('a level of type %s opens %s', (type, route) => {
  expect(exerciseOf({ type }).route('node2-1-1', 1, 'yiyu')).toBe(`/pages/level/${route}`);
});

it.each([
  ['第 12 单元', '单元 12', 'Unit 12'],
  ['第3单元 问候', '单元 3', 'Unit 3'],
  ['单元 7', '单元 7', 'Unit 7'],
  ['问候', '问候', 'Unit 5'],
  ['Greetings', 'Greetings', 'Greetings'],
  ['', '单元 5', 'Unit 5'],
])(
  'the unit "%s" is called "%s" in Chinese and "%s" in English',
  async (title, chinese, english) => {
    expect(formatUnitTitle(title, 4)).toBe(chinese);
    await setLanguage('en');
    expect(formatUnitTitle(title, 4)).toBe(english);
  },
);

it.each([
  ['第 6 单元 · 1', 'Unit 6 · 1'],
  ['第 6 单元 · 抄写', 'Unit 6'],
  ['抄写', ''],
  ['2', '2'],
])('the title "%s" is "%s" for a reader without Chinese', async (title, left) => {
  expect(titleToRead(title)).toBe(title);
  await setLanguage('en');
  expect(titleToRead(title)).toBe(left);
});

it('a unit is studied under the title that the map shows', async () => {
  await setLanguage('en');
  const unit = { id: 'unit_3', title: '第 3 单元', description: '', stages: [] };
  expect(unitStudyRoute(unit, 2)).toBe('/pages/level/unit-study?unitId=unit_3&title=Unit%203');
});
