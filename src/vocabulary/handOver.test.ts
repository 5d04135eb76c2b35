import { expect, test, vi } from 'vitest';
import { push } from '@/runtime';
import { handOver } from './handOver';

vi.mock('@/runtime', () => ({ push: vi.fn(), toast: vi.fn() }));
vi.mock('@/platform/storage', () => ({ storage: { set: vi.fn(), remove: vi.fn() } }));

test('two quick taps open one word, a later one opens another', async () => {
  vi.mocked(push).mockResolvedValue(true);
  const tap = () => handOver('nushuDetail', { word: 'a' }, '/pages/wordDetail/nushu');
  expect(await Promise.all([tap(), tap()])).toEqual([true, true]);
  expect(push).toHaveBeenCalledTimes(1);
  await tap();
  expect(push).toHaveBeenCalledTimes(2);
});
