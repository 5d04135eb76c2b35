import { pinyin } from 'pinyin-pro';
import ToJyutping from 'to-jyutping';
import { expect, it } from 'vitest';
import { dialects, inBeijing, inGuangzhou } from './dialects';
import { table } from './table';

const inPinyin = (hanzi: string) => pinyin(hanzi, { multiple: true, type: 'array' });
const inJyutping = (hanzi: string, [traditional = hanzi]: string) =>
  ToJyutping.getJyutpingCandidates(traditional)[0]?.[1] ?? [];

it.each([
  ['官话/北京', inPinyin, inBeijing],
  ['粤语/广州', inJyutping, inGuangzhou],
])('%s: the rule agrees with the sources in 99 of 100 characters', (place, spell, sound) => {
  const known = table('dialects.csv').filter((row) => row[place] && !row.words);
  const others = known.filter(({ hanzi = '', forms = '', [place]: readings = '' }) => {
    const byRule = spell(hanzi, forms).map(sound);
    return !readings.split(' ').some((reading) => byRule.includes(reading));
  });
  expect(known.length).toBeGreaterThan(2500);
  expect(others.length / known.length).toBeLessThan(0.01);
});

it('what no source has stays empty, but for places with a rule', () => {
  const [, row = ''] = /^这,(.*)$/m.exec(dialects()) ?? [];
  expect(row.split(',').filter(Boolean)).toEqual(['這', 'tʂɤ⁵¹', 'ʧɛ²³']);
});

it.each([
  ['没', 'mei³⁵ mo⁵¹'],
  ['了', 'lə liau²¹⁴'],
])('of two readings in Beijing, that of today stands first: %s', (hanzi, readings) => {
  expect(dialects()).toMatch(new RegExp(`^${hanzi},[^,]*,,${readings},`, 'm'));
});
