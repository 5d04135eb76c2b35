/**
 * What the cards of the Hán-Nôm characters explain, as further rows of the dictionary. They aren't among
 * our words: the cards would repeat themselves.
 */
import { readFileSync } from 'node:fs';
import type { Word } from './entry';
import { spell } from './maps';
import { at, type Cells } from './table';

const CARDS = '../content/汉喃字越南语学习/汉喃词条大全/汉喃文字典.json';

const HAN = /\p{Script=Han}/u;
const keyOf = (character: string, reading: string) => `${character} ${spell(reading)}`;

/**
 * A row for each reading of a character that has a meaning, unless our words have it. Where only the Chinese
 * word has one, readers of Chinese get that word, and others a text that says so.
 */
export function hannomCharacters(words: readonly Word[]): object[] {
  const known = new Set(words.map(({ word, reading }) => keyOf(word, reading)));
  const cards = JSON.parse(readFileSync(at(CARDS), 'utf8')) as Cells[];
  return cards.flatMap((card) => {
    const { 汉喃字: character = '', 越南语: usual = '' } = card;
    const readings = Object.keys(card).filter((column) => /^读音\d+$/.test(column));
    const rows = readings.map((column) => {
      const told = (what: string) => card[`${column}（${what}）`] ?? '';
      const [pinyin = '', forOthers, vi] = [card[column], told('*'), told('vi')];
      const inVietnamese = forOthers && vi !== pinyin ? vi : '';
      const own = { vi: inVietnamese, 'zh-TW': told('zh-TW'), '*': forOthers };
      return { character, pinyin, meaning: told('释义'), ...own };
    });
    const inChinese = card['汉语（en）'] ?? card['汉语（释义）'];
    if (rows.length === 0 && inChinese) {
      const [first = ''] = inChinese.split(/[;,]/);
      const forOthers = `${first} (Chinese)`;
      rows.push({
        character,
        pinyin: usual,
        meaning: character,
        vi: '',
        'zh-TW': '',
        '*': forOthers,
      });
    }
    return rows
      .filter(({ pinyin, meaning }) => HAN.test(meaning) && !known.has(keyOf(character, pinyin)))
      .map((row) => ({ ...row, rare: 'x' }));
  });
}
