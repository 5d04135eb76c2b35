import type { FastifyReply, FastifyRequest } from 'fastify';
import { sql } from 'kysely';
import { JOINT, writingsOf } from '../../rows/writings';
import { sha256 } from '../accounts/secrets';
import type { Backend } from '../backend';
import type { Db } from '../database';
import { loadTable } from './contentFile';

/** The file of English words, each with the ways to write it in Chinese characters, if any. */
export const WORD_MAPPING = '英语汉化/映射/基础词汉化工作.json';

export type WordMapping = Record<string, { 汉化?: string }>;

/** One more way to write an English word. */
export interface Addition {
  word: string;
  part: string;
}

/** The bytes by which a part makes the file longer. */
export const sizeOf = (part: string): number => Buffer.byteLength(JOINT + part);
/** The same in SQL, for a part in the database. */
export const SIZE = sql<number>`octet_length(part) + ${sql.lit(JOINT.length)}`;

/** The parts that users have added to each word, in the order in which they came. */
async function addedParts(db: Db): Promise<Map<string, Set<string>>> {
  const rows = await db
    .selectFrom('sinicizations')
    .select(['word', 'part'])
    .where('takenBack', '=', 0)
    .orderBy('rowid')
    .execute();
  const added = new Map<string, Set<string>>();
  for (const { word, part } of rows) added.set(word, (added.get(word) ?? new Set()).add(part));
  return added;
}

/** The file as it was shipped, with what the users have added to its words. */
async function layOver({ db }: Backend, file: WordMapping): Promise<WordMapping> {
  const mapping = new Map(Object.entries(file));
  for (const [word, added] of await addedParts(db)) {
    const entry = mapping.get(word);
    if (!entry) continue;
    const parts = new Set([...writingsOf(entry.汉化), ...added]);
    mapping.set(word, { ...entry, 汉化: [...parts].join(JOINT) });
  }
  return Object.fromEntries(mapping);
}

interface Version {
  file: WordMapping;
  added: string;
  text: string;
  tag: string;
}

/** The version that was last sent: most callers ask for the same. */
const versions = new WeakMap<Db, Version>();

/** A text that changes with each addition, and with each one that is taken back. */
async function stateOfAdded(db: Db): Promise<string> {
  const { count, sum } = await db
    .selectFrom('sinicizations')
    .select(({ fn }) => [fn.countAll<number>().as('count'), fn.sum<number>('rowid').as('sum')])
    .where('takenBack', '=', 0)
    .executeTakeFirstOrThrow();
  return `${count} ${sum}`;
}

async function currentVersion(backend: Backend): Promise<Version> {
  const file = await loadTable<WordMapping>(backend, WORD_MAPPING);
  const added = await stateOfAdded(backend.db);
  const last = versions.get(backend.db);
  if (last?.file === file && last.added === added) return last;
  const text = JSON.stringify(await layOver(backend, file));
  const version = { file, added, text, tag: `W/"${sha256(text)}"` };
  versions.set(backend.db, version);
  return version;
}

/** Sends the file, unless the caller has this version already. */
export async function sendWordMapping(
  backend: Backend,
  { headers }: FastifyRequest,
  reply: FastifyReply,
): Promise<FastifyReply> {
  const { tag, text } = await currentVersion(backend);
  reply.header('cache-control', 'no-cache').header('etag', tag);
  if (headers['if-none-match'] === tag) return reply.status(304).send();
  return reply.type('application/json; charset=utf-8').send(text);
}
