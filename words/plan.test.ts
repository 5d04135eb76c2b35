import { expect, it } from 'vitest';
import type { Word } from './entry';
import { continuePlan } from './plan';

const word = (text: string, meaning = ''): Word => ({
  meaning,
  word: text,
  reading: '',
  pos: '',
  zh: '',
  en: '',
  source: '',
});

const words = [
  ...Array.from({ length: 30 }, (_, place) => word(`w${place}`, `m${place}`)),
  word('own'),
  word('other'),
];
const plan = continuePlan([], words);
const without = (text: string) => words.filter((entry) => entry.word !== text);
const withInstead = (old: string, name: string) =>
  plan.map((lessons) => lessons.map((names) => names.map((one) => (one === old ? name : one))));

it.each([
  ['words in another order', [...words].reverse(), plan],
  ['another spelling', [...without('w3'), word('W3', 'm3')], plan],
  ['new words', [word('new'), ...words, word('w', 'm')], [...plan, [['“new”', 'm']], []]],
  ['a word that went', without('w3'), plan],
  ['a new word for one that went', [word('new'), ...without('w3')], withInstead('m3', '“new”')],
  [
    'a shared meaning for a word, beside a new one',
    [word('new'), ...without('own'), word('own', 'shared')],
    [...withInstead('“own”', 'shared'), [['“new”']], []],
  ],
])('a course keeps its places with %s', (_, list, expected) => {
  const continued = continuePlan(plan, list);
  expect(continued).toEqual(expected);
  expect(continuePlan(continued, list)).toEqual(expected);
});
