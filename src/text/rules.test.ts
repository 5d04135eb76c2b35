import { describe, expect, it } from 'vitest';
import {
  characterEntry,
  everyCharacter,
  anywhere,
  firstText,
  koreanWord,
  eightQuestions,
  type TierOf,
} from './rules';
import { searchableAlike } from './similar';

/** The entries that a rule finds, best first, each under its first text. */
const order = (rule: TierOf, query: string, entries: string[][]) =>
  entries
    .map((texts) => ({ name: texts[0], tier: rule(texts, query) }))
    .filter(({ tier }) => tier !== undefined)
    .sort((a, b) => (a.tier as number) - (b.tier as number))
    .map(({ name }) => name);

describe('entries are ranked', () => {
  it.each<[string, TierOf, string, string[][], string[]]>([
    [
      'one of several senses before a part of a word',
      anywhere,
      '水',
      [
        ['a', '水果'],
        ['b', '河；水'],
      ],
      ['b', 'a'],
    ],
    [
      'equal ones first',
      anywhere,
      'ma',
      [
        ['mama', ''],
        ['x', 'ma'],
        ['y', 'z'],
      ],
      ['x', 'mama'],
    ],
    [
      'by the first text that holds the query',
      firstText,
      'ma',
      [
        ['xma', 'ma'],
        ['b', 'ma'],
        ['max', ''],
      ],
      ['b', 'max', 'xma'],
    ],
    [
      'by characters that stand apart',
      everyCharacter,
      '小 狗',
      [
        ['a', '狗很小'],
        ['小 狗', ''],
        ['b', '狗'],
      ],
      ['小 狗', 'a'],
    ],
    [
      'by common characters that begin with a letter',
      everyCharacter,
      'd',
      [
        ['a', '大'],
        ['b', '小'],
        ['c', 'id'],
      ],
      ['c', 'a'],
    ],
    [
      'by eight questions',
      eightQuestions,
      'sun',
      [
        ['sunny', 'sunday', '', ''],
        ['x', 'sun', '', ''],
        ['sun', '', '', ''],
        ['y', '', '', 'the sun'],
      ],
      ['sun', 'x', 'sunny', 'y'],
    ],
    [
      'by the beginning of a later text, too',
      eightQuestions,
      '牛',
      [
        ['snail', '', '', '蜗牛'],
        ['calf', '', '', '牛犊'],
        ['cow', '', '', '牛；黄牛'],
      ],
      ['cow', 'calf', 'snail'],
    ],
    ['also in a cell full of blanks', anywhere, '水', [['a', `水${' '.repeat(50_000)}果`]], ['a']],
    [
      'by the tokens of a Korean word',
      koreanWord,
      '물',
      [
        ['강물', '河水', '', ''],
        ['물고기', '鱼', '', ''],
        ['찬 물', '凉水', '', ''],
        ['x', '', '', '물'],
      ],
      ['찬 물', '물고기', 'x', '강물'],
    ],
    [
      'by the reading for Latin letters',
      characterEntry,
      'ma',
      [
        ['ma', 'x', ''],
        ['马', 'ma', ''],
        ['慢', 'man', ''],
      ],
      ['马', '慢', 'ma'],
    ],
  ])('%s', (_, rule, query, entries, expected) => {
    expect(order(rule, query, entries)).toEqual(expected);
  });

  it('with slips forgiven, the closest first', async () => {
    const words = ['kielien', 'kun', 'kielie', 'wakielie', 'kielia', 'kelia', 'usu', 'kielien x'];
    const found = await searchableAlike(
      words.map((word) => ({ word })),
      [['word']],
    );
    const search = (query: string) => found(query).map(({ word }) => word);
    expect(search('kielie')).toEqual([
      'kielie',
      'kielien',
      'kielien x',
      'wakielie',
      'kielia',
      'kelia',
    ]);
    expect(search('kum')).toEqual(['kun']);
    expect(search('zzz')).toEqual([]);
  });
});
