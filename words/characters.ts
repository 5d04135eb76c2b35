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

type Field =
  | 'kMandarin'
  | 'kVietnamese'
  | 'kDefinition'
  | 'kRSUnicode'
  | 'kTotalStrokes'
  | 'kHanyuPinlu'
  | 'kGradeLevel'
  | 'kTGHZ2013';
const characters = new Map<string, Partial<Record<Field | 'kKangXi', string>>>();

for (const name of ['Readings', 'IRGSources', 'DictionaryIndices', 'DictionaryLikeData']) {
  const file = join(folder, `Unihan_${name}.txt.bz2`);
  const text = execFileSync('bzcat', [file], { encoding: 'utf8', maxBuffer: 2 ** 28 });
  for (const line of text.split('\n')) {
    const [code = '', field = '', value = ''] = line.split('\t');
    if (!code.startsWith('U+')) continue;
    const character = String.fromCodePoint(Number.parseInt(code.slice(2), 16));
    const known = characters.get(character) ?? {};
    // A place that ends in 1 says where the character would stand.
    if (/^k(IRG)?KangXi$/.test(field) && /^0*[1-9].*0$/.test(value)) known.kKangXi ??= value;
    if (
      /^k(Mandarin|Vietnamese|Definition|RSUnicode|TotalStrokes|HanyuPinlu|GradeLevel|TGHZ2013)$/.test(
        field,
      )
    ) {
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

/** How often a character is said, by the counts behind its readings. */
const spoken = (character: string): number =>
  [...(characters.get(character)?.kHanyuPinlu ?? '').matchAll(/\((\d+)\)/g)].reduce(
    (sum, [, count]) => sum + Number(count),
    0,
  );

interface Glyphs {
  size: number;
  /** How the list begins and ends. */
  first: string;
  last: string;
  /** Has these, and lacks those. */
  with?: string;
  without?: string;
  /** The characters that it can have, the likeliest first. */
  from: readonly string[];
}

/** The characters that a seal script's face draws, in the order of their codes. */
function glyphs({ size, first, last, with: needed = '', without = '', from }: Glyphs): string {
  const [start, end] = [first.slice(-1), last.slice(0, 1)];
  const between = new Set([...needed, ...from].filter((sign) => sign > start && sign < end));
  for (const sign of without) between.delete(sign);
  const middle = [...between].slice(0, size - first.length - last.length).sort();
  const list = first + middle.join('') + last;
  if (list.length !== size || new Set(list).size !== size)
    throw new Error(`${first}: ${list.length}`);
  return list;
}

const simplified = all
  .filter(([, known]) => known.kTGHZ2013)
  .map(([character]) => character)
  .sort((one, other) => spoken(other) - spoken(one));
const traditional = all
  .filter(([, known]) => known.kGradeLevel)
  .sort(([, one], [, other]) => Number(one.kGradeLevel) - Number(other.kGradeLevel))
  .map(([character]) => character);

writeFileSync(
  fileURLToPath(new URL('../src/characters/catalogues.json', import.meta.url)),
  `${JSON.stringify(
    {
      zhongshanzhuan: glyphs({
        size: 2278,
        first: '䜣一丁七丄万丈三上下不与专且世丙业丛东丝',
        last: '鹍鹭鹳鹿麦麻黄黍黑黔黯黽鼎鼓齐齿龄龙龚龠',
        with: '山水',
        without: '你',
        from: simplified,
      }),
      chuguoboshu: glyphs({
        size: 1102,
        first: '一丁七三上下丌不丑且丘並中串丹乃久之乍乙',
        last: '鯢鳥鳴鳶鸚鹿麃麆麗黃黍黑鼠鼷齊齋齎齒齮龍',
        from: traditional,
      }),
      niaochongzhuan: glyphs({
        size: 3246,
        first: '一丁七万丈三上下不与丐丑专且丕世丘丙业丛',
        last: '黎黑黔默黛黟黠黯鼎鼓鼠鼻齐齿龄龙龚龛龟龠',
        from: simplified,
      }),
    },
    null,
    2,
  )}\n`,
);
