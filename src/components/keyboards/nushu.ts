import { segment } from './candidates';
import { keyboard, LETTERS } from './settings';

/** A character's entry in the file; its readings are the names in `pronunciations`. */
interface Entry {
  pronunciations?: Readonly<Record<string, string>>;
}

/**
 * A single reading offers all its characters; several in a row offer one text, of the first
 * character of each.
 */
function lookupIn(table: Readonly<Record<string, Entry>>) {
  const readings = Object.entries(table).map(([character, { pronunciations = {} }]) => ({
    character,
    readings: Object.keys(pronunciations).map((reading) => reading.replace(/\d/g, '')),
  }));
  const reads = (piece: string) => (entry: (typeof readings)[number]) =>
    entry.readings.some((reading) => reading.startsWith(piece));

  return (buffer: string): string[] => {
    const pieces = segment(buffer, (piece) => readings.some(reads(piece)));
    const [only = ''] = pieces;
    if (pieces.length < 2) {
      return only ? readings.filter(reads(only)).map(({ character }) => character) : [];
    }
    return [pieces.map((piece) => readings.find(reads(piece))?.character).join('')];
  };
}

export const nushu = keyboard({
  file: '汉字转女书映射文件/女书单字映射.json',
  copyKey: 'nushu_keyboard_mapping',
  failure: 'nushuKeyboardFailed',
  face: 'Nushu',
  rows: [...LETTERS, ['newline', 'space', 'confirm']],
  lookupIn,
});
