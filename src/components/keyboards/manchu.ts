import { withoutMarks } from '@/text/plain';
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

function lookupIn(table: Readonly<Record<string, Entry>>) {
  const words = Object.entries(table).map(([word, { transcriptions }]) => ({
    word,
    readings: Object.keys(transcriptions).map(withoutMarks),
  }));
  return (buffer: string): string[] => {
    if (!buffer) return [];
    const begun = words.filter(({ readings }) => readings.some((text) => text.startsWith(buffer)));
    const isWhole = ({ readings }: (typeof words)[number]) => readings.includes(buffer);
    return [...begun.filter(isWhole), ...begun.filter((word) => !isWhole(word))]
      .slice(0, MOST)
      .map(({ word }) => word);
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
