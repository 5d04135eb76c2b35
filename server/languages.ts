import type { CSVForm } from '../rows/csv';
import { STORE } from '../rows/store';

/** The languages whose CSV files may hold unpaired quotes, and how these are read (`byLine`). */
const BY_LINE: Record<string, CSVForm['byLine']> = {
  chaozhouhua: 'mostly',
  diannanguyiwen: true,
  huyu: true,
  jiaguwen: 'mostly',
  ningbohua: true,
  suzhouhua: 'mostly',
  wayu: true,
  wenzhouhua: true,
  yaoyu: true,
  yiwen: true,
  yiyu: 'mostly',
};

/** How the CSV files of a language are read. */
export const csvForm = (code: string): CSVForm =>
  Object.hasOwn(BY_LINE, code) ? { byLine: BY_LINE[code] } : {};

/** The files of the study languages, by their codes. */
const FILES: Record<string, { words?: string; levels?: string }> = STORE;

/** The file with the words of a language's levels; undefined if it has no course. */
export const levelFile = (code: string): string | undefined =>
  Object.hasOwn(FILES, code) ? FILES[code]?.levels : undefined;

export const courseFile = (code: string): string => `cloud/courses/${code}.json`;

/** Vocabularies that are asked for by a second name. */
const ALIASES: Record<string, string> = {
  manyu: 'manchu',
  menggu: 'mongolian',
  miaoyu: 'dongbumiaoyu',
};

export const isStudyLanguage = (code: string): boolean => Object.hasOwn(FILES, code);

const INTERFACE_LANGUAGES = new Set(
  `zh-CN zh-TW en ja ko vi fr it th es my hi mn ar de ru ms id jv pt eo ur he fa bo km lo ug nl
   ta te tl ne sa kk hmn`.split(/\s+/),
);

export const isInterfaceLanguage = (code: string): boolean => INTERFACE_LANGUAGES.has(code);

/** The paths at which a vocabulary is looked for, in this order; none for a malformed name. */
export function wordListPaths(name: string): string[] {
  if (!/^[a-z]+$/.test(name)) return [];
  const code = Object.hasOwn(ALIASES, name) ? (ALIASES[name] as string) : name;
  const own = isStudyLanguage(code) && FILES[code]?.words;
  const cloud = [...new Set([name, code])].flatMap((file) => [
    `cloud/${file}.csv`,
    `cloud/${file}.json`,
  ]);
  return own ? [...cloud, own] : cloud;
}
