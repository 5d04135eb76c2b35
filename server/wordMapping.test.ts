/*
 * Checks how a server merges what callers add to a shipped JSON mapping of words, by saving
 * through test devices and reading the merged file back over HTTP. One server on a temporary
 * content folder serves most tests, in a fixed order: the first test writes the file that the
 * others need, and additions stay from test to test. Tests that move the clock start servers of
 * their own on the same folder, where the shared server's additions don't show.
 */
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { deleteUser, findUser } from './accounts/users';
import type { Backend } from './backend';
import type { User } from './database';
import { TestDevice } from './testDevice';
import { latestAdders, takeBackWords } from './commands/takeBackWords';
import { startTestServer, type TestServer } from './testing';
import { DAY } from './time';

const FILE = '英语汉化/映射/基础词汉化工作.json';
const entry = (written: string, meaning: string) => ({ 汉化: written, 释义: meaning });
/**
 * The 10,000 filler words, w0 to w9999, have an empty written form, so whatever stands there later
 * was added by a test. The word constructor is also a property that plain objects inherit, and its
 * entry has no 汉化 at all.
 */
const shipped = {
  water: entry('沃特', '水'),
  apple: entry('', '苹果'),
  constructor: { 释义: '建造者' },
  ...Object.fromEntries(Array.from({ length: 10_000 }, (_, n) => [`w${n}`, entry('', `第${n}词`)])),
};
type Mapping = Record<string, { 汉化?: string; 释义?: string }>;

let server: TestServer;
let contentDir: string;

beforeAll(async () => {
  contentDir = await mkdtemp(join(tmpdir(), 'tarmelo-mapping-'));
  server = await startTestServer({ contentDir });
});
afterAll(async () => {
  await server.stop();
  await rm(contentDir, { recursive: true });
});

const fetchFile = (headers?: Record<string, string>) =>
  fetch(`${server.url}/content/${encodeURI(FILE)}`, { headers });
const read = async () => (await (await fetchFile()).json()) as Mapping;
const save = (device: TestDevice, wordData: object) =>
  device.call('updateWordMapping', { action: 'updateMapping', wordData, updateTime: 'now' });

it('there is nothing to read or to add to without the file', async () => {
  expect((await fetchFile()).status).toBe(404);
  expect(await save(new TestDevice(server), {})).toMatchObject({ code: 404 });
  await mkdir(dirname(join(contentDir, FILE)), { recursive: true });
  await writeFile(join(contentDir, FILE), JSON.stringify(shipped));
  expect(await read()).toEqual(shipped);
});

it('two who save at once, each from an old copy, both add to it and change nothing else', async () => {
  const [anna, bo] = [new TestDevice(server), new TestDevice(server)];
  await anna.signIn('13700000021');
  // Each sends the whole shipped mapping, without the other's changes. The words unknown and
  // toString aren't in the file and must not get in; toString is inherited by plain objects, so a
  // lookup not limited to own keys would find it.
  const answers = await Promise.all([
    save(anna, {
      ...shipped,
      water: entry('沃特 / 窝特', '?'),
      apple: entry('阿婆', ''),
      unknown: { 汉化: '安诺' },
      toString: { 汉化: '图' },
    }),
    save(bo, { ...shipped, water: entry('卧塔 / 窝特', ''), constructor: { 汉化: '康' } }),
  ]);
  expect(answers).toMatchObject([{ code: 0 }, { code: 0 }]);
  const mapping = await read();
  expect(Object.keys(mapping)).toEqual(Object.keys(shipped));
  // The parts are 沃特 from the file, 窝特 from both callers, kept once, and 卧塔 from bo. Both sides
  // are sorted, because the order depends on which call comes first.
  expect(mapping.water?.汉化?.split(' / ').sort()).toEqual(['沃特', '窝特', '卧塔'].sort());
  expect(mapping.water?.释义).toBe('水');
  expect(mapping.apple).toEqual(entry('阿婆', '苹果'));
  expect(mapping.constructor).toEqual({ 汉化: '康', 释义: '建造者' });

  // Nobody can take words out, and adding the same again changes nothing.
  const tag = (await fetchFile()).headers.get('etag') ?? '';
  // The shipped copy lacks the added parts, yet saving it removes none. The next call repeats a
  // part that is already there, twice and with a space before it. The old tag still gets a 304, so
  // nothing has changed.
  await save(bo, shipped);
  await save(anna, { apple: { 汉化: ' 阿婆 / 阿婆' }, water: {} });
  expect((await fetchFile({ 'if-none-match': tag })).status).toBe(304);
});

it('names the parts that it refuses, and adds the others', async () => {
  const device = new TestDevice(server);
  const refused = [
    { word: 'w1', part: '办假证' },
    { word: 'w2', part: '\uE000' },
  ];
  // For w1 the good part is kept although its neighbour is refused. The line break in w3 becomes a
  // space.
  const written = { w1: { 汉化: '办假证 / 好' }, w2: { 汉化: '\uE000' }, w3: { 汉化: '两\n行' } };
  expect(await save(device, written)).toMatchObject({ code: 403, refused });
  const long = { w4: { 汉化: '长'.repeat(51) } };
  expect(await save(device, long)).toMatchObject({ code: 413, reason: 'tooLarge' });
  const mapping = await read();
  expect([mapping.w1, mapping.w2, mapping.w3].map((word) => word?.汉化)).toEqual([
    '好',
    '',
    '两 行',
  ]);
});

it('limits the additions of one caller in a day', async () => {
  const device = new TestDevice(server);
  // These are w8999 to w9999, one word more than a caller may add in a day. The answer is 429, but
  // 1000 additions stay. The second device sends the same words and needs only the one still
  // missing.
  const many = Object.fromEntries(
    Object.keys(shipped)
      .slice(-1001)
      .map((word) => [word, { 汉化: '字' }]),
  );
  expect(await save(device, many)).toMatchObject({ code: 429 });
  const countOf = (mapping: Mapping) =>
    Object.values(mapping).filter(({ 汉化: written }) => written === '字').length;
  expect(countOf(await read())).toBe(1000);
  expect(await save(new TestDevice(server), many)).toMatchObject({ code: 0 });
  expect(countOf(await read())).toBe(1001);
});

it('takes few parts of one word from one caller, and a whole class from one address', async () => {
  const countParts = async (word: string) => (await read())[word]?.汉化?.split(' / ').length;
  const guest = new TestDevice(server);
  const many = Array.from({ length: 1000 }, (_, n) => `甲${n}`).join(' / ');
  // Of 1000 parts, five are kept. The second round sends the same again and must not bring in five
  // more.
  for (const word of ['w11', 'w11']) {
    expect(await save(guest, { [word]: { 汉化: many } })).toMatchObject({ code: 429 });
  }
  expect(await countParts('w11')).toBe(5);

  // Each pupil adds 50 words of his own, between w100 and w2599 without overlap, and one part to
  // w12. That makes 50 × 51 = 2550 additions from one address, far above the 1000 of a single
  // caller, and none is refused.
  const pupils = Array.from({ length: 50 }, (_, pupil) => {
    const device = new TestDevice(server);
    device.ip = guest.ip;
    const own = Array.from({ length: 50 }, (_, n) => [`w${100 + 50 * pupil + n}`, { 汉化: '乙' }]);
    return save(device, { ...Object.fromEntries(own), w12: { 汉化: `丙${pupil}` } });
  });
  expect((await Promise.all(pupils)).filter(({ code }) => code !== 0)).toEqual([]);
  expect(await countParts('w12')).toBe(50);
});

it('has room for what all users together add, and some for accounts where guests have filled theirs', async () => {
  const db = server.openDatabase();
  const addParts = (word: string, count: number) =>
    db
      .insertInto('sinicizations')
      .values(Array.from({ length: count }, (_, n) => ({ word, part: `丁丁丁${n}` })))
      .execute();
  await addParts('w13', 60);
  const member = new TestDevice(server);
  await member.signIn();
  const answersTo = async (word: string) => {
    const written = { [word]: { 汉化: '戊' } };
    const answers = [await save(new TestDevice(server), written), await save(member, written)];
    return answers.map(({ code }) => code);
  };
  expect([await answersTo('w13'), await answersTo('w14')]).toEqual([
    [429, 0],
    [0, 0],
  ]);
  // Fills w20 to w39 with 20,000 parts. Now a guest is refused even for w15, which has no
  // additions yet, while the member still gets in.
  for (let n = 0; n < 20; n++) await addParts(`w${20 + n}`, 1000);
  await db.destroy();
  expect(await answersTo('w15')).toEqual([429, 0]);
});

it('strangers can use up only the guests’ room of a day, and one network only a part of it', async () => {
  let ahead = 0;
  const own = await startTestServer({ contentDir, now: () => Date.now() + ahead });
  // 50 characters of three bytes each in UTF-8 make 150 bytes, so one flood of 250 words has
  // 37,500 bytes, more than either bound below.
  const long = (sign: string) => ({ 汉化: sign.repeat(50) });
  const flood = Object.fromEntries(
    Object.keys(shipped)
      .slice(-250)
      .map((word) => [word, long('乱')]),
  );
  const floodFrom = async (ip: string) => {
    const device = new TestDevice(own);
    device.ip = ip;
    return (await save(device, flood)).code;
  };
  const addedBytes = async () =>
    (await (await fetch(`${own.url}/content/${encodeURI(FILE)}`)).arrayBuffer()).byteLength -
    Buffer.byteLength(JSON.stringify(shipped));
  const guest = (sign: string) => save(new TestDevice(own), { water: long(sign) });

  // The five calls run at once, so the bound must also hold when no call has waited for the
  // others.
  await Promise.all(Array.from({ length: 5 }, () => floodFrom('1.1.1.1')));
  expect(await addedBytes()).toBeLessThan(20_000);
  expect(await guest('客')).toMatchObject({ code: 0 });
  await Promise.all(['1.1.1.2', '1.1.1.3', '1.1.1.4'].map(floodFrom));
  expect(await addedBytes()).toBeLessThan(30_000);
  expect(await guest('宾')).toMatchObject({ code: 429 });
  const member = new TestDevice(own);
  await member.signIn();
  expect(await save(member, { water: long('员') })).toMatchObject({ code: 0 });
  ahead = DAY;
  expect(await guest('宾')).toMatchObject({ code: 0 });
  await own.stop();
});

it('keeps out what an operator takes back, whoever sends it again', async () => {
  let time = Date.parse('2024-05-01T12:00');
  const own = await startTestServer({ contentDir, now: () => time });
  // The second server is given the first, and the check further down wants words that are taken
  // back to vanish from both.
  const beside = await startTestServer({ contentDir, now: () => time, beside: own });
  const db = own.openDatabase();
  const ask = async ({ url } = own) => {
    const answer = await fetch(`${url}/content/${encodeURI(FILE)}`);
    const { water, apple } = (await answer.json()) as Mapping;
    return { written: [water?.汉化, apple?.汉化], tag: answer.headers.get('etag') };
  };
  const [vandal, guest, member] = [1, 2, 3].map(() => new TestDevice(own)) as [
    TestDevice,
    TestDevice,
    TestDevice,
  ];
  await member.signIn();
  await save(guest, { water: { 汉化: '客' } });
  const before = await ask();
  time += 1000;
  const gibberish = { water: { 汉化: '乱' }, apple: { 汉化: '码' } };
  await save(vandal, gibberish);
  expect((await ask()).written).toEqual(['沃特 / 客 / 乱', '码']);

  const [latest, earlier] = await latestAdders(db);
  expect(latest).toMatchObject({ latest: time, count: 2, some: ['apple: 码', 'water: 乱'] });
  expect(earlier).toMatchObject({ count: 1, some: ['water: 客'] });
  // The words are taken back in the database, not through a server, and both servers must then
  // give the earlier text with the earlier tag.
  expect(await takeBackWords(db, String(latest?.name))).toBe(2);
  expect([await ask(), await ask(beside)]).toEqual([before, before]);
  expect(await save(member, gibberish)).toMatchObject({ code: 403, refused: { length: 2 } });
  expect(await ask()).toEqual(before);

  // The words of a deleted account stay, and can be taken back by their day.
  time += DAY;
  await save(member, { apple: { 汉化: '员' } });
  const { data } = await member.user('getProfile');
  expect((await latestAdders(db))[0]?.name).toBe(data.id);
  // Without the user's row the added part has no name left, so it is taken back by its day: the
  // clock began on 1 May and has moved on by a day, hence 2024-05-02.
  await db.deleteFrom('users').execute();
  expect((await ask()).written).toEqual(['沃特 / 客', '员']);
  expect((await latestAdders(db))[0]).toMatchObject({ name: null, count: 1 });
  expect(await takeBackWords(db, '2024-05-02')).toBe(1);
  // Both have the shape of a date, but there is no month 13 and no 31 February.
  for (const day of ['2024-13-45', '2024-02-31']) {
    await expect(takeBackWords(db, day)).rejects.toThrow('no day');
  }
  expect(await ask()).toEqual(before);

  // Two accounts that were deleted on the same day get different names.
  for (const part of ['甲', '乙']) {
    const leaver = new TestDevice(own);
    const { data } = await leaver.signIn();
    await save(leaver, { apple: { 汉化: part } });
    const backend = { db, uploadsDir: own.dataDir } as Backend;
    await deleteUser(backend, (await findUser(db, data._id)) as User);
  }
  // Both leavers added at the same time, as the clock stands still, so the entry is found by its
  // example and not by its place.
  const left = (await latestAdders(db)).find(({ some }) => some.includes('apple: 甲'));
  expect(await takeBackWords(db, String(left?.name))).toBe(1);
  expect((await ask()).written).toEqual(['沃特 / 客', '乙']);
  await db.destroy();
  await beside.stop();
  await own.stop();
});

it('sends a corrected file, also one of the same length', async () => {
  const tag = (await fetchFile()).headers.get('etag') ?? '';
  // 水特 is as long as 沃特, in characters and in bytes, so a comparison of file sizes would miss the
  // change.
  const corrected = { ...shipped, water: entry('水特', '水') };
  await writeFile(join(contentDir, FILE), JSON.stringify(corrected));
  const answer = await fetchFile({ 'if-none-match': tag });
  expect(answer.status).toBe(200);
  expect(((await answer.json()) as Mapping).water?.汉化).toMatch(/^水特/);
});

it('refuses what isn’t a mapping', async () => {
  for (const wordData of [undefined, 'a', { water: 'a' }, { water: { 汉化: 1 } }]) {
    const answer = await save(new TestDevice(server), wordData as object);
    expect(answer, JSON.stringify(wordData)).toMatchObject({ code: 400 });
  }
});
