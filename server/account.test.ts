import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { deleteUser, findUser } from './accounts/users';
import { countOf } from './countOf';
import type { User } from './database';
import { sweepFiles } from './files/sweepFiles';
import { groupsOf } from './groupsOf';
import { newPhone, TestDevice } from './testDevice';
import { startTestServer, type TestServer } from './testing';
import { DAY, HOUR, MINUTE } from './time';

const PICTURE = Buffer.from('\x89PNG\r\n\x1a\n a picture', 'latin1');

let server: TestServer;
let time = Date.now();
let device: TestDevice;
let phone: string;
let id: string;

beforeAll(async () => {
  server = await startTestServer({ now: () => time });
});
afterAll(() => server.stop());
beforeEach(async () => {
  device = new TestDevice(server);
  phone = newPhone();
  id = (await device.signIn(phone)).data.id;
  time += 2 * MINUTE;
});

const stored = async () => (await device.user('getProfile')).data;

describe('the profile', () => {
  const wizard = {
    nickname: '阿依',
    gender: 'female',
    birthDate: '2001-02-03',
    bio: '',
    languagePreference: 'yiyu',
    password: 'torch2festival',
  };

  it('is filled once by the wizard; a repeated save changes nothing', async () => {
    const userData = { ...wizard, userId: `ayi_${id}` };
    const first = await device.user('updateProfile', { userId: id, userData });
    expect(first).toMatchObject({
      code: 0,
      noChanges: false,
      data: {
        id: userData.userId,
        nickname: '阿依',
        hasPassword: true,
        languagePreference: 'yiyu',
      },
    });
    const repeated = await device.user('updateProfile', { userId: id, userData });
    expect(repeated).toMatchObject({ code: 0, noChanges: true, data: first.data });

    const later = { ...wizard, userId: 'another_id', password: 'another1password' };
    expect(await device.user('updateProfile', { userData: later })).toMatchObject({ code: 400 });
    expect(await stored()).toEqual(first.data);
  });

  it('takes a nickname of twenty letters, however rare they are', async () => {
    const userData = { nickname: '𗼇'.repeat(20) };
    expect(await device.user('updateProfile', { userData })).toMatchObject({ code: 0 });
  });

  it('ignores fields and characters that a user may not set', async () => {
    const userData = {
      nickname: 'Ta\u202Evi',
      isAdmin: true,
      tel: '13900000000',
      forceLogoutVersion: 0,
    };
    expect(await device.user('updateProfile', { userData })).toMatchObject({ code: 0 });
    expect(await stored()).toMatchObject({
      nickname: 'Tavi',
      isAdmin: false,
      tel: phone,
      forceLogoutVersion: 1,
    });
  });

  it.each([
    [{ nickname: '官方 客服' }, 403],
    [{ nickname: '官方\u200b客服' }, 403],
    [{ nickname: '系統管理員' }, 403],
    [{ bio: '本人ＦＵＣＫ you' }, 403],
    [{ nickname: '  ' }, 400],
    // Names of characters that nobody sees.
    [{ nickname: '\u200b' }, 400],
    [{ nickname: '\u2060' }, 400],
    [{ nickname: '\u3164 \u2800' }, 400],
    [{ nickname: '\u0007' }, 400],
    [{ nickname: 'x'.repeat(21) }, 400],
    [{ nickname: '𗼇'.repeat(21) }, 400],
    [{ nickname: 7 }, 400],
    [{ birthDate: 'yesterday' }, 400],
    [{ birthDate: '2001-02-29' }, 400],
    [{ birthDate: '2999-01-01' }, 400],
    [{ gender: 'robot' }, 400],
    [{ languagePreference: 'klingon' }, 400],
    [{ userId: 'a-b' }, 400],
  ])('refuses %j', async (userData, code) => {
    const before = await stored();
    expect(await device.user('updateProfile', { userData })).toMatchObject({ code });
    expect(await stored()).toEqual(before);
  });

  it('keeps the languages that the user chose, of those that exist', async () => {
    expect(await device.user('saveLanguagePreference', { language: 'nushu' })).toEqual({ code: 0 });
    expect(await device.user('saveLanguagePreference', { language: 'zh-CN' })).toMatchObject({
      code: 400,
    });
    expect(await device.user('updateAppLanguage', { appLanguage: 'ug' })).toEqual({ code: 0 });
    expect(await device.user('updateAppLanguage', { appLanguage: 'nushu' })).toMatchObject({
      code: 400,
    });
    expect((await device.user('getLanguagePreference')).data.languagePreference).toBe('nushu');
    expect((await device.user('getAppLanguage')).data.appLanguage).toBe('ug');
  });
});

describe('the public id', () => {
  it('changes once in thirty days and ends the sessions; calls under way still succeed', async () => {
    const newId = `new_${id}`;
    const both = await Promise.all([
      device.user('updateUserId', { userId: id, oldId: id, newId }),
      device.user('setPassword', { userId: id, currentPassword: '', newPassword: 'mogao323' }),
    ]);
    expect(both).toMatchObject([{ code: 0 }, { code: 0 }]);
    const again = await device.user('updateUserId', { userId: id, oldId: id, newId });
    expect(again, 'the answer was lost').toEqual({ code: 0 });
    time += MINUTE;
    expect(await device.user('getProfile')).toMatchObject({ code: 401 });

    expect(await device.signInWithPassword(newId, 'mogao323')).toMatchObject({ code: 0 });
    const locked = await device.user('updateUserId', { newId: 'third_id' });
    expect(locked).toMatchObject({
      code: 403,
      reason: 'idChangedLately',
      values: { date: locked.message?.split(': ')[1] },
    });
    expect(locked.message).toMatch(/^[^:]*: \d{4}-\d\d-\d\d$/);
    expect(await device.user('checkIdChangeEligibility')).toMatchObject({
      canChange: false,
      nextChangeDate: locked.message?.split(': ')[1],
    });
    time -= 2 * MINUTE;
    const early = await device.user('checkIdChangeEligibility');
    expect(early, 'the clock was ahead').toMatchObject({ canChange: true });
    time += 2 * MINUTE + 30 * DAY;
    expect(await device.user('checkIdChangeEligibility')).toMatchObject({ canChange: true });
  });

  it('changes once, however many changes are asked for at once', async () => {
    const rename = (place: number) => device.user('updateUserId', { newId: `at${place}_${id}` });
    const answers = await Promise.all(Array.from({ length: 8 }, (_, place) => rename(place)));
    const refusals = answers.filter(({ code }) => code !== 0);
    expect(refusals).toHaveLength(7);
    expect(new Set(refusals.map(({ reason }) => reason))).toEqual(new Set(['idChangedLately']));
    const held = answers.findIndex(({ code }) => code === 0);
    expect((await stored()).id).toBe(`at${held}_${id}`);
  });

  it("can't be another's, also when two ask for it at once", async () => {
    const other = new TestDevice(server);
    const { data } = await other.signIn();
    expect(await device.user('checkIdAvailability', { newId: data.id })).toEqual({
      code: 0,
      available: false,
    });
    const wished = { newId: `wished_${id}` };
    const answers = await Promise.all([
      device.user('updateUserId', wished),
      other.user('updateUserId', wished),
    ]);
    expect(answers.map(({ code }) => code).sort()).toEqual([0, 409]);
  });
});

describe('phone, e-mail and password', () => {
  it('binds an address only with its code, and none that another account has', async () => {
    const email = `${id}@example.com`;
    const verificationCode = await device.receiveCode(email);
    const wrong = verificationCode === '000000' ? '000001' : '000000';
    const bind = (code: string) =>
      device.user('bindEmail', { userId: id, email, verificationCode: code });
    expect(await bind(wrong)).toMatchObject({ code: 400 });
    expect(await bind(verificationCode)).toEqual({ code: 0 });
    expect(await bind(verificationCode), 'the code is used up').toMatchObject({ code: 400 });
    expect(await stored()).toMatchObject({ email, tel: phone });

    const other = new TestDevice(server);
    await other.signIn();
    time += 2 * MINUTE;
    const theirs = { phone, verificationCode: await other.receiveCode(phone) };
    expect(await other.user('bindPhone', theirs)).toMatchObject({
      code: 409,
      message: '该手机号已绑定其他账号',
    });
  });

  it('change only with a proof of the owner, not with a stolen session alone', async () => {
    const email = `${id}@example.com`;
    const thief = new TestDevice(server);
    thief.token = device.token;
    const first = { userData: { password: 'thief1' } };
    expect(await thief.user('updateProfile', first)).toMatchObject({ reason: 'identityUnproven' });
    time += HOUR;
    const bind = async (on: TestDevice, proof = {}) =>
      on.user('bindEmail', { email, verificationCode: server.lastCode(email), ...proof });
    await thief.receiveCode(email);
    const refused = { code: 400, reason: 'identityUnproven' };
    expect(await bind(thief)).toMatchObject(refused);
    expect(await thief.user('setPassword', { newPassword: 'thief1' })).toMatchObject(refused);
    const userData = { password: 'thief1' };
    expect(await thief.user('updateProfile', { userData })).toMatchObject(refused);
    const newId = `stolen_${id}`;
    expect(await thief.user('updateUserId', { newId })).toMatchObject(refused);
    const renamed = { userData: { userId: newId } };
    expect(await thief.user('updateProfile', renamed)).toMatchObject(refused);

    expect(await device.user('setPassword', { newPassword: 'owner1' })).toMatchObject(refused);
    await device.verify(phone, await device.receiveCode(phone));
    expect(await device.user('setPassword', { newPassword: 'owner1' })).toMatchObject({ code: 0 });
    expect(await thief.user('unbindPhone')).toMatchObject(refused);
    expect(await bind(thief, { currentPassword: 'guess1' })).toMatchObject({
      reason: 'currentPasswordWrong',
    });
    time += HOUR;
    await device.receiveCode(email);
    expect(await bind(device)).toMatchObject(refused);
    expect(await bind(device, { currentPassword: 'owner1' })).toEqual({ code: 0 });
    expect(await device.user('updateUserId', { newId: `own_${id}` })).toEqual({ code: 0 });
  });

  it('accepts only one of several first passwords that are set at once', async () => {
    const set = (place: number) => {
      const password = `first${place}`;
      return place % 2
        ? device.user('setPassword', { newPassword: password })
        : device.user('updateProfile', { userData: { password } });
    };
    const codes = (await Promise.all([0, 1, 2, 3, 4, 5].map(set))).map(({ code }) => code);
    expect(codes.filter((code) => code === 0)).toHaveLength(1);
    const password = `first${codes.indexOf(0)}`;
    expect(await device.signInWithPassword(id, password)).toMatchObject({ code: 0 });
  });

  it('never unbinds the last way to sign in', async () => {
    expect(await device.user('unbindPhone')).toMatchObject({ code: 400 });
    await device.user('setPassword', { newPassword: 'mogao323' });
    expect(await device.user('unbindPhone')).toEqual({ code: 0 });
    expect(await stored()).toMatchObject({ tel: '' });
  });

  it('keeps one of two ways to sign in that are unbound at once', async () => {
    const email = `${id}@example.com`;
    await device.user('bindEmail', { email, verificationCode: await device.receiveCode(email) });
    await Promise.all([device.user('unbindPhone'), device.user('unbindEmail')]);
    const { tel, email: kept } = await stored();
    expect([tel, kept].filter(Boolean)).toHaveLength(1);
  });

  it('changes a password with the current one, or with a code of a bound address', async () => {
    await device.user('setPassword', { newPassword: 'first1' });
    const guess = { currentPassword: 'guess1', newPassword: 'second' };
    expect(await device.user('setPassword', guess)).toMatchObject({ code: 400 });
    const guessAgain = () => device.user('updateProfile', { userData: { password: 'guess1' } });
    for (let tries = 1; tries < 10; tries++) {
      expect(await guessAgain()).toMatchObject({ code: 400 });
    }
    expect(await guessAgain()).toMatchObject({ code: 429 });

    const reset = { tel: phone, email: null, newPassword: 'third3', verificationMode: 'phone' };
    const foreign = { ...reset, tel: newPhone(), verificationCode: '000000' };
    expect(await device.user('resetPassword', foreign)).toMatchObject({ code: 400 });
    const verificationCode = await device.receiveCode(phone);
    const answer = await device.user('resetPassword', { ...reset, verificationCode });
    expect(answer).toMatchObject({ code: 0 });
    expect(await new TestDevice(server).signInWithPassword(id, 'third3')).toMatchObject({
      code: 0,
    });
  });
});

describe('deleting the account', () => {
  it('waits seven days from now when the clock was ahead', async () => {
    time += 365 * DAY;
    await device.signIn(phone);
    await device.verify(phone, await device.receiveCode(phone));
    expect(await device.user('requestDeleteAccount')).toEqual({ code: 0 });
    time -= 365 * DAY;
    const daysLeft = async () => (await device.user('getDeleteRequestStatus')).data.daysRemaining;
    expect(await daysLeft()).toBe(7);
    time += 2 * DAY;
    expect(await daysLeft()).toBe(5);
  });

  it('needs a proof of identity and seven days, and removes everything of the account', async () => {
    const { _id } = await stored();
    expect(await device.user('requestDeleteAccount')).toMatchObject({ code: 400 });
    await device.verify(phone, await device.receiveCode(phone));
    expect(await device.user('requestDeleteAccount')).toEqual({ code: 0 });
    expect(await device.user('confirmDeleteAccount')).toMatchObject({ code: 400 });
    expect(await device.user('getDeleteRequestStatus')).toMatchObject({
      data: { hasApplied: true, daysRemaining: 7 },
    });
    const upload = await device.post('/api/upload?path=chat/a.png', PICTURE, 'image/png');
    const { fileID } = (await upload.json()) as { fileID: string };
    expect((await fetch(fileID)).status).toBe(200);

    await device.user('logout');
    time += 7 * DAY;
    await device.signIn(phone);
    time += 2 * MINUTE;
    expect(await device.user('confirmDeleteAccount'), 'unchecked again').toMatchObject({
      code: 400,
    });
    await device.verify(phone, await device.receiveCode(phone));
    expect(await device.user('confirmDeleteAccount')).toEqual({ code: 0 });
    expect(await device.user('getProfile')).toMatchObject({ code: 401 });
    expect((await fetch(fileID)).status).toBe(404);
    const db = server.openDatabase();
    const passes = db.selectFrom('passes').select('kind').where('subject', '=', _id);
    expect(await passes.execute()).toEqual([]);
    await db.destroy();
    time += 2 * MINUTE;
    expect(await device.signIn(phone)).toMatchObject({ code: 0 });
  });

  it('waits anew when an address is added meanwhile, which may be a thief’s', async () => {
    await device.verify(phone, await device.receiveCode(phone));
    expect(await device.user('requestDeleteAccount')).toEqual({ code: 0 });
    time += 7 * DAY;
    await device.signIn(phone);
    const email = 'thief@example.com';
    const verificationCode = await device.receiveCode(email);
    expect(await device.user('bindEmail', { email, verificationCode })).toEqual({ code: 0 });
    time += 2 * MINUTE;
    await device.verify(email, await device.receiveCode(email));
    expect(await device.user('confirmDeleteAccount')).toMatchObject({ code: 400 });
    expect((await device.user('getDeleteRequestStatus')).data).toMatchObject({ daysRemaining: 7 });
  });

  it('leaves no way in from its first moment on, and goes on after the server has ended', async () => {
    const { _id } = await stored();
    const admin = new TestDevice(server);
    await server.makeAdministrator((await admin.signIn()).data.id);
    const upload = await device.post('/api/upload?path=chat/a.png', PICTURE, 'image/png');
    const { fileID } = (await upload.json()) as { fileID: string };
    const [db, ending] = [server.openDatabase(), server.openDatabase()];
    const place = { user: _id, ethnic: '', dialect: '', languageLevel: '', province: '', city: '' };
    const project = { ...place, _id, district: '', street: '', address: '', remark: '' };
    await db
      .insertInto('languageProjects')
      .values({ ...project, createTime: 0 })
      .execute();
    const paths = Array.from({ length: 3000 }, (_, n) => `language-records/${_id}${n}.wav`);
    for await (const some of groupsOf(paths, 1000)) {
      const file = { owner: _id, type: 'audio/wav', size: 1, time };
      await db
        .insertInto('files')
        .values(some.map((path) => ({ ...file, path })))
        .execute();
      const row = { user: _id, project: _id, inputWord: '', duration: 1, details: '{}' };
      const recordings = some.map((audio) => ({ ...row, _id: audio, word: audio, audio }));
      await db
        .insertInto('recordings')
        .values(recordings.map((one) => ({ ...one, createTime: time })))
        .execute();
    }
    const recordings = db.selectFrom('recordings').where('user', '=', _id);

    const user = (await findUser(db, _id)) as User;
    const storage = { uploadsDir: join(server.dataDir, 'files'), now: () => time };
    const takenBack = { ...user, deleteRequestedAt: time };
    await expect(deleteUser({ ...storage, db }, takenBack)).rejects.toThrow();
    expect(await stored()).toMatchObject({ _id });

    const deletion = deleteUser({ ...storage, db: ending }, user).catch(() => 'cut short');
    await expect.poll(() => countOf(recordings), { interval: 1 }).toBeLessThan(3000);
    await ending.destroy();
    expect(await deletion).toBe('cut short');
    expect(await countOf(recordings)).toBeGreaterThan(0);
    expect(await device.user('getProfile')).toMatchObject({ code: 401 });
    const found = await admin.user('getUserById', { userId: _id });
    expect(found).toMatchObject({ reason: 'userNotFound' });
    const { list } = (await admin.user('getAllUsers', { keyword: _id, searchType: 'id' })).data;
    expect(list).toEqual([]);
    const { data } = await new TestDevice(server).signIn(phone);
    expect(data._id, 'the phone number is free').not.toBe(_id);

    await sweepFiles({ ...storage, db });
    expect(await countOf(recordings)).toBe(0);
    expect(await countOf(db.selectFrom('users').where('_id', '=', _id))).toBe(0);
    expect((await fetch(fileID)).status).toBe(404);
    await db.destroy();
  });

  it('tells every call under way that the session is over', async () => {
    const ethnic = { ethnic: '壮族', dialect: '', languageLevel: '', province: '', city: '' };
    const languageInfo = { ...ethnic, district: '', street: '', address: '', remark: '' };
    const calls = [
      () => device.user('updateAppLanguage', { appLanguage: 'ug' }),
      () => device.user('unbindPhone'),
      () => device.call('customerService', { action: 'getOrCreateConversation' }),
      () => device.call('languageRecordService', { action: 'createLanguage', languageInfo }),
      () => device.call('refreshToken'),
      () => device.user('setPassword', { newPassword: 'mogao323' }),
      async () => {
        const answer = await device.post('/api/upload?path=chat/a.png', PICTURE, 'image/png');
        return { code: answer.status };
      },
    ];
    const admin = new TestDevice(server);
    await server.makeAdministrator((await admin.signIn()).data.id);
    const { _id: userId } = await stored();
    const codes = new Set<number>();
    const ask = async () => {
      let code = 0;
      while (code !== 401) {
        const answers = await Promise.all(calls.map((call) => call()));
        for (const answer of answers) codes.add(answer.code);
        code = answers.every((answer) => answer.code === 401) ? 401 : 0;
      }
    };
    const asking = [ask(), ask(), ask()];
    expect(await admin.user('deleteUser', { userId })).toEqual({ code: 0 });
    await Promise.all(asking);
    expect([...codes].filter((code) => code >= 500)).toEqual([]);
  });
});
