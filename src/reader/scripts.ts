import type { TextKey } from '@/i18n';
import { CONVERSIONS, type Conversion, type Converter } from '@/vocabulary/conversions';
import type { SPLITTERS } from './sentences';
import { JOINER } from './typeset';

/** How books are read in a script. */
interface Reader {
  /** No tile leads to the reader, only its address. */
  hidden?: true;
  /** Text key of the title of the tile that leads to the reader. */
  offer: TextKey;
  /** How the book's Chinese is split for the bilingual text. */
  pair: keyof typeof SPLITTERS;
  /** Text key of the title for a text that comes from another screen. */
  marker: TextKey;
  /** Text key of the message when the book couldn't be converted. */
  failed: TextKey;
  /** Corrects a converted text that comes from another screen. */
  mend: (text: string) => string;
  /** Returns the function that writes the book's Chinese in the script. */
  write: (converter: Converter) => Converter['write'];
  /** CSS variables for the script's text: its size, font and line breaks. */
  style: Readonly<Record<`--${string}`, string>>;
}

const USUAL: Reader = {
  offer: 'scriptConversion',
  pair: 'sentences',
  marker: 'convertText',
  failed: 'scriptConversionFailed',
  mend: (text) => text,
  write: ({ write }) => write,
  style: {},
};

/** For scripts without spaces: a line breaks wherever it is full. */
const UNBROKEN = { '--word-break': 'break-all' } as const;

/** Keeps all that is written for one Chinese character on the same line. */
const whole: Reader['write'] =
  ({ pieces }) =>
  (text) =>
    pieces(text)
      .map(({ source, entry }) => (entry ? [...entry].join(JOINER) : source))
      .join('');

const READERS: Readonly<Record<string, Partial<Reader>>> = {
  nushu: { failed: 'nushuConversionFailed' },
  yanwen: {
    offer: 'hangulConversion',
    failed: 'yanwenConversionFailed',
    // The converter puts spaces between words; a book has none.
    mend: (text) => (text.includes(' ') ? text.replace(/\s+/g, '') : text),
    style: { '--size': '1.3125rem', '--script': '"Noto Sans KR", "Malgun Gothic", sans-serif' },
  },
  jiaming: {
    offer: 'kanaConversion',
    failed: 'kanaConversionFailed',
    write: whole,
    style: {
      '--size': '1.3125rem',
      '--script': '"Hiragino Kaku Gothic ProN", "Hiragino Sans", "Yu Gothic", Meiryo, sans-serif',
    },
  },
  xiaoerjing: { failed: 'xiaoerjingConversionFailed' },
  bahaspa: { marker: 'phagspaReader', style: { '--size': '1.625rem' } },
  mongolian: { marker: 'mongolianReader', pair: 'lines', style: { '--size': '1.6875rem' } },
  tibetan: { marker: 'tibetanReader', pair: 'paragraphs', style: { '--behind-mark': '0.35em' } },
  cyrillic: { marker: 'cyrillicReader', style: { '--size': '1.3125rem' } },
  sanskrit: { marker: 'devanagariReader', style: UNBROKEN },
  siddham: { marker: 'siddhamReader', style: UNBROKEN },
  yi: { hidden: true, marker: 'yiReader' },
  yangwen: { hidden: true, marker: 'pinyinReader', style: { '--size': '1.3125rem' } },
};

export const readerOf = (type: string): string =>
  `/pages/read/${type === 'nushu' ? 'book' : type}-reader`;

export type ReaderScript = Reader & Conversion;

const SCRIPTS: readonly ReaderScript[] = CONVERSIONS.map((script) => ({
  ...USUAL,
  ...READERS[script.type],
  ...script,
}));

/** The scripts that the reader's first screen offers. */
export const OFFERED = SCRIPTS.filter(({ hidden }) => !hidden);

/** The script of a reader's route. */
export const scriptOfReader = (route: string): ReaderScript =>
  SCRIPTS.find(({ type }) => readerOf(type) === `/${route}`) as ReaderScript;
