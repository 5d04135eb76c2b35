import {
  Kysely,
  PostgresAdapter,
  sql,
  type Generated,
  type RawBuilder,
  type Selectable,
  type SqlBool,
  type Transaction,
} from 'kysely';
import Database from 'libsql';
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import type { DatabaseError } from 'pg';
import { LocalDialect } from './databaseDriver';
import { MIGRATIONS } from './migrations';
import { openPostgres, toPostgres } from './postgres';
import { DAY } from './time';

export interface Tables {
  users: {
    _id: string;
    publicId: string;
    nickname: Generated<string>;
    avatar: Generated<string>;
    gender: Generated<string>;
    birthDate: Generated<string>;
    bio: Generated<string>;
    tel: string | null;
    email: string | null;
    passwordHash: string | null;
    isAdmin: Generated<number>;
    languagePreference: Generated<string>;
    lastLanguage: Generated<string>;
    appLanguage: Generated<string>;
    lastLevel: string | null;
    forceLogoutVersion: Generated<number>;
    registerTime: number;
    updateTime: number;
    lastLoginTime: number | null;
    idChangedAt: number | null;
    deleteRequestedAt: number | null;
    blacklistReason: Generated<string>;
    blacklistTime: number | null;
    remark: Generated<string>;
  };
  sessions: {
    tokenHash: string;
    user: string;
    device: string;
    version: number;
    expiresAt: number;
    /** 0 for a session that was told to end: using it doesn't lengthen it. */
    renewable: Generated<number>;
  };
  codes: {
    address: string;
    codeHash: string;
    sentAt: number;
    expiresAt: number;
    wrong: Generated<number>;
  };
  captchas: { client: string; scene: string; answer: string; expiresAt: number; uses: number };
  passes: { client: string; kind: string; subject: string; expiresAt: number };
  attempts: { id: Generated<number>; key: string; time: number };
  files: { path: string; owner: string | null; type: string; size: number; time: number };
  passedLevels: {
    rowid: Generated<number>;
    user: string;
    language: string;
    level: string;
    time: number;
  };
  languageProjects: {
    _id: string;
    user: string;
    ethnic: string;
    dialect: string;
    languageLevel: string;
    province: string;
    city: string;
    district: string;
    street: string;
    address: string;
    remark: string;
    createTime: number;
  };
  recordings: {
    _id: string;
    user: string;
    project: string;
    word: string;
    inputWord: string;
    duration: number;
    audio: string;
    /** Everything that is told of the word, as JSON. */
    details: string;
    createTime: number;
  };
  notices: { _id: string; content: string; sort: number; color: string; created_at: number };
  homework: {
    _id: string;
    user: string;
    language: string;
    nodeId: string;
    levelTitle: string;
    /** The words that were to be copied, as JSON. */
    words: string;
    /** The photo's path among the uploads. */
    image: string;
    status: Generated<'pending' | 'approved' | 'rejected'>;
    submitTime: number;
    auditTime: number | null;
    auditComment: Generated<string>;
  };
  writings: {
    _id: string;
    user: string;
    pinyin: string;
    /** The drawing's path among the uploads. */
    image: string;
    createTime: number;
  };
  /** Each user has one with the team. */
  conversations: {
    _id: string;
    user: string;
    createTime: number;
    /** Of the latest message, or of the beginning. */
    lastTime: number;
    lastMessage: Generated<string>;
    lastSenderType: 'user' | 'admin' | null;
    /** Messages of the user that the team hasn't read. */
    unreadCount: Generated<number>;
  };
  messages: {
    _id: string;
    conversation: string;
    senderType: 'user' | 'admin';
    sender: string | null;
    type: 'text' | 'image';
    content: string;
    /** The picture's path among the uploads. */
    image: string | null;
    /** The sender's clock: the same message sent again has the same. */
    clientTime: number;
    createTime: number;
  };
  feedback: {
    _id: string;
    /** Null for one who wasn't signed in. */
    user: string | null;
    feedbackType: string;
    sourcePage: string;
    description: string;
    language: string;
    /** What it is about, as JSON. */
    wordInfo: string | null;
    levelInfo: string | null;
    /** The pictures' paths among the uploads, as JSON. */
    images: string;
    status: Generated<'pending' | 'approved' | 'rejected'>;
    reviewerName: Generated<string>;
    reviewTime: number | null;
    comment: Generated<string>;
    createTime: number;
  };
  /** What users publish; it comes from elsewhere and is only reviewed here. */
  posts: {
    _id: string;
    author: string;
    content: string;
    /** Addresses of pictures, as JSON. */
    images: Generated<string>;
    keyboardType: Generated<string>;
    status: Generated<'pending' | 'approved' | 'rejected'>;
    reviewTime: number | null;
    reviewComment: Generated<string>;
    createTime: number;
  };
  /** What users have added to the English words in Chinese characters. */
  sinicizations: { rowid: Generated<number>; word: string; part: string };
}

export type Db = Kysely<Tables>;
export type User = Selectable<Tables['users']>;
export type Session = Selectable<Tables['sessions']>;

/** Several programs may open a new database at once: only one of them makes its tables. */
function migrate(database: Database.Database): void {
  database.exec('begin immediate');
  const { user_version: version } = database.prepare('pragma user_version').get() as {
    user_version: number;
  };
  const missing = MIGRATIONS.slice(version).join('');
  if (missing) database.exec(`${missing} pragma user_version = ${MIGRATIONS.length};`);
  database.exec('commit');
}

/** Without an address the data lies in a file of the folder. */
export function openDatabase(dataDir: string, url?: string): Db {
  // Other users of this machine have no business here.
  mkdirSync(dataDir, { recursive: true, mode: 0o700 });
  return url ? openPostgres<Tables>(url, MIGRATIONS) : openFile(dataDir);
}

const isPostgres = (db: Db): boolean => db.getExecutor().adapter instanceof PostgresAdapter;

/** A piece of a statement in the words of the database that it is for. */
export const inWordsOf = <T>(db: Db, piece: string): RawBuilder<T> =>
  sql.raw<T>(isPostgres(db) ? toPostgres(piece) : piece);

/** Whether a column holds one of a list, however long that is. */
export const isOneOf = (db: Db, column: string, values: readonly string[]): RawBuilder<SqlBool> =>
  isPostgres(db)
    ? sql`${sql.ref(column)} = any(${values})`
    : sql`${sql.ref(column)} in (select value from json_each(${JSON.stringify(values)}))`;

/**
 * A transaction that runs alone among all that name one of the same things: many at once don't get
 * into each other's way, as they would if the database had to find out.
 */
export function alone<T>(
  db: Db,
  names: readonly string[],
  run: (trx: Transaction<Tables>) => Promise<T>,
): Promise<T> {
  const transaction = db.transaction();
  // In a file only one writes at a time.
  if (!isPostgres(db)) return transaction.execute(run);
  return transaction.setIsolationLevel('read committed').execute(async (trx) => {
    await sql`select pg_advisory_xact_lock(hashtextextended(name, 0))
      from (select unnest(${names}::text[]) as name order by 1) as names`.execute(trx);
    return run(trx);
  });
}

/** The column whose value another row has already; undefined for any other error. */
export function takenColumn(error: Error): string | undefined {
  const { code, table, constraint = '' } = error as Partial<DatabaseError>;
  if (code !== '23505') return /UNIQUE constraint failed: (\S+)/.exec(error.message)?.[1];
  if (constraint === 'recordingOfSound') return 'recordings.audio';
  return constraint.replace(`${table}_`, `${table}.`).replace(/_key$/, '');
}

/** PostgreSQL keeps every character but the zero, which nobody types. */
export const isUnkeptText = (error: Error): boolean =>
  (error as Partial<DatabaseError>).code === '22021';

function openFile(dataDir: string): Db {
  const path = join(dataDir, 'tarmelo.db');
  const open = () => {
    const database = new Database(path);
    database.pragma('busy_timeout = 5000');
    return database;
  };
  const writer = open();
  writer.pragma('journal_mode = WAL');
  writer.pragma('foreign_keys = ON');
  migrate(writer);
  // From here on, the dialect waits for other programs and for the disk, and holds up nobody.
  writer.pragma('busy_timeout = 0');
  writer.pragma('synchronous = NORMAL');
  return new Kysely<Tables>({ dialect: new LocalDialect(open(), writer, `${path}-wal`) });
}

const SHORT_LIVED = ['codes', 'captchas'] as const;
const LONG_LIVED = ['sessions', 'passes'] as const;

/**
 * Removes what has run out. Where the clock is ahead when the server starts, it is put right within
 * a day: only then goes what signs people in.
 */
export async function sweep(db: Db, now: number, upFor = performance.now()): Promise<void> {
  for (const table of [...SHORT_LIVED, ...(upFor < DAY ? [] : LONG_LIVED)]) {
    await db.deleteFrom(table).where('expiresAt', '<=', now).execute();
  }
  await db
    .deleteFrom('attempts')
    .where((where) => where.or([where('time', '<=', now - DAY), where('time', '>', now)]))
    .execute();
}
