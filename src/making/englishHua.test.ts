import { describe, expect, it } from 'vitest';
import { convertEnglishToChinese } from './englishHua';
import { addParts, filterWords, layOver, listWords, searchWords, sortWords } from './sinicization';

describe('an English text', () => {
  const mapping = {
    a: '啊',
    hello: { ipa: '哈喽', zhuyin: 'ㄏㄚ' },
    world: { ipa: ' ', zhuyin: '沃德' },
    walk: '沃克',
    walks: { ipa: '', zhuyin: ' ' },
    five: 5,
    none: '',
    dont: '懂特',
  };
  it.each([
    ['  Hello,\n WORLD! ', 'ipa', '哈喽 沃德'],
    ['hello world walk', 'zhuyin', 'ㄏㄚ 沃德 沃克'],
    ["don't walking apple", 'ipa', '懂特 沃克 啊'],
    // The entry of "walks" is blank, and that of "walk" isn't used in its place.
    ['walks', 'ipa', 'walks'],
    ['five none café', 'ipa', '5 none caf'],
    ['constructor __proto__ Valueof', 'ipa', 'constructor proto valueof'],
    ['1, 2 — 3!', 'ipa', ''],
  ])('%j is written as %s', (text, format, written) => {
    expect(convertEnglishToChinese(text, mapping, format)).toBe(written);
  });
});

it.each([
  [undefined, '沃特', '沃特'],
  ['  ', '沃特', '沃特'],
  ['沃特', '沃特', '沃特'],
  ['沃特', '窝特', '沃特 / 窝特'],
  ['沃特 / 窝特', '沃特 / 窝特', '沃特 / 窝特'],
  ['沃特', '沃特 / 窝特 /  窝特', '沃特 / 窝特'],
  [' 沃特 ', '沃特', ' 沃特 '],
  ['', '沃\n特', '沃 特'],
])('%j with %j added is %j', (written, typed, together) => {
  expect(addParts(written, typed)).toBe(together);
});

describe('the words of the shared file', () => {
  const map = {
    water: { 汉化: '沃特', 国际音标: 'wɔtə', 释义: '水' },
    Apple: { 汉化: ' ', 释义: '苹果' },
    bread: { 释义: '面包' },
    about: { 汉化: '厄堡特' },
  };
  const words = listWords(map);
  const names = (list: readonly { word: string }[]) => list.map(({ word }) => word).join(' ');

  it('are filtered, searched and sorted', () => {
    expect(names(filterWords(words, 'incomplete'))).toBe('Apple bread');
    expect(names(filterWords(words, 'completed'))).toBe('water about');
    expect(names(filterWords(words, 'other'))).toBe('water Apple bread about');
    expect(names(searchWords(words, ' APP '))).toBe('Apple');
    expect(names(searchWords(words, '堡'))).toBe('about');
    expect(names(searchWords(words, '面'))).toBe('bread');
    expect(names(searchWords(words, 'wɔ'))).toBe('');
    expect(names(sortWords(words, 'alphabetical'))).toBe('about Apple bread water');
    expect(names(sortWords(words, 'status'))).toBe('Apple bread about water');
    expect(names(sortWords(words, 'original'))).toBe('water Apple bread about');
  });

  it('keep what they have when a copy with more is laid over them', () => {
    const copy = { water: { 汉化: '窝特', 释义: '?' }, Apple: { 汉化: '阿婆' }, unknown: {} };
    expect(layOver(map, copy)).toEqual({
      ...map,
      water: { ...map.water, 汉化: '沃特 / 窝特' },
      Apple: { 汉化: '阿婆', 释义: '苹果' },
    });
    expect(layOver(map, { water: { 汉化: '沃特' }, bread: {} })).toBe(map);
  });
});
