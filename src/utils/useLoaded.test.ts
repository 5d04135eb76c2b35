import { expect, test, vi } from 'vitest';
import { useLoaded } from './useLoaded';

test('what throws has failed, and can be asked for again', async () => {
  const ask = vi.fn().mockRejectedValueOnce(new Error('odd')).mockResolvedValue('text');
  const { data, state, load } = useLoaded<string>(ask, '');
  await vi.waitFor(() => expect(state.value).toBe('failed'));
  await load();
  expect([data.value, state.value]).toEqual(['text', 'done']);
});
