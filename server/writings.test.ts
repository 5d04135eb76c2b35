/*
 * Checks a service for drawn symbols: pictures are uploaded, saved under a name, then listed,
 * searched and deleted. One server with two members, anna and bo, serves the whole run, and its
 * records stay from test to test, so the order matters: the deletion test counts the four symbols
 * of the first test, and bo, once made an administrator, remains one.
 */
import { afterAll, expect, it } from 'vitest';
import { startWithMembers, TestDevice } from './testDevice';

const { server, anna, bo } = await startWithMembers();
afterAll(() => server.stop());

/**
 * The path is the same each time, yet each upload gets an address of its own: saving four uploads
 * gives four symbols, while saving one address twice gives one.
 */
const upload = (device: TestDevice, folder = 'user-writings') =>
  device.upload(`${folder}/a/b.png`, '\x89PNG\r\n\x1a\n a symbol', 'image/png');

const save = (device: TestDevice, imageUrl: string, pinyin: string, data: object = {}) =>
  device.call('writeService', { action: 'saveWriting', pinyin, imageUrl, ...data });
const remove = (device: TestDevice, writingId: string) =>
  device.call('writeService', { action: 'deleteWriting', writingId });
async function listOf(device: TestDevice, data: object = {}) {
  const call = { action: 'getUserWritings', page: 0, pageSize: 20, searchKeyword: '', ...data };
  return (await device.call('writeService', call)).data;
}
const namesOf = ({ data }: { data: { pinyin: string }[] }) => data.map(({ pinyin }) => pinyin);

it('symbols are listed page by page and searched, the newest first, by their writer alone', async () => {
  for (const name of [' shan ', 'Shui', '100%', 'a_b']) {
    expect(await save(anna, await upload(anna), name)).toMatchObject({ code: 0 });
  }
  const { data, total } = await listOf(anna, { pageSize: 3 });
  expect([namesOf({ data }), total]).toEqual([['a_b', '100%', 'Shui'], 4]);
  expect((await fetch(data[0].imageUrl)).status).toBe(200);
  expect(data[0]).not.toHaveProperty('user');
  expect(namesOf(await listOf(anna, { pageSize: 3, page: 1 }))).toEqual(['shan']);

  // In an SQL LIKE pattern % and _ are wildcards, and unescaped they would find all four names.
  // The backslash must find nothing, as no name has one. Case, outer spaces and tone marks don't
  // count.
  const searches = {
    sh: ['Shui', 'shan'],
    '%': ['100%'],
    _: ['a_b'],
    '\\': [],
    ' SHAN ': ['shan'],
    shān: ['shan'],
  };
  for (const [searchKeyword, names] of Object.entries(searches)) {
    const found = await listOf(anna, { searchKeyword });
    expect([namesOf(found), found.total], searchKeyword).toEqual([names, names.length]);
  }
  expect(await listOf(bo)).toEqual({ data: [], total: 0 });
});

it('names are found by how they are read, also page by page', async () => {
  const writer = new TestDevice(server);
  await writer.signIn();
  // Names match by their reading without tone marks, tone digits or spaces: nei5 hou2 by neihou,
  // 喝水 by he shui. Characters also match as written, and 女 is found under two spellings of its
  // vowel.
  const names = ['tiān', '喝水', 'nei5 hou2', 'Shui', '女'];
  for (const name of names) await save(writer, await upload(writer), name);
  const searches = {
    ...{ tian: 'tiān', 'he shui': '喝水', 水: '喝水', neihou: 'nei5 hou2' },
    ...{ nv: '女', nu: '女' },
  };
  for (const [searchKeyword, name] of Object.entries(searches)) {
    expect(namesOf(await listOf(writer, { searchKeyword })), searchKeyword).toEqual([name]);
  }
  // Shui and 喝水 both match. Shui was saved later and fills page 0, so page 1 holds 喝水, and the
  // total still counts both.
  const second = { searchKeyword: 'shui', pageSize: 1, page: 1 };
  expect(await listOf(writer, second)).toMatchObject({ data: [{ pinyin: '喝水' }], total: 2 });
});

it('a drawing that is saved again, because the answer was lost, is kept once', async () => {
  const image = await upload(bo);
  await save(bo, image, 'huo');
  // The picture's address identifies the drawing, so the second save replaces the name instead of
  // adding a symbol.
  await save(bo, image, 'huo3');
  expect(namesOf(await listOf(bo))).toEqual(['huo3']);
});

it('a symbol is refused without a name, a drawing of one’s own, or an account', async () => {
  const own = await upload(bo);
  // In turn: a blank name, one of 51 characters, anna's picture, one from another folder, an
  // address that is no upload, and a user id that isn't the caller's. The total is compared
  // afterwards, since a refused call must add nothing.
  const cases: [string, string, object, number][] = [
    [own, '  ', {}, 400],
    [own, 'x'.repeat(51), {}, 400],
    [await upload(anna), 'a', {}, 400],
    [await upload(bo, 'chat'), 'a', {}, 400],
    ['javascript:alert(1)', 'a', {}, 400],
    [own, 'a', { userId: (await anna.user('getUserInfo')).data._id }, 401],
  ];
  const { total } = await listOf(bo);
  for (const [image, pinyin, data, code] of cases) {
    expect(await save(bo, image, pinyin, data), `${image} ${pinyin}`).toMatchObject({ code });
  }
  expect(await save(new TestDevice(server), own, 'a')).toMatchObject({ code: 401 });
  expect((await listOf(bo)).total).toBe(total);
});

it('a symbol is deleted with its picture, by its writer or an administrator', async () => {
  const [newest, next] = (await listOf(anna)).data;
  // Bo, not yet an administrator, gets 404, as for a symbol that doesn't exist, and anna still has
  // four.
  expect(await remove(bo, newest._id)).toMatchObject({ code: 404 });
  expect((await listOf(anna)).total).toBe(4);
  expect(await remove(anna, newest._id)).toMatchObject({ code: 0 });
  expect((await fetch(newest.imageUrl)).status).toBe(404);

  await server.makeAdministrator((await bo.user('getUserInfo')).data.id);
  expect(await remove(bo, next._id)).toMatchObject({ code: 0 });
  expect(namesOf(await listOf(anna))).toEqual(['Shui', 'shan']);
});

it('administrators find the users who have drawn symbols, and their symbols', async () => {
  const { id } = (await anna.user('getProfile')).data;
  const query = { page: 0, pageSize: 20, searchKeyword: '' };
  const ask = (action: string, data: object = {}, device = bo) =>
    device.call('writeService', { action, ...query, ...data });
  await save(anna, await upload(anna), 'yun');
  expect(await ask('getUsersWithWritings', {}, anna)).toMatchObject({ code: 401 });
  expect(await ask('getAllUserWritings', { userId: id }, anna)).toMatchObject({ code: 401 });

  await server.makeAdministrator((await bo.user('getProfile')).data.id);
  const { data, total } = (await ask('getUsersWithWritings', { searchKeyword: id })).data;
  const own = (await listOf(anna)).total;
  expect([data, total]).toMatchObject([[{ userId: id, totalWritings: own }], 1]);
  const found = (await ask('getAllUserWritings', { userId: id, searchKeyword: 'YUN' })).data;
  expect(namesOf(found)).toEqual(['yun']);
  expect(await remove(bo, found.data[0]._id)).toMatchObject({ code: 0 });
});

it('writers are listed page by page, the latest first, and of two at once the one with the smaller id', async () => {
  const db = server.openDatabase();
  const ids = ['b', 'a', 'c'];
  // Rows go straight into the tables to give b and a the same time, 5, and c the later 9. Page
  // size 2 then cuts between the two equals: without a fixed order, one could appear on both pages
  // and the other on none. So a precedes b, although b was inserted first.
  for (const [place, _id] of ids.entries()) {
    const user = { _id, publicId: `twin_${_id}`, registerTime: 0, updateTime: 0 };
    await db.insertInto('users').values(user).execute();
    const writing = { _id, user: _id, pinyin: 'shan', image: _id, createTime: place < 2 ? 5 : 9 };
    await db.insertInto('writings').values(writing).execute();
  }
  await db.destroy();
  const list = async (query: object) => {
    const call = { action: 'getUsersWithWritings', pageSize: 2, searchKeyword: '', ...query };
    const { data, total } = (await bo.call('writeService', call)).data;
    return [data.map(({ userId }: { userId: string }) => userId), total];
  };
  expect(await list({ page: 0, searchKeyword: 'TWIN' })).toEqual([['twin_c', 'twin_a'], 3]);
  expect(await list({ page: 1, searchKeyword: 'TWIN' })).toEqual([['twin_b'], 3]);
});
