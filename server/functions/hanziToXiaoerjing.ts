import { Type } from 'typebox';
import { done } from '../answer';
import { action } from '../dispatch';
import { loadTable } from '../files/contentFile';

/** Chinese characters, each with its syllable in Xiao'erjing. */
type Table = Record<string, string>;

const TABLE = '小儿经_汉族汉语/pinyin_lib_xiaoerjing.json';
const LONGEST_TEXT = 3_000_000;
/** A character takes up to four bytes; some room is left for the call around the text. */
const LARGEST_BODY = 4 * LONGEST_TEXT + 1024;

const KEEPS_ITS_PLACE = /[，。！？；："'（）【】《》、…—\s\da-zA-Z]/;

/** The text in Xiao'erjing, and its Chinese for a line that runs from the right. */
function convert(text: string, table: Table) {
  const characters = [...text];
  const words = characters.filter((character) => !KEEPS_ITS_PLACE.test(character));
  return {
    convertedText: characters.map((character) => table[character] || character).join(' '),
    reversedHanzi: characters
      .map((character) => (KEEPS_ITS_PLACE.test(character) ? character : words.pop()))
      .join(' '),
  };
}

/** The `code` of these two actions when all went well. */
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
    longPerMinute: 10,
    input: { text: Type.String({ maxLength: LONGEST_TEXT }) },
    run: async ({ text }, call) =>
      done({ data: convert(text.trim(), await loadTable<Table>(call, TABLE)) }, OK),
  }),
};
