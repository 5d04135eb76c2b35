// @vitest-environment jsdom
import { beforeAll, describe, expect, it } from 'vitest';
import { shownLines } from '@/dictionary/lines';
import { cardOf } from '@/home/card';
import { initLanguage } from '@/i18n';
import { getLanguage, LANGUAGES, toWord } from '@/languages';
import { dictionaryOf } from '@/languages/dictionary';
import { rowOf, textOf } from '@/languages/word';
import { storage } from '@/platform/storage';
import { recordText, shownSections } from '@/word/sections';
import type { Case } from './columnCase';

/**
 * Loaded eagerly because describe.each needs the cases while tests are still being collected; each
 * path maps straight to its default export.
 */
const files = import.meta.glob<readonly Case[]>('./columns/*.ts', {
  eager: true,
  import: 'default',
});

beforeAll(async () => {
  storage.set('app_language', 'zh-CN');
  await initLanguage();
});

it('every language has a file of cases in words/columns', () => {
  // Cuts the folder and the three characters of '.ts', so './columns/naxi.ts' gives 'naxi'.
  const described = Object.keys(files).map((path) => path.slice('./columns/'.length, -3));
  // Compared both ways: a language without a file fails, and so does a file without a language.
  expect(described.sort()).toEqual(Object.keys(LANGUAGES).sort());
});

describe.each(Object.entries(files))('%s', (path, cases) => {
  const language = getLanguage(path.slice('./columns/'.length, -3));

  it.each(cases)('reads $row', async ({ row, ...expected }) => {
    // Derived columns are laid over the row's own and win where names clash.
    const derived = { ...row, ...language.derive?.(row) };
    // Each screen makes the word anew from its row.
    const word = toWord(language, toWord(language, row).fullData);
    const { word: headword, reading, more, meaning } = cardOf(word, language, 'zh-CN');
    const opened = rowOf(language, word);
    const sections = shownSections(opened, language, 'zh-CN');
    // Empty texts are dropped from the card and the word screen, so a missing reading leaves no
    // gap to expect.
    const shown = {
      dictionary: [
        textOf(derived, language, 'word'),
        ...shownLines(derived, language).map(({ text }) => text),
      ],
      card: [headword, reading, ...more, meaning].filter(Boolean),
      detail: [
        recordText(opened, language, 'word'),
        ...sections.flatMap(({ text, entries }) => [
          text,
          ...entries.map(({ lines }) => lines.join(' / ')),
        ]),
      ].filter(Boolean),
    };
    // Screens a case leaves out go unchecked, but a list that is given must match in length and
    // order.
    expect(shown).toMatchObject(expected);

    const search = await dictionaryOf(language).search([derived], language);
    // The shown headword and meaning, when not empty, must each find the row again.
    for (const field of ['word', 'meaning']) {
      const text = textOf(derived, language, field);
      if (text) expect(await search(text), text).toEqual([derived]);
    }
  });
});
