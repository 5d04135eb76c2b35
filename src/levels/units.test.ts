// @vitest-environment jsdom
import { expect, it } from 'vitest';
import { findRecord, processUnitData } from './units';
import { generateUnitsFromWordsData } from './numberedCourse';

const node = { id: 'node1-1-1', title: '1', type: 'book', icon: 'book' };
const unit = (...stages: object[]) => ({ id: 'u', title: 'U', description: 'D', stages });
const stage = (...nodes: object[]) => ({ id: 's', title: 'S', description: 'D', nodes });

it.each([
  ['a whole unit', unit(stage(node)), [['node1-1-1']]],
  ['a unit without a description', { ...unit(stage(node)), description: '' }, []],
  ['a stage without levels', unit(stage()), []],
  ['a level without an icon', unit(stage({ ...node, icon: '' })), [[]]],
  ['levels in the second stage only', unit(stage({ id: 'x' }), stage(node)), [['node1-1-1']]],
  ['no list', 'units', []],
])('from %s the complete units are shown', (_, units, shown) => {
  const found = processUnitData([units]);
  expect(found.map(({ stages }) => stages[0]?.nodes.map(({ id }) => id))).toEqual(shown);
});

const records = (...keys: string[]) =>
  Object.fromEntries(keys.map((key) => [key, { title: key, words: [{ character: key }] }]));

it.each([
  ['node_2_5', ['1', '2', '2-5', 'node_2_5'], 'node_2_5'],
  ['node_2_5', ['1', '2', '2-5'], '2-5'],
  ['node_2_5', ['1', '5', '2'], '2'],
  ['unit_3', ['1', '3'], '3'],
  ['node_2_5', ['1', '5'], undefined],
  ['node41-1-2', ['1', '2', '40'], undefined],
  ['unit_41', ['1', '40'], undefined],
  ['constructor', ['7', '9'], undefined],
  ['', ['2', '1'], '1'],
  ['node_2_5', [], undefined],
])('the words of "%s", among the records %j, are those of %s', (id, keys, found) => {
  expect(findRecord(records(...keys), id)?.title).toBe(found);
});

it.each([
  [17, [8, 8, 1]],
  [3, [3]],
])('%i numbered lists of words make units of eight levels', (count, sizes) => {
  const keys = Array.from({ length: count }, (_, index) => String(index + 1));
  const units = generateUnitsFromWordsData(records(...keys));
  expect(units.map(({ stages }) => stages[0]?.nodes.length)).toEqual(sizes);
  expect(units.at(-1)?.stages[0]?.nodes.at(-1)).toMatchObject({
    id: `node_${sizes.length}_${sizes.at(-1)}`,
    words: [{ character: String(count) }],
  });
});
