import { describe, expect, it } from 'vitest';
import { press, segment, type KeyboardEvent } from './candidates';
import { jiaguwen } from './jiaguwen';
import { nushu } from './nushu';
import { typingInto } from './typing';

describe('a key', () => {
  it.each<[key: string, buffer: string, candidates: string[], rest: string, ...KeyboardEvent[]]>([
    ['a', 'm', ['A'], 'ma'],
    ['space', 'ma', ['A', 'B'], '', ['character-selected', 'A']],
    ['space', 'v', [], 'v', ['character-selected', ' ']],
    ['newline', 'ma', ['A'], '', ['character-selected', '\n']],
    ['delete', 'ma', ['A'], 'm'],
    ['delete', '', [], '', ['delete']],
    ['clear', 'ma', ['A'], '', ['clear']],
    ['confirm', 'ma', ['A'], '', ['character-selected', 'A']],
    ['confirm', 'v', [], '', ['submit-comment', 'v'], ['clear']],
    ['confirm', '', [], '', ['confirm']],
  ])(
    '%s with "%s" typed and the candidates %j leaves "%s"',
    (key, buffer, found, rest, ...events) => {
      expect(press(key, buffer, found)).toEqual({ buffer: rest, events });
    },
  );
});

describe('typed letters', () => {
  const reads =
    (...readings: string[]) =>
    (piece: string) =>
      readings.some((reading) => reading.startsWith(piece));

  it.each([
    ['mama', ['ma'], ['ma', 'ma']],
    ['vma', ['ma'], ['ma']],
    ['vv', ['ma'], []],
    ['abcdefg', ['abcdefg', 'g'], ['abcdef', 'g']],
  ])('%s with the readings %j are the pieces %j', (buffer, readings, pieces) => {
    expect(segment(buffer, reads(...readings))).toEqual(pieces);
  });

  const lookup = nushu.lookupIn({
    A: { pronunciations: { mang2: '忙' } },
    B: { pronunciations: { ma3: '马', lo5: '罗' } },
    C: { pronunciations: { mang2: '盲' } },
  });

  it.each([
    ['man', ['A', 'C']],
    ['ma', ['A', 'B', 'C']],
    ['lo', ['B']],
    ['mama', ['AA']],
    ['lovman', ['BA']],
    ['v', []],
    ['', []],
  ])('"%s" offer the Nüshu characters %j', (buffer, candidates) => {
    expect(lookup(buffer)).toEqual(candidates);
  });
});

describe('the text of a host', () => {
  it.each<[told: string, events: KeyboardEvent[], text: string]>([
    [
      'characters',
      [
        ['character-selected', '𛆁𛈬'],
        ['character-selected', ' '],
      ],
      '女𛆁𛈬 ',
    ],
    ['a deletion', [['character-selected', '𛆁'], ['delete'], ['delete'], ['delete']], ''],
    ['letters without a match', press('confirm', 'v', []).events, '女'],
    ['the wish to clear all', [...press('confirm', 'v', []).events, ['clear']], ''],
    [
      'the same wish on oracle bones',
      [...press('confirm', 'v', [], jiaguwen).events, ...press('clear', '', [], jiaguwen).events],
      '',
    ],
  ])('follows %s', (_, events, expected) => {
    let text = '女';
    const typing = typingInto((change) => (text = change(text)));
    for (const [name, typed = ''] of events) typing[name](typed);
    expect(text).toBe(expected);
  });
});
