import { first, isRecord, type Row } from '@/text/record';

/** A word of a level: in its script, in Chinese, and how it reads. */
export interface LevelWord {
  character?: string;
  hanzi?: string;
  pinyin?: string;
  /** The reading of the word's sign, where the word has no reading of its own. */
  signReading?: string;
  translation?: string;
  meaning?: string;
  /** The meaning, for a reader of another language than Chinese. */
  translated?: string;
  /** The language of `translated`: the reader's, or English. */
  translatedInto?: string;
  /** All meanings of the word, in that language. */
  translatedSenses?: readonly string[];
  [field: string]: unknown;
}

export interface LevelNode {
  id: string;
  title: string;
  type: string;
  icon: string;
  status: string;
  /** Empty when the words lie in the separate file of the course (`Records`). */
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

/**
 * The units that have a title, a description and a stage. Their levels are those of the first stage
 * with any.
 */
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

/**
 * The words of a level or a unit: stored under its id, the numbers in it ("2-5"), or the number of
 * its unit. An empty id means the first unit.
 */
export function findRecord(records: Records, id: string): LevelRecord | undefined {
  const numbers = id.match(/\d+/g) ?? [];
  const keys = [id || '1', numbers.join('-'), ...numbers.slice(0, 1)];
  const key = keys.find((name) => Object.hasOwn(records, name));
  return key === undefined ? undefined : records[key];
}

/** A word in the script that is learned, whatever its field is called. */
export const scriptOf = (word: LevelWord, language: string): string =>
  first(word, ['character', language, 'word']).trim();
