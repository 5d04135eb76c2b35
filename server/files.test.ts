/*
 * Tests what the server gives out and takes in as files: the content store, the app's page and
 * assets, vocabularies and notices from the store, and uploads. A temporary folder is filled first
 * and the server started on it; some tests then rewrite files with `put` while it runs, and expect
 * the new content. The upload tests share one signed-in `device`, which the last of them makes an
 * administrator. Where a test would use up an allowance that others need, it takes another account
 * or device, or a server of its own.
 */
import { mkdir, mkdtemp, readdir, rm, writeFile } from 'node:fs/promises';
import { request } from 'node:http';
import { connect } from 'node:net';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { TestDevice } from './testDevice';
import { startTestServer, type TestServer } from './testing';

let server: TestServer;
let folder: string;
const words = `word,meaning\n${'ꆈꌠ,彝族\n'.repeat(500)}`;
const clip = '苗语-苗族/西部苗语/mp3/a1.mp3';

/**
 * Makes the folders on the way, and overwrites a file that is already there, which is how tests
 * change content under a running server.
 */
async function put(path: string, text: string) {
  await mkdir(dirname(join(folder, path)), { recursive: true });
  await writeFile(join(folder, path), text);
}

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'tarmelo-files-'));
  // Lies beside `content`, not in it. The file really exists, so a path that got out of the store
  // would find it.
  await put('secret.txt', 'secret');
  await put(`content/${clip}`, '0123456789');
  await put('content/词汇/a b.csv', words);
  await put('content/cloud/manchu.csv', 'manchu,Definition 1\nabka,天空\nna,地\nAbkai,天的\n');
  await put('web/index.html', '<title>Tarmelo</title>');
  await put('web/assets/app-1a2b.js', 'start()');
  server = await startTestServer({
    contentDir: join(folder, 'content'),
    webDir: join(folder, 'web'),
  });
});
afterAll(async () => {
  // The server stops before the folder that it reads from is removed.
  await server.stop();
  await rm(folder, { recursive: true });
});

/** Sends a path as it is; `fetch` would tidy it up. */
const rawStatus = (path: string): Promise<string> =>
  new Promise((resolve, reject) => {
    const socket = connect(Number(new URL(server.url).port), '127.0.0.1');
    socket.once('error', reject);
    socket.once('data', (data) => {
      // An answer starts like "HTTP/1.1 400", where the characters 9 to 11 are the status. The
      // first piece of data is enough; the socket is then closed, as HTTP/1.1 would keep it open.
      resolve(data.toString().slice(9, 12));
      socket.destroy();
    });
    socket.write(`GET ${path} HTTP/1.1\r\nHost: localhost\r\n\r\n`);
  });

describe('the content store', () => {
  // `encodeURI` leaves the slashes as they are, while `encodeURIComponent` turns them into %2F.
  // All four spellings must lead to the same file.
  it.each([
    ['raw', clip],
    ['percent-encoded', encodeURI(clip)],
    ['with its folder as one component', `${encodeURIComponent(dirname(clip))}/a1.mp3`],
    ['as one component', encodeURIComponent(clip)],
  ])('finds a path %s', async (_, path) => {
    expect(await (await fetch(`${server.url}/content/${path}`)).text()).toBe('0123456789');
  });

  // A path that climbs out or can't be decoded gets 400, also with its dots or slashes encoded or
  // with backslashes. A sound path without a file gets 404, and so does `cloud`, which exists but
  // is a folder.
  it.each([
    ['/content/../secret.txt', '400'],
    ['/content/%2e%2e/secret.txt', '400'],
    ['/content/..%2fsecret.txt', '400'],
    ['/content/x/..%5c..%5csecret.txt', '400'],
    ['/content/%00', '400'],
    ['/content/%E5%', '400'],
    ['/content/cloud', '404'],
    ['/content/none.csv', '404'],
  ])('%s answers %s', async (path, status) => {
    expect(await rawStatus(path)).toBe(status);
  });

  it('serves ranges, HEAD requests, and compressed texts that browsers revalidate', async () => {
    const sound = `${server.url}/content/${clip}`;
    // Both ends of a range count: bytes 2 to 4 of '0123456789' are '234'.
    const part = await fetch(sound, { headers: { Range: 'bytes=2-4' } });
    expect([part.status, await part.text()]).toEqual([206, '234']);
    const head = await fetch(sound, { method: 'HEAD' });
    expect([head.status, head.headers.get('content-length')]).toEqual([200, '10']);

    const list = `${server.url}/content/词汇/a%20b.csv`;
    // Each encoding is asked for twice, so that a repeated answer is checked like the first.
    // `fetch` unpacks the body, which must equal the original text.
    for (const encoding of ['gzip', 'gzip', 'br', 'br']) {
      const answer = await fetch(list, { headers: { 'Accept-Encoding': encoding } });
      expect(answer.headers.get('content-encoding')).toBe(encoding);
      expect(await answer.text()).toBe(words);
    }
    const { headers: told } = await fetch(list);
    // Without a `max-age`, `seconds` is undefined and becomes NaN, which is not less than 3600, so
    // a missing header fails the test too.
    const [, seconds] = /max-age=(\d+)/.exec(told.get('cache-control') ?? '') ?? [];
    expect(Number(seconds), 'a mended word reaches phones soon').toBeLessThan(3600);
    const etag = told.get('etag') as string;
    // To a request with `If-None-Match`, `fetch` adds `Cache-Control: no-cache` unless that header
    // is set, and this would ask for the whole file again instead of a 304.
    const headers = { 'If-None-Match': etag, 'Cache-Control': 'max-age=0' };
    expect((await fetch(list, { headers })).status).toBe(304);
    // Both characters take three bytes in UTF-8, so the file keeps its size. The old `ETag` must
    // still no longer match, and the new text must come.
    await put('content/词汇/a b.csv', words.replaceAll('族', '人'));
    expect(await (await fetch(list, { headers })).text()).toContain('彝人');
  });
});

it('serves the app: browsers check its page each time and keep its assets for good', async () => {
  const page = await fetch(server.url);
  expect(await page.text()).toContain('Tarmelo');
  expect(page.headers.get('cache-control')).toBe('no-cache');
  // The semicolon right after 'self' shows that the directive allows no further source of scripts.
  expect(page.headers.get('content-security-policy')).toContain("script-src 'self';");
  const asset = await fetch(`${server.url}/assets/app-1a2b.js`);
  expect(asset.headers.get('cache-control')).toContain('immutable');
});

describe('vocabularies', () => {
  const ask = (action: string, data: object) =>
    new TestDevice(server).call('vocabService', { action, ...data });

  // 'manyu' and 'manchu' both lead to manchu.csv. Its three rows make a second page of one row,
  // while `total` still counts all three. A name without a file, one that would leave the folder
  // and one that plain objects inherit as a property all get an empty list, not an error.
  it('come whole or in pages, and empty where there is no file', async () => {
    const whole = await ask('getVocabData', { language: 'manyu' });
    expect(whole).toMatchObject({ code: 0, total: 3 });
    expect(whole.data[0]).toEqual({ manchu: 'abka', 'Definition 1': '天空' });
    const page = await ask('getVocabData', { language: 'manchu', page: 2, pageSize: 2 });
    expect(page).toMatchObject({ total: 3, data: [{ manchu: 'Abkai' }] });
    for (const language of ['jiaguwen', '../secret', 'constructor']) {
      expect(await ask('getVocabData', { language })).toEqual({ code: 0, data: [], total: 0 });
    }
  });

  it('answer a search with all hits in any column', async () => {
    // A page size of 1 is sent along, yet two hits are expected at once: a search isn't cut into
    // pages.
    const search = (word: string) =>
      ask('searchVocab', { language: 'manchu', word, page: 1, pageSize: 1 });
    // Spaces around the word and its case don't count, and a part of a field is enough, so this
    // finds both 'abka' and 'Abkai'. A blank word finds nothing rather than everything.
    expect(await search(' ABKA ')).toMatchObject({ total: 2, data: [{}, {}] });
    expect(await search('天空')).toMatchObject({ total: 1, data: [{ manchu: 'abka' }] });
    expect(await search(' ')).toMatchObject({ total: 0 });
    // The quoted field holds a comma and doubled quotes, and its closing quote comes before the
    // last character, which still belongs to the field.
    await put('content/cloud/manchu.csv', 'manchu,Definition 1\nbira,"河, ""江"""流\nabka,天\n');
    expect(await search('河')).toMatchObject({
      data: [{ manchu: 'bira', 'Definition 1': '河, "江"流' }],
    });
  });

  it("tell a dialect's readings with an operator's notes", async () => {
    // The third column's name joins category and dialect. Only 人 has a reading there, so 日 is left
    // out.
    await put('content/cloud/dialects.csv', 'hanzi,explain,吴语/苏州\n人,口语,ȵin²⁴\n日,,\n');
    expect(await ask('getYindianCharData', { category: '吴语', dialect: '苏州' })).toEqual({
      code: 0,
      data: [{ hanzi: '人', explain: '口语', yinbiao: 'ȵin²⁴' }],
    });
  });
});

it('the content store’s notices show until an administrator writes one', async () => {
  const ask = () => new TestDevice(server).call('broadcastService', { action: 'getMessages' });
  expect(await ask()).toEqual({ code: 0, data: [] });
  // The file appears only after the server has answered once without it, so that first empty
  // answer must not stick.
  await put('content/cloud/notices.json', '["ꆏꉬꇁ"]');
  expect(await ask()).toEqual({ code: 0, data: ['ꆏꉬꇁ'] });
});

describe('uploads', () => {
  // With latin1 each character becomes one byte; in UTF-8, \x89 would become two and spoil the
  // signature.
  const png = Buffer.from('\x89PNG\r\n\x1a\n a picture', 'latin1');
  const mp3 = Buffer.from('ID3 a sound', 'latin1');
  let device: TestDevice;

  // The declared type tells nothing about the file, so the server has to find the type in the
  // content. A refused upload has no `fileID`. The default `by` is read at each call, after
  // `beforeAll` has set `device`.
  const upload = async (path: string, file: Buffer, by = device) => {
    const type = 'application/octet-stream';
    const answer = await by.post(`/api/upload?path=${encodeURIComponent(path)}`, file, type);
    const { fileID } = (await answer.json()) as { fileID?: string };
    return { status: answer.status, fileID };
  };

  beforeAll(async () => {
    device = new TestDevice(server);
    await device.signIn('13600000001');
  });

  it('are served with their real type, each at an address of its own', async () => {
    const first = await upload('homework/me.exe', png);
    // The same path and the same bytes again: the address must differ all the same, and end in
    // .png instead of .exe.
    const second = await upload('homework/me.exe', png);
    expect(first.fileID).toMatch(/^http.*\/api\/files\/homework\/[0-9a-f]{32}\.png$/);
    expect(second.fileID).not.toBe(first.fileID);
    const answer = await fetch(first.fileID as string);
    expect(Buffer.from(await answer.arrayBuffer())).toEqual(png);
    expect(Object.fromEntries(answer.headers)).toMatchObject({
      'content-type': 'image/png',
      'x-content-type-options': 'nosniff',
      'content-security-policy': 'sandbox',
    });
    const sound = await upload('language-records/1.mp3', mp3);
    const headers = { Range: 'bytes=0-2' };
    expect((await fetch(sound.fileID as string, { headers })).status).toBe(206);
  });

  // 415 is for content that isn't of a fitting kind, 413 for size and 400 for the path. The same
  // sound is taken in `language-records`, so here it is the folder that rules it out.
  it.each([
    ['a page as a picture', 'chat/a.png', Buffer.from('<svg onload="x()"/>'), 415],
    ['a sound as a picture', 'chat/a.png', mp3, 415],
    ['nothing', 'chat/a.png', Buffer.alloc(0), 415],
    ['more than 10 MB', 'chat/a.png', Buffer.concat([png, Buffer.alloc(10 * 1024 ** 2)]), 413],
    ['an unknown folder', 'hanzi/a.png', png, 400],
    ['a path that leaves its folder', 'chat/../../a.png', png, 400],
    ['a path without a file', 'chat', png, 400],
  ])('refuse %s', async (_, path, file, status) => {
    expect(await upload(path, file)).toEqual({ status, fileID: undefined });
  });

  /** The first bytes of square pictures; numbers in WebP begin with their last byte. */
  const hex = (value: number, digits: number) => value.toString(16).padStart(digits, '0');
  // Reverses whole bytes, not digits: 3600 is 0e10 in four digits and becomes 100e.
  const turned = (value: number, digits: number) =>
    Buffer.from(hex(value, digits), 'hex').reverse().toString('hex');
  // The spaces after RIFF and after the kind stand where the format keeps sizes, so a reader of
  // these heads can't rely on those.
  const webp = (kind: string, head: string) =>
    `${Buffer.from(`RIFF    WEBP${kind}    `).toString('hex')}${head}`;
  // Each entry builds only the head of a square picture, since the server has to judge by that.
  // Two of the WebP kinds store the side less one; the lossless one packs both sides into 14 bits
  // each, and multiplying by 0x4001 puts the same number into both places.
  it.each<[string, (side: number) => string]>([
    ['PNG', (side) => `89504e470d0a1a0a0000000d49484452${hex(side, 8).repeat(2)}`],
    // A preview comes before the picture, with a size of its own.
    [
      'JPEG',
      (side) => `ffd8ffe1000dffc0000b080010001003ff00ffffc2001108${hex(side, 4).repeat(2)}03`,
    ],
    ['WebP', (side) => webp('VP8 ', `0000009d012a${turned(side, 4).repeat(2)}`)],
    [
      'lossless WebP',
      (side) => webp('VP8L', `2f${turned((side - 1) * 0x4001, 8)}${'0'.repeat(10)}`),
    ],
    [
      'WebP with more than a picture',
      (side) => webp('VP8X', `00000000${turned(side - 1, 6).repeat(2)}`),
    ],
  ])('take a %s that a phone has taken, but none that would freeze a browser', async (_, head) => {
    // The limit lies between these two: 12.96 million pixels pass and 13.03 million don't. The
    // path has no extension, so the type comes from the bytes alone.
    expect(await upload('chat/a', Buffer.from(head(3600), 'hex'))).toMatchObject({ status: 200 });
    expect(await upload('chat/a', Buffer.from(head(3610), 'hex'))).toMatchObject({ status: 413 });
  });

  it('are refused for a day when one account fills the disk', async () => {
    const speaker = new TestDevice(server);
    const { data } = await speaker.signIn('13600000003');
    const db = server.openDatabase();
    // Only a row is written, no file of 300 MB: the row's size, owner and time are enough to
    // refuse the next upload. The account is a fresh one, so `device` keeps its own allowance.
    const row = { path: 'language-records/long.wav', owner: data._id, type: 'audio/wav' };
    await db
      .insertInto('files')
      .values({ ...row, size: 300 * 1024 ** 2, time: Date.now() })
      .execute();
    await db.destroy();
    expect(await upload('language-records/a.mp3', mp3, speaker)).toMatchObject({ status: 429 });
  });

  it('need an account, except for feedback', async () => {
    const guest = new TestDevice(server);
    expect(await upload('chat/a.png', png, guest)).toMatchObject({ status: 401 });
    for (let sent = 0; sent < 20; sent++) {
      expect(await upload('feedback/a.png', png, guest)).toMatchObject({ status: 200 });
    }
    expect(await upload('feedback/a.png', png, guest)).toMatchObject({ status: 429 });
  });

  // The picture has 18 bytes and the feedback row leaves 27 free, so one more upload fits and a
  // second doesn't. The ownerless file in `speech` is as large as the whole allowance, but doesn't
  // count towards it.
  it('of all guests together are limited in a day, but not the files of others', async () => {
    const own = await startTestServer();
    const db = own.openDatabase();
    const most = 300 * 1024 ** 2;
    const row = { owner: null, type: '', time: Date.now() };
    await db
      .insertInto('files')
      .values([
        { ...row, path: 'speech/a.wav', size: most },
        { ...row, path: 'feedback/a.png', size: most - 1.5 * png.length },
      ])
      .execute();
    const send = (by = new TestDevice(own)) => upload('feedback/b.png', png, by);
    expect(await send()).toMatchObject({ status: 200 });
    // Those who are let in together are also too many together.
    const crowd = await Promise.all(Array.from({ length: 5 }, () => send()));
    expect(crowd.map(({ status }) => status)).toEqual(Array(5).fill(429));
    // The two rows written above have no files, so the one file is that of the accepted upload,
    // and the refused ones left none. With it the table has three rows.
    expect(await readdir(join(own.dataDir, 'files', 'feedback'))).toHaveLength(1);
    expect(await db.selectFrom('files').select('path').execute()).toHaveLength(3);
    const member = new TestDevice(own);
    await member.signIn();
    expect(await send(member)).toMatchObject({ status: 200 });
    await db.destroy();
    await own.stop();
  });

  it('under way are few for each account and network, and leave nothing when they break off', async () => {
    // Announces a million bytes but sends about half and never ends, so the upload stays under way
    // until it is destroyed.
    const open = (by: TestDevice) => {
      const sending = request(`${server.url}/api/upload?path=chat/a.png`, {
        method: 'POST',
        headers: { ...by.headers, 'Content-Type': 'image/png', 'Content-Length': 1_000_000 },
      });
      // Destroying a request raises an error event, which would end the test run if nobody
      // listened.
      sending.on('error', () => {});
      sending.write(Buffer.concat([png, Buffer.alloc(500_000)]));
      return sending;
    };
    const incoming = () => readdir(join(server.dataDir, 'files', '.incoming'));
    const classmates = Array.from({ length: 4 }, () => new TestDevice(server));
    for (const [place, classmate] of classmates.entries()) {
      await classmate.signIn(`1360000001${place}`);
      classmate.ip = device.ip;
    }
    const [another, ...others] = classmates as [TestDevice, ...TestDevice[]];
    // Eight under way are the most for one account, so its ninth is refused. Waiting for the files
    // in `.incoming` makes sure that all eight have begun.
    const sendings = Array.from({ length: 8 }, () => open(device));
    await expect.poll(incoming).toHaveLength(8);
    expect(await upload('chat/a.png', png)).toMatchObject({ status: 429 });
    // Four senders who never finish don't stop a fifth.
    sendings.push(...others.flatMap((by) => Array.from({ length: 8 }, () => open(by))));
    await expect.poll(incoming).toHaveLength(32);
    // With 32 under way from this network, an account that has none can still send one. Once it
    // has one open, its next is refused, long before the eight that an account may have otherwise.
    expect(await upload('chat/a.png', png, another)).toMatchObject({ status: 200 });
    sendings.push(open(another));
    await expect.poll(incoming).toHaveLength(33);
    expect(await upload('chat/a.png', png, another)).toMatchObject({ status: 429 });

    sendings.forEach((sending) => sending.destroy());
    // Broken uploads must take their partial files with them and free their places, or the upload
    // after this would be refused.
    await expect.poll(incoming).toEqual([]);
    expect(await upload('chat/a.png', png)).toMatchObject({ status: 200 });
  });

  it('take glyphs from administrators, without anything that runs', async () => {
    const glyph = (content: string, cloudPath = 'hanzi/𛅰.svg') =>
      device.call('uploadSvg', { cloudPath, content, isBase64: false });
    expect(await glyph('<svg/>')).toMatchObject({ code: 401 });
    await server.makeAdministrator((await device.user('getProfile')).data.id);

    // The 12,000 empty groups bring the drawing to more than 84 kB, past the 64 kB that a call may
    // have unless its action allows more.
    const drawing = `<?xml version="1.0"?><svg viewBox="0 0 9 9" onload="run()"><script>run()</script>
      <a href="javascript:run()"><path d="M0 0"/></a><path d="M0 0h9" fill="url(http://x.example)"/>
      <path d="M1 1" style='fill:#000; mask:url(http://x.example)'/>
      <use xlink:href="#a" style="display: none"/><use xlink:href="http://x.example#a"/>
      <use href="#b" xlink:href="b.svg#b"/>
      <path mask="image-set('http://x.example' 1x)" d="M2 2"/>${'<g></g>'.repeat(12_000)}</svg>`;
    expect(await glyph(drawing)).toMatchObject({ ok: true });
    const answer = await fetch(`${server.url}/api/files/hanzi/𛅰.svg`);
    const kept = await answer.text();
    expect(kept).toMatch(/^<svg xmlns="http:\/\/www.w3.org\/2000\/svg" viewBox="0 0 9 9">/);
    expect(kept).toContain('<path d="M0 0h9"/>');
    // A style is split into attributes, and only harmless parts of it stay: `fill` is kept, `mask`
    // with its address is dropped.
    expect(kept).toContain('<path d="M1 1" fill="#000"/>');
    // `xlink:href` becomes `href` if it points into the drawing itself. An address elsewhere is
    // dropped and leaves an empty `use`; where both forms are given, the plain `href` wins.
    expect(kept).toContain('<use display="none" href="#a"/><use/>');
    expect(kept).toContain('<use href="#b"/>');
    expect(kept).not.toMatch(/script|run|<a|x\.example/);

    const start = performance.now();
    // These comments open 30,000 times and never close. Searching for the end anew from each one
    // would take time that grows with the square of their number, hence the limit of half a
    // second.
    expect(await glyph(`<svg>${'<!-- >'.repeat(30_000)}</svg>`)).not.toHaveProperty('ok', true);
    expect(performance.now() - start).toBeLessThan(500);
    expect(await glyph('<svg><path></svg>')).not.toHaveProperty('ok', true);
    expect(await glyph('<svg/>', 'hanzi/../a.svg')).toMatchObject({ ok: false });
  });
});
