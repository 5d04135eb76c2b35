import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { TestDevice } from './testDevice';
import { startTestServer, type TestServer } from './testing';

vi.mock('@/platform/dataCache', () => ({
  dataCache: { get: async () => {}, set: async () => {} },
}));
vi.mock('@/utils/cdn', () => ({ getCdnUrl: (path: string) => `${server.url}/content/${path}` }));

// The app has type settings of its own, so its modules are named as plain text here.
const { loadDictData } = await import('../src/vocabulary/load' as string);

let server: TestServer;
let contentDir: string;

beforeAll(async () => {
  contentDir = await mkdtemp(join(tmpdir(), 'tarmelo-words-'));
  await mkdir(join(contentDir, 'cloud'));
  server = await startTestServer({ contentDir });
});
afterAll(async () => {
  await server.stop();
  await rm(contentDir, { recursive: true });
});

const water = { word: '水', meaning: 'water' };
const fire = { word: '火', meaning: 'fire' };
const pipe = { word: '管', meaning: '6" pipe' };
const list = (...rows: object[]) => JSON.stringify({ version: 3, words: rows });

/** Files as an operator may write them, each with the rows that he means. */
const FILES: [string, 'csv' | 'json', string | Buffer, object[]][] = [
  ['UTF-8 with a mark', 'csv', '\uFEFFword,meaning\r\n水,water\r\n', [water]],
  [
    'GB 18030',
    'csv',
    Buffer.from('word,meaning\n\xcb\xae,water\n\xbb\xf0,fire', 'latin1'),
    [water, fire],
  ],
  [
    'lone quotes',
    'csv',
    'word,meaning\n"管","6" pipe"\n水,water\n"管","6" pipe"\n火,fire',
    [pipe, water, pipe, fire],
  ],
  [
    'a quote that nothing ends',
    'csv',
    'word,meaning\n水,"water\n火,fire\n管,"6"" pipe"',
    [water, fire, pipe],
  ],
  [
    'a cell of two lines',
    'csv',
    'word,meaning\n水,"water,\n""H₂O"""\n火,fire',
    [{ word: '水', meaning: 'water,\n"H₂O"' }, fire],
  ],
  ['a part of speech', 'csv', 'word,pos\n水,n.', [{ word: '水', pos: 'n.', word_class: 'n.' }]],
  ['a list in a record', 'json', list(water, fire), [water, fire]],
  ['a marked list', 'json', `\uFEFF${list(water)}`, [water]],
  ['a record of rows', 'json', JSON.stringify({ version: '2', 1: water, 2: fire }), [water, fire]],
];

it.each(FILES)('%s: the server reads the rows that the app reads', async (_, type, file, rows) => {
  for (const language of ['chaozhouhua', 'suzhouhua', 'yiyu', 'jiaguwen']) {
    const source = `cloud/${language}.${type}`;
    await writeFile(join(contentDir, source), file);
    const answer = await new TestDevice(server).call('vocabService', {
      action: 'getVocabData',
      language,
    });
    expect(answer.data, language).toEqual(rows);
    expect(await loadDictData(language, { source }), language).toEqual(rows);
    await rm(join(contentDir, source));
  }
});
