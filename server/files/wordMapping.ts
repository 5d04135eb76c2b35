import type { FastifyReply, FastifyRequest } from 'fastify';
import type { Backend } from '../backend';
import type { Db } from '../database';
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

/** The file as it was shipped, with what the users have added to its words. */
async function layOver({ db }: Backend, file: WordMapping): Promise<WordMapping> {
  const added = await db
    .selectFrom('sinicizations')
    .select(['word', 'part'])
    .orderBy('rowid')
    .execute();
  const mapping = new Map(Object.entries(file));
  for (const { word, part } of added) {
    const entry = mapping.get(word);
    const parts = partsOf(entry?.汉化);
    if (!entry || parts.includes(part)) continue;
    mapping.set(word, { ...entry, 汉化: [...parts, part].join(JOINT) });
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
