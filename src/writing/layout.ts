/** The margin and the footer of the exported picture, in px. */
export const MARGIN = 24;
export const FOOTER = 79;
/** The height that margins and footer take together. */
const AROUND = 158;

/** Most characters in a picture. */
export const LONGEST = 500;

export function sizeFor(windowWidth: number): { width: number; height: number } {
  const width = Math.min(windowWidth - 40, 400);
  return { width, height: Math.round((16 * width) / 9) };
}

/** Characters after which a line may break: their scripts have no spaces between words. */
const SINGLE = String.raw`\p{Ideographic}\p{Script=Nushu}\p{Script=Yi}`;
/**
 * Pieces that no line breaks: such a character or a word, with the punctuation and spaces behind
 * it. A narrow space joins a Mongolian word and its suffix.
 */
const PIECES = new RegExp(
  String.raw`(?:[${SINGLE}]|(?:[^\s་${SINGLE}]|\u202f)+)[\p{Pe}\p{Pf}\p{Po}]*[^\S\u202f]*|\s+|་+`,
  'gu',
);

const signs = new Intl.Segmenter(undefined, { granularity: 'grapheme' });

/** Breaks a text into lines that are no longer than `room`. */
export function wrapped(text: string, room: number, lengthOf: (text: string) => number): string[] {
  return text.split('\n').flatMap((paragraph) => {
    const lines: string[] = [];
    let line = '';
    const add = (piece: string) => {
      if (line && lengthOf((line + piece).trimEnd()) > room) {
        lines.push(line);
        line = '';
      }
      line += piece;
    };
    for (const [piece] of paragraph.matchAll(PIECES)) {
      // Only a word that is longer than a line is broken, and never between a letter and its vowel
      // sign.
      if (lengthOf(piece.trimEnd()) > room) {
        for (const { segment } of signs.segment(piece)) add(segment);
      } else add(piece);
    }
    return [...lines, line];
  });
}

/** How long a line, or a column, of a picture can be. */
export const roomFor = (width: number, height: number, inColumns: boolean): number =>
  inColumns ? height - AROUND : width - 2 * MARGIN;

export interface Layout {
  lines: string[];
  /** Distance from one line, or column, to the next. */
  advance: number;
  /** Text key of the reason why the picture shows only a part of the text. */
  cut?: 'exportCutLength' | 'exportCutLines';
}

/** Breaks a text into lines or columns, and keeps those that fit into the picture. */
export function layOut(
  text: string,
  {
    width,
    height,
    fontSize,
    inColumns,
    lengthOf,
  }: {
    width: number;
    height: number;
    fontSize: number;
    inColumns: boolean;
    lengthOf: (text: string) => number;
  },
): Layout {
  const room = roomFor(width, height, inColumns);
  const places = roomFor(width, height, !inColumns);
  const advance = inColumns ? 1.5 * fontSize : 1.8 * fontSize;
  const characters = Array.from(text);
  const lines = wrapped(characters.slice(0, LONGEST).join(''), room, lengthOf);
  const most = Math.max(0, Math.floor(places / advance));
  return {
    lines: lines.slice(0, most),
    advance,
    ...(characters.length > LONGEST && { cut: 'exportCutLength' }),
    ...(lines.length > most && { cut: 'exportCutLines' }),
  };
}
