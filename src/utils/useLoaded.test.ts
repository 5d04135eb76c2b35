import { expect, test, vi } from 'vitest';
import { useLoaded } from './useLoaded';

test('an error counts as a failure, and loading again can succeed', async () => {
  const ask = vi.fn().mockRejectedValueOnce(new Error('odd')).mockResolvedValue('text');
  const { data, state, load } = useLoaded<string>(ask, '');
  await vi.waitFor(() => expect(state.value).toBe('failed'));
  await load();
  expect([data.value, state.value]).toEqual(['text', 'done']);
});
