import { getLanguage } from '@/languages';
import { callFunction } from '@/platform/cloud';
import { storage } from '@/platform/storage';
import { first, isRecord, type Row } from '@/text/record';
import { loadTables } from '@/vocabulary/storedTables';
import { generateUnitsFromWordsData } from './numberedCourse';

/** A word of a level: in its script, in Chinese, and how it reads. */
export interface LevelWord {
  character?: string;
  hanzi?: string;
  pinyin?: string;
  translation?: string;
  meaning?: string;
  [field: string]: unknown;
}

export interface LevelNode {
  id: string;
  title: string;
  type: string;
  icon: string;
  status: string;
  /** Empty where the words stand in a record of their own. */
  words: LevelWord[];
}

export interface LevelStage {
  id: string;
  title: string;
  description: string;
  nodes: LevelNode[];
}

export interface LevelUnit {
  id: string;
  title: string;
  description: string;
  stages: LevelStage[];
}

export interface LevelRecord {
  title?: string;
  words: LevelWord[];
}

export type Records = Readonly<Record<string, LevelRecord>>;

const has = (record: Row, ...names: string[]) => names.every((name) => record[name]);
const rows = (value: unknown): Row[] => (Array.isArray(value) ? value.filter(isRecord) : []);
const text = (value: unknown): string => String(value ?? '');

const toNode = ({ id, title, type, icon, status, words }: Row): LevelNode => ({
  id: text(id),
  title: text(title),
  type: text(type),
  icon: text(icon),
  status: text(status || 'locked'),
  words: rows(words),
});

const toStage = ({ id, title, description, nodes }: Row): LevelStage => ({
  id: text(id),
  title: text(title),
  description: text(description),
  nodes: rows(nodes)
    .filter((node) => has(node, 'title', 'type', 'icon'))
    .map(toNode),
});

/** The units that can be shown; the levels of one are those of its first stage that has any. */
export const processUnitData = (units: unknown): LevelUnit[] =>
  rows(units)
    .filter((unit) => has(unit, 'title', 'description'))
    .map(({ id, title, description, stages }) => {
      const usable = rows(stages)
        .filter((stage) => has(stage, 'title', 'description') && rows(stage.nodes).length > 0)
        .map(toStage);
      const filled = usable.filter(({ nodes }) => nodes.length > 0);
      return {
        id: text(id),
        title: text(title),
        description: text(description),
        stages: filled.length > 0 ? filled : usable.slice(0, 1),
      };
    })
    .filter(({ stages }) => stages.length > 0);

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
  // With its words on the device a course can be learned without a network.
  if (course.length > 0) void loadRecords(language);
  if (course.length === 0 || course === stored?.data) return stored?.data;
  storage.set(key, { data: course, timestamp: Date.now() });
  return course;
}

/** The record of a level or a unit, from its own name to ever wider ones. */
export function findRecord(records: Records, id: string): LevelRecord | undefined {
  const numbers = id.match(/\d+/g) ?? [];
  const keys = [id, numbers.join('-'), ...numbers, '1', ...Object.keys(records)];
  const key = keys.find((name) => Object.hasOwn(records, name));
  return key === undefined ? undefined : records[key];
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
  const course = storage.get<StoredCourse>(`level_data_${language}`)?.data ?? [];
  const carried = carriedWords(course, id);
  if (carried.length > 0) return { words: carried };
  const records = await loadRecords(language);
  return records && { words: [], ...findRecord(records, id) };
}

/** The words of all levels, as often as they are met; none when they can't be had. */
export async function courseWords(language: string): Promise<LevelWord[]> {
  const records = await loadRecords(language);
  return Object.values(records ?? {}).flatMap(({ words }) => words);
}

/** A word in the script that is learned, whatever its field is called. */
export const scriptOf = (word: LevelWord, language: string): string =>
  first(word, ['character', language, 'word']).trim();
