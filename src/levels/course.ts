import { $t } from '@/i18n';
import { getLanguage } from '@/languages';
import { callFunction } from '@/platform/cloud';
import { FILE_PATIENCE } from '@/platform/silence';
import { storage } from '@/platform/storage';
import { loadHanzi } from '@/text/hanzi';
import { Refused, whyNoAnswer } from '@/utils/failures';
import { allMeanings } from '@/vocabulary/meanings';
import { loadTables } from '@/vocabulary/storedTables';
import { generateUnitsFromWordsData } from './numberedCourse';
import {
  findRecord,
  processUnitData,
  type LevelRecord,
  type LevelUnit,
  type LevelWord,
  type Records,
} from './units';
import { nodesOf } from './unlock';

interface StoredCourse {
  data: LevelUnit[];
  /**
   * When the words of these levels came. Without it the words on the device may be older, and
   * aren't used.
   */
  timestamp?: number;
}

const nameOf = (language: string) => `level_data_${language}`;

/** The course on the device, unless it is empty. */
function keptCourse(language: string): StoredCourse | undefined {
  const course = storage.get<StoredCourse>(nameOf(language));
  return course?.data?.length ? course : undefined;
}

/** The levels on the device whose words have yet to come. */
function wordlessLevels(language: string): LevelUnit[] | undefined {
  const course = keptCourse(language);
  return course?.timestamp ? undefined : course?.data;
}

/**
 * The words of all levels. Newer levels need newer words: an older file may lack a level's own
 * words and have only those of its whole unit. So levels and words are stored as one version.
 */
async function loadRecords(
  language: string,
  newer = wordlessLevels(language),
): Promise<Records | undefined> {
  const key = `levelWords_${language}`;
  const call = ['vocabService', { action: 'getLevelData', language, dataType: 'data' }] as const;
  const keep = (data: LevelUnit[]) =>
    storage.set(nameOf(language), { data, timestamp: Date.now() } satisfies StoredCourse);
  const loaded = await loadTables(
    [{ key, file: getLanguage(language).course, call }],
    `${key}Time`,
    newer && { needsNewer: true, onKept: () => keep(newer) },
  );
  return loaded?.tables[0] as Records | undefined;
}

async function askForCourse(language: string): Promise<LevelUnit[]> {
  const answer = await callFunction(
    'vocabService',
    { action: 'getLevelData', language, dataType: 'level' },
    { timeout: FILE_PATIENCE },
  );
  const { ok } = answer;
  const data = answer.data as { units?: unknown } | undefined;
  const { unitsFromWords } = getLanguage(language);
  const records = ok && !data?.units && unitsFromWords && (await loadRecords(language));
  const course = records ? generateUnitsFromWordsData(records) : processUnitData(data?.units);
  if (course.length === 0) throw new Refused(whyNoAnswer(answer, $t('dataLoadFailed')));
  return course;
}

/** Fetches the levels, and in the background their words, so that the course works offline. */
async function renewCourse(language: string): Promise<LevelUnit[]> {
  const data = await askForCourse(language);
  // Stored levels that have their words stay until the new words are here too.
  if (!keptCourse(language)?.timestamp) {
    storage.set(nameOf(language), { data } satisfies StoredCourse);
  }
  void loadRecords(language, data);
  return data;
}

const HALF_AN_HOUR = 1_800_000;

/**
 * The course on the device at once, while a newer one is fetched for the next time. Without one on
 * the device it waits for the server, and throws a `Refused` when no course comes.
 */
export async function loadCourse(language: string): Promise<LevelUnit[]> {
  // Puts the meanings of the words on the device, so that they are there offline.
  void allMeanings();
  const { data: copy, timestamp } = keptCourse(language) ?? {};
  const age = Date.now() - (timestamp ?? -Infinity);
  if (copy && age >= 0 && age < HALF_AN_HOUR) return copy;
  const renewing = renewCourse(language);
  if (!copy) return renewing;
  // The stored course serves; the next visit asks again.
  renewing.catch(() => undefined);
  return copy;
}

/** Whether the language's course has this level; true when the course can't be loaded. */
export async function isLevel(language: string, id: string): Promise<boolean> {
  const course = await loadCourse(language).catch(() => undefined);
  return course?.flatMap(nodesOf).some((node) => node.id === id) ?? true;
}

/** The words that the course itself carries for a level, or for all levels of a unit. */
function carriedWords(course: readonly LevelUnit[], id: string): LevelWord[] {
  const nodes = course.flatMap((unit) =>
    (unit.stages[0]?.nodes ?? []).filter((node) => [unit.id, node.id].includes(id)),
  );
  return nodes.flatMap(({ words }) => words);
}

/** The words of a level, or of a unit; undefined when they can't be had now. */
export async function levelWords(language: string, id: string): Promise<LevelRecord | undefined> {
  const known = Promise.all([allMeanings(), loadHanzi()]);
  const carried = carriedWords(keptCourse(language)?.data ?? [], id);
  if (carried.length > 0) {
    await known;
    return { words: carried };
  }
  const [records] = await Promise.all([loadRecords(language), known]);
  const record = records && findRecord(records, id);
  return record && { ...record, words: record.words ?? [] };
}

/** The words of all levels, with repeats; empty when they can't be loaded. */
export async function courseWords(language: string): Promise<LevelWord[]> {
  const records = await loadRecords(language);
  return Object.values(records ?? {}).flatMap(({ words }) => words);
}
