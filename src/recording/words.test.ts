import { describe, expect, it } from 'vitest';
import { formOf } from './project';
import { cloudPath, isSoundFile, recordedFile, recordingWordData } from './wordData';
import { buildWords, narrow } from './words';

const custom = (...words: string[]) => words.map((word) => ({ word }));

describe('the words of a project', () => {
  it('begin with those that the user added, then come the others, the commonest first', () => {
    const ranks = { 的: 1, 是: '2', 你好: 'x', constructor: '7th' };
    // C was added and recorded on another device.
    const recorded = new Set(['是', 'B', 'C']);
    const words = buildWords(ranks, custom('B', 'toString', '是', 'A'), recorded);
    expect(words.map(({ word, frequency }) => `${word} ${frequency}`)).toEqual([
      'A 0',
      'toString 0',
      'B 0',
      'C 0',
      '你好 0',
      '的 1',
      '是 2',
      'constructor 7',
    ]);
    expect(words.filter(({ recorded }) => recorded).map(({ word }) => word)).toEqual([
      'B',
      'C',
      '是',
    ]);
    const isLong = (word: string) => word.length > 1;
    expect(narrow(words, 'unrecorded', isLong).map(({ word }) => word)).toEqual([
      'toString',
      '你好',
      'constructor',
    ]);
  });
});

describe('a recorded word', () => {
  it('is kept with all that is known of it', () => {
    const project = { id: 'p1', ...formOf({ ethnic: '苗族', province: '贵州省' }) };
    const file = new Blob(['sound'], { type: 'audio/mp4' });
    const named = recordedFile('水', file, 5);
    const data = recordingWordData(
      { word: '水', frequency: 12, inputWord: ' oub ', remark: '' },
      { file, address: '', duration: 2, isUploadedFile: false, ...named },
      project,
      new Date(0),
    );
    // The address of its sound comes with the upload.
    expect(Object.keys(data)).toHaveLength(24);
    expect(data).toMatchObject({
      inputWord: 'oub',
      dialect: '苗族方言',
      languageLevel: '母语',
      recordTime: '1970-01-01T00:00:00.000Z',
      fileSize: 5,
      format: 'm4a',
      originalFileName: '录音_水_5.m4a',
    });
  });

  it('is sent under a name that a path can hold', () => {
    expect(cloudPath('a b/c〇水𠀀', 7, 0.5)).toBe('language-records/7_i_a_b_c_水__.mp3');
  });

  it.each([
    [{ name: 'a.MP3', type: '' }, true],
    [{ name: 'a', type: 'audio/wav' }, true],
    [{ name: 'mp3', type: '' }, false],
    [{ name: 'a.mp3.txt', type: 'text/plain' }, false],
  ])('can come from a sound file: %j', (file, can) => expect(isSoundFile(file)).toBe(can));
});
