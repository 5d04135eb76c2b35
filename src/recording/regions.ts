import { getCurrentLanguage } from '@/i18n';
import { readsChinese } from '@/i18n/translation';
import { http } from '@/platform/http';
import { withoutRemarks } from '@/text/senses';
import { asWritten, translate } from '@/vocabulary/meanings';

export const LEVELS = ['province', 'city', 'district', 'street'] as const;
export type Level = (typeof LEVELS)[number];
export type Place = Record<Level, string>;

/** China's provinces, their cities, districts and townships, in the order of the official codes. */
export type RegionTable = Record<string, Record<string, Record<string, readonly string[]>>>;

/** The name of a province or city as the reader writes it, or in his language where it is known. */
export function placeName(name: string): string {
  const reader = getCurrentLanguage();
  return readsChinese(reader) ? asWritten(name, reader) : withoutRemarks(translate(name).text);
}

/** The province of a project, and its city. */
export const placeOf = ({ province, city }: Pick<Place, 'province' | 'city'>): string =>
  [province, city]
    .filter(Boolean)
    .map(placeName)
    .join(readsChinese(getCurrentLanguage()) ? '' : ' ');

const FILE = '/static/regions.json';

let table: RegionTable | undefined;

/** The table, fetched once; undefined when it doesn't come. */
export const loadRegions = async (): Promise<RegionTable | undefined> =>
  (table ??= (await http.json<RegionTable>(FILE)).body ?? undefined);

/** The names to choose from at a level, inside the regions chosen above it. */
export function regionOptions(regions: RegionTable, place: Place, level: Level): readonly string[] {
  let part: unknown = regions;
  for (const above of LEVELS.slice(0, LEVELS.indexOf(level))) {
    const name = place[above];
    if (!Object.hasOwn(part as object, name)) return [];
    part = (part as Record<string, unknown>)[name];
  }
  return Array.isArray(part) ? part : Object.keys(part as object);
}

/** The fields that a choice changes: a new region empties the smaller ones below it. */
export function choosePlace(place: Place, level: Level, name: string): Partial<Place> {
  if (place[level] === name) return {};
  const below = LEVELS.slice(LEVELS.indexOf(level) + 1);
  return { ...Object.fromEntries(below.map((smaller) => [smaller, ''])), [level]: name };
}
