import { getLanguage } from '@/languages';
import { callFunction } from '@/platform/cloud';
import { storage } from '@/platform/storage';
import { loadHanzi } from '@/text/hanzi';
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

/** The words of all levels; the copy that came last serves when nobody answers. */
async function loadRecords(language: string): Promise<Records | undefined> {
  const key = `levelWords_${language}`;
  const call = ['vocabService', { action: 'getLevelData', language, dataType: 'data' }] as const;
  const loaded = await loadTables(
    [{ key, file: getLanguage(language).course, call }],
    `${key}Time`,
  );
  return loaded?.tables[0] as Records | undefined;
}

const HALF_AN_HOUR = 1_800_000;

interface StoredCourse {
  data: LevelUnit[];
  timestamp?: number;
}

async function askForCourse(language: string): Promise<LevelUnit[]> {
  const { ok, data } = await callFunction<{ units?: unknown }>('vocabService', {
    action: 'getLevelData',
    language,
    dataType: 'level',
  });
  if (ok && Array.isArray(data?.units)) return processUnitData(data.units);
  const records = ok && language === 'yiwen' && (await loadRecords(language));
  return records ? generateUnitsFromWordsData(records) : [];
}

/** The whole course; undefined when neither the backend nor a stored copy has it. */
export async function loadCourse(language: string): Promise<LevelUnit[] | undefined> {
  const key = `level_data_${language}`;
  const stored = storage.get<StoredCourse>(key);
  const age = Date.now() - (stored?.timestamp ?? -Infinity);
  const isFresh = age >= 0 && age < HALF_AN_HOUR;
  const course = isFresh && stored?.data.length ? stored.data : await askForCourse(language);
  // With its words and their meanings on the device a course can be learned without a network.
  if (course.length > 0) void Promise.all([loadRecords(language), allMeanings()]);
  if (course.length === 0 || course === stored?.data) return stored?.data;
  storage.set(key, { data: course, timestamp: Date.now() });
  return course;
}

/** Whether a language has such a level, as far as this device can know. */
export async function isLevel(language: string, id: string): Promise<boolean> {
  const isIn = (course: readonly LevelUnit[] | undefined) =>
    course?.flatMap(nodesOf).some((node) => node.id === id);
  const stored = storage.get<StoredCourse>(`level_data_${language}`);
  return isIn(stored?.data) || (isIn(await loadCourse(language)) ?? true);
}

/** The words that the course itself carries for a level, or for all levels of a unit. */
function carriedWords(course: readonly LevelUnit[], id: string): LevelWord[] {
  const nodes = course.flatMap((unit) =>
    (unit.stages[0]?.nodes ?? []).filter((node) => [unit.id, node.id].includes(id)),
  );
  return nodes.flatMap(({ words }) => words);
}

/** The words of a level, or of a unit; undefined when nobody answered and no copy is here. */
export async function levelWords(language: string, id: string): Promise<LevelRecord | undefined> {
  const known = Promise.all([allMeanings(), loadHanzi()]);
  const course = storage.get<StoredCourse>(`level_data_${language}`)?.data ?? [];
  const carried = carriedWords(course, id);
  if (carried.length > 0) {
    await known;
    return { words: carried };
  }
  const [records] = await Promise.all([loadRecords(language), known]);
  return records && { words: [], ...findRecord(records, id) };
}

/** The words of all levels, as often as they are met; none when they can't be had. */
export async function courseWords(language: string): Promise<LevelWord[]> {
  const records = await loadRecords(language);
  return Object.values(records ?? {}).flatMap(({ words }) => words);
}
