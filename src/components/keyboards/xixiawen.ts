import { readingsIn } from './candidates';
import { keyboard, type Readings } from './settings';

const LONGEST_CODE = 6;
/** With so many candidates, no further code is looked at. */
const ENOUGH = 20;

// eslint-disable-next-line no-restricted-syntax -- the shapes of strokes, by their digits
const SHAPES = [...'〇一丨丿十キ卅乛乂丶'];

/**
 * Offers the characters of the typed code, else those of codes that begin so. Short codes come
 * first, since objects sort names that are numbers.
 */
function lookupIn(table: Readings) {
  const codes = Object.keys(table);
  return (buffer: string): string[] => {
    if (!buffer) return [];
    const found = new Set(table[buffer]);
    if (found.size > 0) return [...found];
    for (const code of codes) {
      if (found.size >= ENOUGH) break;
      if (code.startsWith(buffer)) for (const character of table[code] ?? []) found.add(character);
    }
    return [...found];
  };
}

export const xixiawen = keyboard({
  file: '西夏文/输入法映射/xixiawen.yaml',
  read: { text: (body) => readingsIn(body, { accepts: /^\d{4,6}$/ }) },
  typesAhead: true,
  failure: 'xixiawenKeyboardFailed',
  placeholder: 'xixiawenCodePlaceholder',
  start: 'xixiawenStartInput',
  help: 'xixiawenCodeHelp',
  face: 'Xixiawen',
  rows: [[...'1234'], [...'5678'], ['9', '0', 'clear', 'delete'], ['newline', 'space', 'confirm']],
  labels: Object.fromEntries(SHAPES.map((shape, digit) => [digit, shape])),
  isWide: true,
  join: (buffer, key) => (buffer + key).slice(0, LONGEST_CODE),
  lookupIn,
});
