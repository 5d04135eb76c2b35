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

interface StoredCourse {
  data: LevelUnit[];
  /** When its words were here too: until then those on the device may be older, and don't serve. */
  timestamp?: number;
}

const nameOf = (language: string) => `level_data_${language}`;

/** The course on the device; an empty one is none. */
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
 * The words of all levels. Newer levels bring newer words: an older file may have only the words of a
 * whole unit for a level that has its own by now. Both are kept as one version.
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

/** Fetches the levels, and behind them their words: with these the course can be learned offline. */
async function renewCourse(language: string): Promise<LevelUnit[]> {
  const data = await askForCourse(language);
  // Until the words are here too, the levels before serve, with theirs.
  if (!keptCourse(language)?.timestamp) {
    storage.set(nameOf(language), { data } satisfies StoredCourse);
  }
  void loadRecords(language, data);
  return data;
}

const HALF_AN_HOUR = 1_800_000;

/**
 * The whole course: the one on the device at once, and a newer one for the next time. Throws a `Refused`
 * when there is none, and none comes.
 */
export async function loadCourse(language: string): Promise<LevelUnit[]> {
  // The meanings of its words are needed without a network as well.
  void allMeanings();
  const { data: copy, timestamp } = keptCourse(language) ?? {};
  const age = Date.now() - (timestamp ?? -Infinity);
  if (copy && age >= 0 && age < HALF_AN_HOUR) return copy;
  const renewing = renewCourse(language);
  if (!copy) return renewing;
  // The next look asks again.
  renewing.catch(() => undefined);
  return copy;
}

/** Whether a language has such a level, as far as this device can know. */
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

/** The words of all levels, as often as they are met; none when they can't be had. */
export async function courseWords(language: string): Promise<LevelWord[]> {
  const records = await loadRecords(language);
  return Object.values(records ?? {}).flatMap(({ words }) => words);
}
