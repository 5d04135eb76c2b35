/** Chinese texts that the app shows beside the words: places, books, songs, and English words' meanings. */
import { readdirSync, readFileSync } from 'node:fs';
import { baseWords } from './english';
import { at } from './table';

const read = (path: string) => readFileSync(at(`../${path}`), 'utf8');
const readJson = <Content>(path: string) => JSON.parse(read(path)) as Content;

const BOOKS = 'content/中华文化传统书籍';

/** Provinces and cities. A district's name may be written otherwise than its characters elsewhere. */
function places(): string[] {
  const regions = readJson<Record<string, object>>('public/static/regions.json');
  return Object.entries(regions).flatMap(([province, cities]) => [
    province,
    ...Object.keys(cities),
  ]);
}

function songs(): string[] {
  interface Song {
    title: string;
    artist: string;
    lyrics: { translation: string }[];
  }
  return readJson<Song[]>('content/女生书歌曲/songList.json').flatMap(
    ({ title, artist, lyrics }) => [title, artist, ...lyrics.map((line) => line.translation)],
  );
}

const bookTitles = (): string[] =>
  readJson<{ books: { title: string }[] }>(`${BOOKS}/目录/books.json`).books.map(
    ({ title }) => title,
  );

/** The texts of the books, line by line. */
export const bookLines = (): string[] =>
  readdirSync(at(`../${BOOKS}/正文`)).flatMap((name) => read(`${BOOKS}/正文/${name}`).split('\n'));

export const storeTexts = (): string[] => [
  ...places(),
  ...songs(),
  ...bookTitles(),
  ...baseWords().map(([, meanings]) => meanings.join('；')),
];
