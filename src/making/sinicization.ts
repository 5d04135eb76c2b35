import { simplified } from '@/text/hanzi';
import { JOINT, writingsOf } from '../../rows/writings';

/** The entry of an English word in the shared file; users fill in its Chinese writing (`汉化`). */
export interface SinicizationEntry {
  汉化?: string;
  国际音标?: string;
  释义?: string;
}
export type SinicizationMap = Readonly<Record<string, SinicizationEntry>>;

export interface Word {
  word: string;
  data: SinicizationEntry;
  isCompleted: boolean;
  /** The text that a search looks through. */
  searched: string;
}

/** Adds those typed writings that are new; `written` itself stays as it is. */
export function addParts(written = '', typed = ''): string {
  const parts = writingsOf(written);
  const all = new Set([...parts, ...writingsOf(typed)]);
  return all.size > parts.length ? [...all].join(JOINT) : written;
}

/** Adds the writings of another copy to the map; returns the same map if there is nothing new. */
export function layOver(map: SinicizationMap, copy: SinicizationMap): SinicizationMap {
  const changed: Record<string, SinicizationEntry> = {};
  for (const [word, data] of Object.entries(map)) {
    const given = Object.hasOwn(copy, word) ? copy[word]?.汉化 : undefined;
    const written = given === data.汉化 ? given : addParts(data.汉化, given);
    if (written !== data.汉化) changed[word] = { ...data, 汉化: written };
  }
  return Object.keys(changed).length > 0 ? { ...map, ...changed } : map;
}

export const isCompleted = ({ 汉化: written }: SinicizationEntry): boolean =>
  Boolean(written?.trim());

export const listWords = (map: SinicizationMap): Word[] =>
  Object.entries(map).map(([word, data]) => ({
    word,
    data,
    isCompleted: isCompleted(data),
    searched: [word, data.汉化, data.释义].join('\n').toLowerCase(),
  }));

export const filterWords = (words: readonly Word[], filter: string): readonly Word[] =>
  ['incomplete', 'completed'].includes(filter)
    ? words.filter((word) => word.isCompleted === (filter === 'completed'))
    : words;

export function searchWords(words: readonly Word[], keyword: string): readonly Word[] {
  const wanted = simplified(keyword.trim().toLowerCase());
  return wanted ? words.filter(({ searched }) => simplified(searched).includes(wanted)) : words;
}

/** In the file's order, unless `order` is "alphabetical" or "status". */
export function sortWords(words: readonly Word[], order: string): readonly Word[] {
  if (!['alphabetical', 'status'].includes(order)) return words;
  const { compare } = new Intl.Collator();
  const sorted = words.toSorted((one, other) => compare(one.word, other.word));
  if (order === 'alphabetical') return sorted;
  return [...filterWords(sorted, 'incomplete'), ...filterWords(sorted, 'completed')];
}
