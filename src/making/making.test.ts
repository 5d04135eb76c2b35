import { beforeEach, expect, it, vi } from 'vitest';
import { http } from '@/platform/http';
import { combineCharactersWithGlyphWiki } from './compose';
import {
  calculatePathBoundingBox,
  combineSvgs,
  extractSvgPaths,
  transformPathToTargetWithBounds,
} from './geometry';
import { buildGlyphUrls, NoAnswer, useGlyphStore } from './glyphs';
import { historyOf } from './history';
import {
  calculateTotalCharacterRequirement,
  countTotalCharacters,
  findShortage,
  parseIdsStructure,
} from './structures';

vi.mock('@/platform/http', async (load) => ({
  ...(await load<typeof import('@/platform/http')>()),
  http: { text: vi.fn() },
}));

it.each([
  ['⿰木木木', ['木', '木'], 2, 2, undefined],
  ['⿰ 木 木', ['木', '木'], 2, 2, undefined],
  ['⿰氵⿺辶多', ['氵', '⿺辶多'], 3, 3, undefined],
  ['⿰𠀀⿱口', ['𠀀', '⿱口'], 2, 3, ['⿱', 2, 1]],
  ['⿲木木', ['木', '木'], 2, 3, ['⿲', 3, 2]],
  ['⿰', [], 0, 2, ['⿰', 2, 0]],
])('%s is read as %j', (text, components, count, needed, shortage) => {
  expect(parseIdsStructure(text).components).toEqual(components);
  expect(countTotalCharacters(text)).toBe(count);
  expect(calculateTotalCharacterRequirement(text)).toBe(needed);
  const found = findShortage(text);
  expect(found && [found.symbol, found.required, found.found]).toEqual(shortage);
});

const svg = (...paths: string[]) => `<svg>${paths.map((d) => `<path d="${d}"/>`).join('')}</svg>`;
const square = (width: number, height = width) =>
  svg(`M 0 0 L ${width} 0 L ${width} ${height} L 0 ${height} Z`);
const boxesOf = (combined: string) =>
  extractSvgPaths(combined).map((path) => {
    const { minX, minY, maxX, maxY } = calculatePathBoundingBox(path);
    return [minX, minY, maxX, maxY].map(Math.round);
  });

it.each([
  [
    'left-right',
    [square(200), square(100, 200)],
    [
      [10, 10, 143, 210],
      [143, 10, 210, 210],
    ],
  ],
  [
    'top-bottom',
    [square(100), square(100)],
    [
      [10, 10, 210, 110],
      [10, 110, 210, 210],
    ],
  ],
  [
    'surround-top',
    [square(9), square(9)],
    [
      [40, 60, 180, 200],
      [10, 10, 210, 210],
    ],
  ],
  [
    'surround-bottom-left',
    [square(9), square(9)],
    [
      [10, 10, 210, 210],
      [81, 17, 211, 192],
    ],
  ],
  [
    'surround',
    [square(9), square(200, 20)],
    [
      [20, 20, 200, 200],
      [40, 85, 180, 115],
    ],
  ],
  [
    'top-bottom',
    [svg('M 0 5 L 9 5'), svg('M 0 5 L 9 5')],
    [
      [10, 60, 210, 60],
      [10, 160, 210, 160],
    ],
  ],
])('%s: each component has its room, and a thin one stays thin', (type, glyphs, boxes) => {
  expect(boxesOf(combineSvgs(type, glyphs, 'id'))).toEqual(boxes);
});

it('reads outlines from paths, polygons and texts', () => {
  const markup =
    '<svg><text>字</text><polygon points="1,2 3 4 5,6 7"/><polygon points="1 2 3 4 5"/><path d="M 0 0"/></svg>';
  expect(extractSvgPaths(markup)).toEqual([
    'M 0 0',
    'M 1 2 L 3 4 L 5 6 Z',
    'M -50 -50 L 50 -50 L 50 50 L -50 50 Z',
  ]);
});

it('moves the first point of each command', () => {
  const from = { minX: 0, minY: 0, maxX: 200, maxY: 200 };
  const to = { minX: 10, minY: 10, maxX: 110, maxY: 110 };
  const moved = transformPathToTargetWithBounds('M 0 0 C 10 10 20 20 30 30 M10,20 Z', from, to);
  expect(moved).toBe('M 10.00 10.00 C 15.00 15.00 20 20 30 30 M10,20 Z');
});

const asked: string[] = [];
let files: Record<string, string> = {};

beforeEach(() => {
  asked.length = 0;
  vi.mocked(http.text).mockImplementation(async (url) => {
    const name = String(url).split('/').pop() ?? '';
    asked.push(name);
    return { status: name in files ? 200 : 404, body: files[name] ?? null } as never;
  });
});

it('takes the glyph for the place, asks for it once, and lists characters without one', async () => {
  files = { 'u6728-01.svg': square(9), 'u6728.svg': square(9), 'u591a.svg': '<svg><g/></svg>' };
  const store = useGlyphStore();
  const { svg, missing } = await combineCharactersWithGlyphWiki('⿰木⿱多木', store);
  expect(missing).toEqual(['多']);
  expect(svg).toContain('<path');
  expect(asked).toContain('u2ff0-u6728-u2ff1-u591a-u6728.svg');
  expect(asked.filter((name) => name.startsWith('u6728')).slice(0, 2)).toEqual([
    'u6728-01-var-001.svg',
    'u6728-01.svg',
  ]);
  const before = asked.length;
  await combineCharactersWithGlyphWiki('⿰木⿱多木', store);
  expect(asked).toHaveLength(before);
  expect(buildGlyphUrls('6728', 'left')).toHaveLength(6);
});

it('a glyph is not taken for missing when the network is lost', async () => {
  files = { 'u6728.svg': square(9) };
  const store = useGlyphStore();
  vi.mocked(http.text).mockResolvedValue({ status: 0, body: null });
  await expect(combineCharactersWithGlyphWiki('⿰木木', store)).rejects.toThrow(NoAnswer);
  vi.mocked(http.text).mockImplementation(
    async (url) =>
      ({ status: 200, body: files[String(url).split('/').pop() ?? ''] ?? '' }) as never,
  );
  expect((await combineCharactersWithGlyphWiki('⿰木木', store)).missing).toEqual([]);
});

it.each([
  ['a proxy that reaches nobody', 502, ''],
  ['a network that wants a sign-in first', 200, null],
])('%s does not make a glyph count as missing', async (_, status, body) => {
  vi.mocked(http.text).mockResolvedValue({ status, body });
  const made = combineCharactersWithGlyphWiki('⿰木木', useGlyphStore());
  await expect(made).rejects.toThrow(NoAnswer);
});

it('a store may give a page of its own for each file that is missing', async () => {
  vi.mocked(http.text).mockImplementation(async (url) => ({
    status: 200,
    body: url.endsWith('/u6728.svg') ? square(9) : null,
  }));
  const made = await combineCharactersWithGlyphWiki('⿰木木', useGlyphStore());
  expect(made.missing).toEqual([]);
});

it('a description that somebody has drawn is taken as it is', async () => {
  files = { 'u2ff0-u6c35-u2ffa-u8fb6-u591a.svg': square(7) };
  const { svg } = await combineCharactersWithGlyphWiki('⿰氵⿺辶多', useGlyphStore());
  expect(svg).toBe(square(7));
});

it('the tapped item goes from the history, wherever another tab has moved it', () => {
  const history = historyOf<{ timestamp: number }>('made', 3);
  const [oldest, tapped, newest] = [1, 2, 3].map((timestamp) => ({ timestamp }));
  for (const item of [oldest, tapped, newest]) history.add(item!);
  expect(history.remove(tapped!)).toEqual([newest, oldest]);
});
