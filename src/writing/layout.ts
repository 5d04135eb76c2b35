/** Where things stand in the picture of a text, in px. */
export const MARGIN = 24;
export const FOOTER = 79;
/** What the margins and the footer take of the height. */
const AROUND = 158;

/** In characters. */
export const LONGEST = 500;

export function sizeFor(windowWidth: number): { width: number; height: number } {
  const width = Math.min(windowWidth - 40, 400);
  return { width, height: Math.round((16 * width) / 9) };
}

/** Characters that a line may end behind, as their scripts have no blanks between words. */
const SINGLE = String.raw`\p{Ideographic}\p{Script=Nushu}\p{Script=Yi}`;
/**
 * What stays together: such a character or a word, with the marks and blanks behind it. A narrow blank
 * joins a Mongolian word and its suffix.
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
      // Only a word that no line has room for is broken, and no letter loses its vowel sign.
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
  /** From one line to the next, or from one column to the next. */
  advance: number;
  /** Text keys of what the picture doesn't show. */
  cut?: 'exportCutLength' | 'exportCutLines';
}

/** The lines, or the columns, of a text that have a place in a picture. */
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
