import { CONVERSIONS, type Conversion, type Converter } from '@/vocabulary/conversions';
import type { SPLITTERS } from './sentences';
import { JOINER } from './typeset';

/** How books are read in a script. */
interface Reader {
  /** The key of what it is called where the scripts are chosen. */
  offer: string;
  /** How the Chinese is cut to stand beside what is written. */
  pair: keyof typeof SPLITTERS;
  /** The key of the title of a text that another screen hands over. */
  marker: string;
  /** The key of what is said when nothing could be written. */
  failed: string;
  /** Puts a written text that is handed over right. */
  mend: (text: string) => string;
  /** The Chinese of a book in the script. */
  write: (converter: Converter) => Converter['write'];
  /** How its letters are set, as variables of the styles. */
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

/** Without blanks a line ends wherever it is full. */
const UNBROKEN = { '--word-break': 'break-all' } as const;

/** No line ends within what is written for a character. */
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
    // A converter sets the words apart, a book doesn't.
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
  yi: { marker: 'yiReader' },
  yangwen: { marker: 'pinyinReader', style: { '--size': '1.3125rem' } },
};

export const readerOf = (type: string): string =>
  `/pages/read/${type === 'nushu' ? 'book' : type}-reader`;

export type ReaderScript = Reader & Conversion;

const SCRIPTS: readonly ReaderScript[] = CONVERSIONS.map((script) => ({
  ...USUAL,
  ...READERS[script.type],
  ...script,
}));

/** The scripts that are offered; the others are reached by their address. */
export const OFFERED = SCRIPTS.slice(0, 10);

/** The script of a reader's route. */
export const scriptOfReader = (route: string): ReaderScript =>
  SCRIPTS.find(({ type }) => readerOf(type) === `/${route}`) as ReaderScript;
