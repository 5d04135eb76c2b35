import { expect, it } from 'vitest';
import { addStroke, EMPTY, extend, pointOn, redo, undo, type Point, type Stroke } from './drawing';
import { picturePath } from './saveSymbol';

const stroke = (x: number): Stroke => ({ size: 3, points: [{ x, y: 0 }] });
const [a, b, c] = [stroke(1), stroke(2), stroke(3)];

it('strokes are undone and redone in their order, until a new one is drawn', () => {
  const drawn = [a, b, c].reduce(addStroke, EMPTY);
  const undone = undo(undo(drawn));
  expect(undone.strokes).toEqual([a]);
  expect(redo(undone).strokes).toEqual([a, b]);
  expect(redo(redo(redo(undone)))).toEqual(drawn);
  expect(redo(addStroke(undone, c)).strokes).toEqual([a, c]);
  expect(undo(EMPTY)).toBe(EMPTY);
});

it('a finger draws at the same place on a sheet of any size, and along the edge beside it', () => {
  const upright = { left: 16, top: 100, width: 360 };
  const turned = { left: 0, top: 10, width: 180 };
  expect(pointOn(upright, { clientX: 106, clientY: 280 })).toEqual({ x: 90, y: 180 });
  expect(pointOn(turned, { clientX: 45, clientY: 100 })).toEqual({ x: 90, y: 180 });
  expect(pointOn(turned, { clientX: -5, clientY: 999 })).toEqual({ x: 0, y: 360 });
});

it('a line leaves out points that are too close to its end', () => {
  const points: Point[] = [{ x: 0, y: 0 }];
  for (const x of [1, 2.9, 3, 4, 6]) extend(points, { x, y: 0 });
  expect(points.map(({ x }) => x)).toEqual([0, 3, 6]);
});

it('a picture’s file is named in plain letters', () => {
  expect(picturePath('u1', '山 abc', 5)).toBe('user-writings/u1/__abc_5.png');
});
