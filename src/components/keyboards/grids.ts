import type { TextKey } from '@/i18n';
import { LETTERS, type Keys } from './settings';

type Rows = Keys['rows'];

/** A keyboard whose keys type the characters that they show. */
export interface GridSettings extends Omit<Keys, 'rows'> {
  /** The keyboard opens with the first layer; a key with the name of a layer opens that one. */
  layers: Readonly<Record<string, Rows>>;
  /** For a layer with a tab: the text key of the tab. */
  tabs?: Readonly<Record<string, TextKey>>;
  /** For a layer: the text key of the message that shows when it opens. */
  hints?: Readonly<Record<string, TextKey>>;
  /** For a layer: the one that opens after one of its keys was typed. */
  next?: Readonly<Record<string, string>>;
  /** The keys' font family. */
  face?: string;
}

export const tailue: GridSettings = {
  // The keys stand where a computer keyboard has them.
  layers: {
    lower: [
      [...'ᧃ᧚᧒᧓᧔᧕᧖᧗᧘᧙᧐ᧇᧅ'],
      [...'ᦦᦧᦵᦀᦎᦏᦴᦲᦷᦔᦕᧁ᧞'],
      ['upper', ...'ᦱᦉᦡᦚᦄᦠᦊᦂᦜ；、', 'delete'],
      [...'ᦪᦈᦃᧈᦛᦢᦐᦖ，。'],
      ['number', 'newline', 'space', 'confirm'],
    ],
    upper: [
      [...'ᧂ！ᦺᦻᦼᦽᦾᦿᧀ（）ᧄᧆ'],
      [...'ᦨᦩᦶᦁᦑᦒᦳᦹᦸᦗᦘ？᧟'],
      ['lower', ...'ᦰᦌᦤᦝᦇᦣᦍᦅᦟ：', '""', 'delete'],
      [...'ᦫᦋᦆᧉᦞᦥᦓ《》ᦙ'],
      ['number', 'newline', 'space', 'confirm'],
    ],
  },
  hints: { upper: 'keyboardUpper', lower: 'keyboardLower' },
  face: 'Tailue',
};

const MONGOLIAN_END = ['᠐', 'space', 'newline', 'confirm'];

export const mongolian: GridSettings = {
  layers: {
    letters: [
      [...'ᠺᠸᠡᠷᠲᠶᠤᠢᠣᠫ'],
      [...'ᠠᠰᠳᠹᠭᠬᠵᠺᠯ'],
      ['digits', ...'ᠽᠱᠴᠪᠨᠮᠥᠦ', 'delete'],
      [...'ᠧᠩᠻᠼᠾᠿᡀᡁᡂ\u180b'],
      MONGOLIAN_END,
    ],
    digits: [
      [...'᠑᠒᠓᠔᠕᠖᠗᠘᠙᠐'],
      [...'᠂᠃᠄᠅᠆᠇᠈᠉᠊'],
      ['letters', ...'\u180b\u180c\u180d\u180e\u180f᠐᠑', 'delete'],
      MONGOLIAN_END,
    ],
  },
  names: {
    '\u180b': 'FVS1',
    '\u180c': 'FVS2',
    '\u180d': 'FVS3',
    '\u180e': 'MVS',
    '\u180f': 'FVS4',
  },
  face: 'Mengguwen',
  isTurned: true,
};

export const yangwen: GridSettings = {
  layers: { letters: [...LETTERS, ['newline', 'space', 'confirm']] },
  face: 'Yangwen',
};

export const yiwen: GridSettings = {
  layers: {
    letters: [
      // eslint-disable-next-line no-restricted-syntax -- keys of the script
      [...'嶷文ABC'],
      [...'DEFGH'],
      [...'IJKLM'],
      [...'NOPQR'],
      [...'STUVW'],
      [...'XYZ'],
      ['delete', 'clear', 'confirm'],
    ],
  },
  face: 'Yiwen',
  isWide: true,
};

const IPA_END = ['letters', 'delete', 'space', 'confirm'];

export const ipa: GridSettings = {
  layers: {
    consonants: [
      [...'pbtdʈɖcɟkg'],
      [...'ɡqɢʔmnɳɲŋɱ'],
      [...'ɱʋɾɽrɸβfvθ'],
      [...'ðszʃʒʂʐçxɣ'],
      [...'χʁhɦɬɮʋɰlɭ'],
      [...'ɺλʎɬwɥjɹɻɚ'],
      IPA_END,
    ],
    vowels: [
      [...'iyɪʏeøɛœæa'],
      [...'ɨʉɯu', 'ɪ\u0308', 'ʊ\u0308', ...'ʊoɵɒ'],
      [...'əɘɜɞɐɤɤɒɑɶ'],
      [...'äɚɝɞɒɤʷʲːˑ'],
      IPA_END,
    ],
    symbols: [
      [...'ˈˌːˑ.-|‖‿ˈ'],
      [...'ʰʷʲˠˤ\u032f\u031a\u0324\u0330\u033c'],
      [...'ʔʕʢʡǂǁǀǃˤʜ'],
      [...'ʘǀǃǂǁɓɗʄɠʛ'],
      IPA_END,
    ],
    diacritics: [
      [...'\u0325\u032c\u0324\u0330\u033c\u0339\u031c\u031f\u0320\u0308'],
      [...'\u0329\u032f\u031a\u0361\u035c\u0306\u0304\u0305\u033f\u0301'],
      [...'\u0300\u0302\u0303\u033d\u033e\u0348\u0349˞ˇˋ'],
      [...'\u030b\u030f\u0310\u034e\u0322\u032b\u031d\u031e\u0315\u0335'],
      IPA_END,
    ],
    letters: [
      [...'1234567890'],
      [...'qwertyuiop'],
      [...'asdfghjkl'],
      [...'zxcvbnm'],
      ['consonants', 'delete', 'space', 'confirm'],
    ],
  },
  tabs: {
    consonants: 'ipaConsonants',
    vowels: 'ipaVowels',
    symbols: 'ipaSymbols',
    diacritics: 'ipaDiacritics',
  },
  next: { consonants: 'vowels', vowels: 'consonants' },
};
