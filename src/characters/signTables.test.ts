import { beforeAll, describe, expect, it } from 'vitest';
import { loadHanzi } from '@/text/hanzi';
import { findSigns, SIGN_TABLES, type SignTable } from './signTables';

beforeAll(loadHanzi);

const table = (route: string) => SIGN_TABLES[`/pages/${route}`] as SignTable;

describe('the letters of a script', () => {
  it.each([
    ['character/dailu', [11, 21, 21, 8, 6]],
    ['character/uighur', [32, 32, 8, 11]],
    ['memo/yangwen-char', [26]],
    ['memo/zhongshanzhuan', [2278]],
    ['memo/chuguoboshu', [1102]],
    ['memo/niaochongzhuan', [3246]],
    ['memo/daojiaoyunzhuan', [914]],
  ])('%s', (route, counts) => {
    const { sections } = table(route);
    expect(sections.map(({ signs }) => signs.length)).toEqual(counts);
    expect(sections.flatMap(({ signs }) => signs).every(({ label }) => label)).toBe(true);
  });

  it.each([
    ['character/dailu', '-', [0, 0, 0, 8, 0]],
    ['character/dailu', '阳', [0, 0, 0, 0, 3]],
    ['character/dailu', '55', [0, 0, 0, 0, 1]],
    ['character/uighur', 'sh', [0, 1, 0, 0]],
    ['character/uighur', '1', [0, 0, 0, 2]],
  ])('%s, "%s"', (route, query, counts) => {
    const { sections } = table(route);
    expect(sections.map(({ signs }) => findSigns(table(route), signs, query).length)).toEqual(
      counts,
    );
  });

  it('of the cloud seals are found in both forms', () => {
    const seals = table('memo/daojiaoyunzhuan');
    const signs = seals.sections[0]?.signs ?? [];
    const found = findSigns(seals, signs, '當发發');
    expect(found.map(({ sign, also }) => `${sign} ${also}`)).toEqual(['当 當', '发 發', '發 發']);
    expect(signs.filter(({ sign, also }) => sign !== also)).toHaveLength(306);
  });

  it.each([
    ['zhongshanzhuan', '山 水！你abc', ['山', '水', '']],
    ['chuguoboshu', '龙', ['龍']],
    ['niaochongzhuan', '龍', ['龙']],
  ])('of the catalogue %s are looked up one by one: "%s"', (name, query, glyphs) => {
    const catalogue = table(`memo/${name}`);
    const signs = catalogue.sections[0]?.signs ?? [];
    expect(findSigns(catalogue, signs, query).map(({ sign }) => sign)).toEqual(glyphs);
  });
});
