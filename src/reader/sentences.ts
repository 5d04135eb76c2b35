const withoutTags = (text: string): string => text.replace(/<[^>]*>/g, '');

const paragraphsOf = (text: string): string[] =>
  text.split(/\n\s*\n/).filter((paragraph) => paragraph.trim());

const tidy = (pieces: readonly string[]): string[] =>
  pieces.map((piece) => piece.trim()).filter(Boolean);

/** A text with fewer sentences than this is split every five characters instead. */
const FEW = 10;

function splitTextToSentences(text: string): string[] {
  const bare = withoutTags(text);
  const parts = paragraphsOf(bare).flatMap((paragraph) => {
    // Puts a closing quotation mark before the full stop; else it would begin the next sentence.
    const sentences = paragraph
      .replace(/([。！？.!?]+)([”’」』]+)/g, '$2$1')
      .split(/[。！？.!?\n]/);
    return sentences.length > 2 ? sentences : paragraph.split(/[，,]/);
  });
  return tidy(parts.length < FEW ? (bare.replace(/\s/g, '').match(/.{1,5}/gu) ?? []) : parts);
}

const LONG_LINE = 50;

/** The sentences of a line, each with the marks that end it. */
const splitLongText = (line: string): string[] =>
  line.match(/[^。！？.!?\s][^。！？.!?]*(?:[。！？.!?]+[”’」』]*|\s)*/g) ?? [];

const splitTextToLines = (text: string): string[] =>
  tidy(
    withoutTags(text)
      .split('\n')
      .flatMap((line) => (line.length > LONG_LINE ? splitLongText(line) : line)),
  );

/** Most characters that a screen draws at once without a noticeable pause. */
const DRAWN_AT_ONCE = 500;

/** Cuts a text that is too long, after a sentence if it can. */
const cut = (text: string): string[] =>
  text.length > DRAWN_AT_ONCE
    ? (text.match(/[^]{1,500}$|[^]{1,490}[。！？.!?\n]+[”’」』]*|[^]{1,500}/gu) ?? [])
    : [text];

const splitTextToParagraphs = (text: string): string[] =>
  tidy(paragraphsOf(withoutTags(text)).flatMap(cut));

/** The ways to split a book's Chinese for the bilingual text. */
export const SPLITTERS = {
  sentences: splitTextToSentences,
  paragraphs: splitTextToParagraphs,
  lines: splitTextToLines,
};

export interface Line {
  text: string;
  /** A title stands alone and has no marks; a verse has short lines, and each sentence its own. */
  kind?: 'title' | 'verse';
  /** Set on the first line of a paragraph. */
  isFirst?: true;
}

/**
 * A piece of a book: Chinese lines that are drawn in the script, and the Chinese to show beside
 * them.
 */
export interface Passage {
  lines: readonly Line[];
  chinese?: string;
}

/** Splits the text for the script and its Chinese, and puts their pieces side by side. */
export function pairsOf(
  text: string,
  chinese: string,
  split: (text: string) => string[],
): Passage[] {
  const pieces = split(chinese);
  const others = text === chinese ? pieces : split(text);
  return Array.from({ length: Math.max(pieces.length, others.length) }, (_, index) => ({
    lines: [{ text: others[index] ?? '' }],
    chinese: pieces[index] ?? '',
  }));
}

const TITLE = /^[^，。！？；：、,.!?;:]{1,20}$/;
const VERSE = 40;

function kindOf(lines: readonly string[]): Line['kind'] {
  if (lines.length === 1) return TITLE.test(lines[0] ?? '') ? 'title' : undefined;
  return lines.every((line) => line.length <= VERSE) ? 'verse' : undefined;
}

function readLines(text: string): Line[] {
  return text.split(/\n\s*\n/).flatMap((paragraph) => {
    const lines = tidy(paragraph.split('\n').flatMap(cut));
    const kind = kindOf(lines);
    const shown = kind === 'verse' ? tidy(lines.flatMap(splitLongText)) : lines;
    return shown.map((text, index) => ({ text, kind, ...(index === 0 && { isFirst: true }) }));
  });
}

/** Most characters of a passage, unless a single line is longer. */
const PASSAGE = 150;

/** The lines of a text, grouped into passages. */
export function passagesOf(text: string): Passage[] {
  const passages: { lines: Line[] }[] = [];
  let room = 0;
  for (const line of readLines(text)) {
    room -= line.text.length;
    const passage = passages.at(-1);
    if (passage && room >= 0) passage.lines.push(line);
    else {
      passages.push({ lines: [line] });
      room = PASSAGE - line.text.length;
    }
  }
  return passages;
}

const PART = 50_000;

/** A long text in parts that can be read one by one: paragraphs stay whole where they can. */
export function portionsOf(text: string): string[] {
  const parts: string[] = [];
  let start = 0;
  while (text.length - start > 2 * PART) {
    const part = text.slice(start, start + PART);
    const seam = ['\n\n', '\n', '。'].find((mark) => part.includes(mark));
    const end = start + (seam ? part.lastIndexOf(seam) + seam.length : PART);
    parts.push(text.slice(start, end));
    start = end;
  }
  return [...parts, text.slice(start)];
}
