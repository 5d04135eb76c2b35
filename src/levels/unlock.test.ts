import { expect, it } from 'vitest';
import type { LevelUnit } from './units';
import { findCurrent, getNodeStatus, getUnitProgress, isUnitAvailableForStudy } from './unlock';

const unit = (name: string, levels: number): LevelUnit => {
  const nodes = Array.from({ length: levels }, (_, index) => ({ id: name + (index + 1) }));
  return { id: name, stages: [{ nodes }] } as LevelUnit;
};
const units = [unit('a', 2), unit('b', 0), unit('c', 3)];

it.each([
  { passed: '', shown: ['current locked', '', 'locked locked locked'], open: '100', at: [0, 0] },
  {
    passed: 'a1',
    shown: ['completed current', '', 'locked locked locked'],
    open: '100',
    at: [0, 1],
  },
  {
    passed: 'a1 a2',
    shown: ['completed completed', '', 'current locked locked'],
    open: '111',
    at: [2, 0],
  },
  {
    passed: 'a2 c1 c2',
    shown: ['current completed', '', 'completed completed current'],
    open: '100',
    at: [0, 0],
  },
  {
    passed: 'a1 a2 c1 c2 c3',
    shown: ['completed completed', '', 'completed completed completed'],
    open: '111',
    at: undefined,
  },
])('after "$passed" the levels are $shown', ({ passed, shown, open, at }) => {
  const isCompleted = (id: string) => passed.split(' ').includes(id);
  const statuses = units.map(({ stages }, index) =>
    stages[0]?.nodes.map((_, place) => getNodeStatus(units, index, place, isCompleted)).join(' '),
  );
  expect(statuses).toEqual(shown);
  const isOpen = units.map((_, index) =>
    Number(isUnitAvailableForStudy(units, index, isCompleted)),
  );
  expect(isOpen.join('')).toBe(open);
  const current = findCurrent(units, isCompleted, () => false);
  expect(current && [current.unitIndex, current.nodeIndex]).toEqual(at);
});

it('homework leaves the next unit open, and is current until it is handed in, or a later level passed', () => {
  const page = unit('b', 1);
  const mixed = unit('d', 2);
  for (const node of [page.stages[0]?.nodes[0], mixed.stages[0]?.nodes[1]]) {
    Object.assign(node ?? {}, { type: 'homework' });
  }
  const course = [unit('a', 1), page, unit('c', 2), mixed, unit('e', 1)];
  const currentAfter = (passed: string, waiting = '') =>
    findCurrent(
      course,
      (id) => passed.split(' ').includes(id),
      (id) => waiting.split(' ').includes(id),
    )?.unitIndex;
  expect(isUnitAvailableForStudy(course, 2, (id) => id === 'a1')).toBe(true);
  expect(isUnitAvailableForStudy(course, 2, (id) => id === 'b1')).toBe(false);
  expect([currentAfter(''), currentAfter('a1'), currentAfter('a1 c1')]).toEqual([0, 1, 2]);
  expect([currentAfter('a1', 'b1'), currentAfter('a1 b1')]).toEqual([2, 2]);
  // Homework beside other levels keeps the next unit closed.
  expect(currentAfter('a1 c1 c2 d1', 'b1 d2')).toBe(1);
  expect(currentAfter('a1 b1 c1 c2 d1', 'd2')).toBe(3);
});

it.each([
  [0, 0],
  [1, 33],
  [2, 67],
  [3, 100],
])('%i of 3 levels are %i per cent', (done, percent) => {
  expect(getUnitProgress(units[2], (id) => Number(id.slice(1)) <= done)).toBe(percent);
  expect(getUnitProgress(units[1], () => true)).toBe(0);
});
