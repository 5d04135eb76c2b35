/*
 * Parses the finished CSV back into cards, so that these checks cover its header and quoting too.
 */
import Papa from 'papaparse';
import { expect, it } from 'vitest';
import { zhuangCards } from './zhuangCards';

const cards = Papa.parse<Record<string, string>>(zhuangCards(), { header: true }).data;
const cardOf = (character: string) => cards.find(({ Headword }) => Headword === character);

it('a card tells the word that its character writes, not others of the same sound', () => {
  // Spreading splits by code point, which keeps characters of two UTF-16 units whole.
  const said = [...'𤟛蛌辰𭸱𮜃'].map((character) => cardOf(character)?.Definition);
  expect(said).toEqual(['兔子', '青蛙（小）', '发抖；震动', '狗', '回；回来']);
});

it('a character that no face draws shows its radical and strokes', () => {
  expect(cardOf('𰂡')).toMatchObject({ Zhuang: 'de', parts: '人 + 9', unicode: 'U+300A1' });
});
