// @vitest-environment jsdom
import { describe, expect, it, vi } from 'vitest';
import { getLanguage, type StudyLanguage } from '@/languages';
import { rowOf } from '@/languages/word';
import { senseLines } from '@/text/senses';
import { openedRecord } from '@/vocabulary/openedRecord';
import { soundOfWord } from './reading';
import { joinedSections, recordText, shownSections, signsOf } from './sections';

/** The sections of a word's screen as "label: text"; the lines of a list are joined by "/". */
function shown(code: string, record: Record<string, unknown>, reader = 'zh-CN') {
  const language = getLanguage(code);
  const row = rowOf(language, record);
  return [
    recordText(row, language, 'word'),
    ...shownSections(row, language, reader).map(
      ({ label, text, entries }) =>
        `${label}: ${text}${entries.map(({ lines }) => lines.join('/')).join(' ')}`,
    ),
  ];
}

describe('a word screen finds its fields', () => {
  // A label with nothing behind it, such as teochewPinyin, belongs to a section marked `always`;
  // others go when their text is empty. In '一｜二｜' the cut leaves an empty third entry, which
  // `listed` drops for having no lines. Of the numbered hannom examples the second fills only its
  // meaning and makes no entry, while the third stays with its Vietnamese alone.
  it.each<[string, Record<string, unknown>, string[]]>([
    [
      'huyu',
      { word: 'x', fullData: { 沪语: '侬好', wupin: 'non ho', 释义: '你好', pos: '短语' } },
      ['侬好', 'romanization: non ho', 'definition: 你好', 'posLabel: 短语'],
    ],
    ['huyu', { word: 'x', fullData: { word: 'y' } }, ['y']],
    ['ningbohua', { 宁波话: '阿拉', 釋義: '我們' }, ['阿拉', 'definition: 我們']],
    [
      'suzhouhua',
      { word: 'x', pinyin: 'y', meaning: 'z', fullData: { 词头: '倷', 音节: 'ne', 释义: '你' } },
      ['倷', 'phonetic: ne', 'definition: 你'],
    ],
    ['chaozhouhua', { 潮语: '汝' }, ['汝', 'teochewPinyin: ', 'mandarin: ']],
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

  // Where a record has `fullData`, its cells win here: 雨 replaces 水 and 河, and 汝 becomes the
  // headword instead of 你. The same chaozhouhua cells laid flat leave 你 as the headword and give 汝
  // a section of its own. 'a|b c' gets numbers for its senses, while ①走②跑 keeps its own and only
  // breaks into lines.
  it.each<[string, Record<string, unknown>, string[]]>([
    [
      'mongolian',
      { word: 'x', fullData: { ipa: 'dørøv', cyrillic: 'дөрөв', translation: '四' } },
      ['x', 'ipa: dørøv', 'cyrillic: дөрөв', 'definition: 四'],
    ],
    [
      'yueyu',
      {
        word: '你好',
        pinyin: 'nei5 hou2',
        definition_yue: 'a|b c',
        example_yue_text: '你好，',
        example_eng: 'Hi,',
      },
      ['你好', 'jyutping: nei5 hou2', 'definition: 1. a\n2. b c', 'examples: 你好，/Hi,'],
    ],
    [
      'yiyu',
      { yi_word: 'ꆈꌠ', senses: [{ zhs: '彝', eng: 'Yi' }, { zhs: '人' }] },
      ['ꆈꌠ', 'definition: 彝/Yi 人'],
    ],
    [
      'hasakeyu',
      { arabic: 'x', definition: 'y', examples: [{ arabic: 'a', translation: 'b' }] },
      ['x', 'definition: y', 'examples: a/b'],
    ],
    ['mosuoyu', { word: 'x', examples: ['a', 'b'] }, ['x', 'examples: a b']],
    ['naxi', { word: 'x', fullData: { pronunciation: 'y' } }, ['x', 'pronunciation: y']],
    [
      'manchu',
      { word: 'x', 'Definition 1': '①走②跑', 'Definition 2': '去' },
      ['x', 'definition: ①走\n②跑 去'],
    ],
    ['manchu', { word: 'x', meaning: '水', meanings: ['水', '河'] }, ['x', 'definition: 水 河']],
    [
      'manchu',
      { word: 'x', meanings: ['水', '河'], fullData: { definition: '雨' } },
      ['x', 'definition: 雨'],
    ],
    [
      'chaozhouhua',
      { word: '你', fullData: { dialect: '汝', mandarin: '你' } },
      ['汝', 'teochewPinyin: ', 'mandarin: 你'],
    ],
    [
      'chaozhouhua',
      { word: '你', dialect: '汝', mandarin: '你' },
      ['你', 'teochew: 汝', 'teochewPinyin: ', 'mandarin: 你'],
    ],
    [
      'yiyu',
      {
        word: 'ꀆ',
        fullData: { word: 'ꀆ', fullData: { senses: [{ zhs: '水' }, { zhs: '河' }] } },
      },
      ['ꀆ', 'definition: 水 河'],
    ],
  ])('%s, %o', (code, record, expected) => {
    expect(shown(code, record)).toEqual(expected);
  });

  const nushu = { word: '𛆁', phonetic: 'njyu13', dialect: '女', mandarin: '女儿', en: 'daughter' };

  it('each sense has its own English', () => {
    const senses = [
      { zhs: '彝', eng: 'Yi' },
      { zhs: '人', eng: 'person' },
    ];
    // With two entries, English for the whole row would fit neither, so each sense shows the `eng`
    // from its own lines.
    expect(shown('yiyu', { yi_word: 'ꆈꌠ', senses }, 'en')).toEqual([
      'ꆈꌠ',
      'definition: 彝/Yi 人/person',
    ]);
  });

  // The row's only translation is English, so readers of de and km get the same section as those
  // of en. For zh-TW the text stays in the characters of the row.
  it.each([
    ['zh-TW', ['dialectExpression: 女', 'mandarinExpression: 女儿']],
    ['en', ['english: daughter']],
    ['de', ['english: daughter']],
    ['km', ['english: daughter']],
  ])('a Nüshu word shows its meaning to readers of %s', (reader, meaning) => {
    expect(shown('nushu', nushu, reader)).toEqual(['𛆁', 'romanization: njyu13', ...meaning]);
  });
});

it('a word with several rows shows each meaning, and once what the rows have in common', () => {
  // Gives a string where one row's section could be taken over whole, and an array where entries
  // had to be merged into a new list.
  const joined = (code: string, rows: readonly Record<string, unknown>[], reader = 'zh-CN') => {
    const language = getLanguage(code);
    const sections = rows.map((row) => shownSections(rowOf(language, row), language, reader));
    return joinedSections(sections, language).map(
      ({ text, entries }) => text || entries.map(({ lines }) => lines.join('/')),
    );
  };
  const yi = (zhs: string, pos: string) => ({ yi_word: 'ꉆ', senses: [{ zhs, pos }] });
  const rows = [yi('八', '数词'), yi('胃', '名词'), yi('八', '数词')];
  expect(joined('yiyu', rows)).toEqual([['八/数词', '胃/名词']]);
  const yue = (definition_yue: string) => ({ word: '面', pinyin: 'min6', definition_yue });
  expect(joined('yueyu', [yue('脸|表面'), yue('面条')])).toEqual(['min6', ['脸', '表面', '面条']]);
  // A single row keeps its text as on its own screen, with the numbers that `entriesIn` takes off
  // for merging.
  expect(joined('yueyu', [yue('脸|表面')])).toEqual(['min6', '1. 脸\n2. 表面']);
  const yao = (chinese: string) => ({ word: 'tsei²³¹', chinese });
  expect(joined('yaoyu', [yao('是；对'), yao('是')])).toEqual(['是；对']);
  expect(joined('yaoyu', [yao('是'), yao('是；对')])).toEqual(['是；对']);
  // 是 is part of 是；对 and goes, though 真 stands between them; two entries remain, so no single
  // row's text says all.
  expect(joined('yaoyu', [yao('是；对'), yao('真'), yao('是')])).toEqual([['是；对', '真']]);
  expect(joined('yueyu', [yue('是|真'), yue('是；对')])).toEqual(['min6', ['真', '是；对']]);
  const derung = [
    { word: 'ti', definition_zh: '水', definition_en: 'water' },
    { word: 'ti', definitions: [{ chinese: '水', english: 'water' }] },
  ];
  expect(joined('dulong', derung)).toEqual(['水', 'water']);
  const examples = [{ dulong: 'a', chinese: '甲' }];
  derung.push({ word: 'ti', definitions: [{ chinese: '水', examples }] } as never);
  // The example is new, so the list isn't removed as a repeat this time. Its entries from the
  // second and third row share the first line 水 and are joined, which brings water and the example
  // into one entry.
  expect(joined('dulong', derung)).toEqual(['水', 'water', ['水/water/a\n甲']]);
  const nushu = [
    { word: '𛋔', sign_reading: 'tci44', mandarin: '鸡' },
    { word: '𛋔', phonetic: 'tci44', mandarin: '这' },
  ];
  expect(joined('nushu', nushu)).toEqual(['tci44', ['鸡', '这']]);
  const no = ['不', '不、未'].map((mandarin) => ({ word: '𛆳', mandarin }));
  expect(joined('nushu', no)).toEqual(['不、未']);
});

it('a transcription that is the headword, or the reading, stands once', () => {
  const row = { character: 'nv³¹', name: 'nv³¹', ipa: 'nv³¹', chinese_meaning: '你' };
  expect(shown('naxi', row)).toEqual(['nv³¹', 'chineseMeaning: 你']);
  // With another headword the reading shows, but once: `name` and `ipa` are equal, which leaves
  // headword, reading and meaning.
  expect(shown('naxi', { ...row, character: '𗀀' })).toHaveLength(3);
});

it('a meaning stands once, however its senses are parted', () => {
  const he = {
    word: '佢',
    pinyin: 'keoi5',
    definition_yue: '他、她、它',
    definition_eng: 'he|she|it',
  };
  // `sensesIn` turns line breaks into semicolons before it cuts a text, so the three senses
  // compare as equal whether they stand in lines or in a row, and the later section goes.
  expect(shown('yueyu', he, 'en')).toEqual(['佢', 'jyutping: keoi5', 'definition: he; she; it']);
});

it('a translation that repeats an English meaning goes, but its Chinese source stays', () => {
  const sections = [
    { label: 'english', field: 'inEnglish' },
    { label: 'chinese', field: 'chinese' },
  ] as const;
  const language = { code: 'x', detail: { sections } };
  // The Chinese section is translated by the row's own `en`, so it would say water again. Its
  // source 水 hasn't been shown yet and takes the place of the text.
  const shown = shownSections({ en: 'water', chinese: '水' }, language, 'en');
  expect(shown.map(({ label, text }) => `${label}: ${text}`)).toEqual([
    'english: water',
    'chineseLabel: 水',
  ]);
});

describe('senses', () => {
  // Text that already has numbered lines must come back unchanged, and 3.5 must not be cut at its
  // point. The last case has two different bar characters, and both part senses.
  it.each([
    ['❶ a ❷ b', '❶ a\n❷ b'],
    ['1. a\n2. b', '1. a\n2. b'],
    ['a (1) b', 'a\n(1) b'],
    ['3.5', '3.5'],
    ['a | 〡b', '1. a\n2. b'],
  ])('"%s" begin their lines', (text, lines) => {
    expect(senseLines(text)).toBe(lines);
  });
});

// Signs are counted by code point: 𗀀𗀁 is two signs, though four UTF-16 units. In the last case one
// syllable faces two signs, so none are given rather than a wrong pairing.
it.each([
  ['ꆈꌠꉙ', 'nuo su hxop', 3],
  ['𗀀𗀁', 'ʂɿ˧ a', 2],
  ['ꆈꌠ', 'nuosu', 0],
])('the signs of %s stand with the syllables of "%s"', (word, syllables, count) => {
  expect(signsOf(word, syllables)).toHaveLength(count);
});

it('a link fetches sounds from the store alone', () => {
  vi.stubGlobal('location', { origin: 'https://app.example' });
  const clips = (row: Record<string, unknown>) =>
    soundOfWord(rowOf(getLanguage('wenzhouhua'), row), getLanguage('wenzhouhua'));
  const record = { word: '渠', word_audio: 'https://elsewhere.example/1.mp3' };
  expect(clips(record)).toHaveProperty('clips', [[record.word_audio]]);
  const data = (word: object) => ({ data: encodeURIComponent(JSON.stringify(word)) });
  // An opened record is marked as coming from a link, so `recordingsOf` filters out the foreign
  // address. The next case shows that a value in the link can't lift this mark.
  expect(clips(openedRecord(data(record)))).toBeUndefined();
  expect(clips(openedRecord(data({ ...record, isFromLink: 0 })))).toBeUndefined();
  expect(clips(openedRecord(data({ word: '渠', word_audio: '1.mp3' })))).toBeDefined();
});

it('an example word is heard as it is read', () => {
  const record = {
    '例词1（汉喃字）': '山水',
    '例词1（越南语）': 'sơn thuỷ',
    '例词1（释义）': '山水',
  };
  const [section] = shownSections(record, getLanguage('hannom'), 'zh-CN');
  // `entriesOf` takes the sound from the list's `spoken` column, here the Vietnamese one. Numbers
  // 2 to 10 have no cells and make no entry.
  expect(section?.entries.map(({ sound }) => sound)).toEqual([{ say: 'sơn thuỷ' }]);
});

it('each entry of a list is translated by itself, or shows a translation of its own', () => {
  // `#` is replaced by the numbers 1 to 10 and `@` by the reader's language code, so a reader of
  // vi gets 读音2（vi）.
  const list = {
    columns: ['读音#', '读音#（释义）'],
    meaningAt: 1,
    translated: '读音#（@）',
  };
  const language: StudyLanguage = {
    code: 'x',
    detail: { sections: [{ label: 'definition', field: 'readings', list }] },
  };
  const record = {
    读音1: 'còn',
    '读音1（释义）': '还',
    '读音1（en）': 'still',
    读音2: 'quần',
    '读音2（释义）': '群',
    '读音2（en）': 'group',
    '读音2（vi）': 'bầy',
  };
  const toldTo = (reader: string) =>
    shownSections(record, language, reader)[0]?.entries.map(({ lines }) => lines.join(': '));
  expect(toldTo('zh-CN')).toEqual(['còn: 还', 'quần: 群']);
  // The first entry has no Vietnamese column and falls back to its English one; the second has
  // both, and the reader's own language wins.
  expect(toldTo('vi')).toEqual(['còn: still', 'quần: bầy']);
});
