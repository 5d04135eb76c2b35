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

/** What stays together at the end of a line: a word of a script with blanks, or one character. */
const PIECES =
  /[\p{Script=Latin}\p{Script=Cyrillic}\p{Script=Arabic}\p{Script=Hangul}\p{Script=Mongolian}\p{M}\p{Cf}\p{N}\u202f]+|./gu;

/** Breaks a text into lines that are no longer than `room`. */
export function linesOf(text: string, room: number, lengthOf: (text: string) => number): string[] {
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
      // Only a word without any room of its own is broken.
      if (lengthOf(piece) > room) Array.from(piece).forEach(add);
      else add(piece);
    }
    return [...lines, line];
  });
}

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
  const [across, down] = [width - 2 * MARGIN, height - AROUND];
  const [room, places] = inColumns ? [down, across] : [across, down];
  const advance = inColumns ? 1.5 * fontSize : 1.8 * fontSize;
  const characters = Array.from(text);
  const lines = linesOf(characters.slice(0, LONGEST).join(''), room, lengthOf);
  const most = Math.max(0, Math.floor(places / advance));
  return {
    lines: lines.slice(0, most),
    advance,
    ...(characters.length > LONGEST && { cut: 'exportCutLength' }),
    ...(lines.length > most && { cut: 'exportCutLines' }),
  };
}
