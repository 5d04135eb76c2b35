import { readFileSync } from 'node:fs';
import { isDeepStrictEqual } from 'node:util';
import { expect, it } from 'vitest';
import { CARD_SETS } from '@/characters/cardSets';
import { setLanguage } from '@/i18n';
import { explainer } from '@/text/meanings';
import { withoutRemarks } from '@/text/senses';
import type { StudyLanguage } from '@/languages/types';
import { shownSections } from '@/word/sections';
import { hannomCards } from './hannomCards';
import { readWords } from './make';
import { hannomPairs, split } from './maps';
import { at, table } from './table';

const file = at('../content/汉喃字越南语学习/汉喃词条大全/汉喃文字典.json');
const cards = JSON.parse(readFileSync(file, 'utf8')) as Record<string, string>[];
const readings = new Map(cards.map((card) => [card.汉喃字, card.越南语]));
const words = readWords('hannom');

it('a card says how its character is read every day', () => {
  const read = [...'水東女父北春愛雨三月人'].map((character) => readings.get(character));
  expect(read.join(' ')).toBe('thuỷ đông nữ phụ bắc xuân ái vũ tam nguyệt nhân');
});

it('a card tells the meaning of each reading, and those that only the Chinese word has', () => {
  const told = new Map(cards.map((card) => [card.汉喃字, card.释义]));
  expect([...'群沛羅水月𠊛㓟'].map((character) => told.get(character))).toEqual([
    '还，仍然（còn）；群（quần）',
    '必须，正确（phải）；充沛（汉语）',
    '是（là）；网，罗列（la）',
    '水（thuỷ）；水（nước）',
    '月亮；月份',
    '人',
    expect.stringMatching(/^to peel, .* \(Chinese\)$/),
  ]);
  expect(cards.find((card) => card.汉喃字 === '沛')).toMatchObject({
    读音1: 'phải',
    '读音1（释义）': '必须；正确',
    '读音1（en）': 'must; right, correct',
    '汉语（释义）': '充沛',
  });
});

it('a meaning belongs to a reading that its character has', () => {
  const readingsOf = new Map(
    cards.map((card) => [card.汉喃字, `${card.越南语}, ${card.又音}`.split(', ')]),
  );
  const lists = [
    ...table('maps/hannom-senses.csv').flatMap(({ reading = '', characters }) =>
      split(characters).map((character) => [character, reading]),
    ),
    ...table('maps/hannom-meanings.csv').map(({ character, reading }) => [character, reading]),
  ];
  const lost = lists.filter(
    ([character, reading]) => reading && !readingsOf.get(character)?.includes(reading),
  );
  // The list marks these readings so that no card has them.
  const unread = table('maps/hannom-senses.csv').filter(({ zh }) => zh === '-');
  expect(lost).toEqual(unread.map(({ characters, reading }) => [characters, reading]));
  const empty = cards.filter((card) =>
    Object.keys(card).some((column) => /^读音\d+$/.test(column) && !card[`${column}（释义）`]),
  );
  expect(empty).toEqual([]);
});

it.each([
  ['塘 đường', 'road', true],
  ['美 mỹ', 'America; beautiful', false],
  ['不 bất', 'not', true],
  ['𧹋 vay', 'to borrow', false],
  ['𩅹 mưa', 'rain; to rain', true],
  ['稚 trẻ', 'young; child', true],
  ['𢠩 mơ', 'to dream', true],
])('%s means "%s"; the shared meanings translate that rightly: %s', (name, english, areRight) => {
  const [character, reading] = name.split(' ');
  const card = cards.find((card) => card.汉喃字 === character) ?? {};
  const column = Object.keys(card).find(
    (column) => /^读音/.test(column) && card[column] === reading,
  );
  expect(card[`${column}（en）`]).toBe(english);
  expect(card[`${column}（*）`]).toBe(areRight ? undefined : english);
});

it('where the shared meanings translate a reading, they give all its meanings and no others', () => {
  const stored = (name: string) =>
    JSON.parse(readFileSync(at(`../content/meanings/${name}.json`), 'utf8'));
  const explain = explainer(stored('en'), { senses: stored('senses/en') });
  const inOtherWords = new Set(
    table('maps/hannom-told.csv').map(({ zh, en, told }) => `${zh} ${en} ${told}`),
  );
  const wordsIn = (english = '') =>
    (english.toLowerCase().match(/[a-z]+/g) ?? []).filter((word) => !/^(to|an?|the)$/.test(word));
  const wrong = cards.flatMap((card) =>
    Object.keys(card).flatMap((column) => {
      const [, name] = /^(读音\d+|汉语)（释义）$/.exec(column) ?? [];
      const [zh = '', en, others] = [card[column], card[`${name}（en）`], card[`${name}（*）`]];
      const text = explain(zh) ?? '';
      if (!name || !en || others || inOtherWords.has(`${zh} ${en} ${text}`)) return [];
      const told = wordsIn(withoutRemarks(text));
      const isAll = en
        .split('; ')
        .every((sense) => wordsIn(sense).some((word) => told.includes(word)));
      return isAll && told.every((word) => wordsIn(en).includes(word)) ? [] : [[zh, en, told]];
    }),
  );
  expect(wrong).toEqual([]);
});

it("Unicode's English is no meaning for readers of Chinese and Vietnamese who have another one", async () => {
  await setLanguage('zh-CN');
  const card = cards.find((card) => card.汉喃字 === '梂') ?? {};
  const toldTo = (reader: string) =>
    shownSections(card, CARD_SETS.get('hannom')?.about as StudyLanguage, reader)
      .find(({ field }) => field === 'inChinese')
      ?.entries.flatMap(({ lines }) => lines);
  expect(['zh-CN', 'zh-TW', 'vi'].map(toldTo)).toEqual([['qiú'], ['qiú'], ['qiú']]);
  expect(['en', 'fr'].map(toldTo)).toEqual(Array(2).fill(['qiú', 'acorn cup']));
});

it('the cards of the commonest characters tell readers of Chinese each meaning in Chinese', () => {
  const foreign = cards
    .slice(0, 300)
    .flatMap((card) =>
      Object.entries(card).filter(
        ([column, text]) =>
          /^(读音\d+|汉语)（释义）$/.test(column) && !/\p{Script=Han}/u.test(text),
      ),
    );
  expect(foreign).toEqual([]);
});

it('a card has the pinyin that goes with the meaning it tells', () => {
  const pinyin = new Map(cards.map((card) => [card.汉喃字, card.pinyin]));
  const read = [...'切都的還應鋪將長樂'].map((character) => pinyin.get(character));
  expect(read.join(' ')).toBe('qiè dū dì huán yìng pù jiàng zhǎng yuè');
});

it('each meaning is also told in English, and in Vietnamese where others get English', () => {
  const lists = ['senses', 'meanings'].flatMap((name) => table(`maps/hannom-${name}.csv`));
  expect(lists.filter(({ zh, en }) => zh !== '-' && !en)).toEqual([]);
  const foreign = cards.flatMap((card) =>
    Object.keys(card).filter((name) => name.endsWith('（*）') && !card[name.replace('*', 'vi')]),
  );
  expect(foreign).toEqual([]);
});

it('each character that the converter writes has a card', () => {
  const written = hannomPairs(words).flatMap(
    ([, hannom]) => hannom.match(/\p{Script=Han}/gu) ?? [],
  );
  expect(written.filter((character) => !readings.has(character))).toEqual([]);
});

it('the cards follow our words and tables; `npm run characters` brings them up to date', () => {
  const kept = new Map(
    table('maps/hannom-meanings.csv').map(({ character, reading }) => [character, reading]),
  );
  /** Unicode's English: with the reading that kept the Chinese meaning, else with the Chinese. */
  function definitionOf(card: Record<string, string>): string | undefined {
    const column = Object.keys(card).find(
      (name) => /^读音\d+$/.test(name) && card[name] === kept.get(card.汉喃字),
    );
    return card[`${column ?? '汉语'}（en）`] ?? card['汉语（释义）'];
  }
  const known = new Map(
    cards.map((card) => [
      card.汉喃字 ?? '',
      {
        kVietnamese: `${card.越南语} ${card.又音?.replaceAll(',', '') ?? ''}`,
        kDefinition: definitionOf(card),
        kMandarin: card.pinyin,
      },
    ]),
  );
  const old = hannomCards(known, words).filter(
    (card, place) => !isDeepStrictEqual(card, cards[place]),
  );
  expect(old).toEqual([]);
});

it('the Kangxi cards tell the meanings of our tables; `npm run characters` brings them up to date', () => {
  const place = at('../content/汉字字典大全_康熙字典/康熙字典.json');
  const kangxi = JSON.parse(readFileSync(place, 'utf8')) as Record<string, string>[];
  const told = new Map(
    ['hannom-meanings', 'kangxi'].flatMap((name) =>
      table(`maps/${name}.csv`).flatMap(({ character, zh }) => (zh ? [[character, zh]] : [])),
    ) as [string, string][],
  );
  const english = new Map(table('maps/kangxi.csv').map(({ character, en }) => [character, en]));
  const old = kangxi.filter(
    ({ Orig = '', Trans = '', zh }) =>
      zh !== told.get(Orig) || !Trans.endsWith(english.get(Orig) ?? ''),
  );
  expect(old).toEqual([]);
});
