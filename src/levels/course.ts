import { $t } from '@/i18n';
import { getLanguage } from '@/languages';
import { callFunction } from '@/platform/cloud';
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

/**
 * The words of all levels; the copy that came last serves as long as it has those that are asked for: a
 * course may have grown since.
 */
async function loadRecords(
  language: string,
  levels: readonly string[] = [],
): Promise<Records | undefined> {
  const key = `levelWords_${language}`;
  const call = ['vocabService', { action: 'getLevelData', language, dataType: 'data' }] as const;
  const loaded = await loadTables(
    [{ key, file: getLanguage(language).course, call }],
    `${key}Time`,
    { suffice: ([records]) => levels.every((id) => findRecord(records as Records, id)) },
  );
  return loaded?.tables[0] as Records | undefined;
}

const HALF_AN_HOUR = 1_800_000;

interface StoredCourse {
  data: LevelUnit[];
  /** When its words were here too: until then both are asked for again. */
  timestamp?: number;
}

async function askForCourse(language: string): Promise<LevelUnit[]> {
  const answer = await callFunction<{ units?: unknown }>('vocabService', {
    action: 'getLevelData',
    language,
    dataType: 'level',
  });
  const { ok, data } = answer;
  const records = ok && !data?.units && language === 'yiwen' && (await loadRecords(language));
  const course = records ? generateUnitsFromWordsData(records) : processUnitData(data?.units);
  if (course.length === 0) throw new Refused(whyNoAnswer(answer, $t('dataLoadFailed')));
  return course;
}

/** Keeps a course on the device; with its words there too it can be learned without a network. */
function keepCourse(language: string, data: LevelUnit[]): void {
  const keep = (timestamp?: number) =>
    storage.set(`level_data_${language}`, { data, timestamp } satisfies StoredCourse);
  keep();
  const levels = data.flatMap(nodesOf).filter(({ words }) => words.length === 0);
  const loading = loadRecords(
    language,
    levels.map(({ id }) => id),
  );
  void loading.then((records) => records && keep(Date.now()));
}

/** The whole course; throws a `Refused` when neither the backend nor a stored copy has it. */
export async function loadCourse(language: string): Promise<LevelUnit[]> {
  const { data: copy, timestamp } = storage.get<StoredCourse>(`level_data_${language}`) ?? {};
  const age = Date.now() - (timestamp ?? -Infinity);
  const isFresh = age >= 0 && age < HALF_AN_HOUR;
  // The meanings of its words are needed without a network as well.
  void allMeanings();
  if (copy?.length && isFresh) return copy;
  try {
    const course = await askForCourse(language);
    keepCourse(language, course);
    return course;
  } catch (error) {
    if (copy?.length) return copy;
    throw error;
  }
}

/** Whether a language has such a level, as far as this device can know. */
export async function isLevel(language: string, id: string): Promise<boolean> {
  const isIn = (course: readonly LevelUnit[] | undefined) =>
    course?.flatMap(nodesOf).some((node) => node.id === id);
  const stored = storage.get<StoredCourse>(`level_data_${language}`);
  return isIn(stored?.data) || (isIn(await loadCourse(language).catch(() => undefined)) ?? true);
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
  const course = storage.get<StoredCourse>(`level_data_${language}`)?.data ?? [];
  const carried = carriedWords(course, id);
  if (carried.length > 0) {
    await known;
    return { words: carried };
  }
  const [records] = await Promise.all([loadRecords(language, [id]), known]);
  const record = records && findRecord(records, id);
  return record && { ...record, words: record.words ?? [] };
}

/** The words of all levels, as often as they are met; none when they can't be had. */
export async function courseWords(language: string): Promise<LevelWord[]> {
  const records = await loadRecords(language);
  return Object.values(records ?? {}).flatMap(({ words }) => words);
}
