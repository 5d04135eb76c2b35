/*
 * Drives a running test server through sign-in by code, sign-in with a password and the life of a
 * session, with each `TestDevice` acting as one client. The tests here share one server and its
 * stored accounts and counts, so they mostly take new numbers and devices to stay clear of each
 * other. Waiting is done by adding to `time`, which the server reads as its clock. Tests that need
 * other SMS limits start a server of their own and stop it at the end.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { newPhone, TestDevice } from './testDevice';
import { startTestServer, type TestServer } from './testing';
import { DAY, HOUR, MINUTE } from './time';

let server: TestServer;
/**
 * The server gets a function that reads this variable at each call, so adding to it takes effect
 * at once. It isn't set back between tests: each one goes on from where the last left the clock.
 */
let time = Date.now();
let device: TestDevice;

beforeAll(async () => {
  server = await startTestServer({ now: () => time, peoplePerNetwork: 30 });
});
afterAll(() => server.stop());
beforeEach(() => {
  device = new TestDevice(server);
});

describe('sign-in by code', () => {
  it.each(['13912345678', 'Ayi@Example.com'])(
    'makes an account for %s, then finds it',
    async (to) => {
      const first = await device.signIn(to.toLowerCase(), { userId: '' });
      expect(first).toMatchObject({ code: 0, data: { isAdmin: false, hasPassword: false } });
      expect(first.token).toMatch(/^v2_h5_\w{20,}$/);

      time += 2 * MINUTE;
      device.token = '';
      const code = await device.receiveCode(to.toLowerCase());
      expect(await device.verify(to, code)).toMatchObject({
        code: 200,
        data: { userId: first.data.id },
      });
      // The wished id counts only when an account is made: for an existing one the answer is code
      // 2 with the id it already has.
      const again = await device.register(to, { userId: 'somebodyelse' });
      expect(again).toMatchObject({ code: 2, data: { _id: first.data._id, id: first.data.id } });
    },
  );

  it('takes the wished id only when it is free and well formed', async () => {
    const taken = await device.signIn(newPhone(), { userId: 'mogao_323' });
    expect(taken.data.id).toBe('mogao_323');
    // One id is taken, one has a space, and one is the internal `_id` of another account, which
    // must not become somebody's public id. Each falls back to a made-up id of nine digits.
    for (const userId of ['mogao_323', 'a b', taken.data._id]) {
      const { data } = await new TestDevice(server).signIn(newPhone(), { userId });
      expect(data.id).toMatch(/^\d{9}$/);
    }
  });

  it('sends no code before a captcha is solved, and one for each', async () => {
    const phone = newPhone();
    expect(await device.call('sendSmsCode', { phone })).toMatchObject({ code: 400 });
    await device.captcha('getImageCaptcha');
    expect(await device.captcha('verify', { captcha: 'XXXX' })).toMatchObject({ errCode: 1 });
    const late = await device.captcha('verify', { captcha: server.captchaAnswer });
    expect(late, 'a wrong answer ends the image').toMatchObject({ errCode: 1 });
    expect(await device.call('sendSmsCode', { phone })).toMatchObject({ code: 400 });

    await device.receiveCode(phone);
    // The code just received has spent its captcha, so asking for another number straight away is
    // refused until a new one is solved.
    const second = await device.call('sendSmsCode', { phone: newPhone() });
    expect(second).toMatchObject({ code: 400, msg: '请先完成图形验证码' });
  });

  it('opens an account only to the client that checked the code of its own address', async () => {
    const [victim, own] = [newPhone(), newPhone()];
    await new TestDevice(server).signIn(victim);
    expect(await device.register(victim), 'without a code').toMatchObject({ code: 400 });

    await device.verify(own, await device.receiveCode(own));
    expect(await device.register(victim), 'with the code of another').toMatchObject({ code: 400 });

    // The victim's number got a code at the sign-in above; the wait keeps the limit of one a
    // minute out of the way. From here on a valid check of the right address exists, but it
    // belongs to `owner`, and it is spent by his first `register`.
    time += 2 * MINUTE;
    const owner = new TestDevice(server);
    await owner.verify(victim, await owner.receiveCode(victim));
    expect(await device.register(victim), "on another's check").toMatchObject({ code: 400 });
    expect(await owner.register(victim)).toMatchObject({ code: 2 });
    expect(await owner.register(victim), 'a second time').toMatchObject({ code: 400 });
  });

  it('ends a code after five wrong guesses, also when they come at once', async () => {
    const phone = newPhone();
    await device.signIn(phone);
    time += MINUTE;
    const code = await device.receiveCode(phone);
    // Picks a guess that can't be right by chance: for the code 000000 it is 000001, for any other
    // code 000000.
    const wrong = code === '000000' ? '000001' : '000000';
    // All twenty are sent before any answer is awaited. Four may be told `codeWrong` and the fifth
    // ends the code. If the server read and wrote the count in separate steps, guesses running
    // side by side could see the same count, and more than four would get that answer.
    const guesses = Array.from({ length: 20 }, () => device.verify(phone, wrong));
    const reasons = (await Promise.all(guesses)).map(({ reason }) => reason);
    expect(reasons.filter((reason) => reason === 'codeWrong')).toHaveLength(4);
    expect(reasons).toContain('codeTooManyWrong');
    expect(await device.verify(phone, code)).toMatchObject({ reason: 'codeExpired' });
  });

  it('keeps a code’s tries for the caller who asked for it, however often others guess', async () => {
    const phone = newPhone();
    const code = await device.receiveCode(phone);
    const wrong = code === '000000' ? '000001' : '000000';
    // Shares the network of the caller but not the device, which shows that tries aren't counted
    // by address either. With the ten others that makes 11 guessers with 5 guesses each, 55 in
    // all, where five from the caller would have ended the code.
    const neighbour = Object.assign(new TestDevice(server), { ip: device.ip });
    const guessers = [neighbour, ...Array.from({ length: 10 }, () => new TestDevice(server))];
    const guesses = guessers.flatMap((guesser) => Array(5).fill(guesser) as TestDevice[]);
    await Promise.all(guesses.map((guesser) => guesser.verify(phone, wrong)));
    // Even the right code is of no use to a client that didn't ask for it, and it is told
    // `codeExpired`, the same as when there is no code.
    const stranger = new TestDevice(server);
    expect(await stranger.verify(phone, code)).toMatchObject({ reason: 'codeExpired' });
    expect(await device.verify(phone, code)).toMatchObject({ code: 200 });
  });

  it.each(['other,ayi@example.com', '<ayi@example.com>', 'ayi\x1b[1m@example.com'])(
    'sends no code to %j, which a mail program or a terminal reads as more than an address',
    async (email) => {
      // With the captcha solved, the 400 can only come from the address. Without this line the
      // test would pass for any address at all.
      await device.solveCaptcha();
      expect(await device.call('sendEmailCode', { email })).toMatchObject({ code: 400 });
    },
  );

  it('forgets a code after ten minutes', async () => {
    const phone = newPhone();
    const code = await device.receiveCode(phone);
    // The limit itself is already too late: at exactly ten minutes the code is gone.
    time += 10 * MINUTE;
    expect(await device.verify(phone, code)).toMatchObject({ code: 400 });
  });

  it.each(['nobody', 'an owner'])(
    'to the address of %s sends a network one code a minute and ten a day, all strangers thirty',
    async (whose) => {
      const [phone, owner] = [newPhone(), new TestDevice(server)];
      if (whose === 'an owner') {
        await owner.signIn(phone);
        await owner.user('logout');
        owner.token = '';
        // Moves the code of the owner's own sign-in out of the day, so that the counting below
        // starts from nothing in both cases.
        time += DAY;
      }
      // Three networks send ten codes each, which makes the thirty that strangers may cause in a
      // day. Within the same minute a neighbour is refused as too frequent (过于频繁); an eleventh
      // code from one network meets the daily limit (上限), and so does the first one from a fourth
      // network.
      for (let network = 0; network < 3; network++) {
        const asking = new TestDevice(server);
        for (let sent = 0; sent < 10; sent++) {
          await asking.receiveCode(phone);
          const neighbour = Object.assign(new TestDevice(server), { ip: asking.ip });
          await expect(neighbour.receiveCode(phone)).rejects.toThrow('过于频繁');
          time += MINUTE;
        }
        await expect(asking.receiveCode(phone)).rejects.toThrow('上限');
      }
      await expect(new TestDevice(server).receiveCode(phone)).rejects.toThrow('上限');
      // A new address leaves the device as the only thing that can be recognised. It gets a code
      // if it has signed in to this account before; in the case of nobody it is one more stranger.
      owner.ip = '198.51.100.1';
      const onHisPhone = owner.receiveCode(phone);
      if (whose === 'an owner') await onHisPhone;
      else await expect(onHisPhone).rejects.toThrow('上限');
      time += DAY;
      await new TestDevice(server).receiveCode(phone);
    },
  );

  it('when a class has used up its network’s codes, only new strangers wait, for an hour', async () => {
    const pupil = () => Object.assign(new TestDevice(server), { ip: '203.0.113.9' });
    const [phone, owner] = [newPhone(), pupil()];
    await owner.signIn(phone);
    time += MINUTE;
    // The owner's sign-in was the first code, so these 59 make 60 in the hour. The extra minute at
    // the thirtieth splits them into 29 and 30, which keeps each single minute at 30 or fewer.
    for (let sent = 1; sent < 60; sent++) {
      if (sent === 30) time += MINUTE;
      await pupil().receiveCode(newPhone());
    }
    time += MINUTE;
    // The hour began with the owner's code, and three single minutes have passed since: 60 − 3 =
    // 57.
    await expect(pupil().receiveCode(newPhone())).rejects.toThrow('请57分钟后再试');
    // Somebody signed in isn't held up by the full network. Further down the same device gets a
    // code without its token too, because it is known to the account it asks for.
    await owner.receiveCode('owner@example.com');
    // A stranger on the same network isn't told whether the number has an account.
    await expect(pupil().receiveCode(phone)).rejects.toThrow('过于频繁');
    owner.token = '';
    await owner.receiveCode(phone);
    time += HOUR;
    await pupil().receiveCode(newPhone());
  });

  it('ignores what was counted while the clock was ahead', async () => {
    const phone = newPhone();
    time += 30 * DAY;
    await device.receiveCode(phone);
    // The first code now lies 30 days in the future. If such an entry counted as recent, this
    // phone would stay refused until the clock caught up with it.
    time -= 30 * DAY;
    await device.receiveCode(phone);
  });

  it('counts the addresses of one mailbox as one', async () => {
    await device.receiveCode('tavi@example.com');
    // The same network asks within the same minute, so the refusal shows that `tavi+1` was taken
    // for `tavi`. Two separate mailboxes would each have got their code.
    const again = Object.assign(new TestDevice(server), { ip: device.ip });
    await expect(again.receiveCode('tavi+1@example.com')).rejects.toThrow('过于频繁');
  });

  it('sends no more SMS in a day than are paid for; e-mail goes on', async () => {
    const thrifty = await startTestServer({ smsPerDay: 1 });
    const send = (address: string) => new TestDevice(thrifty).receiveCode(address);
    await send(newPhone());
    // The spy is set after the first SMS, so it sees only what the refusals log. Two refusals must
    // give one line, or a busy day would fill the log.
    const log = vi.spyOn(console, 'error').mockReturnValue();
    for (let n = 0; n < 2; n++) await expect(send(newPhone())).rejects.toThrow('短信');
    expect(log.mock.calls).toEqual([[expect.stringContaining('TARMELO_SMS_PER_DAY is 1')]]);
    log.mockRestore();
    await send('tavi@example.com');
    await thrifty.stop();
  });

  it('keeps SMS for known callers, whatever numbers and accounts strangers make up', async () => {
    let now = Date.now();
    const small = await startTestServer({ smsPerDay: 16, now: () => now });
    const [phone, owner, member] = [newPhone(), new TestDevice(small), new TestDevice(small)];
    await owner.signIn(phone);
    await member.signIn('member@example.com');
    const stranger = () => new TestDevice(small);
    // The owner's sign-in took one SMS and the member's went by e-mail, so these 11 bring the
    // count to 12 of 16. There strangers are stopped, and it makes no difference whether the
    // number they ask for has an account.
    for (let sent = 1; sent < 12; sent++) await stranger().receiveCode(newPhone());
    now += MINUTE;
    for (const number of [newPhone(), phone]) {
      await expect(stranger().receiveCode(number)).rejects.toThrow('短信');
    }
    const { deviceId, ip } = owner;
    const neighbour = () => Object.assign(stranger(), { ip });
    // Devices on a network where somebody has signed in may go further, from 12 to 14. The
    // signed-in member then takes the 15th, and the last one is left for a device asking for the
    // account it has signed in to before. After that the owner is refused as well.
    for (let sent = 0; sent < 2; sent++) await neighbour().receiveCode(newPhone());
    await expect(neighbour().receiveCode(phone)).rejects.toThrow('短信');
    await member.receiveCode(newPhone());
    await expect(member.receiveCode(newPhone())).rejects.toThrow('短信');
    await Object.assign(stranger(), { deviceId }).receiveCode(phone);
    now += MINUTE;
    await expect(owner.receiveCode(phone), 'all are sent').rejects.toThrow('短信');
    await small.stop();
  });

  it('limits the captchas of one network in a minute, whatever addresses it has or makes up', async () => {
    const owner = new TestDevice(server);
    await owner.signIn();
    // Only the `deviceId` comes from the argument; the request goes out through `device` and so
    // from its address. `draw(owner)` is therefore the owner's device on the network that is used
    // up. The default is read at each call, after `beforeEach` has set `device`.
    const draw = ({ deviceId } = device) =>
      device.post('/api/captcha/getImageCaptcha', JSON.stringify({ scene: 'login', deviceId }));
    for (let drawn = 0; drawn < 30; drawn++) {
      // A proxy adds the real address behind those that its caller has sent.
      device.ip = `198.51.100.${drawn}, 2001:db8:0:7::${drawn}`;
      expect((await draw()).status).toBe(200);
    }
    expect((await draw()).status).toBe(429);
    expect((await draw(owner)).status, 'where somebody has signed in').toBe(200);
    time += MINUTE;
    expect((await draw()).status).toBe(200);
  });
});

describe('sign-in with a password', () => {
  const password = 'dunhuang1900';
  let phone: string;
  let id: string;

  // Runs after the outer `beforeEach`. The account is made by a device of its own, so `device`
  // starts each test as a stranger to it, though `id` and `phone` are at hand.
  beforeEach(async () => {
    const owner = new TestDevice(server);
    phone = newPhone();
    id = (await owner.signIn(phone)).data.id;
    expect(await owner.user('setPassword', { newPassword: password })).toMatchObject({ code: 0 });
  });

  it('needs a captcha and the right password', async () => {
    const bare = await device.user('verifyPassword', { userId: id, password });
    expect(bare).toMatchObject({ code: 400, message: '请先完成图形验证码' });
    const wrong = await device.signInWithPassword(id, 'dunhuang1901');
    // An unknown id must get exactly the answer of a wrong password, or anybody could find out
    // which accounts exist.
    const unknown = await device.signInWithPassword('nobody_here', password);
    expect(wrong).toEqual(unknown);
    expect(wrong).toMatchObject({ code: 401, message: '账号或密码错误' });
    expect(
      await device.captcha('verify', { captcha: server.captchaAnswer }),
      'each guess costs a captcha',
    ).toMatchObject({ errCode: 1, reason: 'captchaExpired' });
    const right = await device.signInWithPassword(id, password);
    expect(right).toMatchObject({ code: 0, data: { id, hasPassword: true } });
    expect(JSON.stringify(right)).not.toContain('passwordHash');
  });

  it('refuses even the right one after ten wrong, for a quarter of an hour', async () => {
    for (let tries = 0; tries < 10; tries++) await device.signInWithPassword(id, 'wrong');
    expect(await device.signInWithPassword(id, password)).toMatchObject({ code: 429 });
    // The pause holds for the place the wrong ones came from: another device on another network
    // gets in during the same quarter of an hour.
    expect(await new TestDevice(server).signInWithPassword(id, password)).toMatchObject({
      code: 0,
    });
    time += 15 * MINUTE;
    expect(await device.signInWithPassword(id, password)).toMatchObject({ code: 0 });
  });

  it('takes no more guesses in a day from many networks; codes still open the account', async () => {
    const guess = () => new TestDevice(server).signInWithPassword(id, 'wrong');
    // Each guess comes from a new device, so none of them reaches the ten wrong ones of a single
    // place; only the count of the account fills up. The hour that follows outlasts the pause of a
    // quarter of an hour, so the refusal is the lock for the day.
    await Promise.all(Array.from({ length: 50 }, guess));
    time += HOUR;
    const locked = { reason: 'passwordLocked' };
    expect(await device.signInWithPassword(id, password)).toMatchObject(locked);
    expect(await device.signIn(phone)).toMatchObject({ code: 2 });
    time += DAY;
    expect(await device.signInWithPassword(id, password)).toMatchObject({ code: 0 });
  });

  it('limits the codes to one account for all its devices together', async () => {
    const [address, owner] = ['mogao@example.com', new TestDevice(server)];
    const { data } = await owner.signIn(address);
    await owner.user('setPassword', { newPassword: password });
    // Signing in with the password makes these four devices known to the account. Each then asks
    // ten times, a minute apart: 40 requests, of which 30 are sent. Refusals are swallowed in the
    // loop so that the count alone decides.
    const made = Array.from({ length: 4 }, () => new TestDevice(server));
    for (const device of made) await device.signInWithPassword(data.id, password);
    let sent = 0;
    for (const device of made) {
      device.token = '';
      for (let asked = 0; asked < 10; asked++) {
        time += MINUTE;
        await device.receiveCode(address).then(
          () => sent++,
          () => undefined,
        );
      }
    }
    expect(sent).toBe(30);

    // After the password is changed, the devices that signed in with the old one are no longer
    // known. `made[0]` still gets a code, now as a stranger, and a neighbour on its network is
    // refused in the same minute, which wouldn't be so if the code had gone to a known device.
    await owner.signInWithPassword(data.id, password);
    const newPassword = `${password} new`;
    const changed = await owner.user('setPassword', { currentPassword: password, newPassword });
    expect(changed).toMatchObject({ code: 0 });
    time += MINUTE;
    await made[0]?.receiveCode(address);
    const neighbour = Object.assign(new TestDevice(server), { ip: made[0]?.ip });
    await expect(neighbour.receiveCode(address), 'strangers now').rejects.toThrow('过于频繁');
  });

  it('stays open to its owner where he signed in before, whatever strangers try', async () => {
    const phone = newPhone();
    const owner = new TestDevice(server);
    const { data } = await owner.signIn(phone);
    await owner.user('setPassword', { newPassword: password });
    owner.token = '';
    const guess = () => new TestDevice(server).signInWithPassword(data.id, 'wrong');
    await Promise.all(Array.from({ length: 50 }, guess));
    // The owner's first code was asked for by a device still unknown, so it counts among the
    // strangers' thirty: 1 + 29 = 30, and the next is refused.
    for (let sent = 0; sent < 29; sent++) {
      time += MINUTE;
      await new TestDevice(server).receiveCode(phone);
    }
    time += MINUTE;
    await expect(new TestDevice(server).receiveCode(phone)).rejects.toThrow('上限');
    const { deviceId, ip } = owner;
    // Either mark is enough by itself: the old device on a new network, or a new device on the old
    // network. Both must get in by password and by code, though strangers have used up both ways.
    for (const known of [{ deviceId }, { ip }] as Partial<TestDevice>[]) {
      const returning = Object.assign(new TestDevice(server), known);
      expect(await returning.signInWithPassword(data.id, password)).toMatchObject({ code: 0 });
      returning.token = '';
      await returning.receiveCode(phone);
      time += MINUTE;
    }
  });

  // Each row gives where the wrong ones are typed, how many, where the right one is typed then,
  // and the outcome. Every place the owner has used keeps its own count: the café's network closes
  // at the 16th wrong one, while his phone, on that same network, isn't closed by 50 of them.
  it.each([
    ['the café', 50, 'home', 'opens it'],
    ['the café', 15, 'the café', 'opens it'],
    ['the café', 16, 'the café', 'is refused'],
    ['the café', 50, 'his own phone', 'opens it'],
    ['next door', 50, 'home', 'opens it'],
    ['his own phone', 49, 'his own phone', 'opens it'],
  ])(
    'after wrong ones from %s, %i in a day, the right one from %s %s',
    async (from, wrong, to, end) => {
      const { deviceId } = device;
      const places: Record<string, Partial<TestDevice>> = {
        home: { ip: '2001:db8:1:100::1' },
        // Another line of the same site, where the owner never was.
        'next door': { ip: '2001:db8:1:200::1' },
        'the café': { ip: '203.0.113.9' },
        'his own phone': { ip: '203.0.113.9', deviceId },
      };
      // Builds a new device for each try, so at home, next door and in the café only the network
      // can be recognised. Only "his own phone" also carries the owner's `deviceId`.
      const signIn = (place: string, typed: string) =>
        Object.assign(new TestDevice(server), places[place]).signInWithPassword(id, typed);
      for (const place of ['home', 'the café']) {
        Object.assign(device, places[place]);
        expect(await device.signInWithPassword(id, password)).toMatchObject({ code: 0 });
      }
      for (let tries = 1; tries <= wrong; tries++) {
        await signIn(from, 'wrong');
        // Ten wrong ones bring a pause of a quarter of an hour, in which further tries might not
        // count. Waiting it out here, and once more after the loop, leaves the limit for the day
        // as the only possible reason for a refusal.
        if (tries % 10 === 0) time += 15 * MINUTE;
      }
      time += 15 * MINUTE;
      const expected = end === 'opens it' ? { code: 0 } : { reason: 'passwordLocked' };
      expect(await signIn(to, password)).toMatchObject(expected);
    },
  );

  it('opens to owners on a network that guesses have used up, and to nobody else', async () => {
    const there = () => Object.assign(new TestDevice(server), { ip: '203.0.113.7' });
    time += MINUTE;
    await there().signIn(phone);
    // `Array.from` passes the index, so the 30 guesses name 30 different accounts from 30 devices.
    // No account and no device comes near its own limit; only the network does.
    const guess = (_: unknown, place: number) => there().signInWithPassword(`x${place}`, 'wrong');
    time += MINUTE;
    await Promise.all(Array.from({ length: 30 }, guess));
    time += MINUTE;
    expect(await there().signInWithPassword(id, password)).toMatchObject({ code: 0 });
    expect(await there().signInWithPassword('x', 'wrong')).toMatchObject({ code: 429 });
  });

  it("counts no tries against an account because of another one's typed name", async () => {
    const owner = new TestDevice(server);
    const { data } = await owner.signInWithPassword(id, password);
    // Looks like an account and a place written as one text. If tries were filed under such a
    // text, these ten would land on the owner's own count and shut him out.
    const typed = `${data._id} from ${owner.ip}`;
    for (let tries = 0; tries < 10; tries++) await device.signInWithPassword(typed, 'wrong');
    owner.token = '';
    expect(await owner.signInWithPassword(id, password)).toMatchObject({ code: 0 });
  });

  it('lets a pending deletion be taken back by the refused client alone', async () => {
    const owner = new TestDevice(server);
    await owner.signInWithPassword(id, password);
    const { tel } = (await owner.user('getProfile')).data;
    time += 2 * MINUTE;
    await owner.verify(tel, await owner.receiveCode(tel));
    expect(await owner.user('requestDeleteAccount')).toMatchObject({ code: 0 });

    time += 2.5 * DAY;
    expect(await device.signInWithPassword(id, password)).toMatchObject({
      code: 403,
      data: { deleteRequestActive: true, daysRemaining: 5, userId: id },
    });
    // Refused first without a session, then with a session of another account. `device` has no
    // session either, but it gave the right password just before, and that alone lets it cancel.
    const stranger = new TestDevice(server);
    expect(await stranger.user('cancelDeleteRequest', { userId: id })).toMatchObject({ code: 401 });
    await stranger.signIn();
    expect(await stranger.user('cancelDeleteRequest', { userId: id })).toMatchObject({ code: 401 });
    expect(await device.user('cancelDeleteRequest', { userId: id })).toMatchObject({ code: 0 });
    // Normally a guess uses up its captcha. Here the solved one must still be good after the
    // cancelling, so that the sign-in can be repeated without a new image.
    const sameAnswer = await device.captcha('verify', { captcha: server.captchaAnswer });
    expect(sameAnswer, 'the app signs in again by itself').toMatchObject({ errCode: 0 });
    expect(await device.signInWithPassword(id, password)).toMatchObject({ code: 0 });
  });
});

describe('a session', () => {
  it('belongs to its token, whatever id the data names', async () => {
    const other = await new TestDevice(server).signIn();
    const own = await device.signIn();
    const language = { language: 'nushu' };
    for (const userId of [other.data.id, other.data._id]) {
      const foreign = await device.user('saveLanguagePreference', { userId, ...language });
      expect(foreign).toMatchObject({ code: 401 });
      expect(await device.user('getUserInfo', { userId })).toMatchObject({ code: 401 });
    }
    // The account's public id and its internal one are both accepted, and so is an id that belongs
    // to nobody. Only the id of another account is refused, as in the loop above.
    for (const userId of [own.data.id, own.data._id, 'an_older_id']) {
      expect(await device.user('saveLanguagePreference', { userId, ...language })).toMatchObject({
        code: 0,
      });
    }
    for (const token of ['', 'v2_h5_invented_token_of_some_length']) {
      device.token = token;
      expect(await device.user('getProfile')).toMatchObject({ code: 401 });
      expect(await device.user('getUserInfo')).toMatchObject({ code: 401 });
    }
  });

  it('ends when the account signs in on another device, and says so once', async () => {
    const phone = newPhone();
    const { data } = await device.signIn(phone);
    time += 2 * MINUTE;
    const second = new TestDevice(server);
    const { data: newer } = await second.signIn(phone);
    expect(newer.forceLogoutVersion).toBe(data.forceLogoutVersion + 1);

    expect(await device.user('saveLanguagePreference', { language: 'yueyu' })).toMatchObject({
      code: 401,
    });
    expect(await device.user('getUserInfo')).toMatchObject({
      code: 0,
      data: { blacklistReason: '账号已在其他设备登录' },
    });
    // The order matters: `getProfile` answers an ended session once, and the next call is a plain
    // 401. `toEqual` makes sure that this one answer holds nothing but the id and the new version,
    // so no phone number reaches the old device.
    expect(await device.user('getProfile')).toEqual({
      code: 0,
      data: { id: data.id, userId: data.id, forceLogoutVersion: newer.forceLogoutVersion },
    });
    expect(await device.user('getProfile')).toMatchObject({ code: 401 });
    expect(await second.user('getProfile')).toMatchObject({ code: 0, data: { tel: phone } });
  });

  it('ends when the same device signs in again, and lives 90 days from its last use', async () => {
    const phone = newPhone();
    const { data } = await device.signIn(phone);
    const older = Object.assign(new TestDevice(server), { token: device.token });
    // Now there are two more ways into the session: `older` holds a renewed token, `copy` the same
    // token as `device`. The new sign-in has to end both, yet `forceLogoutVersion` stays as it
    // was, because the account hasn't moved to another device.
    older.token = (await older.call('refreshToken')).data.token;
    const copy = Object.assign(new TestDevice(server), { token: device.token });
    time += 2 * MINUTE;
    expect((await device.signIn(phone)).data.forceLogoutVersion).toBe(data.forceLogoutVersion);
    for (const ended of [older, copy]) {
      expect(await ended.user('getProfile')).toMatchObject({ code: 401 });
      expect(await ended.call('refreshToken')).toMatchObject({ code: 401 });
      // Signing out with an ended token must not touch the session that replaced it; the loop
      // below would fail if it did.
      await ended.user('logout');
    }
    // Three times 80 days is 240, far beyond 90, so the term has to start again at each use. Then
    // 90 days without any use end the session.
    for (let use = 0; use < 3; use++) {
      time += 80 * DAY;
      expect(await device.user('getProfile')).toMatchObject({ code: 0 });
    }
    time += 90 * DAY;
    expect(await device.user('getProfile')).toMatchObject({ code: 401 });
  });

  it('leaves nothing in the database by which a reader could pose as its device', async () => {
    await device.signIn();
    const db = server.openDatabase();
    const rows = [
      await db.selectFrom('sessions').selectAll().execute(),
      await db.selectFrom('passes').selectAll().execute(),
    ];
    await db.destroy();
    // The id consists of parts joined by `|`. Each is looked for by itself, since a single part
    // stored in the clear wouldn't show up in a search for the whole.
    for (const part of device.deviceId.split('|')) expect(JSON.stringify(rows)).not.toContain(part);
  });

  it('is renewed by a new token; once that is used the old one serves another day', async () => {
    await device.signIn();
    const older = device.token;
    const { data } = await device.call('refreshToken');
    expect(data.token).not.toBe(older);
    // As if the answer was lost: the old token is used, and renewed again.
    for (let day = 0; day < 3; day++) {
      time += DAY;
      expect(await device.call('refreshToken')).toMatchObject({ code: 0 });
    }
    // This is the token from the first renewal, still good after the later ones. Its first use
    // starts the last day of the old token, which works until then and is refused once `DAY` has
    // passed.
    device.token = data.token;
    expect(await device.user('getProfile')).toMatchObject({ code: 0 });
    device.token = older;
    expect(await device.user('getProfile')).toMatchObject({ code: 0 });
    time += DAY;
    expect(await device.user('getProfile')).toMatchObject({ code: 401 });
    device.token = data.token;
    expect(await device.user('getProfile')).toMatchObject({ code: 0 });
  });

  it('is over on this device after signing out, with all its copies and renewals', async () => {
    await device.signIn();
    const first = device.token;
    const renewed = (await device.call('refreshToken')).data.token;
    device.token = renewed;
    expect(await device.user('getProfile')).toMatchObject({ code: 0 });
    expect(await device.user('logout', { late: true })).toEqual({ code: 0 });
    // Signing out with the renewed token has to end the one it came from too. Repeating it with a
    // dead token still answers 0, so a client can send it again without handling an error.
    for (const token of [first, renewed]) {
      device.token = token;
      expect(await device.user('getProfile')).toMatchObject({ code: 401 });
      expect(await device.user('logout', { late: true })).toEqual({ code: 0 });
    }
  });
});
