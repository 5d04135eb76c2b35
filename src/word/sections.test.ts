import { describe, expect, it } from 'vitest';
import { getLanguage } from '@/languages';
import { recordText, senseLines, shownSections } from './sections';

/** What a screen shows, as "label: text", with the lines of a list parted by "/". */
function shown(code: string, record: Record<string, unknown>, reader = 'zh-CN') {
  const language = getLanguage(code);
  return [
    recordText(record, language, 'word'),
    ...shownSections(record, language, reader).map(
      ({ label, text, entries }) =>
        `${label}: ${text}${entries.map((lines) => lines.join('/')).join(' ')}`,
    ),
  ];
}

describe('a word screen finds its fields', () => {
  it.each<[string, Record<string, unknown>, string[]]>([
    [
      'huyu',
      { word: 'x', fullData: { 沪语: '侬好', wupin: 'non ho', 释义: '你好', pos: '短语' } },
      ['侬好', 'pinyinLabel: non ho', 'definition: 你好', 'posLabel: 短语'],
    ],
    ['huyu', { word: 'x', fullData: { word: 'y' } }, ['y']],
    ['ningbohua', { 宁波话: '阿拉', 釋義: '我們' }, ['阿拉', 'definition: 我們']],
    [
      'suzhouhua',
      { word: 'x', pinyin: 'y', meaning: 'z', fullData: { 词头: '倷', 音节: 'ne', 释义: '你' } },
      ['倷', 'pinyinLabel: ne', 'definition: 你'],
    ],
    ['chaozhouhua', { 潮语: '汝' }, ['汝', 'teochew: 汝', 'teochewPinyin: ', 'mandarin: ']],
    ['dawoer', { word: 'nek', pos: '数词', definition: '一' }, ['nek', 'definition: 一']],
    [
      'zangyu',
      { word: 'ང', pinyin: 'nga', definition: '❶我❷五' },
      ['ང', 'latinTranscription: nga', 'definition: ❶我\n❷五'],
    ],
    [
      'wenzhouhua',
      { word: '眙', definition: '看', examples: ['一', { content: '二', audio: 'b' }] },
      ['眙', 'definition: 看', 'examples: 一 二'],
    ],
    ['wenzhouhua', { word: '眙', examples: '一｜二｜' }, ['眙', 'examples: 一 二']],
    [
      'hannom',
      {
        汉喃字: '𠄩',
        越南语: 'hai',
        '例词1（汉喃字）': '𠄩𨑮',
        '例词1（越南语）': 'hai mươi',
        '例词2（释义）': '第二',
        '例词3（越南语）': 'ba',
      },
      ['𠄩', 'vietnamese: hai', 'exampleWords: 𠄩𨑮/hai mươi ba'],
    ],
  ])('%s: %o', (code, record, expected) => {
    expect(shown(code, record)).toEqual(expected);
  });

  const nushu = { word: '𛆁', phonetic: 'njyu13', dialect: '女', mandarin: '女儿', en: 'daughter' };

  it.each([
    ['zh-TW', ['dialectExpression: 女', 'mandarinExpression: 女儿']],
    ['en', ['English: daughter']],
    ['de', ['Deutsch: daughter']],
    ['km', ['ភាសាខ្មែរ: daughter']],
  ])('Nüshu explains itself to readers of %s', (reader, meaning) => {
    expect(shown('nushu', nushu, reader)).toEqual(['𛆁', 'romanization: njyu13', ...meaning]);
  });
});

describe('senses', () => {
  it.each([
    ['❶ a ❷ b', '❶ a\n❷ b'],
    ['1. a\n2. b', '1. a\n2. b'],
    ['a (1) b', 'a\n(1) b'],
    ['3.5', '3.5'],
  ])('"%s" begin their lines', (text, lines) => {
    expect(senseLines(text)).toBe(lines);
  });
});
