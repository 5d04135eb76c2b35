import type { SelectQueryBuilder } from 'kysely';
import { setImmediate } from 'node:timers/promises';
import type { Backend } from './backend';
import type { Tables } from './database';
import { loadTable } from './files/contentFile';
import { partsOf } from './partsOf';
import { inTurns } from './turns';

/** How each Chinese character is read, in pinyin. */
const READINGS = '拼音映射/pinyin.json';

/** As somebody types it who leaves out capitals, tone marks and blanks. */
const plain = (text: string): string =>
  text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f\s]/g, '');

/** The "ü" as Chinese keyboards have it: "nv" for "nǚ". */
const withV = (text: string): string => text.normalize('NFD').replace(/u\u0308/gi, 'v');

/** Says of a text whether it holds a keyword, as it is written or as it is read. */
async function finderOf(store: Pick<Backend, 'contentDir'>, keyword: string) {
  // A store without the table still finds what is written.
  const readings = await loadTable<Record<string, string>>(store, READINGS).catch(() => undefined);
  const typed = keyword.toLowerCase();
  const sought = plain(keyword);
  return (text: string): boolean => {
    if (text.toLowerCase().includes(typed)) return true;
    if (!sought) return false;
    const pinyin = text.replace(/\p{Script=Han}/gu, (sign) => readings?.[sign] ?? sign);
    const read = plain(pinyin);
    // Numbers of tones are left out too.
    const forms = [plain(text), read, read.replace(/\d/g, ''), plain(withV(pinyin))];
    return forms.some((form) => form.includes(sought));
  };
}

/** The number of rows that a search reads at a time. */
const PART = 250;

/** One part is looked through at a time, for all searches together. */
const turn = inTurns(1);

/**
 * The rows that hold a keyword, the newest first. Somebody's rows may be many, so others get their
 * turn between two parts.
 */
export async function findNewest<
  Table extends keyof Tables,
  Row extends { _id: string; createTime: number },
>(
  store: Pick<Backend, 'contentDir'>,
  rows: SelectQueryBuilder<Tables, Table, Row>,
  textsOf: (row: Row) => string[],
  keyword: string,
): Promise<string[]> {
  const holdsIt = await finderOf(store, keyword);
  const found: string[] = [];
  for await (const part of partsOf(rows, ['createTime', '_id'], PART)) {
    await turn('', async () => {
      await setImmediate();
      for (const row of part) if (textsOf(row).some(holdsIt)) found.push(row._id);
    });
  }
  return found;
}
