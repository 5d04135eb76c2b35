/**
 * How long the administrators' lists, a large account's deletion and a new clip take where 100,000
 * people have made two million recordings, and how long others wait meanwhile. `postgres` measures a
 * server on a PostgreSQL.
 */
import { sql } from 'kysely';
import { monitorEventLoopDelay } from 'node:perf_hooks';
import type { Db } from '../server/database';
import { isPostgres } from '../server/database/idioms';
import { TestDevice } from '../server/testDevice';
import { startTestServer } from '../server/testing';
import { startPostgres } from '../server/testPostgres';
import { DAY } from '../server/time';

const PEOPLE = 100_000;
const RECORDINGS = 2_000_000;
/** Each of feedback, homework and drawn symbols. */
const OTHERS = 200_000;
/** Recordings of an account that is deleted. */
const OWN = 10_000;
/** Spoken clips of a word each, as many as the server keeps. */
const CLIPS = 7_000;
const TIMES = 7;

/** Rows that one statement writes: PostgreSQL ends one that takes long. */
const PART = 200_000;

/** Writes as many rows as are wanted, each made from its number `i`. */
async function fill(db: Db, count: number, into: string, values: string): Promise<void> {
  for (let start = 0; start < count; start += PART) {
    const last = Math.min(start + PART, count) - 1;
    await sql`with recursive numbers (i) as (
        select cast(${sql.lit(start)} as bigint) union all select i + 1 from numbers where i < ${sql.lit(last)}
      ) insert into ${sql.raw(into)} select ${sql.raw(values)} from numbers`.execute(db);
  }
}

/** Makes a number look random: rows that come one after another aren't neighbours by name. */
const mixed = (number: string): string => `(10000000 + ${number} * 7368787 % 10000019)`;

async function fillAll(db: Db): Promise<void> {
  const isFile = !isPostgres(db);
  // Without room for its indexes, filling a file takes minutes.
  if (isFile) await sql`pragma cache_size = -2000000`.execute(db);
  const now = Date.now();
  // The first of so many rows is a year old, the last one new.
  const timeAmong = (count: number) => `${now} - (${count} - i) * ${(365 * DAY) / count}`;
  const speaker = mixed(`(i % ${PEOPLE})`);
  const name = mixed('i');
  const age = timeAmong(PEOPLE);
  await fill(
    db,
    PEOPLE,
    'users (_id, "publicId", nickname, tel, "registerTime", "updateTime", "lastLoginTime")',
    `${name}, 'person_' || i, 'Nickname ' || i, '139' || (10000000 + i), ${age}, ${age}, ${age}`,
  );
  await fill(
    db,
    PEOPLE,
    `"languageProjects" (_id, "user", ethnic, dialect, "languageLevel", province, city, district,
      street, address, remark, "createTime")`,
    `${name}, ${name}, 'Ethnic ' || (i % 56), '', '', '', '', '', '', '', '', ${age}`,
  );
  await fill(
    db,
    PEOPLE,
    'conversations (_id, "user", "createTime", "lastTime", "lastMessage", "lastSenderType", "unreadCount")',
    `${name}, ${name}, ${age}, ${age}, 'Thank you', case when i % 10 > 0 then 'user' end,
      case when i % 300 = 1 then 1 else 0 end`,
  );
  const files = 'files (path, owner, type, size, time)';
  const recorded = timeAmong(RECORDINGS);
  const clip = `'speech/' || ${name} || '.wav'`;
  await fill(db, CLIPS, files, `${clip}, null, 'audio/wav', 28000, ${recorded}`);
  const sound = `'language-records/' || ${name} || '.wav'`;
  await fill(db, RECORDINGS, files, `${sound}, ${speaker}, 'audio/wav', 50000, ${recorded}`);
  await fill(
    db,
    RECORDINGS,
    'recordings (_id, "user", project, word, "inputWord", duration, audio, details, "createTime")',
    `${name}, ${speaker}, ${speaker}, 'word ' || i, 'reading', 1, ${sound},
      '{"word":"word","inputWord":"reading","recordTime":"2026-01-01T00:00:00.000Z"}', ${recorded}`,
  );
  const other = timeAmong(OTHERS);
  const status = `case i % 10 when 0 then 'pending' when 1 then 'rejected' else 'approved' end`;
  await fill(
    db,
    OTHERS,
    `feedback (_id, "user", "feedbackType", "sourcePage", description, language, "wordInfo", images,
      status, "createTime")`,
    `${name}, ${speaker}, 'word', 'wordDetail', 'The tone of word ' || i || ' is another one', 'nushu',
      '{"word":"word","language":"nushu","content":"","detailInfo":""}', '[]', ${status}, ${other}`,
  );
  await fill(
    db,
    OTHERS,
    `homework (_id, "user", language, "nodeId", "levelTitle", words, image, status, "submitTime")`,
    `${name}, ${speaker}, 'nushu', 'node' || (i % 100), 'Level', '[{"word":"word"}]',
      'homework/' || ${name} || '.jpg', ${status}, ${other}`,
  );
  await fill(
    db,
    OTHERS,
    'writings (_id, "user", pinyin, image, "createTime")',
    `${name}, ${speaker}, 'shui', 'user-writings/' || ${name} || '.png', ${other}`,
  );

  // One for each time that a deletion is measured.
  const leaving = `'leaving' || i`;
  await fill(
    db,
    TIMES,
    'users (_id, "publicId", "registerTime", "updateTime")',
    `${leaving}, ${leaving}, ${now}, ${now}`,
  );
  await fill(
    db,
    TIMES,
    `"languageProjects" (_id, "user", ethnic, dialect, "languageLevel", province, city, district,
      street, address, remark, "createTime")`,
    `${leaving}, ${leaving}, '', '', '', '', '', '', '', '', '', ${now}`,
  );
  const left = `'leaving' || (i / ${OWN})`;
  const last = `'language-records/leaving' || ${name} || '.wav'`;
  await fill(db, TIMES * OWN, files, `${last}, ${left}, 'audio/wav', 50000, ${now}`);
  await fill(
    db,
    TIMES * OWN,
    'recordings (_id, "user", project, word, "inputWord", duration, audio, details, "createTime")',
    `'leaving' || ${name}, ${left}, ${left}, 'word ' || i, 'reading', 1, ${last}, '{}', ${now}`,
  );
  // A PostgreSQL does so by itself, some minutes later.
  if (!isFile) await sql`vacuum analyze`.execute(db);
}

type Ask = (admin: TestDevice) => Promise<{ code: number }>;

const ask =
  (service: string, action: string, data: object = {}): Ask =>
  (admin) =>
    admin.call(service, { action, ...data });
const page = { page: 1, pageSize: 20 };
const speakers = (data?: object) =>
  ask('languageRecordService', 'getUsersWithAudios', { ...page, ...data });
const chats = (data?: object) => ask('customerService', 'adminGetConversations', data);
const accounts = (data?: object) => ask('userService', 'getAllUsers', data);
const feedback = (data?: object) => ask('feedbackService', 'getFeedbackList', { ...page, ...data });
const homework = (filter: string, data?: object) =>
  ask('homeworkService', 'getHomeworkList', { filter, ...page, ...data });
const writers = (data?: object) =>
  ask('writeService', 'getUsersWithWritings', { ...page, page: 0, ...data });

let spoken = 0;
let left = 0;
const CALLS: Record<string, Ask> = {
  speakers: speakers(),
  'speakers, page 100': speakers({ page: 100 }),
  'speakers, by name': speakers({ searchKeyword: 'person_77' }),
  'speakers, by language': speakers({ searchKeyword: 'Ethnic 7' }),
  'speakers, all found': speakers({ searchKeyword: 'person' }),
  'speakers, none found': speakers({ searchKeyword: 'nobody' }),
  'recordings of a speaker': ask('languageRecordService', 'getUserAudios', {
    userId: 'person_77',
    ...page,
  }),
  chats: chats(),
  'chats, page 100': chats({ page: 100 }),
  'chats, by name': chats({ keyword: 'person_77' }),
  'chats, none found': chats({ keyword: 'nobody' }),
  'news of the chats': ask('customerService', 'getStatistics'),
  accounts: accounts(),
  'accounts, page 100': accounts({ page: 100 }),
  'accounts, none found': accounts({ keyword: 'nobody', searchType: 'id' }),
  'accounts, blacklisted': accounts({ filter: 'blacklisted' }),
  feedback: feedback(),
  'feedback, page 100': feedback({ page: 100 }),
  'feedback, pending': feedback({ filterStatus: 'pending' }),
  'feedback, by text': feedback({ keyword: 'word 77' }),
  'feedback, none found': feedback({ keyword: 'nothing' }),
  'feedback, pending, none found': feedback({ keyword: 'nothing', filterStatus: 'pending' }),
  async 'feedback, without a page'(admin) {
    const call = JSON.stringify({ action: 'getFeedbackList' });
    const answer = await admin.post('/api/call/feedbackService', call);
    // Not read as JSON: this would hold up the server, which runs in the same process.
    await answer.body?.pipeTo(new WritableStream());
    return { code: 0 };
  },
  homework: homework('all'),
  'homework, page 100': homework('all', { page: 100 }),
  'homework, pending': homework('pending'),
  'numbers of homework': ask('homeworkService', 'getHomeworkStatistics'),
  writers: writers(),
  'writers, page 100': writers({ page: 100 }),
  'writers, by name': writers({ searchKeyword: 'person_77' }),
  'writers, none found': writers({ searchKeyword: 'nobody' }),
  'an account deleted': (admin) =>
    admin.call('userService', { action: 'deleteUser', userId: `leaving${left++}` }),
  'a newly spoken text': (device) => device.call('yueyuTTS', { text: `${++spoken}` }),
};

async function measure(): Promise<void> {
  const server = await startTestServer({ speaker: async () => Buffer.alloc(28_000, 'RIFF') });
  const admin = new TestDevice(server);
  const { data } = await admin.signIn();
  await server.makeAdministrator(data.id);
  const start = performance.now();
  const db = server.openDatabase();
  await fillAll(db);
  await db.destroy();
  console.log(`Filled in ${((performance.now() - start) / 1000).toFixed(0)} s`);

  // The first call after so much was written takes longer than any later one.
  await CALLS.speakers?.(admin);
  // The server runs in this process: whatever holds it up delays this timer as well.
  const delay = monitorEventLoopDelay({ resolution: 1 });
  for (const [what, call] of Object.entries(CALLS)) {
    const taken: number[] = [];
    delay.reset();
    delay.enable();
    for (let time = 0; time < TIMES; time++) {
      const start = performance.now();
      const { code } = await call(admin);
      taken.push(performance.now() - start);
      if (code !== 0) throw new Error(`${what}: ${code}`);
    }
    delay.disable();
    const [longest, others] = [Math.max(...taken), delay.max / 1e6].map((time) => time.toFixed(0));
    console.log(`${what}: at most ${longest} ms, others wait ${others} ms`);
  }
  await server.stop();
}

if (process.argv[2] === 'postgres') {
  process.env.TARMELO_TEST_POSTGRES = 'postgres://bench:bench@127.0.0.1:54331/postgres';
  const stop = await startPostgres(process.env.TARMELO_TEST_POSTGRES);
  await measure().finally(stop);
} else {
  await measure();
}
