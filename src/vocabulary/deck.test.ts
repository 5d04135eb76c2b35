import { expect, test, vi } from 'vitest';
import type { Row } from '@/text/record';
import { deckOf, findDeck, isFresh, processLangData } from './deck';

vi.mock('@/platform/dataCache', () => {
  const stored = new Map<string, unknown>();
  return {
    dataCache: {
      get: async (key: string) => stored.get(key),
      set: async (key: string, value: unknown) => Boolean(stored.set(key, value)),
    },
  };
});

const { loaded } = vi.hoisted(() => ({ loaded: { own: [] as Row[], others: [] as Row[] } }));

vi.mock('./load', () => ({
  openVocabulary: async () => ({
    size: loaded.own.length,
    rowsAt: (places: number[]) => places.map((place) => loaded.own[place]),
  }),
  loadCloudDataForUnknown: async () => loaded.others,
}));
vi.mock('@/platform/system', async (original) => ({
  ...(await original<object>()),
  whenQuiet: (run: () => void) => run(),
}));

const DAY = 86_400_000;

test.each([
  ['1.0.1', DAY, true],
  ['1.0.1', DAY + 1, false],
  ['1.0.1', -1, false],
  ['1.0.0', 0, false],
])('a stored deck of version %s and age %i', (version, age, fresh) => {
  const meta = { version, timestamp: 5, size: 1, language: 'nushu' };
  expect(isFresh(meta, 5 + age)).toBe(fresh);
});

const list = (length: number, column = 'word') =>
  Array.from({ length }, (_, index) => ({ [column]: `${index}` }));

test('a deck holds every word once, in random order, up to the language’s limit', () => {
  const deck = deckOf('nushu', [...list(300), { word: '' }]);
  expect(deck).not.toEqual(list(300));
  expect(new Set(deck.map(({ word }) => word)).size).toBe(300);
  expect(deckOf('weiwueryu', list(300))).toHaveLength(200);
  expect(deckOf('ewenkeyu', list(3, 'cyrillic'))).toHaveLength(3);
});

test('the sheep script’s own word leads its deck', () => {
  const rows = [...list(50), { word: '喜羊羊' }];
  expect(deckOf('yangwen', rows)[0]).toEqual({ word: '喜羊羊' });
});

test('200 of the last flash cards are on the device for the next start', async () => {
  const deck = processLangData('ewenkeyu', list(300, 'cyrillic'));
  const { first } = await vi.waitFor(async () => {
    const found = await findDeck('ewenkeyu');
    expect(found.first).toHaveLength(200);
    return found;
  });
  expect(deck.slice(0, 200)).toEqual(expect.arrayContaining([...first]));
});

test('the first cards are there at once, and stay where they are when all are', async () => {
  loaded.own = list(300);
  const { first, readAll } = await findDeck('nushu');
  expect(first).toHaveLength(12);
  const deck = await readAll();
  expect(new Set(deck.map(({ word }) => word)).size).toBe(300);
  expect([...deck.slice(0, 7), ...deck.slice(-5)]).toEqual(first);
  loaded.own = [];
});

test('words that stand in for the language’s own make room for them', async () => {
  loaded.others = [{ word: 'sample' }];
  expect((await findDeck('huyu')).first).toEqual([{ word: 'sample' }]);
  loaded.own = [{ word: 'own' }];
  expect((await findDeck('huyu')).first).toEqual([{ word: 'sample' }]);
  await vi.waitFor(async () => expect((await findDeck('huyu')).first).toEqual([{ word: 'own' }]));
});
