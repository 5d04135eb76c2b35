import { readFileSync } from 'node:fs';
import { createServer } from 'vite';
import { searchableAlike } from '../src/text/similar';
import { searchable } from '../src/text/search';

const ENTRIES = 100_000;
const RUNS = 40;

const SYLLABLES = 'ngu yij non ka tsy shian ho laq meq dzy gnin faon kuaq tshe zy sau'.split(' ');
const HAN = [...'我你他好天地人大小上下山水火木日月春夏秋冬东西南北花草鸟鱼'];

/** The same numbers in every run. */
let seed = 1;
const below = (limit: number) => (seed = (seed * 48_271) % 2_147_483_647) % limit;
const some = (parts: readonly string[], least: number, most: number, between = '') =>
  Array.from({ length: least + below(most - least + 1) }, () => parts[below(parts.length)]).join(
    between,
  );

const rows = Array.from({ length: ENTRIES }, () => ({
  word: some(HAN, 1, 4),
  phonetic: some(SYLLABLES, 1, 4, ' '),
  meaning: some(HAN, 2, 12),
}));
const search = await searchable(rows, [[['word']], [['phonetic'], ['meaning']]]);

for (const query of ['山水', '我', 'shian', 'a', '没有这个词']) {
  const times = Array.from({ length: RUNS }, () => {
    const start = performance.now();
    search(query);
    return performance.now() - start;
  }).sort((a, b) => a - b);
  const median = times[RUNS / 2] as number;
  console.log(
    `search "${query}" in ${ENTRIES} entries: ${median.toFixed(1)} ms, ${search(query).length} hits`,
  );
}

const forgiving = await searchableAlike(rows, [['word'], ['phonetic'], ['meaning']]);
for (const query of ['shianho', '山水', 'dzy gnin ka']) {
  const start = performance.now();
  const { length } = forgiving(query);
  console.log(
    `search "${query}" with slips forgiven: ${(performance.now() - start).toFixed(1)} ms, ${length} hits`,
  );
}

// The largest set of cards, from reading its file on, as when it is first opened.
const file = new URL('../content/汉字字典大全_康熙字典/康熙字典.json', import.meta.url);
const text = readFileSync(file, 'utf8');
const opening = performance.now();
const characters = JSON.parse(text) as Record<string, string>[];
const findCards = await searchable(characters, [[['Orig']], [['Trans']]]);
console.log(
  `${characters.length} characters prepared: ${(performance.now() - opening).toFixed(0)} ms`,
);
for (const query of ['水', 'shui', 'water']) {
  const start = performance.now();
  const { length } = findCards(query);
  console.log(`character "${query}": ${(performance.now() - start).toFixed(1)} ms, ${length} hits`);
}

/** The longest time for which `work` lets nothing else happen. */
async function longestBlock(work: () => unknown): Promise<number> {
  let longest = 0;
  let last = performance.now();
  const timer = setInterval(() => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
  });
  await work();
  await new Promise((resolve) => setTimeout(resolve, 5));
  clearInterval(timer);
  return longest;
}

// For most readers, the search also looks in the meanings. That code of the app needs Vite.
const app = await createServer({ server: { middlewareMode: true, ws: false }, logLevel: 'error' });
const load = <T>(path: string) => app.ssrLoadModule(path) as Promise<T>;
const { setLanguage } = await load<typeof import('../src/i18n')>('/src/i18n/index.ts');
const { getLanguage } = await load<typeof import('../src/languages')>('/src/languages/index.ts');
const { alsoByMeaning } = await load<typeof import('../src/vocabulary/findByMeaning')>(
  '/src/vocabulary/findByMeaning.ts',
);
const ENGLISH = 'a water an apple fire mountain to go ancient river small arm above animal'.split(
  ' ',
);
const words = rows.slice(0, 60_000).map((row) => ({
  ...row,
  en: `${some(ENGLISH, 1, 4, ' ')}; ${some(ENGLISH, 1, 3, ' ')}`,
}));
const findWords = await searchable(words, [[['word']], [['phonetic'], ['meaning']]]);
for (const [reader, query] of [
  ['en', 'a'],
  ['en', 'w'],
  ['en', 'water'],
  ['de', 'water'],
] as const) {
  await setLanguage(reader);
  const findByMeaning = alsoByMeaning(findWords, words, getLanguage('huyu'));
  await findByMeaning(query);
  const blocks: number[] = [];
  for (let run = 0; run < RUNS; run++) {
    blocks.push(await longestBlock(() => findByMeaning(query)));
  }
  const longest = Math.max(...blocks).toFixed(0);
  const { length } = await findByMeaning(query);
  console.log(
    `"${query}" in ${words.length} words, read in "${reader}": blocks for ${longest} ms at most, ${length} hits`,
  );
}
await app.close();
