/**
 * `npm run characters -- <folder>`: makes the character sets of the content store from Unicode's data
 * files, which that folder holds (Debian's package `unicode-data` has them).
 */
import { execFileSync } from 'node:child_process';
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const folder = process.argv[2];
if (!folder) throw new Error('Name the folder with the Unicode data files.');

type Field = 'kMandarin' | 'kVietnamese' | 'kDefinition' | 'kRSUnicode' | 'kTotalStrokes';
const characters = new Map<string, Partial<Record<Field | 'kKangXi', string>>>();

for (const name of ['Readings', 'IRGSources', 'DictionaryIndices']) {
  const file = join(folder, `Unihan_${name}.txt.bz2`);
  const text = execFileSync('bzcat', [file], { encoding: 'utf8', maxBuffer: 2 ** 28 });
  for (const line of text.split('\n')) {
    const [code = '', field = '', value = ''] = line.split('\t');
    if (!code.startsWith('U+')) continue;
    const character = String.fromCodePoint(Number.parseInt(code.slice(2), 16));
    const known = characters.get(character) ?? {};
    // A place that ends in 1 says where the character would stand.
    if (/^k(IRG)?KangXi$/.test(field) && /^0*[1-9].*0$/.test(value)) known.kKangXi ??= value;
    if (/^k(Mandarin|Vietnamese|Definition|RSUnicode|TotalStrokes)$/.test(field)) {
      known[field as Field] = value;
    }
    characters.set(character, known);
  }
}

const radicals = new Map(
  readFileSync(join(folder, 'CJKRadicals.txt'), 'utf8')
    .split('\n')
    .map((line) => /^(\d+); \w+; (\w+)/.exec(line))
    .flatMap((found) =>
      found ? [[found[1], String.fromCodePoint(Number.parseInt(found[2] ?? '', 16))] as const] : [],
    ),
);

function write(path: string, rows: readonly object[]): void {
  const file = fileURLToPath(new URL(`../content/${path}`, import.meta.url));
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, `[\n${rows.map((row) => JSON.stringify(row)).join(',\n')}\n]\n`);
  console.log(`${path}: ${rows.length}`);
}

const all = [...characters];

write(
  '汉字字典大全_康熙字典/康熙字典.json',
  all
    .flatMap(([Orig, known]) => (known.kKangXi ? [{ Orig, known, place: known.kKangXi }] : []))
    .sort((one, other) => one.place.localeCompare(other.place, 'en'))
    .map(({ Orig, known, place }) => {
      const [radical = '', further = ''] = (known.kRSUnicode ?? '').split(' ')[0]?.split('.') ?? [];
      return {
        Orig,
        Trans: [known.kMandarin, known.kDefinition].filter(Boolean).join('\n'),
        Info: [
          `部首 ${radicals.get(radical.replaceAll("'", '')) ?? ''} + ${further} 画`,
          `共 ${known.kTotalStrokes?.split(' ')[0] ?? ''} 画`,
          `第 ${Number.parseInt(place)} 页`,
        ].join(' · '),
      };
    }),
);

write(
  '汉喃字越南语学习/汉喃词条大全/汉喃文字典.json',
  all.flatMap(([character, { kVietnamese, kDefinition = '', kMandarin = '' }]) => {
    const [reading, ...others] = kVietnamese?.split(' ') ?? [];
    if (!reading) return [];
    return [
      {
        id: character,
        汉喃字: character,
        越南语: reading,
        ...(others.length > 0 && { 又音: others.join(', ') }),
        释义: kDefinition,
        pinyin: kMandarin,
      },
    ];
  }),
);
