import type { StudyLanguage } from '@/languages';
import { textOf } from '@/languages/word';
import { inPieces } from '@/text/inPieces';
import { isRecord, type Row } from '@/text/record';
import { loadDictData, whyNoWords, type DictOptions } from '@/vocabulary/load';

/**
 * The words of a language's cards, then those that only its dictionary has. For a word that is only
 * named, the file that tells most of it comes first.
 */
function vocabulariesOf(
  { code, dictionary = {}, detail = {} }: StudyLanguage,
  isNamed = true,
): DictOptions[] {
  const { source, copyKey: cacheKey = `${code}_dict`, parts = [] } = dictionary;
  const details = { source: detail.source, cacheKey: `${code}_detail`, maxAge: 0 };
  return [
    ...(isNamed && detail.source ? [details] : []),
    ...(source ? [{}] : []),
    // Without a file of its own the dictionary has the cards' words.
    { source, cacheKey },
    ...parts.map(({ id, source, read }) => ({ source, read, cacheKey: `${code}_${id}_data` })),
  ];
}

/** Whether a record was made from a row. */
export const isFrom = ({ fullData }: Row, row: Row): boolean =>
  isRecord(fullData) &&
  Object.entries(row).every(([name, cell]) => isRecord(cell) || fullData[name] === cell);

/** Why a word that is only named can't be shown. */
export const whyNotFound = (language: StudyLanguage): string =>
  whyNoWords(
    language.code,
    vocabulariesOf(language).map(({ source }) => source),
  );

/**
 * All rows of a word in the first vocabulary that has it, or that the word's `record` comes from. None
 * when there is no such vocabulary, undefined when its words didn't come.
 */
export async function findWord(
  language: StudyLanguage,
  word: string,
  record?: Row,
): Promise<readonly Row[] | undefined> {
  const { code, derive = (row: Row) => row } = language;
  let isComplete = true;
  for (const options of vocabulariesOf(language, !record)) {
    const rows = await loadDictData(code, options);
    const found: Row[] = [];
    await inPieces(rows, (piece) => {
      found.push(
        ...piece.filter((row) => textOf({ ...row, ...derive(row) }, language, 'word') === word),
      );
    });
    if (record ? found.some((row) => isFrom(record, row)) : found.length > 0) return found;
    isComplete &&= rows.length > 0;
  }
  return isComplete ? [] : undefined;
}
