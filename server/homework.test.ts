/*
 * Tests how homework is handed in, listed and reviewed, on one server that all the tests share.
 * They build on each other and must run in this order: the first leaves Anna with three entries,
 * the second leaves Bo with none, and the third makes Bo an administrator who reviews what Anna
 * left. The helpers take the device that calls, so that the same request can be tried by different
 * people.
 */
import { afterAll, expect, it } from 'vitest';
import { startWithMembers, TestDevice } from './testDevice';

const { server, anna, bo } = await startWithMembers();
afterAll(() => server.stop());

/**
 * A test below uploads to `chat` instead, to show that homework refuses a picture from another
 * folder.
 */
const upload = (device: TestDevice, folder = 'homework') =>
  device.upload(`${folder}/a.jpg`, '\xff\xd8\xff a page', 'image/jpeg');

const LEVEL = { nodeId: 'node6-1-1', language: 'nushu' };
const words = [{ character: '𛉁', hanzi: '请', pinyin: 'tshiong35', translation: 'please' }];

/**
 * `data` is spread last, so a case can replace any field of a valid submission or add one, such as
 * `userId`.
 */
const submit = (device: TestDevice, imageUrl: string, data: object = {}) =>
  device.call('homeworkService', { action: 'submitHomework', ...LEVEL, imageUrl, words, ...data });
const listOf = async (device: TestDevice) => {
  const call = { action: 'getUserHomework', nodeId: LEVEL.nodeId };
  return (await device.call('homeworkService', call)).data.list;
};

/**
 * Sets the status in the database itself, so that the first test needs no administrator. It
 * changes every pending row, whoever sent it.
 */
async function decide(status: 'approved' | 'rejected') {
  const db = server.openDatabase();
  await db.updateTable('homework').set({ status }).where('status', '=', 'pending').execute();
  await db.destroy();
}

it('a student sees only his own homework, the newest first', async () => {
  const first = await upload(anna);
  const second = await upload(anna);
  expect(await submit(anna, first)).toMatchObject({ code: 0 });
  await decide('rejected');
  // After a rejection the same photo makes a new entry, and the rejected one stays in the list.
  expect(await submit(anna, first)).toMatchObject({ code: 0 });
  // The answer was lost, and the student sends another photo.
  expect(await submit(anna, second)).toMatchObject({ code: 0 });
  // Another language makes separate homework, even with the same photo and level. Four accepted
  // calls leave three entries, because the third one only gave the pending entry a new photo.
  expect(await submit(anna, second, { language: 'mongolian' })).toMatchObject({ code: 0 });

  expect((await anna.call('homeworkService', { action: 'getWaitingHomework' })).data.list).toEqual([
    { language: 'nushu', nodeId: LEVEL.nodeId },
    { language: 'mongolian', nodeId: LEVEL.nodeId },
  ]);

  // The profile changes after the homework was sent, yet the list must show the new name and id.
  await anna.user('updateProfile', { userData: { nickname: '安娜', userId: 'anna_1' } });
  const list = await listOf(anna);
  expect(list.map((one: Record<string, string>) => [one.language, one.status])).toEqual([
    ['mongolian', 'pending'],
    ['nushu', 'pending'],
    ['nushu', 'rejected'],
  ]);
  expect(list[1]).toMatchObject({
    ...LEVEL,
    words,
    imageUrl: second,
    userId: 'anna_1',
    userName: '安娜',
    levelTitle: '第 6 单元 · 1',
  });
  expect((await fetch(list[1].imageUrl)).status).toBe(200);
  expect(list[1]).not.toHaveProperty('user');
  expect(await listOf(bo)).toEqual([]);
});

it('homework is refused without a photo of one’s own, a level that asks for it, or an account', async () => {
  const own = await upload(bo);
  // Each case holds a photo, the changed fields and the expected code. The first three spoil the
  // photo; the others use Bo's own, so the refusal must come from the changed field.
  const cases: [string, object, number][] = [
    [await upload(anna), {}, 400],
    [await upload(bo, 'chat'), {}, 400],
    ['javascript:alert(1)', {}, 400],
    [own, { nodeId: 'node1-1-1' }, 404],
    [own, { language: 'yueyu' }, 404],
    [own, { language: '../nushu' }, 404],
    [own, { words: ['a'] }, 400],
    [own, { userId: 'anna_1' }, 401],
  ];
  for (const [imageUrl, data, code] of cases) {
    expect(await submit(bo, imageUrl, data), JSON.stringify(data)).toMatchObject({ code });
  }
  expect(await submit(new TestDevice(server), own)).toMatchObject({ code: 401 });
  expect(await listOf(bo)).toEqual([]);
});

it('administrators review homework, and an approval passes the student’s level', async () => {
  const ask = (device: TestDevice, action: string, data: object = {}) =>
    device.call('homeworkService', { action, ...data });
  const query = { filter: 'pending', page: 1, pageSize: 20 };
  const verdict = { homeworkId: 'x', status: 'approved' };
  // Bo is no administrator yet. No homework has the id `x`, but the answer is 401 and not 404, so
  // the role is checked before the homework is looked up.
  for (const [action, data] of Object.entries({
    getHomeworkList: query,
    getHomeworkStatistics: {},
    auditHomework: verdict,
  })) {
    expect(await ask(bo, action, data), action).toMatchObject({ code: 401 });
  }

  await server.makeAdministrator((await bo.user('getProfile')).data.id);
  const { pending, all } = (await ask(bo, 'getHomeworkStatistics')).data;
  const { list } = (await ask(bo, 'getHomeworkList', query)).data;
  // The one that isn't pending was rejected in the first test.
  expect([list.length, all - pending]).toEqual([pending, 1]);
  // Administrators get the older homework first, the reverse of the student's list: here `nushu`
  // comes before `mongolian`.
  expect(list[0]).toMatchObject({ userName: '安娜', language: 'nushu' });
  const decide = (homeworkId: string, status: string) =>
    ask(bo, 'auditHomework', { homeworkId, status, comment: '好' });
  expect(await decide(list[1]._id, 'rejected')).toMatchObject({ code: 0 });
  expect((await anna.call('getUserLevelProgress')).data).toEqual({});
  expect(await decide(list[0]._id, 'approved')).toMatchObject({ code: 0 });
  // A second decision, from a list that was loaded before the first one.
  expect(await decide(list[0]._id, 'rejected')).toMatchObject({ reason: 'alreadyReviewed' });
  // The late rejection has changed nothing: the entry is still approved, and its level stays
  // passed.
  expect((await listOf(anna))[1]).toMatchObject({ _id: list[0]._id, status: 'approved' });
  expect((await anna.call('getUserLevelProgress')).data).toEqual({
    nushu: [`nushu:${LEVEL.nodeId}`],
  });
  expect((await ask(bo, 'getHomeworkList', query)).data.list).toEqual([]);
  expect(await decide('gone', 'approved')).toMatchObject({ code: 404 });
});
