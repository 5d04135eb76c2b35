import { ryukyuAudioBaseUrl } from '@/config';
import { first, type Row } from '@/text/record';
import { getCdnUrl } from '@/utils/cdn';
import { tiers } from './dictionary';
import type { StudyLanguage } from './types';

const CLIPS = '琉球族-琉球语/琉球语大集合/';

const address = (clip: string) => (/^https?:/.test(clip) ? clip : ryukyuAudioBaseUrl + clip);

/** Reads a word list of a Ryukyuan dialect: tab-separated, with columns known by their place. */
export function readRyukyuan(text: string, dialect = '首里'): Row[] {
  return text
    .trim()
    .split('\n')
    .slice(1)
    .map((line) => line.split('\t').map((cell) => cell.trim()))
    .filter((cells) => cells.length >= 3 && cells[0])
    .map(([word, writing, meaning, count = '', clips = '']) => ({
      词头: word,
      写法: writing,
      罗马字: writing,
      汉语释义: meaning,
      方言: dialect,
      音频数量: Number.parseInt(count) || 0,
      音频引用: clips
        .split(';')
        .map((clip) => clip.trim())
        .filter(Boolean)
        .map(address),
    }));
}

const WORD = ['word', '词头', 'character'];
const WRITING = ['writing', '写法', 'romanization', '罗马字', 'pinyin'];

/** A headword carries its note in brackets: めんそーれー【…】. */
function splitNote(row: Row): Row {
  const wordRaw = first(row, ['wordRaw', ...WORD]);
  return {
    wordRaw,
    word: wordRaw.replace(/【.*?】/g, '').trim() || wordRaw,
    annotation: /【(.*?)】/.exec(wordRaw)?.[1] ?? first(row, ['annotation']),
  };
}

const ISLANDS = [
  ['yoron', '与論', 'Yoron'],
  ['nakijin', '今帰仁', 'Nakijin'],
  ['izena', '伊是名', 'Izena'],
  ['irabu', '伊良部', 'Irabu'],
  ['ie', '伊江', 'Ie'],
  ['amami', '奄美', 'Amami'],
  ['shuri', '首里', 'Shuri'],
].map(([id = '', name = '', latin = '']) => ({
  id,
  name,
  latin,
  source: `琉球族-琉球语/琉球语大集合/琉球方言/${name}.tsv`,
  read: (text: string) => readRyukyuan(text, name),
}));

/** A word's recordings. Those of the archive are left out if the build names no archive. */
const recordings = (row: Row) =>
  (Array.isArray(row.audioUrls) ? row.audioUrls : [])
    .map((clip) => String(clip).trim().replace(/^%20/, '').trim())
    .filter((clip) => clip && (ryukyuAudioBaseUrl || /^(https?|sound):|^\//.test(clip)))
    .map((clip) => [
      getCdnUrl(/^(https?:|\/)/.test(clip) ? clip : CLIPS + clip.replace('sound://', '')),
    ]);

export const liuqiuyu: StudyLanguage = {
  code: 'liuqiuyu',
  source: '琉球族-琉球语/琉球语大集合/琉球方言/首里.tsv',
  read: readRyukyuan,
  fields: {
    word: WORD,
    reading: WRITING,
    writing: WRITING,
    meaning: ['meaning', 'definition', '汉语释义', '含义'],
    dialect: ['方言', 'dialect'],
  },
  forms: () => import('./forms/liuqiuyu'),
  derive: (row) => ({
    ...splitNote(row),
    audioCount: row.audioCount ?? row.音频数量 ?? 0,
    audioUrls: row.audioUrls ?? row.音频引用 ?? [],
  }),
  card: { word: ['wordRaw'] },
  dictionary: {
    search: tiers(['word', 'writing'], ['meaning']),
    parts: ISLANDS,
    lines: ['writing', 'meaning'],
    badge: 'annotation',
    heading: 'commonWords',
    unmarked: true,
    handOver: 'liuqiuyuWordDetail',
  },
  detail: {
    fields: { writing: ['写法', '罗马字'], meaning: ['汉语释义', '含义'], about: ['含义'] },
    badge: 'annotation',
    sections: [
      { label: 'writtenForm', field: 'writing' },
      { label: 'dialectType', field: 'dialect' },
      { label: 'definition', field: 'meaning', senses: true },
      { label: 'meaning', field: 'about', senses: true },
      { label: 'examples', field: '常用例' },
    ],
  },
  voice: { clips: recordings },
};
