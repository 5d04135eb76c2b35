import { randomInt } from 'node:crypto';
import { encodePng } from './png';

export interface Captcha {
  answer: string;
  /** A data URL. */
  image: string;
}
export type CaptchaGenerator = () => Captcha;

/**
 * Strokes on a grid of 4 by 6, each a line of points "xy". Characters that are easily taken for
 * one another (0 and O, 1 and I, 5 and S, U and V) are left out.
 */
const GLYPHS: Record<string, string> = {
  A: '06 20 46|14 34',
  C: '41 30 10 01 05 16 36 45',
  D: '00 06 26 45 41 20 00',
  E: '40 00 06 46|03 33',
  F: '40 00 06|03 33',
  H: '00 06|40 46|03 43',
  K: '00 06|40 03 46',
  L: '00 06 46',
  M: '06 00 23 40 46',
  N: '06 00 46 40',
  P: '06 00 30 41 42 33 03',
  R: '06 00 30 41 42 33 03|23 46',
  T: '00 40|20 26',
  W: '00 16 22 36 40',
  X: '00 46|40 06',
  Y: '00 23 40|23 26',
  3: '01 10 30 41 42 33 13|33 44 45 36 16 05',
  4: '46 40 04 44',
  7: '00 40 16',
  9: '42 33 13 02 01 10 30 41 44 36 16',
};
const CHARACTERS = Object.keys(GLYPHS);
const LENGTH = 4;

const WIDTH = 240;
const HEIGHT = 80;
const UNIT = 8.5;
const PEN = 2.6;
const INK = [26, 50, 99];

type Point = [x: number, y: number];
type Segment = [from: Point, to: Point];

const between = (low: number, high: number) => low + ((high - low) * randomInt(1_000_001)) / 1e6;

const segments = (points: Point[]): Segment[] =>
  points.slice(1).map((to, index) => [points[index] as Point, to]);

function glyph(character: string, centre: Point): Segment[] {
  const turn = between(-0.3, 0.3);
  const slant = between(-0.25, 0.25);
  const size = UNIT * between(0.9, 1.12);
  const place = (pair: string): Point => {
    const y = (Number(pair[1]) - 3) * size;
    const x = (Number(pair[0]) - 2) * size * 0.95 + slant * y;
    return [
      centre[0] + x * Math.cos(turn) - y * Math.sin(turn),
      centre[1] + x * Math.sin(turn) + y * Math.cos(turn),
    ];
  };
  return (GLYPHS[character] ?? '')
    .split('|')
    .flatMap((stroke) => segments(stroke.split(' ').map(place)));
}

/** A wave from edge to edge, as thin as a hair beside the characters. */
function wave(): Segment[] {
  const [height, depth, length, start] = [
    between(25, 55),
    between(8, 20),
    between(25, 45),
    between(0, 6),
  ];
  const points = Array.from({ length: 31 }, (_, step): Point => {
    const x = step * 8;
    return [x, height + depth * Math.sin(x / length + start)];
  });
  return segments(points);
}

/**
 * Darkens the pixels near the lines; the edge is soft. All other calls wait while a picture is
 * drawn, so the work for each pixel is kept small.
 */
function draw(pixels: Uint8Array, lines: Segment[], pen: number): void {
  const reach = pen + 0.5;
  for (const [[x1, y1], [x2, y2]] of lines) {
    const [dx, dy] = [x2 - x1, y2 - y1];
    const square = dx * dx + dy * dy;
    const left = Math.max(0, Math.ceil(Math.min(x1, x2) - reach));
    const right = Math.min(WIDTH - 1, Math.max(x1, x2) + reach);
    const bottom = Math.min(HEIGHT - 1, Math.max(y1, y2) + reach);
    for (let y = Math.max(0, Math.ceil(Math.min(y1, y2) - reach)); y <= bottom; y++) {
      for (let x = left; x <= right; x++) {
        const along = ((x - x1) * dx + (y - y1) * dy) / square;
        const share = along < 0 ? 0 : along > 1 ? 1 : along;
        const [offX, offY] = [x - x1 - share * dx, y - y1 - share * dy];
        const ink = 255 * (reach - Math.sqrt(offX * offX + offY * offY));
        const at = y * WIDTH + x;
        if (ink > (pixels[at] as number)) pixels[at] = ink > 255 ? 255 : ink;
      }
    }
  }
}

const PALETTE = Uint8Array.from({ length: 768 }, (_, at) => {
  const ink = Math.floor(at / 3) / 255;
  return Math.round(246 + ((INK[at % 3] as number) - 246) * ink);
});

/** Draws characters as pixels: no program can read them from the file's text. */
export function drawCaptcha(text: string): string {
  const pixels = new Uint8Array(WIDTH * HEIGHT);
  [...text].forEach((character, index) => {
    const centre: Point = [36 + index * 56 + between(-5, 5), 40 + between(-6, 6)];
    draw(pixels, glyph(character, centre), PEN);
  });
  draw(pixels, wave(), 0.9);
  draw(pixels, wave(), 0.9);
  for (let speck = 0; speck < 60; speck++) {
    const start: Point = [between(0, WIDTH), between(0, HEIGHT)];
    const end: Point = [start[0] + 1, start[1] + 1];
    draw(pixels, segments([start, end]), 0.6);
  }
  return `data:image/png;base64,${encodePng(WIDTH, HEIGHT, pixels, PALETTE).toString('base64')}`;
}

export const createCaptcha: CaptchaGenerator = () => {
  const answer = Array.from(
    { length: LENGTH },
    () => CHARACTERS[randomInt(CHARACTERS.length)],
  ).join('');
  return { answer, image: drawCaptcha(answer) };
};
