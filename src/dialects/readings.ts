import { callFunction } from '@/platform/cloud';
import { t } from '@/i18n';
import { pageAddress, push, toast } from '@/runtime';
import { CHINESE, loadAllMeanings, tell } from '@/vocabulary/meanings';

/** How one character is read. */
export interface Reading {
  hanzi: string;
  /** In phonetic signs. */
  yinbiao: string;
  explain?: string;
}

export interface Dialect {
  category: string;
  dialect: string;
}

/** The dialects by category. */
export type Categories = Readonly<Record<string, readonly string[]>>;

/** Undefined when no answer came; the user has been told then. */
async function ask<T>(action: string, data: object = {}): Promise<T | undefined> {
  const [{ ok, data: found, message }] = await Promise.all([
    callFunction<T>('vocabService', { action, ...data }),
    loadAllMeanings(),
  ]);
  if (ok && found) return found;
  void toast(message ?? t('yindianLoadFailed'));
  return undefined;
}

export const loadCategories = () => ask<Categories>('getYindianCategories');
export const loadDialects = (category: string) =>
  ask<readonly string[]>('getYindianDialects', { category });
export const loadReadings = (dialect: Dialect) =>
  ask<readonly Reading[]>('getYindianCharData', dialect);

/** A dialect or its place, with its name in letters for whoever reads no Chinese. */
export function nameOf(place: string): string {
  const { text, language } = tell(place);
  return language === CHINESE ? place : `${place} ${text}`;
}

/** Opens a page of this area, or says why it can't. */
export async function open(address: string): Promise<void> {
  if (!(await push(address))) void toast(t('networkRequestError'));
}

export const addressOf = (screen: string, names: Partial<Dialect>): string =>
  pageAddress(`/pages/yindian/${screen}`, names);

const holds = (text: string, query: string) => text.toLowerCase().includes(query);

/** The dialects whose name holds the query, and the categories whose name does. */
export function findDialects(categories: Categories, typed: string) {
  const query = typed.trim().toLowerCase();
  const entries = Object.entries(categories);
  return {
    dialects: entries.flatMap(([category, names]) =>
      names.filter((name) => holds(nameOf(name), query)).map((dialect) => ({ category, dialect })),
    ),
    categories: entries.filter(([category]) => holds(nameOf(category), query)),
  };
}

export const findReadings = (readings: readonly Reading[], typed: string): readonly Reading[] => {
  const query = typed.toLowerCase();
  return readings.filter(({ hanzi, yinbiao }) => holds(hanzi, query) || holds(yinbiao, query));
};

/** Each character of a text with its reading, "?" where there is none; of two readings the later. */
export function annotate(text: string, readings: readonly Reading[]): Reading[] {
  const known = new Map(
    readings.filter(({ yinbiao }) => yinbiao).map((reading) => [reading.hanzi, reading]),
  );
  return Array.from(text.replace(/\s/g, '')).map((hanzi) => ({
    hanzi,
    // Blanks part the characters, so several readings of one need another sign.
    yinbiao: known.get(hanzi)?.yinbiao.replace(/\s+/g, '/') ?? '?',
  }));
}
