/*
 * Checks the feedback service through calls to a running test server, made as a member (`anna`),
 * an administrator and guests. The tests but one share one server and its stored feedback, and
 * their order matters: the second test, for one, counts on the two entries that the first one
 * left. `ask` makes the calls, `submit` fills in a plain entry, and `listOf` reads entries back as
 * the administrator, newest first. The limit on a whole network gets a server of its own.
 */
import { afterAll, expect, it } from 'vitest';
import { startWithMembers, TestDevice } from './testDevice';
import { startTestServer } from './testing';

const { server, anna, bo: admin } = await startWithMembers();
afterAll(() => server.stop());

const guest = new TestDevice(server);
const { data: teacher } = await admin.user('updateProfile', { userData: { nickname: '老师' } });
await server.makeAdministrator(teacher.id);

const ask = (device: TestDevice, action: string, data: object = {}) =>
  device.call('feedbackService', { action, ...data });
const submit = (device: TestDevice, feedback: object = {}) =>
  ask(device, 'submitFeedback', {
    feedback: { feedbackType: 'other', description: '一个问题', ...feedback },
  });
/**
 * Null sets no filter: in dispatch, `withoutNulls` drops such a field before the form of the data
 * is checked.
 */
const listOf = async (filterStatus: string | null = null) =>
  (await ask(admin, 'getFeedbackList', { filterStatus })).data;
const upload = (device: TestDevice, folder = 'feedback') =>
  device.upload(`${folder}/a.jpg`, '\xff\xd8\xff a picture', 'image/jpeg');

it('feedback is stored under its sender, whoever it names, and reviewed once by an administrator', async () => {
  const picture = await upload(anna);
  const wordInfo = { word: '女', language: 'nushu', content: '', detailInfo: '拼音: nyu' };
  // These claims lie inside `feedback`, a level below the `userId` that `checkRight` compares with
  // the caller, so the call isn't refused for them; the stored entry has to ignore them.
  const claims = { userId: 'somebody', userInfo: { nickname: '老师' }, status: 'approved' };
  const word = { feedbackType: 'word', wordInfo, levelInfo: null, images: [picture], ...claims };
  expect(await submit(anna, word)).toMatchObject({ code: 0 });
  expect(await submit(guest, { images: [await upload(guest)] })).toMatchObject({ code: 0 });
  // Renamed only after sending: the list must show the present name, not a copy from the time of
  // sending.
  await anna.user('updateProfile', { userData: { nickname: '安娜' } });

  const [guests, annas] = await listOf('pending');
  expect(guests).toMatchObject({ userId: '', userInfo: {}, wordInfo: null });
  expect(annas).toMatchObject({ wordInfo, images: [picture], userInfo: { nickname: '安娜' } });
  expect(annas.userId).toBe(annas.userInfo._id);
  expect(annas).not.toHaveProperty('reviewInfo');

  const verdict = { feedbackId: annas._id, status: 'approved', comment: '谢谢' };
  // A reviewer named in the data counts for nothing; `reviewInfo` must carry the nickname of the
  // administrator who called.
  const claimed = { ...verdict, reviewerId: 'x', reviewerName: 'somebody' };
  expect(await ask(admin, 'reviewFeedback', claimed)).toMatchObject({ code: 0 });
  // A second review, from a list that was loaded before the first one.
  const second = await ask(admin, 'reviewFeedback', { ...verdict, status: 'rejected' });
  expect(second).toMatchObject({ reason: 'alreadyReviewed' });
  // Had the second review counted, the entry would now be among the rejected ones and this list
  // empty.
  const [approved, ...others] = await listOf('approved');
  expect(others).toEqual([]);
  expect(approved.reviewInfo).toMatchObject({ reviewerName: '老师', comment: '谢谢' });
  expect(await listOf()).toHaveLength(2);
  expect(await ask(admin, 'reviewFeedback', { ...verdict, feedbackId: 'x' })).toMatchObject({
    code: 404,
  });
});

it('feedback comes page by page, and is found by its sender, its text or the name of its type', async () => {
  const { id } = (await anna.user('getProfile')).data;
  await submit(anna, { feedbackType: 'function', description: 'Élan 100%' });
  // Newest first: 0 is the entry just sent, 1 the guest's, 2 Anna's word. `find` answers with
  // these places.
  const ids = (await listOf()).map((one: { _id: string }) => one._id);
  const find = async (query: object) => {
    const { data } = await ask(admin, 'getFeedbackList', { page: 1, pageSize: 2, ...query });
    return data.map((one: { _id: string }) => ids.indexOf(one._id));
  };
  // Anna sent 0 and 2, so her id in capitals and a part of her nickname find both. The `_` must
  // not act as SQL's wildcard, or '1_0' would match the '100' in entry 0. That entry has no '功能'
  // in its text; `types` is what finds it. With two on a page, page 2 holds just the third entry.
  const cases: [object, number[]][] = [
    [{}, [0, 1]],
    [{ page: 2 }, [2]],
    [{ keyword: id.toUpperCase() }, [0, 2]],
    [{ keyword: '安' }, [0, 2]],
    [{ keyword: ' Élan 100% ' }, [0]],
    [{ keyword: '1_0' }, []],
    [{ keyword: '功能', types: ['function'] }, [0]],
    [{ keyword: '安', filterStatus: 'approved' }, [2]],
  ];
  for (const [query, found] of cases) {
    expect(await find(query), JSON.stringify(query)).toEqual(found);
  }
});

it('only administrators read and review feedback', async () => {
  const [{ _id: feedbackId }] = await listOf();
  // The id is a real one, so a refusal can't come from an unknown entry. Dispatch answers 401 both
  // to a guest without a session and to a member who is no administrator.
  const calls = { getFeedbackList: {}, reviewFeedback: { feedbackId, status: 'rejected' } };
  for (const [action, data] of Object.entries(calls)) {
    for (const device of [anna, guest]) {
      expect(await ask(device, action, data), action).toMatchObject({ code: 401 });
    }
  }
});

it('a guest’s rejected feedback lets go of its pictures', async () => {
  const cases: [TestDevice, string, number][] = [
    [guest, 'rejected', 0],
    [guest, 'approved', 1],
    [anna, 'rejected', 1],
  ];
  for (const [device, status, kept] of cases) {
    await submit(device, { images: [await upload(device)] });
    // The entry just sent is the newest, so it comes ahead of the pending ones that earlier tests
    // left.
    const [{ _id: feedbackId }] = await listOf('pending');
    await ask(admin, 'reviewFeedback', { feedbackId, status });
    const [{ _id, images }] = await listOf(status);
    expect([_id, images.length], status).toEqual([feedbackId, kept]);
  }
});

it('feedback is refused without a text, with pictures of others, and when too much comes', async () => {
  const before = await listOf();
  // In the third to fifth case the picture exists, but it was uploaded by someone else or to
  // another folder than `feedback`.
  const cases: [TestDevice, object][] = [
    [guest, { description: ' \n ' }],
    [guest, { description: 'a'.repeat(1001) }],
    [guest, { images: [await upload(anna)] }],
    [anna, { images: [await upload(guest)] }],
    [anna, { images: [await upload(anna, 'chat')] }],
    [anna, { images: ['javascript:alert(1)'] }],
  ];
  for (const [device, feedback] of cases) {
    expect(await submit(device, feedback), JSON.stringify(feedback)).toMatchObject({ code: 400 });
  }
  expect(await listOf()).toEqual(before);

  const crowd = new TestDevice(server);
  const codes = [];
  // Twenty pass and the next one is refused. The classmate shares the network but not the device
  // and is still let in, so this count belongs to the device.
  for (let sent = 0; sent < 21; sent++) codes.push((await submit(crowd)).code);
  expect(codes).toEqual([...Array(20).fill(0), 429]);
  const classmate = Object.assign(new TestDevice(server), { ip: crowd.ip });
  expect(await submit(classmate, { images: [await upload(classmate)] })).toMatchObject({ code: 0 });
});

it('guests of one network can’t send more feedback than people may share it', async () => {
  const small = await startTestServer({ peoplePerNetwork: 2 });
  const codes = [];
  for (let guests = 0; guests < 3; guests++) {
    codes.push((await submit(Object.assign(new TestDevice(small), { ip: '203.0.113.9' }))).code);
  }
  // Stopped before the check, since a failed check would leave this server running.
  await small.stop();
  expect(codes).toEqual([0, 0, 429]);
});

it('feedback that is sent again is kept once, with its latest text, and touches no other', async () => {
  const send = (device: TestDevice, description: string, formId = 'f') =>
    ask(device, 'submitFeedback', { formId, feedback: { feedbackType: 'other', description } });
  const found = async () => {
    const list = (await ask(admin, 'getFeedbackList', { keyword: '重发' })).data;
    return list.map((one: { description: string }) => one.description).sort();
  };
  const [first, second] = [new TestDevice(server), new TestDevice(server)];
  // Four senders use the same form id and the same text, and all four entries stay: a form id
  // counts only among its sender's own feedback.
  for (const device of [first, second, anna, admin]) await send(device, '重发1');
  for (const text of ['重发2', '重发2']) expect(await send(anna, text)).toMatchObject({ code: 0 });
  expect(await found()).toEqual(['重发1', '重发1', '重发1', '重发2']);
  // Sent at the same moment, these four must still end as one entry. The new form id leaves the
  // sender's first entry alone.
  await Promise.all(Array.from({ length: 4 }, () => send(second, '重发3', 'g')));
  expect(await found()).toEqual(['重发1', '重发1', '重发1', '重发2', '重发3']);

  // Once it is reviewed it stays as it is, and another text comes beside it.
  const [{ _id: feedbackId }] = (await ask(admin, 'getFeedbackList', { keyword: '重发2' })).data;
  await ask(admin, 'reviewFeedback', { feedbackId, status: 'approved' });
  for (const text of ['重发2', '重发4']) await send(anna, text);
  expect(await found()).toEqual(['重发1', '重发1', '重发1', '重发2', '重发3', '重发4']);
});

it('thousands of them come in their order, and are all searched', async () => {
  const db = server.openDatabase();
  const texts = { feedbackType: 'other', sourcePage: '', language: '', images: '[]' };
  // A row binds seven values, so all 6000 in one statement would need 42,000, beyond SQLite's
  // usual limit of 32,766.
  for (let start = 0; start < 6000; start += 1000) {
    const rows = Array.from({ length: 1000 }, (_, place) => {
      const _id = `${start + place}`.padStart(4, '0');
      // Several share a time, also where one part ends and the next one begins.
      return { ...texts, _id, description: `n${_id}`, createTime: Math.floor(Number(_id) / 7) };
    });
    await db.insertInto('feedback').values(rows).execute();
  }
  await db.destroy();
  const idsOf = (list: { _id: string }[]) => list.map(({ _id }) => _id);
  const all = Array.from({ length: 6000 }, (_, place) => `${5999 - place}`.padStart(4, '0'));
  // Their times run from 0 to 857, so they come after the feedback of earlier tests. Ids 994 to
  // 1000 all have the time 142; among equals the higher id comes first, and padding to four digits
  // makes the order of texts that of numbers.
  expect(idsOf(await listOf()).slice(-6000)).toEqual(all);

  // Matches n0000 to n0099, a hundred rows at the very end of the list. Two pages of 40 leave the
  // oldest 20 for the third.
  const rare = { keyword: 'N00', page: 3, pageSize: 40, filterStatus: 'pending' };
  expect(idsOf((await ask(admin, 'getFeedbackList', rare)).data)).toEqual(all.slice(-20));
});
