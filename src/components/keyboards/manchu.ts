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
const ENDINGS = new Map(
  Object.entries({
    ...{ hA: 'ᡥA', rA: 'ᡵA', fi: 'ᡶᡳ', me: 'ᠮᡝ', ci: 'ᠴᡳ', ki: 'ᡴᡳ', kini: 'ᡴᡳᠨᡳ' },
    ...{ raku: 'ᡵᠠᡴᡡ', hAku: 'ᡥAᡴᡡ', mbihe: 'ᠮᠪᡳᡥᡝ', bumbi: 'ᠪᡠᠮᠪᡳ' },
  }),
);
const VOWELS: Readonly<Record<string, string>> = { a: 'ᠠ', e: 'ᡝ', o: 'ᠣ' };

/** The vowel of an ending: "araha", "genehe" and "bodoho", but "omiha" and "omire". */
function vowelFor(stem: string, ending: string): string {
  const last = /[aeiou](?=[^aeiou]*$)/.exec(stem)?.[0] ?? '';
  if (last === 'o' || last === 'a') return last;
  return ending.startsWith('h') && /[ao]/.test(stem) ? 'a' : 'e';
}

/** The regular forms of a verb, each with its transcription. */
function formsOf(verb: string, reading: string): [reading: string, word: string][] {
  const stem = reading.replace(/mbi$/, '');
  const withK = WITH_K.has(stem);
  return Array.from(ENDINGS, ([ending, letters]) => {
    const vowel = vowelFor(stem, ending);
    const [sound, written] = withK
      ? [ending.replace(/^h/, 'k'), letters.replace(/^ᡥ/, 'ᡴ')]
      : [ending, letters];
    const word = verb.replace(/ᠮᠪᡳ$/, written.replace('A', VOWELS[vowel] ?? ''));
    return [stem + sound.replace('A', vowel), word];
  });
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
      .filter(([reading]) => reading.startsWith(buffer))
      .sort(([one], [other]) => Number(other === buffer) - Number(one === buffer));
    const found = [...begun.filter(isWhole), ...begun.filter((word) => !isWhole(word))].map(
      ({ word }) => word,
    );
    return unique([...found, ...forms.map(([, word]) => word)]).slice(0, MOST);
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
