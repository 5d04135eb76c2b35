import { promiseTimeout } from '@vueuse/core';
import type { StudyLanguage } from '@/languages';
import { copyKeyOf, sharesCards } from '@/languages/dictionary';
import { rowOf, textOf } from '@/languages/word';
import { inPieces } from '@/text/inPieces';
import { isRecord, type Row } from '@/text/record';
import {
  furtherFile,
  loadDictData,
  loadFurther,
  whyNoWords,
  type DictOptions,
} from '@/vocabulary/load';

interface Vocabulary extends DictOptions {
  /** The further words of the language's dictionary come behind it. */
  hasFurther?: boolean;
}

/** The language's file of details, which tells most about its words, if there is one. */
const detailsOf = ({ code, detail = {} }: StudyLanguage): Vocabulary[] =>
  detail.source ? [{ source: detail.source, cacheKey: `${code}_detail`, maxAge: 0 }] : [];

/** The words of a language's cards, then those that only its dictionary has. */
function vocabulariesOf(language: StudyLanguage): Vocabulary[] {
  const { source, parts = [] } = language.dictionary ?? {};
  return [
    ...(source ? [{}] : []),
    // Without a file of its own the dictionary has the cards' words.
    { source, cacheKey: copyKeyOf(language), hasFurther: sharesCards(language) },
    ...parts.map((part) => ({
      source: part.source,
      read: part.read,
      cacheKey: copyKeyOf(language, part),
    })),
  ];
}

/** All places where a word without a record is looked up. */
const sourcesOf = (language: StudyLanguage) => [
  ...detailsOf(language),
  ...vocabulariesOf(language),
];

/**
 * Whether a record has all cells of a row. Lists are compared by their contents, as a handed-over
 * record has copies of them.
 */
const isFrom = (record: Row, row: Row): boolean =>
  Object.entries(row).every(([name, cell]) =>
    isRecord(cell) ? JSON.stringify(cell) === JSON.stringify(record[name]) : record[name] === cell,
  );

/** Why a word without a record can't be shown. */
export const whyNotFound = (language: StudyLanguage): string =>
  whyNoWords(
    language.code,
    sourcesOf(language).flatMap(({ source, hasFurther }) =>
      hasFurther ? [source, furtherFile(language.code)] : [source],
    ),
  );

/** Milliseconds for which a word that is found waits for its rows among the further words. */
const PATIENCE = 1000;

/** The rows of a word in one vocabulary; undefined when it may be among words that didn't come. */
async function rowsIn(
  { hasFurther, ...options }: Vocabulary,
  language: StudyLanguage,
  word: string,
): Promise<Row[] | undefined> {
  const found: Row[] = [];
  const look = (rows: readonly Row[]) =>
    inPieces(rows, (piece) => {
      const complete = piece.map((row) => rowOf(language, row));
      found.push(...complete.filter((row) => textOf(row, language, 'word') === word));
    });
  const rows = await loadDictData(language.code, options);
  if (rows.length === 0) return undefined;
  const loading = hasFurther ? loadFurther(language.code) : Promise.resolve([]);
  await look(rows);
  // What is found shows soon, even if the further words hang.
  const patience = found.length > 0 ? [promiseTimeout(PATIENCE)] : [];
  const further = await Promise.race([loading, ...patience]);
  await look(further ?? []);
  return found.length > 0 || further ? found : undefined;
}

/**
 * All rows of a word, from the first vocabulary that has it. Empty when none has it; undefined when
 * it may be in one that didn't load.
 */
export async function findWord(
  language: StudyLanguage,
  word: string,
): Promise<readonly Row[] | undefined> {
  let isComplete = true;
  for (const options of sourcesOf(language)) {
    const found = await rowsIn(options, language, word);
    if (found && found.length > 0) return found;
    isComplete &&= !!found;
  }
  return isComplete ? [] : undefined;
}

/** Further rows of a word: those from the vocabulary of `record`, then those with its details. */
export async function findMore(
  language: StudyLanguage,
  word: string,
  record: Row,
): Promise<readonly Row[]> {
  const details = Promise.all(
    detailsOf(language).map((options) => rowsIn(options, language, word)),
  );
  const more: Row[] = [];
  for (const options of vocabulariesOf(language)) {
    const rows = (await rowsIn(options, language, word)) ?? [];
    if (!rows.some((row) => isFrom(record, row))) continue;
    more.push(...rows);
    break;
  }
  return [...more, ...(await details).flatMap((rows) => rows ?? [])].filter(
    (row) => !isFrom(record, row),
  );
}
