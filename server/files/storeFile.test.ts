/*
 * Sends uploads through a running server or straight through `storeFile`, sweeps the folder with
 * `now` moved forward, and then compares the rows in `files` with the files on disk. Except for
 * the test of the timer, which starts a server of its own, the tests share one server, database
 * and folder. So rows are counted against an earlier count, and a sweep in one test also goes
 * through what the others left behind.
 */
import { mkdir, readdir, rm, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { afterAll, expect, it, vi } from 'vitest';
import type { Backend } from '../backend';
import { startWithMembers, type TestDevice } from '../testDevice';
import { startTestServer } from '../testing';
import { DAY, HOUR } from '../time';
import { storeFile } from './storeFile';
import { sweepFiles } from './sweepFiles';

const { server, anna, bo: admin } = await startWithMembers();
const { data: teacher } = await admin.user('getProfile');
await server.makeAdministrator(teacher.id);
const db = server.openDatabase();
const uploadsDir = join(server.dataDir, 'files');
const storage = { db, uploadsDir, now: Date.now };
afterAll(async () => {
  await db.destroy();
  await server.stop();
});

const rowsIn = async (folder: string) =>
  (await db.selectFrom('files').select('path').where('path', 'like', `${folder}/%`).execute())
    .length;

it('a row never stands for a file that isn’t there, nor a file for a deleted account', async () => {
  const store = (path: string, owner: string | null) =>
    storeFile(storage as Backend, [Buffer.from('a')], owner, () => ({ path, type: 'image/png' }));
  await mkdir(uploadsDir, { recursive: true });
  // A file in the place of a folder: nothing can be stored there.
  await writeFile(join(uploadsDir, 'taken'), '');
  // A file already has the name of the folder, so `mkdir` fails before the rename and before the
  // row is written.
  await expect(store('taken/a.png', null)).rejects.toThrow();
  expect(await rowsIn('taken')).toBe(0);
  // No account has this id, so the insert fails when the file is already in its place. `storeFile`
  // then takes the file away again but leaves the new folder, which is why the folder can be read
  // and is empty.
  await expect(store('deserted/a.png', 'nobody')).rejects.toMatchObject({
    reason: 'sessionExpired',
  });
  expect(await readdir(join(uploadsDir, 'deserted'))).toEqual([]);
});

it('spoken clips stay; only a row that has lost its file is removed', async () => {
  for (const path of ['speech/kept.wav', 'speech/lost.wav']) {
    const type = 'audio/wav';
    await storeFile(storage as Backend, [Buffer.from('a')], null, () => ({ path, type }));
  }
  await rm(join(uploadsDir, 'speech/lost.wav'));
  // Four days are past the three that unused uploads are kept, but `speech` has `null` in `USES`:
  // there age doesn't count, only whether the file is there.
  await sweepFiles({ ...storage, now: () => Date.now() + 4 * DAY });
  expect([await rowsIn('speech'), await readdir(join(uploadsDir, 'speech'))]).toEqual([
    1,
    ['kept.wav'],
  ]);
});

it('a running server looks for unused uploads after an hour, and each day', async () => {
  // Comes before the server starts, since that is when it sets its interval. Other timers stay
  // real.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const running = await startTestServer();
  const uploads = running.openDatabase();
  const row = { owner: null, type: 'audio/wav', size: 1, time: 0 };
  const count = async () => (await uploads.selectFrom('files').select('path').execute()).length;
  // The interval ticks each hour and sweeps at ticks 1, 25 and so on. After the first sweep, 24
  // hours less a millisecond bring ticks 2 to 24, which don't sweep; the last millisecond brings
  // tick 25.
  for (const hours of [1, 24]) {
    // Its file is missing.
    await uploads
      .insertInto('files')
      .values({ ...row, path: 'speech/lost.wav' })
      .execute();
    vi.advanceTimersByTime(hours * HOUR - 1);
    expect(await count()).toBe(1);
    vi.advanceTimersByTime(1);
    // The interval doesn't wait for its sweep, so the row goes a little later.
    await expect.poll(count).toBe(0);
  }
  vi.useRealTimers();
  await uploads.destroy();
  await running.stop();
});

/** For each folder, the calls that refer to an upload. */
const NAMING: Record<string, (address: string) => Promise<unknown>> = {
  async 'language-records'(audioUrl) {
    const empty = { languageLevel: '', province: '', city: '', district: '', street: '' };
    const languageInfo = { ethnic: '壮族', dialect: '', ...empty, address: '', remark: '' };
    const record = (action: string, data: object) =>
      anna.call('languageRecordService', { action, ...data });
    const { data } = await record('createLanguage', { languageInfo });
    return record('saveRecording', { languageInfo: data, wordData: { word: '水', audioUrl } });
  },
  'user-writings': (imageUrl) =>
    anna.call('writeService', { action: 'saveWriting', pinyin: 'shui', imageUrl }),
  homework: (imageUrl) =>
    anna.call('homeworkService', {
      ...{ action: 'submitHomework', nodeId: 'node6-1-1', language: 'nushu' },
      ...{ words: [], imageUrl },
    }),
  async chat(image) {
    const chat = (action: string, data = {}) => anna.call('customerService', { action, ...data });
    const { data } = await chat('getOrCreateConversation');
    const picture = { type: 'image', content: '[图片]', images: [image], clientTime: 1 };
    return chat('sendMessage', { conversationId: data.conversationId, ...picture });
  },
  async feedback(picture) {
    // Puts the tested picture third, the last place in `images` where the sweep looks.
    const others = [await upload(anna, 'feedback'), await upload(anna, 'feedback')];
    const feedback = { feedbackType: 'other', description: 'a', images: [...others, picture] };
    return anna.call('feedbackService', { action: 'submitFeedback', feedback });
  },
  avatars: (avatar) =>
    admin.user('updateUserByAdmin', { userId: teacher._id, userData: { avatar } }),
};

/**
 * The first bytes must fit the type, since the server goes by them. This PNG is too short to tell
 * its size, which counts as 0 pixels.
 */
const upload = (device: TestDevice, folder: string) =>
  folder === 'language-records'
    ? device.upload(`${folder}/a.mp3`, 'ID3 a sound', 'audio/mpeg')
    : device.upload(`${folder}/a.png`, '\x89PNG\r\n\x1a\n a picture', 'image/png');
const isServed = async (address: string) => (await fetch(address)).status === 200;

it.each(Object.entries(NAMING))(
  'of %s only uploads are removed that nothing has referred to for days',
  async (folder, name) => {
    // The same account uploads the file and later names it.
    const device = folder === 'avatars' ? admin : anna;
    const [named, unnamed, lost] = [
      await upload(device, folder),
      await upload(device, folder),
      await upload(device, folder),
    ];
    expect(await name(named)).toMatchObject({ code: 0 });
    const placeOf = (address: string) => join(uploadsDir, address.split('/api/files/')[1] ?? '');
    await rm(placeOf(lost));
    const rows = await rowsIn(folder);
    await sweepFiles(storage);
    // `lost` goes at once, as its file is missing; `unnamed` is still younger than three days.
    expect([await isServed(unnamed), await rowsIn(folder)]).toEqual([true, rows - 1]);

    // A file without a row: a killed server leaves such, and a restored database lacks newer rows.
    const alone = join(uploadsDir, folder, 'alone.png');
    await writeFile(alone, '');
    const sweepAfter = (days: number) =>
      sweepFiles({ ...storage, now: () => Date.now() + days * DAY });
    await sweepAfter(4);
    expect([await isServed(named), await isServed(unnamed)]).toEqual([true, false]);
    expect(await readdir(join(uploadsDir, folder))).toContain('alone.png');
    // Now `alone.png` is past its 30 days. It may be one of only two files here, and exactly half
    // unknown still lets the sweep remove it; more than half would only give a line for the log.
    await sweepAfter(31);
    expect(await readdir(join(uploadsDir, folder))).toHaveLength(await rowsIn(folder));
    // The two missing rows are those of `lost` and `unnamed`.
    expect(await rowsIn(folder)).toBe(rows - 2);
  },
);
