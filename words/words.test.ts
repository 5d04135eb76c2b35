/*
 * Checks the word lists and shared meanings for consistency, then compares the texts that
 * `makeFiles` builds with those stored under `content`. The lists are loaded once, before the
 * tests are declared, and each gets its own group of tests. Most checks gather the offending
 * entries and expect none, so a failure names them all at once.
 */
import { readFileSync } from 'node:fs';
import { describe, expect, it } from 'vitest';
import { meaningsIn } from '@/text/senses';
import { makeFiles, meanings, readLists, readWords, sources } from './make';

const lists = await readLists();

/**
 * Keeps second and later occurrences: of a, b, a, a it returns a, a.
 */
const doubled = (texts: readonly string[]) =>
  texts.filter((text, place) => texts.indexOf(text) !== place);

it('every meaning has an id of its own, and a text in Chinese and in English', () => {
  expect(doubled(meanings.map(({ id }) => id))).toEqual([]);
  expect(meanings.filter(({ unit, pos, zh, en }) => !(unit && pos && zh && en))).toEqual([]);
});

describe.each(lists)('the words of %s', (code, list) => {
  const words = readWords(code);
  const ids = new Set(meanings.map(({ id }) => id));

  it('are spelled as their language is, say what they mean and name their source', () => {
    const faults = words.flatMap((entry) => {
      const { meaning, word, reading, pos, zh, en, source } = entry;
      // A passed check leaves a falsy value, which the filter drops. A noun glossed "to run" is
      // faulted, but "to run; a run" is not.
      const wrong = [
        !list.word.test(word) && 'word',
        list.reading && reading && !list.reading.test(reading) && 'reading',
        meaning && !ids.has(meaning) && 'meaning',
        !zh && 'zh',
        pos === '名词' && /^to [^;]+$/.test(en) && 'part of speech',
        !source.split('+').every((key) => sources.has(key)) && 'source',
        [word, reading, zh].some((text) => text !== text.trim() || text !== text.normalize()) &&
          'white space or form',
      ].filter(Boolean);
      return wrong.length > 0 ? [`${word} ${reading}: ${wrong.join(', ')}`] : [];
    });
    expect(faults).toEqual([]);
    expect(words.length).toBeGreaterThan(0);
  });

  it('say in English all that they mean, where that is more than the shared meaning', () => {
    const sensesOf = (zh: string) => meaningsIn(zh.split('。')[0] ?? '');
    // Without a shared meaning, `shared?.en` is undefined, so the entry passes. Otherwise it fails
    // only if its English equals the shared one while its Chinese, up to the first 。, adds a
    // sense.
    const narrow = words.filter(({ meaning, zh, en }) => {
      const shared = meanings.find(({ id }) => id === meaning);
      const senses = sensesOf(zh);
      return (
        senses.length > 1 &&
        en === shared?.en &&
        !senses.every((sense) => sensesOf(shared.zh).includes(sense))
      );
    });
    expect(narrow.map(({ word, zh, en }) => `${word} ${zh}: ${en}`)).toEqual([]);
  });

  it('are listed only once', () => {
    expect(doubled(words.map(({ word, reading, zh }) => `${word} ${reading} ${zh}`))).toEqual([]);
    // Entries without a meaning are dropped first, or they would count as duplicates of each
    // other.
    expect(doubled(words.map(({ meaning }) => meaning).filter(Boolean))).toEqual([]);
  });
});

it('the store holds what the lists say; `npm run words` brings it up to date', async () => {
  // A file that doesn't exist yet makes the read throw, instead of being listed as old.
  const old = [...(await makeFiles())].filter(
    ([path, text]) => readFileSync(new URL(`../content/${path}`, import.meta.url), 'utf8') !== text,
  );
  expect(old.map(([path]) => path)).toEqual([]);
});
