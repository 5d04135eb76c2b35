/**
 * The courses of the level game, made from the words of each language: theme by theme, a few new
 * words at a time, and now and then a page to copy by hand.
 */
import type { LevelNode, LevelRecord, LevelUnit, LevelWord } from '@/levels/units';
import type { Word } from './entry';

const NEW_WORDS = 8;
const LESSONS_A_UNIT = 2;
/** Each lesson's words are met on cards, matched, and asked for. */
const EXERCISES = ['conversation', 'game', 'book'];
/** After so many units comes a page to copy by hand, with the first words of each. */
const UNITS_A_PAGE = 5;

/** A list as many times as it takes, each part about as long as the others. */
function divide<T>(list: readonly T[], most: number): T[][] {
  const parts = Math.ceil(list.length / most);
  const seam = (part: number) => Math.round((part * list.length) / parts);
  return Array.from({ length: parts }, (_, part) => list.slice(seam(part), seam(part + 1)));
}

/** In the order of the common list of meanings; words that only this language has come last. */
function inOrder(words: readonly Word[], meanings: readonly string[]): Word[] {
  const places = new Map(meanings.map((id, place) => [id, place]));
  const place = ({ meaning }: Word) => places.get(meaning) ?? places.size;
  return [...words].sort((a, b) => place(a) - place(b));
}

/** A word's meaning without what is told about it. */
const meaningOf = ({ zh }: Word): string => zh.split('。')[0] ?? '';

/** Words that can be asked for; each knows what else its script form stands for. */
function toLevelWords(words: readonly Word[]): LevelWord[] {
  const meanings = new Map<string, string[]>();
  for (const word of words) {
    meanings.set(word.word, [...(meanings.get(word.word) ?? []), meaningOf(word)]);
  }
  return words
    .filter((word) => word.reading || word.word !== meaningOf(word))
    .map((word) => {
      const all = new Set(meanings.get(word.word));
      return {
        character: word.word,
        hanzi: meaningOf(word),
        ...(word.reading && { pinyin: word.reading }),
        ...(word.en && { translation: word.en }),
        ...(all.size > 1 && { meaning: [...all].join('；') }),
      };
    });
}

const node = (unit: number, title: string, type: string): LevelNode => ({
  id: `node${unit}-1-${title}`,
  title,
  type,
  icon: type,
  status: 'locked',
  words: [],
});

const unitOf = (unit: number, words: readonly LevelWord[], types: readonly string[]): LevelUnit => {
  const description = words
    .slice(0, 4)
    .map(({ character }) => character)
    .join(' · ');
  const nodes = types.map((type, index) => node(unit, String(index + 1), type));
  return {
    id: `unit_${unit}`,
    title: `第 ${unit} 单元`,
    description,
    stages: [{ id: `stage_${unit}`, title: String(unit), description, nodes }],
  };
};

export interface Course {
  units: LevelUnit[];
  /** By level, and by number for a whole unit. */
  records: Record<string, LevelRecord>;
}

export function makeCourse(words: readonly Word[], meanings: readonly string[]): Course {
  const lessons = divide(toLevelWords(inOrder(words, meanings)), NEW_WORDS);
  const units: LevelUnit[] = [];
  const records: Course['records'] = {};
  const add = (types: readonly string[], all: readonly LevelWord[], parts: LevelWord[][]) => {
    const unit = unitOf(units.length + 1, all, types);
    units.push(unit);
    records[units.length] = { words: [...all] };
    // A level that has no words of its own asks for all of the unit's.
    for (const [index, { id }] of (unit.stages[0]?.nodes ?? []).entries()) {
      const part = parts[index];
      if (part) records[id] = { words: part };
    }
  };
  for (const chapter of divide(divide(lessons, LESSONS_A_UNIT), UNITS_A_PAGE)) {
    for (const parts of chapter) {
      const types = parts.flatMap(() => EXERCISES);
      const taught = parts.flatMap((part) => EXERCISES.map(() => part));
      add([...types, 'star'], parts.flat(), taught);
    }
    const page = chapter.flatMap(([lesson = []]) => lesson.slice(0, 2));
    add(['homework'], page, [page]);
  }
  return { units, records };
}
