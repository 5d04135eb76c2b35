/*
 * Checks the way of a post: addPosts or its command puts it into the database, then administrators
 * decide on it through circleService. The tests share one server, one database and one device,
 * whose account is the author and, in the last test, becomes an administrator. They must run in
 * order, because the review works on the posts a, b and c that the first test leaves.
 */
import { execFile } from 'node:child_process';
import { writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { addPosts } from './commands/addPosts';
import type { Db } from './database';
import { TestDevice } from './testDevice';
import { startTestServer, type TestServer } from './testing';

let server: TestServer;
let db: Db;
let time = Date.now();
let device: TestDevice;
let author: string;

beforeAll(async () => {
  // Each look at the clock gives a later millisecond, so two reviews never share a time and the
  // history has a definite order.
  server = await startTestServer({ now: () => ++time });
  db = server.openDatabase();
  device = new TestDevice(server);
  author = (await device.signIn()).data.id;
});
afterAll(async () => {
  await db.destroy();
  await server.stop();
});

const ask = (action: string, data: object = {}) =>
  device.call('circleService', { action, ...data });
const idsOf = (posts: { _id: string }[]) => posts.map(({ _id }) => _id);

it('posts come from a file, all or none, and none twice', async () => {
  const post = (_id: string, create_time: number) => ({ _id, author, content: _id, create_time });
  const first = { ...post('a', 1), images: ['https://example.org/a.jpg'], keyboard_type: 'nushu' };
  expect(await addPosts(db, [first, post('b', 2)])).toBe(2);
  // Post a is already there, so only c is counted; a keeps its first text, which the review below
  // reads as 'a'.
  expect(await addPosts(db, [{ ...first, content: 'changed' }, post('c', 3)])).toBe(1);
  // Each wrong post e comes after a good post d, which must not stay behind when the call fails.
  for (const wrong of [{ author: 'nobody' }, { content: 7 }, { images: ['javascript:alert(1)'] }]) {
    await expect(addPosts(db, [post('d', 4), { ...post('e', 5), ...wrong }])).rejects.toThrow();
  }
  expect(idsOf(await db.selectFrom('posts').select('_id').execute())).toEqual(['a', 'b', 'c']);
});

it('the command reads a file that begins with a mark of its encoding', async () => {
  const file = join(server.dataDir, 'posts.json');
  const posts = [{ _id: 'marked', author, content: 'marked', create_time: 0 }];
  // JSON.parse throws on a leading U+FEFF, so the command has to drop it first.
  await writeFile(file, `\uFEFF${JSON.stringify(posts)}`);
  const command = fileURLToPath(new URL('./commands/add-posts.ts', import.meta.url));
  const env = {
    ...process.env,
    TARMELO_DATA: server.dataDir,
    TARMELO_DATABASE_URL: server.databaseUrl ?? '',
  };
  const { stdout } = await promisify(execFile)(
    process.execPath,
    ['--import', 'tsx', command, file],
    { env },
  );
  expect(stdout).toContain('1');
  // With its time of 0 this post would come before a in the review list and spoil the next test.
  await db.deleteFrom('posts').where('_id', '=', 'marked').execute();
});

it('only administrators read and review posts, and change a decision only from the history', async () => {
  const page = { page: 1, pageSize: 2 };
  const verdict = { postId: 'a', status: 'rejected', rejectReason: '重复内容' };
  const calls = {
    getPostsForReview: page,
    getPostsKeyboardTypes: { postIds: ['a'] },
    getReviewedPosts: page,
    reviewPost: verdict,
  };
  for (const [action, data] of Object.entries(calls)) {
    expect(await ask(action, data), action).toMatchObject({ code: 401 });
  }

  await server.makeAdministrator(author);
  const { posts, hasMore } = (await ask('getPostsForReview', page)).data;
  // Two of the three waiting posts fill the page, oldest first, and c is still to come.
  expect([idsOf(posts), hasMore]).toEqual([['a', 'b'], true]);
  expect(posts[0]).toMatchObject({
    author_id: author,
    content: 'a',
    images: [{ url: 'https://example.org/a.jpg' }],
    keyboard_type: 'nushu',
  });
  expect((await ask('getPostsKeyboardTypes', { postIds: ['a', 'gone'] })).data).toEqual([
    { _id: 'a', keyboard_type: 'nushu' },
  ]);

  expect(await ask('reviewPost', verdict)).toEqual({ code: 0 });
  expect(await ask('reviewPost', { postId: 'b', status: 'approved' })).toEqual({ code: 0 });
  // A second verdict, from a list that was loaded before the first one.
  const second = await ask('reviewPost', { postId: 'a', status: 'approved' });
  expect(second).toMatchObject({ reason: 'alreadyReviewed' });
  expect(await ask('reviewPost', { ...verdict, postId: 'gone' })).toMatchObject({ code: 404 });
  expect(idsOf((await ask('getPostsForReview', page)).data.posts)).toEqual(['c']);
  const history = async () => (await ask('getReviewedPosts', page)).data;
  expect(idsOf(await history())).toEqual(['b', 'a']);
  expect((await history())[1]).toMatchObject({ status: 'rejected', review_comment: '重复内容' });
  // This call differs from the refused one above only by its `reviewComment`, which is what lets
  // it change a decision already made.
  await ask('reviewPost', { postId: 'a', status: 'approved', reviewComment: '审核通过' });
  // `saw` names the decision the caller had before him. Post a is approved by now, so 'rejected'
  // no longer fits and the call changes nothing.
  const late = { postId: 'a', status: 'rejected', reviewComment: '', saw: 'rejected' };
  expect(await ask('reviewPost', late)).toMatchObject({ reason: 'alreadyReviewed' });
  expect((await history())[0]).toMatchObject({ status: 'approved', review_comment: '审核通过' });
});
