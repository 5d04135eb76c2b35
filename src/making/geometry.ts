/** A rectangle: a part of the canvas, or the area that a component's paths fill. */
export interface Box {
  minX: number;
  minY: number;
  maxX: number;
  maxY: number;
}

const box = (minX: number, minY: number, maxX: number, maxY: number): Box => ({
  minX,
  minY,
  maxX,
  maxY,
});

/** The canvas is 220 wide and high; components stand within this square. */
const INNER = box(10, 10, 210, 210);
const SIDE = 200;
/** The box of a component without paths. */
const GRID = box(0, 0, 200, 200);

const NUMBER = /[-\d.]+/g;

const attributes = (markup: string, element: string, name: string): string[] =>
  Array.from(
    markup.matchAll(new RegExp(`<${element}\\b[^>]*?\\s${name}\\s*=\\s*"([^"]*)"`, 'gi')),
    ([, value = '']) => value,
  );

function polygonToPath(points: string): string[] {
  const numbers = points.split(/[\s,]+/).filter(Boolean);
  if (numbers.length < 6) return [];
  const pairs = Array.from({ length: Math.floor(numbers.length / 2) }, (_, place) =>
    numbers.slice(2 * place, 2 * place + 2).join(' '),
  );
  return [`M ${pairs.join(' L ')} Z`];
}

/** The block that stands for a character without a glyph. */
const BLOCK = 'M -50 -50 L 50 -50 L 50 50 L -50 50 Z';

export const extractSvgPaths = (markup: string): string[] => [
  ...attributes(markup, 'path', 'd'),
  ...attributes(markup, 'polygon', 'points').flatMap(polygonToPath),
  ...(markup.match(/<text\b[^>]*>[^<]*<\/text>/gi) ?? []).map(() => BLOCK),
];

export function calculatePathBoundingBox(path: string): Box {
  const numbers = (path.match(NUMBER) ?? []).map(Number.parseFloat);
  const points = numbers.flatMap((x, place) => {
    const y = numbers[place + 1] ?? Number.NaN;
    return place % 2 || Number.isNaN(x + y) ? [] : [{ x, y }];
  });
  if (points.length === 0) return GRID;
  const [xs, ys] = [points.map(({ x }) => x), points.map(({ y }) => y)];
  const [least, most] = [
    (values: number[]) => values.reduce((a, b) => Math.min(a, b)),
    (values: number[]) => values.reduce((a, b) => Math.max(a, b)),
  ];
  return box(least(xs), least(ys), most(xs), most(ys));
}

export function calculatePathsBoundingBox(paths: readonly string[]): Box {
  const boxes = paths.map(calculatePathBoundingBox);
  if (boxes.length === 0) return GRID;
  return boxes.reduce((a, b) =>
    box(
      Math.min(a.minX, b.minX),
      Math.min(a.minY, b.minY),
      Math.max(a.maxX, b.maxX),
      Math.max(a.maxY, b.maxY),
    ),
  );
}

const widthOf = ({ minX, maxX }: Box) => maxX - minX;
const heightOf = ({ minY, maxY }: Box) => maxY - minY;

const THIN = 0.2;
const MOST_GROWN = 1.5;

/**
 * Returns how one axis is scaled: a component fills its room, but a thin stroke stays thin, in the
 * middle.
 */
function scaleOf(from: number, length: number, other: number, to: number, room: number) {
  const isThin = length < THIN * other;
  const scale = isThin || length === 0 ? Math.min(room / (length || 1), MOST_GROWN) : room / length;
  const start = to + (room - length * scale) / 2;
  return (value: number) => (start + (value - from) * scale).toFixed(2);
}

/** Moves and scales a path from the box of its component to another box. */
export function transformPathToTargetWithBounds(path: string, source: Box, target: Box): string {
  const [width, height] = [widthOf(source), heightOf(source)];
  const toX = scaleOf(source.minX, width, height, target.minX, widthOf(target));
  const toY = scaleOf(source.minY, height, width, target.minY, heightOf(target));
  return path.replace(
    /([MLQCST])\s+([-\d.]+)\s+([-\d.]+)/gi,
    (command, letter: string, first: string, second: string) => {
      const [x, y] = [Number.parseFloat(first), Number.parseFloat(second)];
      return Number.isNaN(x + y) ? command : `${letter} ${toX(x)} ${toY(y)}`;
    },
  );
}

/** Divides the inner square along an axis, in proportion to the sizes of the components. */
function split(axis: 'x' | 'y', sizes: readonly number[]): Box[] {
  const sum = sizes.reduce((a, b) => a + b, 0);
  let share = 0;
  return sizes.map((size) => {
    const start = 10 + SIDE * share;
    share += sum > 0 ? size / sum : 1 / sizes.length;
    const end = 10 + SIDE * share;
    return axis === 'x' ? box(start, 10, end, 210) : box(10, start, 210, end);
  });
}

type Layout = readonly Box[] | ((boxes: readonly Box[]) => Box[]);

const LAYOUTS: Readonly<Record<string, Layout>> = {
  'left-right': (boxes) => split('x', boxes.map(widthOf)),
  'top-bottom': (boxes) => split('y', boxes.map(heightOf)),
  'left-center-right': [box(50, 10, 90, 210), box(94, 25, 126, 195), box(128, 10, 164, 210)],
  'top-center-bottom': (boxes) => split('y', boxes.map(heightOf)),
  surround: [box(20, 20, 200, 200), box(40, 30, 180, 170)],
  'surround-top': [INNER, box(40, 60, 180, 200)],
  'surround-bottom': [INNER, box(40, 40, 180, 180)],
  'surround-left': [INNER, box(40, 40, 180, 180)],
  'surround-top-left': [INNER, box(50, 40, 210, 200)],
  'surround-top-right': [INNER, box(10, 60, 160, 210)],
  'surround-bottom-left': [INNER, box(81, 16.5, 211, 191.5)],
  overlay: [INNER, box(20, 20, 220, 220)],
};

/** The structure whose inner component is drawn first. */
const INNER_FIRST = 'surround-top';

const draw = (path: string) =>
  `<path d="${path}" vector-effect="non-scaling-stroke" stroke="black" stroke-width="2" fill="black"/>`;

/** Combines the glyphs of the components into one. */
export function combineSvgs(type: string, glyphs: readonly string[], id: string): string {
  const components = glyphs.map(extractSvgPaths);
  const boxes = components.map(calculatePathsBoundingBox);
  const layout = LAYOUTS[type] ?? [INNER];
  const targets = typeof layout === 'function' ? layout(boxes) : layout;
  const drawn = components.map((paths, place) =>
    paths.map((path) =>
      draw(transformPathToTargetWithBounds(path, boxes[place] ?? GRID, targets[place] ?? INNER)),
    ),
  );
  const paths = (type === INNER_FIRST ? drawn.toReversed() : drawn).flat().join('');
  return (
    `<svg id="${id}" xmlns="http://www.w3.org/2000/svg" viewBox="0 0 220 220" width="220" ` +
    `height="220" style="background: white;"><g fill="black" stroke="none">${paths}</g></svg>`
  );
}
