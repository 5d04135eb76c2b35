import { WITH_K } from '@/languages/forms/manchu';
import { withoutMarks } from '@/text/plain';
import { unique } from './candidates';
import { keyboard, LETTERS } from './settings';

const MOST = 30;

interface WordRecord {
  manchu?: string;
  transcription?: string;
  'Part of Speech'?: string;
  'Definition 1'?: string;
  'Definition 2'?: string;
}

interface Entry {
  transcriptions: Record<string, { partOfSpeech: string; definitions: string[] }>;
}

/** The words in Manchu script, each with its transcriptions. */
export function convertManchuData(records: readonly WordRecord[]): Record<string, Entry> {
  const table: Record<string, Entry> = {};
  for (const { manchu, transcription, ...about } of records) {
    if (!manchu || !transcription) continue;
    const { transcriptions } = (table[manchu] ??= { transcriptions: {} });
    transcriptions[transcription.toLowerCase()] = {
      partOfSpeech: about['Part of Speech'] ?? '',
      definitions: [about['Definition 1'], about['Definition 2']].filter(
        (text) => !!text,
      ) as string[],
    };
  }
  return table;
}

/** Endings of verbs by their transcription. `A` is "a", "o" or "e", as the vowels before it want it. */
const ENDINGS = Object.entries({
  ...{ hA: 'ᡥA', rA: 'ᡵA', fi: 'ᡶᡳ', me: 'ᠮᡝ', ci: 'ᠴᡳ', ki: 'ᡴᡳ', kini: 'ᡴᡳᠨᡳ', hAbi: 'ᡥAᠪᡳ' },
  ...{ raku: 'ᡵᠠᡴᡡ', hAku: 'ᡥAᡴᡡ', mbihe: 'ᠮᠪᡳᡥᡝ', bumbi: 'ᠪᡠᠮᠪᡳ' },
});
const VOWELS: Readonly<Record<string, string>> = { a: 'ᠠ', e: 'ᡝ', o: 'ᠣ' };

/** The vowels that an ending may have: "araha", "genehe" and "bodoho", but "omiha" and "omire". */
function vowelsFor(stem: string, ending: string): string[] {
  const last = /[aeiou](?=[^aeiou]*$)/.exec(stem)?.[0] ?? '';
  if (last === 'o') return [ending === 'hAku' ? 'a' : 'o'];
  if (last === 'a' || last === 'e' || !ending.startsWith('h')) return [last === 'a' ? 'a' : 'e'];
  if (/[aeo]/.test(stem)) return [/[ao]/.test(stem) ? 'a' : 'e'];
  // Some verbs have "iliha", others "ulhihe".
  return ['a', 'e'];
}

/** The regular forms of a verb, each with its transcription. */
function formsOf(verb: string, reading: string): [reading: string, word: string][] {
  const stem = reading.replace(/mbi$/, '');
  const soften = (text: string) =>
    WITH_K.has(stem) ? text.replace(/^h/, 'k').replace(/^ᡥ/, 'ᡴ') : text;
  return ENDINGS.flatMap(([ending, letters]) =>
    vowelsFor(stem, ending).map((vowel): [string, string] => [
      stem + soften(ending).replace('A', vowel),
      verb.replace(/ᠮᠪᡳ$/, soften(letters).replace('A', VOWELS[vowel] ?? '')),
    ]),
  );
}

function lookupIn(table: Readonly<Record<string, Entry>>) {
  const words = Object.entries(table).map(([word, { transcriptions }]) => ({
    word,
    readings: Object.keys(transcriptions).map(withoutMarks),
  }));
  const verbs = words.filter(({ word }) => word.endsWith('ᠮᠪᡳ'));
  return (buffer: string): string[] => {
    if (!buffer) return [];
    const begun = words.filter(({ readings }) => readings.some((text) => text.startsWith(buffer)));
    const isWhole = ({ readings }: (typeof words)[number]) => readings.includes(buffer);
    const forms = verbs
      .flatMap(({ word, readings }) =>
        readings
          .filter((reading) => buffer.startsWith(reading.replace(/mbi$/, '')))
          .flatMap((reading) => formsOf(word, reading)),
      )
      .filter(([reading]) => reading.startsWith(buffer));
    return unique([
      ...begun.filter(isWhole).map(({ word }) => word),
      ...forms.filter(([reading]) => reading === buffer).map(([, word]) => word),
      ...begun.map(({ word }) => word),
      ...forms.map(([, word]) => word),
    ]).slice(0, MOST);
  };
}

export const manchu = keyboard({
  file: '满文_满族语言/满语单词卡/manchu_words.json',
  read: { json: convertManchuData },
  copyKey: 'manchu_keyboard_mapping',
  loadsWhenShown: true,
  typesAhead: true,
  failure: 'manchuKeyboardFailed',
  placeholder: 'manchuPinyinPlaceholder',
  start: 'manchuStartInput',
  face: 'Manchu',
  rows: [...LETTERS, ['newline', 'space', 'confirm']],
  after: ' ',
  keepsUnmatched: true,
  lookupIn,
});
