import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { TestDevice } from './testDevice';
import { startTestServer, type TestServer } from './testing';
import { MINUTE } from './time';

let server: TestServer;
let time = Date.now();
let admin: TestDevice;
let user: TestDevice;
let adminRecord: { _id: string; id: string };
let userRecord: { _id: string; id: string };

beforeAll(async () => {
  server = await startTestServer({ now: () => time });
  admin = new TestDevice(server);
  user = new TestDevice(server);
  adminRecord = (await admin.signIn('13700000001')).data;
  userRecord = (await user.signIn('13700000002')).data;
  expect(await server.makeAdministrator('nobody')).toBe(false);
  expect(await server.makeAdministrator(adminRecord.id)).toBe(true);
});
afterAll(() => server.stop());

const actions: [string, object][] = [
  ['getAllUsers', {}],
  ['getUserById', {}],
  ['createUser', { userData: { userId: 'made_up', nickname: 'x', tel: '13700000009' } }],
  ['updateUserByAdmin', { userData: { nickname: 'x' } }],
  ['addToBlacklist', { reason: 'x' }],
  ['removeFromBlacklist', {}],
  ['deleteUser', {}],
];

it.each(actions)('%s is refused to a user who names an administrator', async (action, data) => {
  const claim = { userId: adminRecord._id, adminId: adminRecord.id, isAdmin: true, ...data };
  expect(await user.user(action, claim)).toMatchObject({ code: 401 });
});

it('a new administrator has his rights from the next call on', async () => {
  expect((await admin.user('getProfile')).data).toMatchObject({ isAdmin: true });
  const others = await admin.user('getUserInfo', { userId: userRecord.id });
  expect(Object.keys(others.data).sort()).toEqual(['_id', 'avatar', 'id', 'nickname', 'userId']);
});

it('a user keeps the long nickname that an administrator has given', async () => {
  const nickname = 'x'.repeat(30);
  const userId = userRecord._id;
  await admin.user('updateUserByAdmin', { userId, userData: { nickname } });
  const save = (name: string) =>
    user.user('updateProfile', { userData: { nickname: name, bio: '学女书' } });
  expect(await save(nickname)).toMatchObject({ code: 0, data: { nickname, bio: '学女书' } });
  expect(await save('y'.repeat(21))).toMatchObject({ code: 400, reason: 'badInput' });
});

it('a banned user is told the reason and can’t sign in, until the ban is lifted', async () => {
  const { _id: userId, id } = userRecord;
  const ban = { userId, reason: '冒充他人' };
  expect(await admin.user('addToBlacklist', ban)).toEqual({ code: 0 });

  const refused = await user.user('getProfile');
  expect(refused).toMatchObject({ code: 403, data: { blacklistReason: ban.reason } });
  expect(refused.data.forceLogoutVersion).toBe(2);
  expect(Date.parse(refused.data.blacklistTime)).toBeGreaterThan(0);
  expect(await user.user('getUserInfo')).toMatchObject({
    code: 0,
    data: { id, blacklistReason: ban.reason, forceLogoutVersion: 2 },
  });
  expect(await user.user('getLanguagePreference')).toMatchObject({ code: 401 });

  time += MINUTE;
  const refusedSignIn = await new TestDevice(server).signIn('13700000002');
  expect(refusedSignIn).toMatchObject({
    code: 403,
    reason: 'banned',
    message: ban.reason,
    data: { userId: id },
  });
  const list = await admin.user('getAllUsers', { filter: 'blacklisted' });
  expect(list.data).toMatchObject({ list: [{ _id: userId, isBlacklisted: true }], hasMore: false });

  expect(await admin.user('removeFromBlacklist', { userId })).toEqual({ code: 0 });
  expect(await user.user('getProfile')).toMatchObject({ code: 401 });
  time += MINUTE;
  expect(await user.signIn('13700000002')).toMatchObject({ code: 2 });
});

it('nobody bans or deletes himself', async () => {
  const self = { userId: adminRecord._id, reason: 'x' };
  expect(await admin.user('addToBlacklist', self)).toMatchObject({ code: 400 });
  expect(await admin.user('deleteUser', self)).toMatchObject({ code: 400 });
});

describe('accounts made by hand', () => {
  const userData = { userId: 'abc', nickname: '管理员建', tel: '', email: 'Made@Example.com' };

  it('need an address, a free id, and may start closed', async () => {
    const make = (changes: object) =>
      admin.user('createUser', { userData: { ...userData, ...changes } });
    expect(await make({ email: '' })).toMatchObject({ code: 400 });
    expect(await make({ isActive: false })).toMatchObject({
      code: 0,
      data: { isBlacklisted: true, email: 'made@example.com', gender: 0 },
    });
    expect(await make({ email: 'second@example.com' })).toMatchObject({ code: 409 });
    expect(await make({ userId: 'abcd' })).toMatchObject({ code: 409 });

    const device = new TestDevice(server);
    expect(await device.signIn('made@example.com')).toMatchObject({
      code: 403,
      message: '账号未启用',
      data: { userId: 'abc' },
    });
  });

  it('are found, changed and deleted', async () => {
    const find = async (keyword: string) =>
      (await admin.user('getAllUsers', { keyword, searchType: 'nickname' })).data.list;
    const [{ _id: userId }] = await find('管理员');
    const changes = {
      nickname: 'Анна Li^[*]',
      gender: 2,
      birthday: '1990-01-02',
      remark: 'x',
      isAdmin: 1,
    };
    expect(await admin.user('updateUserByAdmin', { userId, userData: changes })).toMatchObject({
      data: { nickname: 'Анна Li^[*]', gender: 2, birthday: '1990-01-02', isAdmin: false },
    });
    expect(
      await admin.user('updateUserByAdmin', { userId, userData: { nickname: ' ' } }),
    ).toMatchObject({ reason: 'nicknameMissing' });
    const own = {
      userId: (await admin.user('getProfile')).data._id,
      userData: { email: 'a@b.cd' },
    };
    expect(await admin.user('updateUserByAdmin', own)).toMatchObject({ reason: 'notOnOneself' });
    for (const keyword of [' аННА lI^[*] ', '[*']) {
      expect(await find(keyword)).toMatchObject([{ _id: userId }]);
    }
    for (const keyword of ['?нна', '%нна', 'А*Li']) expect(await find(keyword)).toEqual([]);
    // The account has no password: without an address nobody could sign in to it any more.
    const emptied = { userId, userData: { tel: '', email: '' } };
    expect(await admin.user('updateUserByAdmin', emptied)).toMatchObject({
      reason: 'contactMissing',
    });
    expect(await admin.user('deleteUser', { userId })).toEqual({ code: 0 });
    expect(await admin.user('getUserById', { userId })).toMatchObject({ code: 400 });
  });

  it('come in pages', async () => {
    const page = async (number: number) =>
      (await admin.user('getAllUsers', { page: number, pageSize: 1 })).data;
    const [first, second] = [await page(1), await page(2)];
    expect([first.hasMore, second.hasMore]).toEqual([true, false]);
    expect(await admin.user('getAllUsers', { page: 1e300 })).toMatchObject({ code: 400 });
    expect(first.list[0]._id).not.toBe(second.list[0]._id);
  });
});
