import { readFileSync } from 'node:fs';
import { brotliDecompressSync } from 'node:zlib';
import { expect, it } from 'vitest';
import { readWords } from './make';
import { at } from './table';

/** The numbers of tables in a WOFF2 file. `glyf` and `loca` have flags of their own. */
const CMAP = 0;
const GLYF = 10;
const LOCA = 11;

/** The characters that a packaged face draws. */
function charactersOf(face: string): Set<string> {
  const file = readFileSync(at(`../public/static/fonts/${face}.woff2`));
  let place = 48;
  const readNumber = () => {
    let value = 0;
    for (;;) {
      const byte = file.readUInt8(place++);
      value = value * 128 + (byte & 127);
      if (byte < 128) return value;
    }
  };
  let start = 0;
  let cmapStart = 0;
  for (let count = file.readUInt16BE(12); count > 0; count--) {
    const flags = file.readUInt8(place++);
    const name = flags & 63;
    if (name === 63) place += 4;
    const length = readNumber();
    const isOutline = name === GLYF || name === LOCA;
    const isTransformed = isOutline ? flags >> 6 !== 3 : flags >> 6 !== 0;
    if (name === CMAP) cmapStart = start;
    start += isTransformed ? readNumber() : length;
  }
  const cmap = brotliDecompressSync(file.subarray(place, place + file.readUInt32BE(20))).subarray(
    cmapStart,
  );
  const characters = new Set<string>();
  for (let index = 0; index < cmap.readUInt16BE(2); index++) {
    const table = cmap.subarray(cmap.readUInt32BE(8 + index * 8));
    // Format 12 has all characters; the others lack those beyond the first plane.
    if (table.readUInt16BE(0) !== 12) continue;
    for (let group = 0; group < table.readUInt32BE(12); group++) {
      const [first, last] = [16, 20].map((offset) => table.readUInt32BE(offset + group * 12));
      for (let code = first ?? 0; code <= (last ?? -1); code++) {
        characters.add(String.fromCodePoint(code));
      }
    }
  }
  return characters;
}

it('the face of Hán-Nôm draws every character of the cards that phones lack', () => {
  const cards: Record<string, string>[] = JSON.parse(
    readFileSync(at('../content/汉喃字越南语学习/汉喃词条大全/汉喃文字典.json'), 'utf8'),
  );
  const drawn = charactersOf('Hannom');
  const isCommon = (character: string) => character >= '\u4e00' && character <= '\u9fa5';
  const undrawn = cards
    .map((card) => card.汉喃字 ?? '')
    .filter((character) => !isCommon(character) && !drawn.has(character));
  expect(undrawn).toEqual([]);
});

it.each([
  ['chaozhouhua', 'HanziDaQuan'],
  ['hakka', 'HanziDaQuan'],
  ['huyu', 'HanziDaQuan'],
  ['ningbohua', 'HanziDaQuan'],
  ['suzhouhua', 'HanziDaQuan'],
  ['wenzhouhua', 'HanziDaQuan'],
  ['yueyu', 'HanziDaQuan'],
  ['yiwen', 'Pinghua'],
])('the words of %s have no character that neither phones nor %s draw', (language, face) => {
  const drawn = charactersOf(face);
  const words = readWords(language).map(({ word }) => word);
  // Phones draw the characters of the first plane.
  const rare = words.join('').match(/[\u{10000}-\u{10ffff}]/gu) ?? [];
  expect(rare.filter((character) => !drawn.has(character))).toEqual([]);
});
