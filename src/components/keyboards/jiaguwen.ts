import { readingsIn, segment, unique } from './candidates';
import { keyboard, LETTERS, type Readings } from './settings';

/**
 * Offers the characters with this reading, then those whose reading begins so, then one text for
 * several readings in a row.
 */
function lookupIn(table: Readings) {
  const readings = new Map(Object.entries(table));
  return (buffer: string): string[] => {
    if (!buffer) return [];
    const same = readings.get(buffer) ?? [];
    const longer = [...readings].filter(([reading]) => reading.startsWith(buffer));
    const pieces = segment(buffer, (piece) => readings.has(piece));
    const joined = pieces.map((piece) => readings.get(piece)?.[0]).join('');
    return unique([...same, ...longer.flatMap(([, characters]) => characters), joined]).filter(
      Boolean,
    );
  };
}

export const jiaguwen = keyboard({
  file: '甲骨文学习/甲骨文输入法/jiaguwenshurufa.txt',
  read: { text: (body) => readingsIn(body, { gap: ' ' }) },
  copyKey: 'jiaguwen_keyboard_mapping',
  failure: 'jiaguwenKeyboardFailed',
  placeholder: 'jiaguwenPinyinPlaceholder',
  start: 'jiaguwenStartInput',
  face: 'Jiaguwen',
  showsModern: true,
  rows: [...LETTERS, ['number', 'space', 'confirm']],
  lookupIn,
});
