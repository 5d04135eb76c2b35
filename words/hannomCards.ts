/**
 * The cards of the Hán-Nôm characters. Unicode's data has a Vietnamese reading for most of them, but
 * often a rare one: `maps/hannom-readings.csv` says how they are read every day, and how else. Where
 * Chinese reads a character otherwise when it means what the card says, the list has that pinyin too.
 */
import { meaningsIn } from '@/text/senses';
import type { Word } from './entry';
import { sensesTeller, type Meaning, type Sense, type Texts } from './hannomSenses';
import { chiefReadings, readSyllables, spell, split } from './maps';
import { table } from './table';
import { inTraditional } from './traditional';

/** A character's entries in Unicode's data. */
interface Known {
  kVietnamese?: string;
  kDefinition?: string;
  kMandarin?: string;
}

type Example = Pick<Word, 'word' | 'reading' | 'zh' | 'en'>;

/** A card has room for this many words. */
const EXAMPLES = 5;

/** Each character's readings: the usual one first, then those in syllables and words. */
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

/** Stands for the Chinese word where a meaning belongs to that, and to no Vietnamese reading. */
const CHINESE: Readonly<Record<keyof Texts, string>> = {
  zh: '汉语',
  en: 'Chinese',
  vi: 'tiếng Hán',
};

/** All meanings of a character as one text, each with the reading that it belongs to. */
function asOneText(senses: readonly Sense[], language: keyof Texts): string {
  const isChinese = language === 'zh';
  const told = senses.filter((sense) => sense[language]);
  // Only some of the meanings would mislead; the app can translate all of them from the Chinese.
  if (told.length < senses.length && !isChinese) return '';
  const [only] = told;
  if (only?.reading && told.length === 1) return only[language];
  return told
    .map(({ reading, [language]: meaning }) => {
      const text = meaningsIn(meaning).join(isChinese ? '，' : ', ');
      const whose = reading || CHINESE[language];
      if (text === whose) return text;
      return isChinese ? `${text}（${whose}）` : `${text} (${whose})`;
    })
    .join(isChinese ? '；' : '; ');
}

/** The columns of a meaning. What is known only in English stands in place of the Chinese. */
function columnsOf(meaning: Meaning, name: (what: string) => string): [string, string][] {
  const { zh, en, vi, forOthers = '' } = meaning;
  const traditional = inTraditional(zh);
  return [
    [name('释义'), zh || en],
    [name('en'), zh && en],
    [name('*'), forOthers],
    [name('vi'), vi],
    [name('zh-TW'), traditional === zh ? '' : traditional],
  ];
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
  const { sensesOf, isRead } = sensesTeller(vocabulary);
  const readings = readingsOf(known, words);
  const pinyin = new Map(
    table('maps/hannom-readings.csv').map((row) => [row.character, row.pinyin]),
  );
  const common = chiefReadings(readSyllables('hannom')).keys();

  return [...new Set([...common, ...readings.keys()])].map((character) => {
    const all = (readings.get(character) ?? []).filter((reading) => isRead(character, reading));
    const [reading = '', ...others] = all;
    const { kDefinition, kMandarin } = known.get(character) ?? {};
    const inChinese = pinyin.get(character) || kMandarin;
    const senses = sensesOf(character, all, kDefinition);
    const examples = words.filter(({ word }) => word !== character && word.includes(character));
    const whole = {
      zh: asOneText(senses, 'zh'),
      en: asOneText(senses, 'en'),
      vi: asOneText(senses, 'vi'),
    };
    const card = [
      ['id', character],
      ['汉喃字', character],
      ['越南语', reading],
      ['又音', others.join(', ')],
      ...columnsOf(whole, (what) => what),
      ['pinyin', inChinese],
      ...senses.flatMap((sense, place) => {
        const { reading } = sense;
        const name = reading ? `读音${place + 1}` : '汉语';
        const columnOf = (what: string) => `${name}（${what}）`;
        if (!sense.zh && senses.length > 1) {
          // Readers of Chinese and Vietnamese, who have another meaning, see no English: only the pinyin.
          return [
            [columnOf('en'), sense.en],
            [columnOf('vi'), inChinese],
          ];
        }
        return [[name, reading], ...columnsOf(sense, columnOf)];
      }),
      ...examples.slice(0, EXAMPLES).flatMap(({ word, reading, zh }, place) => [
        [`例词${place + 1}（汉喃字）`, word],
        [`例词${place + 1}（越南语）`, reading],
        [`例词${place + 1}（释义）`, zh],
      ]),
    ];
    return Object.fromEntries(card.filter(([, text]) => text));
  });
}
