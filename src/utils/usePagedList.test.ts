import { expect, it, vi } from 'vitest';
import { usePagedList, type Page } from './usePagedList';

/** A backend with 45 records, in pages of 20. */
function makeList() {
  let records = Array.from({ length: 45 }, (_, id) => ({
    id,
    name: `${id % 2 ? 'odd' : 'even'} ${id}`,
  }));
  const ask = vi.fn(
    async (page: number, keyword: string): Promise<Page<{ id: number }> | undefined> => {
      const found = records.filter(({ name }) => name.includes(keyword));
      return { items: found.slice((page - 1) * 20, page * 20), total: found.length };
    },
  );
  const drop = (id: number) => (records = records.filter((record) => record.id !== id));
  return { ask, drop, ...usePagedList({ ask, idOf: ({ id }: { id: number }) => id }) };
}

const idsOf = (list: ReturnType<typeof makeList>) => list.items.value.map(({ id }) => id);
const upTo = (count: number) => Array.from({ length: count }, (_, id) => id);

it('loads page after page; one that failed is asked for again', async () => {
  const list = makeList();
  await list.reload();
  expect([idsOf(list), list.total.value, list.hasMore.value]).toEqual([upTo(20), 45, true]);
  list.ask.mockResolvedValueOnce(undefined);
  await list.loadMore();
  expect([idsOf(list), list.state.value]).toEqual([upTo(20), 'failed']);
  await list.loadMore();
  await list.loadMore();
  expect([idsOf(list), list.hasMore.value]).toEqual([upTo(45), false]);
});

it('skips nothing after a deletion', async () => {
  const list = makeList();
  await list.reload();
  list.drop(3);
  await list.remove({ id: 3 });
  await list.loadMore();
  await list.loadMore();
  expect(idsOf(list)).toEqual(upTo(45).filter((id) => id !== 3));
});

it('shows what the last search found, however late an older answer comes', async () => {
  const list = makeList();
  let answer: (page: Page<{ id: number }>) => void = () => undefined;
  list.ask.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const older = list.reload();
  list.searchKeyword.value = 'odd';
  await list.reload();
  answer({ items: [{ id: 99 }], total: 1 });
  await older;
  list.searchKeyword.value = 'typed only';
  await list.loadMore();
  expect(idsOf(list)).toEqual(upTo(45).filter((id) => id % 2));
});
