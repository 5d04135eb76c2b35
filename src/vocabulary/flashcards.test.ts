import { beforeEach, expect, test, vi } from 'vitest';
import { LANG_DATA_CONFIGS, LANGUAGES } from '@/languages';
import { getDetailBuilder, getFlashcardHandler } from './flashcards';
import { loadVocabulary } from './load';

vi.mock('./load');
vi.mock('@/runtime', () => ({ toast: vi.fn(), push: vi.fn() }));

const rows = (length: number) => Array.from({ length }, (_, index) => ({ word: `${index}` }));

beforeEach(() => vi.mocked(loadVocabulary).mockReset());

test('every vocabulary has a handler, but for the two that the home screen samples', () => {
  const codes = new Set([...Object.keys(LANGUAGES), ...Object.keys(LANG_DATA_CONFIGS)]);
  const without = [...codes].filter((code) => !getFlashcardHandler(code));
  expect(without.sort()).toEqual(['default', 'huiyu', 'naxi']);
  for (const code of ['', 'tailue', 'constructor', 'naxi']) {
    expect(getDetailBuilder(code), code).toBeNull();
  }
});

test.each([
  ['weiwueryu', 1000, 200],
  ['weiwueryu', 150, 150],
  ['nushu', 1000, 1000],
])('%s: of %i rows come %i', async (code, length, kept) => {
  vi.mocked(loadVocabulary).mockResolvedValue(rows(length));
  const loaded = (await getFlashcardHandler(code)?.loadFlashcards()) ?? [];
  expect(new Set(loaded).size).toBe(kept);
  if (kept === length) expect(loaded).toEqual(rows(length));
  else expect(loaded).not.toEqual(rows(kept));
});

test('a vocabulary without rows gives null', async () => {
  vi.mocked(loadVocabulary).mockResolvedValue([]);
  expect(await getFlashcardHandler('nushu')?.loadFlashcards()).toBeNull();
});

test('a word screen gets a word made from its own row', () => {
  const item = { word: 'shown', fullData: { word: '渠', definition: '他' } };
  expect(getDetailBuilder('wenzhouhua')?.(item)).toMatchObject({ word: '渠', meaning: '他' });
});
