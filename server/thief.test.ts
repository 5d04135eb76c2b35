/*
 * Plays through what somebody can do to an account with a seen code, a copied token, guessed
 * passwords or many addresses, and what its owner can still do meanwhile. The tests share one
 * server, whose clock stands still until a test moves `time`; before each test a new owner signs
 * up with a new number. Devices act through `TestDevice`, and the `reason` or `code` of an answer
 * tells which rule stopped a call or that it passed. Limits are counted over time, so the steps of
 * the clock are part of the cases.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { hashPassword } from './accounts/secrets';
import { newPhone, TestDevice } from './testDevice';
import { startTestServer, type TestServer } from './testing';
import { DAY, HOUR, MINUTE } from './time';

let server: TestServer;
let time = Date.now();
let owner: TestDevice;
let thief: TestDevice;
let phone: string;
/**
 * What the owner signs in with, `publicId` in the table. An administrator's update or deletion
 * takes the `_id` of the account instead.
 */
let id: string;

beforeAll(async () => {
  server = await startTestServer({ now: () => time });
});
afterAll(() => server.stop());
beforeEach(async () => {
  // The day parts a test from what the one before has used up. The hour after the sign-in makes it
  // too old to prove who is calling, which is why tests that set a password sign in again or
  // verify a code first.
  time += DAY;
  [owner, thief, phone] = [new TestDevice(server), new TestDevice(server), newPhone()];
  id = (await owner.signIn(phone)).data.id;
  time += HOUR;
});

/** Somebody else's device with a copy of the owner's token. */
const withCopied = (token: string) => Object.assign(new TestDevice(server), { token });
/** Whether a device is signed in. An ended session may still get a profile, but no phone number. */
const isIn = async (device: TestDevice) => !!(await device.user('getProfile')).data?.tel;
const wrongFor = (code: string) => (code === '000000' ? '000001' : '000000');

describe('a code', () => {
  it("works only for the caller who asked for it, even if somebody else's guess is right", async () => {
    const thiefs = await thief.receiveCode(phone);
    time += MINUTE;
    // Without a token the owner asks like any caller who is signed out, after a captcha. From then
    // on two codes for one number are valid, each for its own device.
    owner.token = '';
    const owners = await owner.receiveCode(phone);
    expect(await thief.verify(phone, owners)).toMatchObject({ reason: 'codeWrong' });
    expect(await thief.register(phone)).toMatchObject({ reason: 'addressUnchecked' });
    // This device has asked for no code, so there is none to compare with, and even the owner's
    // right one counts as expired.
    expect(await new TestDevice(server).verify(phone, owners)).toMatchObject({
      reason: 'codeExpired',
    });
    expect(await owner.verify(phone, thiefs)).toMatchObject({ reason: 'codeWrong' });
    expect(await owner.verify(phone, owners)).toMatchObject({ code: 200 });
    // The code 2 means that the number already had an account; a new account gives 0.
    expect(await owner.register(phone)).toMatchObject({ code: 2 });
  });

  it('that was seen opens an account once, and never after a new password', async () => {
    const { deviceId } = thief;
    // The same `deviceId` but another `client`: both check the code with success, and the first to
    // register uses it up.
    const anotherApp = Object.assign(new TestDevice(server), { deviceId });
    const seen = await thief.receiveCode(phone);
    for (const app of [thief, anotherApp]) {
      expect(await app.verify(phone, seen)).toMatchObject({ code: 200 });
    }
    expect(await thief.register(phone)).toMatchObject({ code: 2 });
    expect(await anotherApp.register(phone)).toMatchObject({ reason: 'addressUnchecked' });

    await owner.signIn(phone);
    time += MINUTE;
    thief.token = '';
    // The thief's check of the number has succeeded, but he doesn't register yet. The new password
    // set in between makes that check void.
    await thief.verify(phone, await thief.receiveCode(phone));
    expect(await owner.user('setPassword', { newPassword: 'mogao323' })).toMatchObject({ code: 0 });
    expect(await thief.register(phone)).toMatchObject({ reason: 'addressUnchecked' });
  });

  it('can be guessed wrong thirty times an hour from one site, for all accounts together', async () => {
    let networks = 0;
    /** Each neighbour is on another network of the same site. */
    const neighbour = () =>
      Object.assign(new TestDevice(server), { ip: `2001:db8:7:${++networks}00::1` });
    const guess = async () => {
      const [device, number] = [neighbour(), newPhone()];
      const code = await device.receiveCode(number);
      const answers = Array.from({ length: 5 }, () => device.verify(number, wrongFor(code)));
      return (await Promise.all(answers)).map(({ reason }) => reason);
    };
    const honest = neighbour();
    const number = newPhone();
    const code = await honest.receiveCode(number);
    // The right code has to take these four wrong ones back. Below, six accounts with five wrong
    // codes each make exactly thirty, and the seventh gets no try; with four more, 4 + 6 × 5 = 34,
    // the sixth would be refused already.
    for (let typed = 0; typed < 4; typed++) await honest.verify(number, wrongFor(code));
    expect(await honest.verify(number, code), 'takes its wrong ones back').toMatchObject({
      code: 200,
    });
    const manyAtOnce = Array.from({ length: 40 }, async () => {
      const [pupil, own] = [neighbour(), newPhone()];
      return pupil.verify(own, await pupil.receiveCode(own));
    });
    for (const answer of await Promise.all(manyAtOnce)) expect(answer).toMatchObject({ code: 200 });
    for (let account = 0; account < 6; account++)
      expect(await guess()).not.toContain('codeAgainIn');
    expect(await guess()).toEqual(Array(5).fill('codeAgainIn'));

    const { ip } = neighbour();
    // The owner's device has signed in before, so it gets in even from the site that has used up
    // its guesses.
    Object.assign(owner, { ip, token: '' });
    expect(await owner.signIn(phone), 'on his own device').toMatchObject({ code: 2 });
    time += HOUR;
    expect(await guess()).not.toContain('codeAgainIn');
  });

  it('comes to each of 300 pupils behind one address, also a second time', async () => {
    const joins = async (_: unknown, place: number) => {
      const pupil = Object.assign(new TestDevice(server), { ip: '203.0.113.30' });
      const number = newPhone();
      let code = await pupil.receiveCode(number);
      // The first pupil of each ten asks again after a minute and mistypes once. So 330 codes are
      // asked for from one address within half an hour of the server's clock.
      if (place === 0) {
        time += MINUTE;
        code = await pupil.receiveCode(number);
        await pupil.verify(number, wrongFor(code));
      }
      await pupil.verify(number, code);
      return (await pupil.register(number)).code;
    };
    for (let group = 0; group < 30; group++) {
      const codes = await Promise.all(Array.from({ length: 10 }, joins));
      expect(codes).toEqual(Array(10).fill(0));
    }
  });

  it('comes to the owner, whatever strangers and his old phone ask for', async () => {
    const old = new TestDevice(server);
    time += MINUTE;
    await old.signIn(phone);
    await owner.signIn(phone);
    old.token = owner.token = '';
    for (let asked = 0; asked < 12; asked++) {
      time += MINUTE;
      await old.receiveCode(phone).catch(() => undefined);
      await thief.receiveCode(phone).catch(() => undefined);
    }
    // No `expect` is needed: `receiveCode` throws at any answer but 200. The clock hasn't moved
    // since the last round, so neither call profits from a wait.
    await owner.receiveCode(phone);
    await new TestDevice(server).receiveCode(phone);
  });
});

describe('a copied session', () => {
  // Functions, because the list is read before any test has run, when there is no owner yet.
  const WAYS: Record<string, () => Promise<unknown>> = {
    setPassword: async () => {
      await owner.verify(phone, await owner.receiveCode(phone));
      return owner.user('setPassword', { newPassword: 'mogao323' });
    },
    resetPassword: async () => {
      const verificationCode = await owner.receiveCode(phone);
      return owner.user('resetPassword', {
        ...{ tel: phone, verificationCode, newPassword: 'mogao323' },
      });
    },
    updateProfile: async () => {
      await owner.verify(phone, await owner.receiveCode(phone));
      return owner.user('updateProfile', { userData: { password: 'mogao323' } });
    },
  };

  it.each(Object.entries(WAYS))('ends after a new password by %s', async (_, change) => {
    const copy = withCopied(owner.token);
    // A renewal of the copy, so that the new password has to end tokens derived from the owner's
    // too, not only the one he had.
    const renewed = withCopied((await copy.call('refreshToken')).data.token);
    expect(await isIn(renewed)).toBe(true);
    expect(await change()).toMatchObject({ code: 0 });

    expect(await isIn(renewed)).toBe(false);
    // The clocks of two servers may differ a little.
    time -= 1000;
    expect(await copy.call('refreshToken')).toMatchObject({ code: 401 });
    time += 1000;
    await copy.user('logout');
    // The copy held the very token that the owner had, so he can only go on with the new one,
    // which `user` took from the answer.
    expect(await isIn(owner), 'goes on').toBe(true);
    time += MINUTE;
    expect(await isIn(copy)).toBe(false);
    time += 80 * DAY;
    expect(await isIn(owner)).toBe(true);
  });

  it("that was ended elsewhere signs nobody out, and one that renews itself doesn't survive a sign-out", async () => {
    const ended = withCopied(owner.token);
    await new TestDevice(server).signIn(phone);
    time += MINUTE;
    await owner.signIn(phone);
    await ended.user('logout');
    expect(await isIn(owner)).toBe(true);

    for (let round = 0; round < 10; round++) {
      const copy = withCopied(owner.token);
      // The renewals aren't awaited before the sign-out, so they overlap with it. Whichever comes
      // first, no token that they bring may work; ten rounds give different orders a chance.
      const renewing = Array.from({ length: 3 }, () => copy.call('refreshToken'));
      await owner.user('logout');
      const tokens = (await Promise.all(renewing)).map(({ data }) => data?.token ?? '');
      for (const token of tokens) expect(await isIn(withCopied(token))).toBe(false);
      time += MINUTE;
      owner.token = '';
      // When the server refuses a further code, the sign-in throws and leaves the owner without a
      // token; the next line then tries again, a day later.
      await owner.signIn(phone).catch(() => (time += DAY));
      if (!owner.token) await owner.signIn(phone);
    }
  });

  it('is renewed ten times a day; one renewal more ends nothing', async () => {
    const renew = async () => {
      const { code, data } = await owner.call('refreshToken');
      if (data) owner.token = data.token;
      return code;
    };
    for (let renewals = 0; renewals < 10; renewals++) expect(await renew()).toBe(0);
    expect(await renew()).toBe(429);
    time += 2 * DAY;
    expect(await renew()).toBe(0);
  });

  it('can try the password of its account fifty times a day', async () => {
    await owner.signIn(phone);
    await owner.user('setPassword', { newPassword: 'mogao323' });
    const common = { currentPassword: '123456', newPassword: 'another323' };
    expect(await owner.user('setPassword', common), 'just signed in').toMatchObject({
      reason: 'currentPasswordWrong',
    });
    const copy = withCopied(owner.token);
    const guess = { currentPassword: 'guess12345', newPassword: 'thief12345' };
    const reasons: string[] = [];
    // Of these 59 tries, 49 are answered as wrong and make fifty with the owner's own mistake
    // above; the last ten are locked. The fifteen minutes that pass just before the 50th don't
    // free it, since the count runs for a day.
    for (let tries = 1; tries < 60; tries++) {
      if (tries % 10 === 0) time += 15 * MINUTE;
      reasons.push((await copy.user('setPassword', guess)).reason);
    }
    expect(reasons.slice(0, 49)).toEqual(Array(49).fill('currentPasswordWrong'));
    expect(reasons.slice(49)).toEqual(Array(10).fill('passwordLocked'));
  });
});

it('who had set a password stays out once the team has given the account back', async () => {
  const administrator = new TestDevice(server);
  const { data } = await administrator.signIn();
  await server.makeAdministrator(data.id);
  await owner.signIn(phone);
  const { _id: userId } = (await owner.user('getProfile')).data;
  // He was told a code once.
  time += MINUTE;
  await thief.signIn(phone);
  expect(await thief.user('setPassword', { newPassword: 'thief12345' })).toMatchObject({ code: 0 });
  const thiefsPhone = newPhone();
  const verificationCode = await thief.receiveCode(thiefsPhone);
  const bound = { phone: thiefsPhone, verificationCode, currentPassword: 'thief12345' };
  expect(await thief.user('bindPhone', bound)).toMatchObject({ code: 0 });

  const edit = (userData: object) => administrator.user('updateUserByAdmin', { userId, userData });
  // An empty number would leave the account without an address, so it is refused. A remark leaves
  // the password alone, but another number takes the password away and ends the sessions.
  expect(await edit({ tel: '' }), 'no way in').toMatchObject({ reason: 'contactMissing' });
  expect(await edit({ remark: 'stolen' })).toMatchObject({ data: { hasPassword: true } });
  expect(await edit({ tel: phone })).toMatchObject({ data: { hasPassword: false } });
  expect(await isIn(thief)).toBe(false);
  expect(await thief.signInWithPassword(id, 'thief12345')).toMatchObject({ reason: 'signInWrong' });
  time += DAY;
  // The thief's number belongs to this account no more, so it opens another one. The owner's
  // number leads back to his, where he can choose a password without knowing the last.
  expect((await thief.signIn(thiefsPhone)).data._id).not.toBe(userId);
  expect((await owner.signIn(phone)).data._id).toBe(userId);
  expect(await owner.user('setPassword', { newPassword: 'mogao323' })).toMatchObject({ code: 0 });
});

describe('a stranger with all networks of a site', () => {
  const password = 'dunhuang1900';
  // Runs on through the tests of this group: 95 networks in `guessAndAsk` and two later ones make
  // 97. The hundredth would give the fourth part of the address five digits, one more than IPv6
  // allows.
  let networks = 0;
  const stranger = () =>
    Object.assign(new TestDevice(server), { ip: `2001:db8:9:${++networks}00::1` });
  const newPhoneOf = (ip: string) => Object.assign(new TestDevice(server), { ip });

  beforeEach(async () => {
    // This is the owner's home: signing in here makes the place known, which the tests below rely
    // on.
    Object.assign(owner, { ip: '2001:db8:77:100::1' });
    await owner.signIn(phone);
    await owner.user('setPassword', { newPassword: password });
  });

  // Sixty wrong passwords at one moment, then 35 requests for codes a minute apart, each from
  // another network. It doesn't matter which of them are refused, only what is left for the owner
  // afterwards.
  async function guessAndAsk() {
    for (let tries = 0; tries < 60; tries++) await stranger().signInWithPassword(id, 'wrong');
    for (let asked = 0; asked < 35; asked++) {
      time += MINUTE;
      await stranger()
        .receiveCode(phone)
        .catch(() => undefined);
    }
    time += MINUTE;
  }

  it("keeps the owner's new phone out neither by codes nor by passwords", async () => {
    await guessAndAsk();
    expect(await stranger().signInWithPassword(id, password)).toMatchObject({
      reason: 'passwordLocked',
    });
    expect(await newPhoneOf('198.51.100.7').signInWithPassword(id, password)).toMatchObject({
      code: 0,
    });
    expect(await newPhoneOf('198.51.100.8').signIn(phone)).toMatchObject({ code: 2 });
  });

  it('nor at home, which knows the account as long as it is used there', async () => {
    const { ip } = owner;
    // For 150 days the owner doesn't sign in anew; using the session is enough to keep his home
    // known. The session is renewed once, after 90 days.
    for (let month = 0; month < 5; month++) {
      time += 30 * DAY;
      expect(await isIn(owner)).toBe(true);
      if (month === 2) owner.token = (await owner.call('refreshToken')).data.token;
    }
    // Guesses from some more sites use up all that strangers have.
    for (let site = 0; site < 50; site++) await new TestDevice(server).signInWithPassword(id, 'x');
    expect(await newPhoneOf('198.51.100.9').signInWithPassword(id, password)).toMatchObject({
      reason: 'passwordLocked',
    });
    expect(await newPhoneOf(ip).signInWithPassword(id, password)).toMatchObject({ code: 0 });
  });

  it('makes no place known by a copied session', async () => {
    time += 30 * DAY;
    const copy = Object.assign(stranger(), { token: owner.token });
    expect(await isIn(copy)).toBe(true);
    // Had the use of the copied token made this place known, the right password would open the
    // account here, as it does at the owner's home.
    for (let tries = 0; tries < 16; tries++) {
      if (tries === 10) time += 15 * MINUTE;
      await newPhoneOf(copy.ip).signInWithPassword(id, 'wrong');
    }
    expect(await newPhoneOf(copy.ip).signInWithPassword(id, password)).toMatchObject({ code: 429 });
  });
});

describe("an administrator's session", () => {
  it('that was copied makes no administrator, takes no account and deletes none', async () => {
    const victim = new TestDevice(server);
    const { _id: userId } = (await victim.signIn()).data;
    await server.makeAdministrator(id);
    const copy = withCopied(owner.token);
    const made = { userId: `x${id}`, nickname: 'x', tel: newPhone() };
    const calls: [string, object][] = [
      ['createUser', { userData: { ...made, isAdmin: true } }],
      ['updateUserByAdmin', { userId, userData: { tel: newPhone() } }],
      ['updateUserByAdmin', { userId, userData: { email: 'thief@example.com' } }],
      ['deleteUser', { userId }],
    ];
    // An hour after the sign-in, the token alone is enough for a remark, but for none of these
    // calls.
    for (const [action, data] of calls) {
      expect(await copy.user(action, data)).toMatchObject({ reason: 'identityUnproven' });
    }
    const remark = { userId, userData: { remark: 'x' } };
    expect(await copy.user('updateUserByAdmin', remark)).toMatchObject({ code: 0 });

    expect(await isIn(victim)).toBe(true);
    // The owner proves himself by a code sent to his own number, and the same four calls pass. The
    // deletion has to come last, since two calls before it need the victim's account.
    await owner.verify(phone, await owner.receiveCode(phone));
    for (const [place, [action, data]] of calls.entries()) {
      expect(await owner.user(action, data)).toMatchObject({ code: 0 });
      if (place === 1) expect(await isIn(victim), 'its address is another').toBe(false);
    }
  });
});

describe('the commonest passwords', () => {
  it.each(['123456', '19870412', '1987-04-12', '８３７２９１０４６７', 'Password', 'woaini1314'])(
    '%s is refused',
    async (newPassword) => {
      await owner.signIn(phone);
      const refused = { reason: 'passwordTooCommon' };
      // Each of the three ways to set a password has to refuse it. A refused reset doesn't use up
      // its code, so the same one serves again with a better password.
      expect(await owner.user('setPassword', { newPassword })).toMatchObject(refused);
      const userData = { password: newPassword };
      expect(await owner.user('updateProfile', { userData })).toMatchObject(refused);
      time += MINUTE;
      const reset = { tel: phone, verificationCode: await owner.receiveCode(phone) };
      expect(await owner.user('resetPassword', { ...reset, newPassword })).toMatchObject(refused);
      const better = { ...reset, newPassword: 'mogao323' };
      expect(await owner.user('resetPassword', better), 'the same code').toMatchObject({ code: 0 });
    },
  );

  it('count the id of the account among them', async () => {
    await owner.signIn(phone);
    const common = { reason: 'passwordTooCommon' };
    const userId = `Dunhuang_${phone.slice(-4)}`;
    // Id and password come in one call, so the password must be compared with the id that is only
    // just being set, whatever its capitals.
    const both = { userData: { userId, password: userId.toLowerCase() } };
    expect(await owner.user('updateProfile', both)).toMatchObject(common);
    expect(await owner.user('updateProfile', { userData: { userId } })).toMatchObject({ code: 0 });
    expect(await owner.user('setPassword', { newPassword: userId })).toMatchObject(common);
  });

  it('that were set long ago open an account only on its known devices, and prove nothing', async () => {
    const password = '123456';
    const db = server.openDatabase();
    // The hash goes straight into the table, because the server would refuse to set such a
    // password.
    await db
      .updateTable('users')
      .set({ passwordHash: await hashPassword(password) })
      .where('publicId', '=', id)
      .execute();
    await db.destroy();
    const refused = await thief.signInWithPassword(id, password);
    expect(refused).toMatchObject({ reason: 'passwordOnlyOnKnownDevice' });
    // An id that doesn't exist gets the same answer, so the refusal doesn't tell that the other
    // account exists.
    expect(await thief.signInWithPassword('nobody_here', password)).toEqual(refused);
    const change = { currentPassword: password, newPassword: 'thief12345x' };
    const copy = withCopied(owner.token);
    const userData = { userId: 'thiefs_id', password };
    // In the first two calls the current password is right, yet one as common as this doesn't
    // prove who is calling.
    for (const answer of [
      await copy.user('setPassword', change),
      await copy.user('updateUserId', { newId: 'thiefs_id', currentPassword: password }),
      await copy.user('updateProfile', { userData }),
    ]) {
      expect(answer).toMatchObject({ reason: 'identityUnproven' });
    }
    owner.token = '';
    expect(await owner.signInWithPassword(id, password)).toMatchObject({ code: 0 });
  });
});
