import { readFileSync } from 'node:fs';
import { isDeepStrictEqual } from 'node:util';
import { expect, it } from 'vitest';
import { hannomCards } from './hannomCards';
import { readWords } from './make';
import { hannomPairs } from './maps';
import { at } from './table';

const file = at('../content/汉喃字越南语学习/汉喃词条大全/汉喃文字典.json');
const cards = JSON.parse(readFileSync(file, 'utf8')) as Record<string, string>[];
const readings = new Map(cards.map((card) => [card.汉喃字, card.越南语]));
const words = readWords('hannom');

it('a card says how its character is read every day', () => {
  const read = [...'水東女父北春愛雨三月人'].map((character) => readings.get(character));
  expect(read.join(' ')).toBe('thuỷ đông nữ phụ bắc xuân ái vũ tam nguyệt nhân');
});

it('a card says first what its character means by itself, then what it was borrowed for', () => {
  const means = new Map(cards.map((card) => [card.汉喃字, card.释义]));
  expect([...'我斧月羅𠊛'].map((character) => means.get(character))).toEqual([
    '我；摔倒；跌倒',
    '斧头；锤子',
    '月亮；月份',
    '网；罗列；是',
    '人',
  ]);
});

it('each character that the converter writes has a card', () => {
  const written = hannomPairs(words).flatMap(
    ([, hannom]) => hannom.match(/\p{Script=Han}/gu) ?? [],
  );
  expect(written.filter((character) => !readings.has(character))).toEqual([]);
});

it('the cards follow our words and tables; `npm run characters` brings them up to date', () => {
  const known = new Map(
    cards.map(({ 汉喃字: character = '', 越南语, 又音 = '', 释义 = '', en, pinyin }) => [
      character,
      {
        kVietnamese: `${越南语} ${又音.replaceAll(',', '')}`,
        kDefinition: en ?? /^\P{Script=Han}.*/u.exec(释义)?.[0],
        kMandarin: pinyin,
      },
    ]),
  );
  const old = hannomCards(known, words).filter(
    (card, place) => !isDeepStrictEqual(card, cards[place]),
  );
  expect(old).toEqual([]);
});
