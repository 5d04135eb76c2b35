import { expect, it, vi } from 'vitest';
import { ref } from 'vue';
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
  const add = (...ids: number[]) =>
    (records = [...ids.map((id) => ({ id, name: 'new' })), ...records]);
  const filter = ref('all');
  const list = usePagedList({ ask, filter, idOf: ({ id }: { id: number }) => id });
  return { ask, drop, add, filter, ...list };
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
  await list.remove(3);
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

it('skips nothing when the rows that moved up came only later', async () => {
  const list = makeList();
  await list.reload();
  list.drop(3);
  list.ask.mockResolvedValueOnce(undefined);
  await list.remove(3);
  expect([idsOf(list).length, list.total.value, list.state.value]).toEqual([19, 44, 'failed']);
  for (let times = 0; times < 3; times++) await list.loadMore();
  expect(idsOf(list)).toEqual(upTo(45).filter((id) => id !== 3));
});

it('gets past the rows that new ones pushed onto the next page', async () => {
  const list = makeList();
  await list.reload();
  list.add(...upTo(20).map((id) => 100 + id));
  for (let times = 0; times < 3; times++) await list.loadMore();
  expect(idsOf(list)).toEqual(upTo(45));
  expect(list.hasMore.value).toBe(false);
});

it('never mixes what two searches found', async () => {
  const list = makeList();
  await list.reload();
  list.searchKeyword.value = 'odd';
  list.ask.mockResolvedValueOnce(undefined);
  await list.reload();
  await list.loadMore();
  expect(idsOf(list)).toEqual(upTo(40));

  const search = list.reload();
  list.drop(5);
  await Promise.all([list.remove(5), search]);
  expect(idsOf(list)).toEqual(upTo(43).filter((id) => id % 2 && id !== 5));
});

it('loads what a filter chooses, also while another load runs', async () => {
  const list = makeList();
  await list.reload();
  const more = list.loadMore();
  list.ask.mockResolvedValueOnce({ items: [{ id: 7 }], hasMore: false });
  list.filter.value = 'approved';
  expect([idsOf(list), list.state.value]).toEqual([[], 'loading']);
  await more;
  await vi.waitFor(() => expect(list.state.value).toBe('done'));
  expect([idsOf(list), list.total.value, list.hasMore.value]).toEqual([[7], 1, false]);
});

it('renews all loaded pages at once, and gives way to a newer request', async () => {
  const list = makeList();
  await list.reload();
  await list.loadMore();
  list.drop(30);
  list.add(100);
  const shown = idsOf(list);
  list.ask.mockResolvedValueOnce(undefined);
  await list.renew();
  expect(idsOf(list)).toEqual(shown);
  const renewal = list.renew();
  expect([idsOf(list), list.state.value]).toEqual([shown, 'done']);
  await renewal;
  expect(idsOf(list)).toEqual([100, ...upTo(40).filter((id) => id !== 30)]);

  const overtaken = list.renew();
  await Promise.all([list.loadMore(), overtaken]);
  expect(idsOf(list)).toEqual([100, ...upTo(45).filter((id) => id !== 30)]);
});
