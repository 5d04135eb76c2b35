import { existsSync, readFileSync } from 'node:fs';
import { describe, expect, it, vi } from 'vitest';
import { getCdnUrl } from '@/utils/cdn';
import { findSongs, readSongs, songOf } from './catalogue';
import { loadWriter, lyricScriptOf } from './lyricScripts';
import { nextLine, sungLine, timedLine } from './timing';

vi.mock('@/vocabulary/storedTables', () => ({
  loadTables: async () => ({
    tables: [
      [
        { c: '长', hn: 'ちゃん' },
        { c: '长', hn: 'じゃん' },
      ],
    ],
    isOld: false,
  }),
}));

it('of two entries for a word, lyrics in kana take the first', async () => {
  const write = await loadWriter(lyricScriptOf('liuqiuyu'));
  expect(write?.('长')).toBe('ちゃん');
});

const timed = (...times: number[]) => times.map((time) => ({ time }));

describe('the line that is sung', () => {
  it.each([
    ['before the first line the old one stays', timed(5, 9), 3, 1, 1],
    ['a line begins at its very second', timed(5, 9), 9, 0, 1],
    ['a line from the start is sung at once', timed(0, 9), 0, -1, 0],
    ['without lines none is', [], 4, -1, -1],
  ])('%s', (_, lines, time, current, line) => expect(sungLine(lines, time, current)).toBe(line));

  it.each([
    ['a line without a time ends what is followed', timed(0, 5.2, 0, 9), 10, -1, 1],
    ['lines without a time are passed over at the start', timed(0, 0, 4, 8), 8, -1, 3],
    ['before the first line the old one stays', timed(0, 5.2, 0, 9), 3, 2, 2],
  ])('on a card, %s', (_, lines, time, current, line) =>
    expect(timedLine(lines, time, current)).toBe(line),
  );

  it('moves on while nothing plays, and from the last line to the first', () => {
    const lines = timed(1, 2, 3);
    expect([-1, 0, 1, 2].map((line) => nextLine(lines, line))).toEqual([0, 1, 2, 0]);
  });
});

describe('the catalogue', () => {
  const songs = readSongs([
    {
      title: '送别',
      artist: 'Li Shutong',
      audio: 'http://songs.example/1.mp3',
      lyrics: [{ time: '12.5', translation: '长亭外' }, { time: '01:23' }, { time: 'soon' }],
    },
    { audio: '女生书歌曲/2.mp3', lyrics: 'none' },
    null,
  ]);

  it('is read even with missing or unusual fields', () => {
    expect(songs.map(({ audio }) => audio)).toEqual([
      'https://songs.example/1.mp3',
      getCdnUrl('女生书歌曲/2.mp3'),
      '',
    ]);
    expect(songs[0]?.lyrics).toEqual([
      { time: 12.5, translation: '长亭外' },
      { time: 1, translation: '' },
      { time: 0, translation: '' },
    ]);
    expect(songs[1]).toMatchObject({ id: 'song-2', title: '', lyrics: [] });
  });

  it.each([
    ['song-1', 0],
    ['song-2.7', 1],
    ['song-0', -1],
    ['song-x', -1],
    ['101', -1],
  ])('%s is found at its place', (id, place) => expect(songOf(songs, id)).toBe(songs[place]));

  it('finds songs by title and singer in any letter case', () => {
    const found = [' ', '送', 'li SHU', 'nobody'].map((query) => findSongs(songs, query).length);
    expect(found).toEqual([3, 1, 1, 0]);
  });

  it('has the sound and the cover of each song of the store, its lines in order', () => {
    const file = 'content/女生书歌曲/songList.json';
    for (const { audio, lyrics, coverImg } of readSongs(JSON.parse(readFileSync(file, 'utf8')))) {
      expect(existsSync(audio.replace(getCdnUrl('/'), 'content/')), audio).toBe(true);
      expect(existsSync(`public${coverImg}`), coverImg).toBe(true);
      const times = lyrics.map(({ time }) => time);
      expect(times).toEqual(times.toSorted((one, other) => one - other));
    }
  });
});
