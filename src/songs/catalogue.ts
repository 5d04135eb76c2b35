import { http } from '@/platform/http';
import { simplified } from '@/text/hanzi';
import { isRecord } from '@/text/record';
import { getCdnUrl } from '@/utils/cdn';

export interface LyricLine {
  /** When the line begins, in seconds from the start of the song; 0 when nobody has timed it. */
  time: number;
  /** The line in Chinese. */
  translation: string;
}

export interface SongRecord {
  /** "song-1" for the first song of the catalogue, and so on. */
  id: string;
  /** Empty when the catalogue has none, as is `artist`. */
  title: string;
  artist: string;
  /** The address of the sound file; empty when there is none. */
  audio: string;
  lyrics: readonly LyricLine[];
  coverImg: string;
}

export const CATALOGUE = { file: '女生书歌曲/songList.json' };
const COVERS = 3;

const textOf = (value: unknown): string => (typeof value === 'string' ? value : '');
const listOf = (value: unknown) => (Array.isArray(value) ? value : []).map(recordOf);
const recordOf = (value: unknown) => (isRecord(value) ? value : {});

/** The songs of a catalogue, in its order. */
export const readSongs = (catalogue: readonly unknown[]): SongRecord[] =>
  listOf(catalogue).map(({ title, artist, audio, lyrics }, place) => ({
    id: `song-${place + 1}`,
    title: textOf(title),
    artist: textOf(artist),
    // On an https page browsers refuse to play sounds from http.
    audio: getCdnUrl(textOf(audio).replace(/^http:/, 'https:')),
    lyrics: listOf(lyrics).map(({ time, translation }) => ({
      time: parseFloat(String(time)) || 0,
      translation: textOf(translation),
    })),
    coverImg: `/static/images/song-cover-${(place % COVERS) + 1}.svg`,
  }));

/** Undefined when the catalogue didn't come. */
export async function loadSongs(): Promise<SongRecord[] | undefined> {
  const { status, body } = await http.json(getCdnUrl(CATALOGUE.file));
  return status === 200 && Array.isArray(body) ? readSongs(body) : undefined;
}

export const songOf = (songs: readonly SongRecord[], id: string): SongRecord | undefined =>
  songs[parseInt(id.replace('song-', '')) - 1];

/** The songs with a text in their title or their singer's name. */
export function findSongs(songs: readonly SongRecord[], query: string): readonly SongRecord[] {
  const wanted = simplified(query.toLowerCase().trim());
  return songs.filter(({ title, artist }) =>
    [title, artist].some((text) => simplified(text.toLowerCase()).includes(wanted)),
  );
}
