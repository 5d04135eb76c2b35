import { JOINT, writingsOf } from '../../rows/writings';

/** An English word of the shared work file; people fill in what it is written with. */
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
  /** What a search looks through. */
  searched: string;
}

/** Adds what isn't there yet; what is there stays as it is. */
export function addParts(written = '', typed = ''): string {
  const parts = writingsOf(written);
  const all = new Set([...parts, ...writingsOf(typed)]);
  return all.size > parts.length ? [...all].join(JOINT) : written;
}

/** The map with what another copy of it has been given; the same one when that is nothing new. */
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
  const wanted = keyword.trim().toLowerCase();
  return wanted ? words.filter(({ searched }) => searched.includes(wanted)) : words;
}

/** In the file's order, unless `order` is "alphabetical" or "status". */
export function sortWords(words: readonly Word[], order: string): readonly Word[] {
  if (!['alphabetical', 'status'].includes(order)) return words;
  const { compare } = new Intl.Collator();
  const sorted = words.toSorted((one, other) => compare(one.word, other.word));
  if (order === 'alphabetical') return sorted;
  return [...filterWords(sorted, 'incomplete'), ...filterWords(sorted, 'completed')];
}
