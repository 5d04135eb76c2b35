// @vitest-environment jsdom
import { expect, it } from 'vitest';
import { translations } from '@/i18n';
import { exerciseOf, formatUnitTitle, unitStudyRoute } from './exercises';

translations.set('zh-CN', { unitWithNumber: 'Unit' });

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
  ['第 12 单元', 'Unit 12'],
  ['第3单元 问候', 'Unit 3'],
  ['单元 7', 'Unit 7'],
  ['问候', '问候'],
  ['', 'Unit 5'],
])('the title "%s" is shown as "%s"', (title, shown) => {
  expect(formatUnitTitle(title, 4)).toBe(shown);
});

it('a unit is studied under the title that the map shows', () => {
  const unit = { id: 'unit_3', title: '第 3 单元', description: '', stages: [] };
  expect(unitStudyRoute(unit, 2)).toBe('/pages/level/unit-study?unitId=unit_3&title=Unit%203');
});
