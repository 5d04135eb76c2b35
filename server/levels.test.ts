/*
 * Tests the courses and the learners' saved progress through calls to one running server. The
 * progress test is a single sequence on Anna's account: each save adds to what the ones before it
 * left, so its steps can't be reordered.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { TestDevice } from './testDevice';
import { startTestServer, type TestServer } from './testing';

let server: TestServer;
beforeAll(async () => void (server = await startTestServer()));
afterAll(() => server.stop());

const levelData = (data: object) =>
  new TestDevice(server).call('vocabService', { action: 'getLevelData', ...data });

it('gives a course and the words of its levels', async () => {
  const { data } = await levelData({ language: 'manchu', dataType: 'level' });
  // A node's id from the course is the key to its words in the second answer, so the two must fit
  // together.
  const [{ id }] = data.units[0].stages[0].nodes;
  const { data: records } = await levelData({ language: 'manchu', dataType: 'data' });
  expect(records[id].words[0]).toMatchObject({ character: expect.any(String) });
  expect((await levelData({ language: '', dataType: 'level' })).data.units).toBeDefined();
  // Every plain object inherits `constructor`, so a lookup that doesn't ask for own properties
  // would find something under that name.
  for (const language of ['yueyu', 'constructor', '../manchu']) {
    expect(await levelData({ language, dataType: 'level' })).toMatchObject({ code: 404 });
  }
});

it('adds passed levels to the earlier ones, and shows them to nobody else', async () => {
  const [anna, bo] = [new TestDevice(server), new TestDevice(server)];
  await anna.signIn('anna@example.org');
  await bo.signIn('bo@example.org');
  const { data: user } = await anna.user('getUserInfo');
  // The account is Anna's unless another is given, so a call from Bo's device tries to reach hers.
  const save = (device: TestDevice, progressData: object, user_id = user._id) =>
    device.call('saveLevelProgress', { user_id, progressData });
  const load = (device: TestDevice) => device.call('getUserLevelProgress', { user_id: user._id });

  expect(await load(anna)).toMatchObject({ code: 0, data: {} });
  // `nushu:b` and `b` are the same level and are kept once, with the prefix. `constructor` is no
  // language and is left out without an error.
  await save(anna, { nushu: ['nushu:b', 'a', 'b'], yiyu: ['yiyu:c'], constructor: ['x'] });
  // Entries that are no levels don't keep the others out.
  const odd = ['node1 1', 'a\u0000', 'x'.repeat(65), 7, 'yiyu:e', 'nushu:'];
  expect(await save(anna, { nushu: [...odd, 'nushu:d'] })).toMatchObject({ code: 0 });
  expect((await load(anna)).data).toEqual({
    nushu: ['nushu:b', 'nushu:a', 'nushu:d'],
    yiyu: ['yiyu:c'],
  });
  expect(await load(bo)).toMatchObject({ code: 401, reason: 'notOwnAccount' });
  expect(await save(bo, { nushu: ['x'] })).toMatchObject({ reason: 'notOwnAccount' });
  expect(await load(new TestDevice(server))).toMatchObject({ reason: 'sessionExpired' });
  // A value that is no list refuses the whole call, unlike a single bad entry.
  expect(await save(anna, { nushu: 'x' })).toMatchObject({ code: 400 });

  // A device sends its whole list, with what is new at its end.
  const many = Array.from({ length: 3000 }, (_, place) => `node${place}`);
  // The next save repeats these 1600 and adds 1400, so the result must be 3000 and not 4600.
  await save(anna, { hannom: many.slice(0, 1600) });
  expect(await save(anna, { hannom: many })).toMatchObject({ code: 0 });
  expect((await load(anna)).data.hannom).toHaveLength(3000);
  // A language has at most 3000 levels; another language is counted by itself.
  await save(anna, { hannom: ['another'], manchu: ['a'] });
  expect((await load(anna)).data).toMatchObject({ hannom: { length: 3000 }, manchu: ['manchu:a'] });
});
