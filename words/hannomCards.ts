/**
 * The cards of the Hán-Nôm characters. Unicode's data has a Vietnamese reading for most of them, but
 * often a rare one: `maps/hannom-readings.csv` says how they are read every day, and how else.
 * `maps/hannom-meanings.csv` says in Chinese what the common ones mean, in Vietnamese what the shared
 * meanings have no text for, and in English what Unicode's data doesn't explain.
 */
import { meaningsIn } from '@/text/senses';
import type { Word } from './entry';
import { chiefReadings, readSyllables, spell, split } from './maps';
import { table } from './table';
import { inTraditional } from './traditional';

/** What Unicode's data says of a character. */
interface Known {
  kVietnamese?: string;
  kDefinition?: string;
  kMandarin?: string;
}

type Example = Pick<Word, 'word' | 'reading' | 'zh' | 'en'>;

/** A card has room for this many words. */
const EXAMPLES = 5;

/** What Unicode's data says of a character's form and of Cantonese, and where our words say which reading they mean. */
const REMARKS = /\([^)]*\p{Script=Han}[^)]*\)|^\s*(kangxi )?radical\b.*|\(Cant\.\).*|（.*）/giu;

const sensesOf = (text = '') =>
  meaningsIn(text)
    .map((sense) =>
      sense
        .replace(REMARKS, '')
        .replace(/^[\s,]+/, '')
        .trim(),
    )
    .filter(Boolean);

/** What a character means by itself, then what it was borrowed for. */
const meaningOf = (own = '', borrowed = ''): string[] => [
  ...new Set([...sensesOf(own), ...sensesOf(borrowed).filter((sense) => !own.includes(sense))]),
];

/** How each character is read: as usual first, then as in whatever syllables and words it writes. */
function readingsOf(
  known: ReadonlyMap<string, Known>,
  words: readonly Example[],
): ReadonlyMap<string, readonly string[]> {
  const found = new Map<string, string[]>();
  function add(character: string, readings: readonly string[]) {
    const all = found.get(character) ?? [];
    found.set(character, all);
    for (const reading of readings) {
      if (!all.some((other) => spell(other) === spell(reading))) all.push(reading);
    }
  }

  for (const { character = '', readings } of table('maps/hannom-readings.csv')) {
    add(character, split(readings));
  }
  for (const [character, { kVietnamese }] of known) {
    if (kVietnamese && !found.has(character)) add(character, split(kVietnamese));
  }
  for (const { reading, characters, also } of readSyllables('hannom')) {
    for (const character of [...characters, ...also]) add(character, [reading]);
  }
  for (const { word, reading } of words) {
    const syllables = split(reading.toLowerCase());
    for (const [place, character] of [...word].entries()) {
      add(character, syllables.slice(place, place + 1));
    }
  }
  return found;
}

/** The cards, those of the commonest characters first. */
export function hannomCards(
  known: ReadonlyMap<string, Known>,
  vocabulary: readonly Word[],
): object[] {
  const words: Example[] = [
    ...vocabulary,
    ...table('maps/hannom-words.csv').map(({ hannom: word = '', reading = '' }) => ({
      word,
      reading,
      zh: '',
      en: '',
    })),
  ];
  const meanings = new Map(table('maps/hannom-meanings.csv').map((row) => [row.character, row]));
  const readings = readingsOf(known, words);
  const common = chiefReadings(readSyllables('hannom')).keys();
  return [...new Set([...common, ...readings.keys()])].map((character) => {
    const [reading = '', ...others] = readings.get(character) ?? [];
    const { kDefinition, kMandarin } = known.get(character) ?? {};
    const itself = words.find((word) => word.word === character && word.reading === reading);
    const own = meanings.get(character);
    const chinese = meaningOf(own?.zh, itself?.zh).join('；');
    const traditional = inTraditional(chinese);
    const english = meaningOf(own?.en || kDefinition, itself?.en).join('; ');
    const vietnamese = own?.vi && meaningOf(own.vi, itself?.reading).join('; ');
    const examples = words.filter((word) => word !== itself && word.word.includes(character));
    const columns = examples.slice(0, EXAMPLES).flatMap(({ word, reading, zh }, place) => [
      [`例词${place + 1}（汉喃字）`, word],
      [`例词${place + 1}（越南语）`, reading],
      [`例词${place + 1}（释义）`, zh],
    ]);
    const card = [
      ['id', character],
      ['汉喃字', character],
      ['越南语', reading],
      ['又音', others.join(', ')],
      ['释义', chinese || english],
      ['en', chinese && english],
      ['vi', vietnamese],
      ['zh-TW', traditional === chinese ? '' : traditional],
      ['pinyin', kMandarin],
      ...columns,
    ];
    return Object.fromEntries(card.filter(([, text]) => text));
  });
}
