import { beforeEach, expect, test, vi } from 'vitest';
import { push } from '@/runtime';
import { handOver } from './handOver';

vi.mock('@/runtime', async () => ({
  ...(await import('@/runtime/url')),
  push: vi.fn(),
  toast: vi.fn(),
}));

beforeEach(() => void vi.mocked(push).mockReset());

test('the address names the word, for a device that has no record under the key', async () => {
  vi.mocked(push).mockResolvedValueOnce(false).mockResolvedValueOnce(true);
  await handOver('nushuDetail', { word: '100%', language: 'nushu' }, '/pages/wordDetail/nushu');
  expect(vi.mocked(push).mock.calls.map(([url]) => url.replace(/\d{13}/, 'time'))).toEqual([
    '/pages/wordDetail/nushu?storageKey=nushuDetail_time&word=100%25',
    '/pages/index/wordDetail?storageKey=nushuDetail_time&word=100%25&language=nushu',
  ]);
});

test('two quick taps open one word, a later one opens another', async () => {
  vi.mocked(push).mockResolvedValue(true);
  const tap = () => handOver('nushuDetail', { word: 'a' }, '/pages/wordDetail/nushu');
  expect(await Promise.all([tap(), tap()])).toEqual([true, true]);
  expect(push).toHaveBeenCalledTimes(1);
  await tap();
  expect(push).toHaveBeenCalledTimes(2);
});
