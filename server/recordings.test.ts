/*
 * Runs languageRecordService on a test server: devices upload sounds, save them as recordings of
 * words in their projects, and read, replace and delete them, while fetches show which files are
 * still served. The tests share the server with Anna, Bo and an administrator, and what one leaves
 * in the database the next ones meet. So the order counts: the administrators' test expects a
 * single recording, the one Anna saved in the test before it, and the earlier tests delete their
 * projects with recordings.
 */
import { afterAll, expect, it } from 'vitest';
import { countOf } from './countOf';
import { startWithMembers, TestDevice } from './testDevice';

const { server, anna, bo } = await startWithMembers();
const boss = new TestDevice(server);
await server.makeAdministrator((await boss.signIn()).data.id);
afterAll(() => server.stop());

const ask = (device: TestDevice, action: string, data: object = {}) =>
  device.call('languageRecordService', { action, ...data });

const info = (dialect: string, ethnic = '壮族') => ({
  ethnic,
  dialect,
  ...{ languageLevel: '', province: '', city: '', district: '', street: '', address: '' },
  remark: '',
});
const create = async (device: TestDevice, dialect: string): Promise<string> =>
  (await ask(device, 'createLanguage', { languageInfo: info(dialect) })).data.id;

const upload = (device: TestDevice) =>
  device.upload('language-records/a.webm', '\x1aE\xdf\xa3 a sound', 'audio/webm');
/**
 * Uploads a new sound for each call. `more` is spread last, so an `audioUrl` in it takes the place
 * of the new one; `dates` go beside `wordData`, not into it.
 */
const save = async (
  device: TestDevice,
  id: string,
  word: string,
  more: object = {},
  dates: { recordedAt?: number; recordedAgo?: number; replaced?: string[] } = {},
) =>
  ask(device, 'saveRecording', {
    languageInfo: { id },
    wordData: { word, audioUrl: await upload(device), inputWord: 'raemx', duration: 2, ...more },
    ...dates,
  });
const isServed = async (url: string) => (await fetch(url)).status === 200;

it('a project holds each word once, with the sound that was recorded last', async () => {
  const id = await create(anna, '武鸣');
  expect(await save(anna, id, '水')).toMatchObject({ code: 0 });
  const { data: first } = await ask(anna, 'getWordRecording', { word: '水', languageId: id });
  expect(first).toMatchObject({ inputWord: 'raemx', duration: 2, languageId: id });
  // `quality` has no column in the recordings table, so its return shows that further fields of a
  // word are kept as well.
  await save(anna, id, '水', { inputWord: 'raemx!', quality: '高清' });
  const { data } = await ask(anna, 'getLanguageRecordings', { languageId: id });
  expect(data).toMatchObject([{ word: '水', inputWord: 'raemx!', quality: '高清' }]);
  expect([await isServed(first.audioUrl), await isServed(data[0].audioUrl)]).toEqual([false, true]);

  const { data: projects } = await ask(anna, 'getUserLanguages');
  expect(projects).toMatchObject([{ id, dialect: '武鸣', isActive: true, recordedWords: 1 }]);
  const { data: detail } = await ask(anna, 'getLanguageDetail', { languageId: id });
  expect(Object.keys(detail.vocabularyList)).toEqual(['水']);

  // Another project of the same dialect offers the word's sound; another dialect or speaker doesn't.
  const elsewhere = { ...info('武鸣'), province: '广西' };
  // Only the province differs, which is enough for a project of its own. The answer's `languageId`
  // names the project that holds the sound, not the one asked about.
  const { id: same } = (await ask(anna, 'createLanguage', { languageInfo: elsewhere })).data;
  const other = await create(anna, '靖西');
  expect(
    (await ask(anna, 'getWordRecording', { word: '水', languageId: same })).data.languageId,
  ).toBe(id);
  const foreign = await create(bo, '武鸣');
  for (const [device, languageId] of [
    [anna, other],
    [bo, foreign],
  ] as const) {
    expect((await ask(device, 'getWordRecording', { word: '水', languageId })).data).toEqual({});
  }

  expect(await ask(anna, 'deleteLanguage', { languageId: id })).toMatchObject({ code: 0 });
  expect(await isServed(data[0].audioUrl)).toBe(false);
  expect(await save(anna, id, '火')).toMatchObject({ reason: 'projectMissing' });
});

it('a project that is created several times at once is there once', async () => {
  const speaker = new TestDevice(server);
  await speaker.signIn();
  const ids = await Promise.all(Array.from({ length: 4 }, () => create(speaker, '隆安')));
  await create(speaker, '邕宁');
  expect(new Set(ids).size).toBe(1);
  expect((await ask(speaker, 'getUserLanguages')).data).toHaveLength(2);
});

it('of two recordings of a word the newer stays, whichever comes first', async () => {
  const id = await create(anna, '横县');
  const held = async () => (await ask(anna, 'getLanguageRecordings', { languageId: id })).data;

  // Recorded a minute ago. The older one below was recorded 3,600,000 ms, an hour, ago, so it
  // loses although it arrives later; the call still succeeds, and the file it brought is removed.
  await save(anna, id, '土', { inputWord: 'newer' }, { recordedAt: Date.now() - 60_000 });
  const [{ audioUrl }] = await held();
  const late = await upload(anna);
  const saveOlder = (audioUrl: string) =>
    save(anna, id, '土', { inputWord: 'older', audioUrl }, { recordedAgo: 3_600_000 });
  expect(await saveOlder(late)).toMatchObject({ code: 0 });
  expect(await held()).toMatchObject([{ inputWord: 'newer', audioUrl }]);
  expect([await isServed(audioUrl), await isServed(late)]).toEqual([true, false]);
  // A file in use isn't removed with an older recording.
  await saveOlder(audioUrl);
  expect(await isServed(audioUrl)).toBe(true);

  // The phones' own clocks don't count.
  const ahead = '2099-01-01T00:00:00.000Z';
  // A time from 2099 must not win for good: the next save, which names no time outside `wordData`,
  // still replaces it.
  const recordedAt = Date.parse(ahead);
  await save(anna, id, '土', { inputWord: 'ahead', recordTime: ahead }, { recordedAt });
  await save(anna, id, '土', { inputWord: 'latest', recordTime: '2001-01-01T00:00:00.000Z' });
  expect(await held()).toMatchObject([{ inputWord: 'latest' }]);
  // A `recordedAt` of 0 is older than what is held, so only `replaced` can let these through. The
  // held recording 'latest' has the `recordTime` of 2001: naming 2099 leaves it, naming 2001 puts
  // 'anew' in its place.
  for (const [inputWord, named] of [
    ['of another', ahead],
    ['anew', '2001-01-01T00:00:00.000Z'],
  ] as const) {
    await save(anna, id, '土', { inputWord }, { recordedAt: 0, replaced: [named] });
    const left = inputWord === 'anew' ? 'anew' : 'latest';
    expect(await held()).toMatchObject([{ inputWord: left }]);
  }

  // A recording from the future was stored while the server's clock was ahead.
  const db = server.openDatabase();
  // Moves the time a day ahead, 86,400,000 ms; a recording made now would lose to it if the times
  // alone decided.
  await db
    .updateTable('recordings')
    .set({ createTime: Date.now() + 86_400_000 })
    .where('project', '=', id)
    .execute();
  await db.destroy();
  await save(anna, id, '土', { inputWord: 'put right' });
  expect(await held()).toMatchObject([{ inputWord: 'put right' }]);
  await ask(anna, 'deleteLanguage', { languageId: id });
});

it('a deletion that comes late spares a newer recording from another phone', async () => {
  const id = await create(anna, '上林');
  const remove = (...recordTimes: string[]) =>
    ask(anna, 'deleteRecording', { languageId: id, word: '木', recordTimes });
  // The names follow the order of saving, not the dates: the recording saved second carries the
  // earlier year, as from a phone whose clock is behind. Deletion therefore can't go by which date
  // is later.
  const [older, newer] = ['2026-01-01T00:00:00.000Z', '2025-01-01T00:00:00.000Z'];
  await save(anna, id, '木', { recordTime: older });
  await save(anna, id, '木', { recordTime: newer });
  const [{ audioUrl }] = (await ask(anna, 'getLanguageRecordings', { languageId: id })).data;
  // The word now holds the recording of 2025, which this call doesn't name; the next call names
  // both times and succeeds.
  expect(await remove(older)).toMatchObject({ reason: 'notFound' });
  expect(await isServed(audioUrl)).toBe(true);
  expect(await remove(older, newer)).toMatchObject({ code: 0 });
  expect(await isServed(audioUrl)).toBe(false);
  expect((await ask(anna, 'getLanguageRecordings', { languageId: id })).data).toEqual([]);
  await ask(anna, 'deleteLanguage', { languageId: id });
});

it('nobody can reach another user’s projects and recordings', async () => {
  const id = await create(anna, '龙州');
  await save(anna, id, '火');
  const { data } = await ask(anna, 'getLanguageRecordings', { languageId: id });
  const own = { languageId: id, word: '火' };
  const calls: [string, object][] = [
    ['getLanguageDetail', own],
    ['updateLanguageInfo', { ...own, languageInfo: info('x') }],
    ['deleteLanguage', own],
    ['getWordRecording', own],
    ['getLanguageRecordings', own],
    ['deleteRecording', own],
  ];
  // Bo gets the same answer as for a deleted project, so he can't tell that this one exists; a
  // device that hasn't signed in is stopped with 401.
  for (const [action, request] of calls) {
    expect(await ask(bo, action, request), action).toMatchObject({ reason: 'projectMissing' });
    expect(await ask(new TestDevice(server), action, request), action).toMatchObject({ code: 401 });
  }
  expect(await save(bo, id, '火')).toMatchObject({ reason: 'projectMissing' });
  const boProject = await create(bo, '龙州');
  const stolen = {
    languageInfo: { id: boProject },
    wordData: { word: '火', audioUrl: data[0].audioUrl },
  };
  expect(await ask(bo, 'saveRecording', stolen)).toMatchObject({ reason: 'uploadPathBad' });
  const paged = { page: 1, pageSize: 20, userId: 'x', ...own };
  for (const action of ['getUsersWithAudios', 'getUserAudios', 'deleteAudio']) {
    expect(await ask(bo, action, paged), action).toMatchObject({ reason: 'notAdministrator' });
  }
});

it('administrators find who has recorded, listen and delete', async () => {
  const page = { page: 1, pageSize: 20 };
  const { data } = await ask(boss, 'getUsersWithAudios', page);
  expect(data).toMatchObject({ total: 1, data: [{ totalAudios: 1 }] });
  const [{ userId }] = data.data;
  expect((await ask(boss, 'getUsersWithAudios', { ...page, searchKeyword: '壮' })).data.total).toBe(
    1,
  );
  // As an SQL pattern `%` would match everybody; it has to be taken as a plain character.
  expect((await ask(boss, 'getUsersWithAudios', { ...page, searchKeyword: '%' })).data.total).toBe(
    0,
  );
  const audios = await ask(boss, 'getUserAudios', { ...page, userId, searchKeyword: 'RAEMX' });
  expect(audios.data).toMatchObject({
    total: 1,
    data: [{ word: '火', ethnic: '壮族', duration: 2 }],
  });
  // `huo` is the pinyin of 火 and not what the speaker typed, so the search goes by the word's
  // reading too.
  const byReading = { ...page, userId, searchKeyword: 'huo' };
  expect((await ask(boss, 'getUserAudios', byReading)).data).toEqual(audios.data);
  const [{ word, languageId, audioUrl }] = audios.data.data;
  expect(await ask(boss, 'deleteAudio', { userId, word, languageId })).toMatchObject({ code: 0 });
  expect(await isServed(audioUrl)).toBe(false);
  expect((await ask(boss, 'getUserAudios', { ...page, userId })).data).toEqual({
    data: [],
    total: 0,
  });
});

it('a sound belongs to one recording, so that none is lost with another', async () => {
  const id = await create(bo, '柳江');
  await save(bo, id, '山');
  const [{ audioUrl }] = (await ask(bo, 'getLanguageRecordings', { languageId: id })).data;
  // The sound already belongs to 山, so 石 can't have it: deleting either would take the file from
  // the other. Saving 山 again with its own sound is allowed, and then the file must survive the
  // replacement.
  expect(await save(bo, id, '石', { audioUrl })).toMatchObject({ reason: 'uploadPathBad' });
  expect(await save(bo, id, '山', { audioUrl })).toMatchObject({ code: 0 });
  expect(await isServed(audioUrl)).toBe(true);
});

it('a speaker is found by one of his languages, with the number of all his recordings', async () => {
  // Accounts without recordings fill the first part of the search.
  const silent = Array.from({ length: 5000 }, (_, place) => {
    // The zeros make each id 24 characters long. At 2000 rows a part, the default of `partsOf`,
    // 5000 accounts need several parts.
    const _id = `0000${String(place).padStart(20, '0')}`;
    return { _id, publicId: `silent_${place}`, registerTime: 1, updateTime: 1 };
  });
  const db = server.openDatabase();
  await db.insertInto('users').values(silent).execute();
  await db.destroy();
  const speaker = new TestDevice(server);
  const { id: userId } = (await speaker.signIn()).data;
  const ids: string[] = [];
  // One recording of the same word in each of two projects; the search for 京 fits the first alone,
  // yet the total below is 2.
  for (const ethnic of ['京族', '苗族']) {
    const languageInfo = info('', ethnic);
    ids.push((await ask(speaker, 'createLanguage', { languageInfo })).data.id);
    await save(speaker, ids.at(-1)!, '海');
  }
  const found = await ask(boss, 'getUsersWithAudios', {
    page: 1,
    pageSize: 20,
    searchKeyword: '京',
  });
  expect(found.data).toMatchObject({ total: 1, data: [{ userId, totalAudios: 2 }] });
  // The caller knows the names of the groups in his own language.
  const byName = { page: 1, pageSize: 20, searchKeyword: 'Gin', ethnicGroups: ['京族'] };
  expect((await ask(boss, 'getUsersWithAudios', byName)).data).toEqual(found.data);

  const audio = { word: '海', languageId: ids[0] };
  const { id: another } = (await bo.user('getUserInfo')).data;
  expect(await ask(boss, 'deleteAudio', { ...audio, userId: another })).toMatchObject({
    code: 404,
  });
  // The speaker has recorded the word anew since its sound was heard.
  const audioUrl = `${server.url}/api/files/language-records/older.wav`;
  expect(await ask(boss, 'deleteAudio', { ...audio, userId, audioUrl })).toMatchObject({
    code: 404,
  });
  // Without an `audioUrl` there is no sound to compare, so the deletion goes through, but only in
  // the named project: the same word stays in the second.
  expect(await ask(boss, 'deleteAudio', { ...audio, userId })).toMatchObject({ code: 0 });
  const { data } = await ask(speaker, 'getLanguageRecordings', { languageId: ids[1] });
  expect(data).toMatchObject([{ word: '海' }]);
});

/** How many calls of another user are answered before this one is. */
async function servedDuring(call: Promise<unknown>): Promise<number> {
  let isAnswered = false;
  void call.finally(() => (isAnswered = true));
  let served = 0;
  // Bo's calls go one after another, each waiting for its answer, so a server that is busy with
  // the long call keeps the count low. Whether they succeed isn't checked.
  for (; !isAnswered; served++) await bo.call('translate');
  return served;
}

it('lists have limits, and a long one holds up no other call', async () => {
  const speaker = new TestDevice(server);
  await speaker.signIn();
  const { _id: user } = (await speaker.user('getProfile')).data;
  const project = await create(speaker, '');
  expect(await save(speaker, project, '一', { remark: 'x'.repeat(2000) })).toMatchObject({
    reason: 'tooLarge',
  });
  const db = server.openDatabase();
  const row = { user, project, inputWord: '', duration: 0 };
  // Each row binds nine values, so all 10,000 in one insert would make 90,000, beyond the 65,535
  // that PostgreSQL takes in a statement.
  for (let start = 0; start < 10_000; start += 1000) {
    const words = Array.from({ length: 1000 }, (_, place) => `${start + place}`);
    const rows = words.map((word) => {
      const details = JSON.stringify({ word, remark: 'x'.repeat(1900) });
      // Several share a time, as when a phone sends what has waited.
      const createTime = Math.floor(Number(word) / 3);
      // `audio` must differ in each row because of its unique index. Padding makes the ids sort
      // like the numbers: '0007' before '0010'.
      return { ...row, _id: word.padStart(4, '0'), word, audio: word, details, createTime };
    });
    await db.insertInto('recordings').values(rows).execute();
  }
  // Together with the speaker's first project these make 500, and the next one is refused below.
  const projects = Array.from({ length: 499 }, (_, place) => {
    return { ...info(''), _id: `${place}`, user, createTime: 0 };
  });
  await db.insertInto('languageProjects').values(projects).execute();

  // With 10,000 words held a new one is refused, but 7 is among them, so saving it only replaces.
  expect(await save(speaker, project, '一')).toMatchObject({ reason: 'tooLarge' });
  expect(await save(speaker, project, '7')).toMatchObject({ code: 0 });
  const languageInfo = info('another');
  expect(await ask(speaker, 'createLanguage', { languageInfo })).toMatchObject({ code: 413 });

  const reading = ask(speaker, 'getLanguageRecordings', { languageId: project });
  expect(await servedDuring(reading)).toBeGreaterThan(100);
  const told = (await reading).data.map(({ word }: { word: string }) => Number(word));
  // 7 was saved last and leads. The rest go from 9999 down, also within a shared time: 6 and 8
  // both have 2, and the greater id, '0008', comes first.
  const older = Array.from({ length: 10_000 }, (_, n) => 9999 - n).filter((word) => word !== 7);
  expect(told).toEqual([7, ...older]);
  const removal = ask(speaker, 'deleteLanguage', { languageId: project });
  expect(await servedDuring(removal)).toBeGreaterThan(50);
  expect(await countOf(db.selectFrom('recordings').where('project', '=', project))).toBe(0);
  await db.destroy();
});
