import type { FastifyReply, FastifyRequest } from 'fastify';
import type { Backend } from '../backend';
import { isOneOf, type Db } from '../database';
import { loadTable } from './contentFile';

/** English words, each with what it is written with in Chinese characters, if anybody knows yet. */
export const WORD_MAPPING = '英语汉化/映射/基础词汉化工作.json';

export type WordMapping = Record<string, { 汉化?: string }>;

const JOINT = ' / ';

export const partsOf = (written = ''): string[] =>
  written
    .replace(/\s+/g, ' ')
    .split(JOINT)
    .map((part) => part.trim())
    .filter(Boolean);

/** What the users have added to some words, or to all, in the order in which it came. */
export async function addedParts(db: Db, words?: string[]): Promise<Map<string, Set<string>>> {
  const all = db.selectFrom('sinicizations').select(['word', 'part']).orderBy('rowid');
  const asked = words ? all.where(isOneOf(db, 'word', words)) : all;
  const added = new Map<string, Set<string>>();
  for (const { word, part } of await asked.execute()) {
    added.set(word, (added.get(word) ?? new Set()).add(part));
  }
  return added;
}

/** The file as it was shipped, with what the users have added to its words. */
async function layOver({ db }: Backend, file: WordMapping): Promise<WordMapping> {
  const mapping = new Map(Object.entries(file));
  for (const [word, added] of await addedParts(db)) {
    const entry = mapping.get(word);
    if (!entry) continue;
    const parts = new Set([...partsOf(entry.汉化), ...added]);
    mapping.set(word, { ...entry, 汉化: [...parts].join(JOINT) });
  }
  return Object.fromEntries(mapping);
}

interface Version {
  file: WordMapping;
  tag: string;
  text: string;
}

/** What was last sent: most callers ask for the same. */
const versions = new WeakMap<Db, Version>();

async function currentVersion(backend: Backend): Promise<Version> {
  const file = await loadTable<WordMapping>(backend, WORD_MAPPING);
  const { count, newest } = await backend.db
    .selectFrom('sinicizations')
    .select(({ fn }) => [fn.countAll<number>().as('count'), fn.max('rowid').as('newest')])
    .executeTakeFirstOrThrow();
  const last = versions.get(backend.db);
  const added = `${count}-${newest ?? 0}`;
  if (last?.file === file && last.tag.endsWith(`-${added}"`)) return last;
  const text = JSON.stringify(await layOver(backend, file));
  const version = { file, tag: `W/"${text.length}-${added}"`, text };
  versions.set(backend.db, version);
  return version;
}

/** Sends it to whoever hasn't got this version yet. */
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
