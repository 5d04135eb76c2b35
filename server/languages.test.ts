/*
 * Checks that the server knows the same languages as the app, whose own lists are loaded from its
 * modules. Each test goes through the app's entries and asks the server's functions about them, so
 * a language that is added to the app alone makes a test fail.
 */
import { expect, it } from 'vitest';
import {
  csvForm,
  isInterfaceLanguage,
  isStudyLanguage,
  levelFile,
  wordListPaths,
} from './languages';

// The app has type settings of its own, so its modules are named as plain text here.
const { LANGUAGES } = await import('../src/languages' as string);
const { APP_LANGUAGES } = await import('../src/i18n/languages' as string);

interface Language {
  code: string;
  source?: string;
  byLine?: unknown;
  course?: string;
}

const studyLanguages = Object.values<Language>(LANGUAGES);

it("knows the app's languages", () => {
  const unknown = [
    ...studyLanguages.filter(({ code }) => !isStudyLanguage(code)),
    ...APP_LANGUAGES.filter(({ code }: { code: string }) => !isInterfaceLanguage(code)),
  ];
  expect(unknown).toEqual([]);
});

it('finds the word lists where the app does', () => {
  const lists = studyLanguages.filter(({ source }) => /\.(csv|json)$/.test(source ?? ''));
  // With no lists at all, the loop below would check nothing and pass.
  expect(lists).not.toHaveLength(0);
  for (const { code, source } of lists) expect(wordListPaths(code)).toContain(source);
});

it('reads their CSV files as the app does', () => {
  // Languages without the setting have `undefined` on both sides, which `toBe` takes as equal.
  for (const { code, byLine } of studyLanguages) expect(csvForm(code).byLine, code).toBe(byLine);
});

it('finds the words of the levels where the app does', () => {
  for (const { code, course } of studyLanguages) expect(levelFile(code), code).toBe(course);
});
