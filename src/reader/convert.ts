import { http } from '@/platform/http';
import { isRecord, type Row } from '@/text/record';
import { getCdnUrl } from '@/utils/cdn';
import type { ReadingScript } from './scripts';

/** What is written for each character. */
export type ScriptTable = ReadonlyMap<string, string>;

const TIMEOUT = 15_000;

function entryText(entry: unknown, field: string): string {
  if (Array.isArray(entry)) return entryText(entry[0], field);
  if (isRecord(entry)) return String(entry[field] ?? '');
  return typeof entry === 'string' ? entry : '';
}

/** Tables come as a record by character, or as a list of records that name it `c`. */
export function readTable(body: unknown, field = ''): ScriptTable {
  const entries = Array.isArray(body)
    ? body.map((entry: Row) => [String(entry.c), entry] as const)
    : Object.entries(isRecord(body) ? body : {});
  return new Map(entries.map(([character, entry]) => [character, entryText(entry, field)]));
}

/** Undefined when the store doesn't answer. */
export async function loadTable({ file, field }: ReadingScript): Promise<ScriptTable | undefined> {
  const { status, body } = await http.json(getCdnUrl(file), { timeout: TIMEOUT });
  return status === 200 ? readTable(body, field) : undefined;
}

const MARK = /[\p{P}\s]/u;

/** Writes a Chinese text in a script; what the table doesn't know stays as it is. */
export function convert(text: string, table: ScriptTable, script: ReadingScript): string {
  let result = '';
  let previous = '';
  for (const character of text) {
    const written = table.get(character);
    if (!written) result += script.marks?.[character] ?? character;
    else if (script.repeat && character === previous) result += script.repeat;
    else {
      // Between two words only: none stands beside a mark.
      const isBehindWord = script.spaced && previous !== '' && !MARK.test(previous);
      result += isBehindWord ? ` ${written}` : written;
    }
    previous = character;
  }
  return result;
}

/** The sentences of a text; "" parts two paragraphs. */
export const sentencesOf = (text: string): string[] =>
  text
    .replace(/<[^>]*>/g, '')
    .trim()
    .split(/\n\s*\n/)
    .flatMap((paragraph, index) => [
      ...(index > 0 ? [''] : []),
      ...(paragraph.match(/[^。！？；\n]+[。！？；”’」』]*/g) ?? []).map((part) => part.trim()),
    ]);
