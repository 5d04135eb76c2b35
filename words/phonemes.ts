/** How English words sound, in IPA and in Zhuyin: syllable by syllable, after `phonemes.csv`. */
import { table, type Cells } from './table';

const spellings = new Map(table('phonemes.csv').map((row) => [row.sound, row]));

interface Syllable {
  onset: string[];
  /** Empty in "hmm". */
  vowel: string;
  /** 0 for none, 1 for the main stress, 2 for a lesser one. */
  stress: number;
  coda: string[];
}

/** The groups of consonants that an English syllable can begin with. */
const CLUSTER =
  /^(?:(?:S )?(?:P [LRY]|T [RWY]|K [LRWY]|[PTK])|S [FLMNW]|[BG] [LRWY]|D [RWY]|F [LRY]|TH [RW]|SH R|HH [WY]|[LMNV] Y)$/;

const canBegin = (consonants: readonly string[]) =>
  consonants.length > 1 ? CLUSTER.test(consonants.join(' ')) : consonants[0] !== 'NG';

/** Before a vowel the r of "around" is a consonant. */
const withLinkedR = (sounds: string) => sounds.replace(/\bER0(?= [AEIOU])/g, 'AH0 R');

/** Consonants between two vowels belong to the second one, as many as can begin a syllable. */
export function syllablesOf(sounds: string): Syllable[] {
  const syllables: Syllable[] = [];
  let consonants: string[] = [];
  for (const sound of withLinkedR(sounds).split(' ')) {
    const [, vowel, stress] = /^(\D+)(\d)$/.exec(sound) ?? [];
    if (!vowel) {
      consonants.push(sound);
      continue;
    }
    const before = syllables.at(-1);
    const coda: string[] = [];
    while (before && !canBegin(consonants)) coda.push(consonants.shift() ?? '');
    before?.coda.push(...coda);
    syllables.push({ onset: consonants, vowel, stress: Number(stress), coda: [] });
    consonants = [];
  }
  if (syllables.length === 0) return [{ onset: consonants, vowel: '', stress: 0, coda: [] }];
  syllables.at(-1)?.coda.push(...consonants);
  return syllables;
}

function spellingOf(sound: string, stress = 1): Cells {
  if (!sound) return {};
  const spelling = (stress === 0 && spellings.get(`${sound}0`)) || spellings.get(sound);
  if (!spelling) throw new Error(`No such sound: ${sound}`);
  return spelling;
}

const STRESS_MARKS = ['', 'ˈ', 'ˌ'];

export function ipaOf(sounds: string): string {
  const syllables = syllablesOf(sounds);
  const written = syllables.map(({ onset, vowel, stress, coda }) => {
    const mark = syllables.length > 1 ? STRESS_MARKS[stress] : '';
    const letters = [...onset, vowel, ...coda].map((sound) => spellingOf(sound, stress).ipa);
    return [mark, ...letters].join('');
  });
  return written.join('');
}

/** After an s these are not breathed: "speak" sounds like "s-beak". */
const AFTER_S: Record<string, string> = { P: 'B', T: 'D', K: 'G' };

/** Sounds that Zhuyin doesn't write letter by letter. */
const JOINED: [RegExp, string][] = [
  [/ㄓ(?=ㄧ)/, 'ㄐ'],
  [/ㄔ(?=ㄧ)/, 'ㄑ'],
  [/ㄕ(?=ㄧ)/, 'ㄒ'],
  [/^ㄧㄧ/, 'ㄧ'],
  [/^ㄨㄨ/, 'ㄨ'],
  [/ㄊㄙ$/, 'ㄘ'],
  [/ㄉㄗ$/, 'ㄗ'],
];

function zhuyinOfSyllable({ onset, vowel, stress, coda }: Syllable): string {
  const [first = '', ...rest] = coda;
  const { zhuyin = '', with_n = '', with_ng = '' } = spellingOf(vowel, stress);
  const rhymes: Record<string, string> = { N: with_n, NG: with_ng, R: `${zhuyin}ㄦ` };
  const rhyme = rhymes[first];
  const letters = [
    ...onset.map((sound, place) => (onset[place - 1] === 'S' && AFTER_S[sound]) || sound),
    ...(rhyme ? [rhyme, ...rest] : [zhuyin, ...coda]),
  ].map((sound) => spellings.get(sound)?.zhuyin ?? sound);
  return JOINED.reduce((text, [found, instead]) => text.replace(found, instead), letters.join(''));
}

export const zhuyinOf = (sounds: string) => syllablesOf(sounds).map(zhuyinOfSyllable).join('');
