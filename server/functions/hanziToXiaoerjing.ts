import { setImmediate } from 'node:timers/promises';
import { Type } from 'typebox';
import { done } from '../answer';
import { action } from '../dispatch';
import { loadTable } from '../files/contentFile';

/** What is written for each Chinese character. */
type Table = Record<string, string>;

const TABLE = '小儿经_汉族汉语/pinyin_lib_xiaoerjing.json';
const LONGEST_TEXT = 3_000_000;
/** A character takes up to four bytes; some room is left for the call around the text. */
const LARGEST_BODY = 4 * LONGEST_TEXT + 1024;

/** So many characters are converted at a time; in between, other callers are served. */
const PIECE = 50_000;

/** Writes each character anew, with a blank between every two. */
async function rewrite(text: string, write: (character: string) => string): Promise<string> {
  const pieces: string[] = [];
  let piece: string[] = [];
  for (const character of text) {
    piece.push(write(character));
    if (piece.length < PIECE) continue;
    pieces.push(piece.join(' '));
    piece = [];
    await setImmediate();
  }
  if (piece.length) pieces.push(piece.join(' '));
  return pieces.join(' ');
}

const KEEPS_ITS_PLACE = /[，。！？；："'（）【】《》、…—\s\da-zA-Z]/;

/** The text in Xiao'erjing, and its Chinese for a line that runs from the right. */
async function convert(text: string, table: Table) {
  const words: string[] = [];
  const convertedText = await rewrite(text, (character) => {
    if (!KEEPS_ITS_PLACE.test(character)) words.push(character);
    return String(table[character] || character);
  });
  const reversedHanzi = await rewrite(text, (character) =>
    KEEPS_ITS_PLACE.test(character) ? character : (words.pop() as string),
  );
  return { convertedText, reversedHanzi };
}

/** These two answer 200 when all went well. */
const OK = 200;

export const hanziToXiaoerjing = {
  getMappingData: action({
    who: 'everyone',
    input: {},
    run: async (_, call) => done({ data: await loadTable<Table>(call, TABLE) }, OK),
  }),

  convert: action({
    who: 'everyone',
    largest: LARGEST_BODY,
    input: { text: Type.String({ maxLength: LONGEST_TEXT }) },
    run: async ({ text }, call) =>
      done({ data: await convert(text.trim(), await loadTable<Table>(call, TABLE)) }, OK),
  }),
};
