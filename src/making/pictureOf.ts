/*
 * Turns a composed character's SVG into a picture file: a white sheet, the outlines scaled and
 * centred on it, then the signature, and last the file.
 */
import { fileOf, sheetOf, sign } from '@/utils/signedPicture';
import { extractSvgPaths } from './geometry';

const SIDE = 500;
/** How much of the picture the character fills. */
const SHARE = 0.8;

const viewBoxOf = (svg: string): number[] =>
  (/viewBox\s*=\s*"([^"]*)"/.exec(svg)?.[1] ?? '0 0 100 100').trim().split(/\s+/).map(Number);

/** A composed character in black on white, signed by the app. */
export async function pictureOf(svg: string): Promise<Blob> {
  const { canvas, pen } = sheetOf(SIDE, SIDE);
  pen.fillStyle = '#ffffff';
  pen.fillRect(0, 0, SIDE, SIDE);

  const [x = 0, y = 0, width = 100, height = 100] = viewBoxOf(svg);
  // The tighter side decides: a view box of 200 by 100 gives 0.8 * min(2.5, 5) = 2, so the glyph
  // covers 400 by 200 and starts at 50, 150.
  const scale = SHARE * Math.min(SIDE / width, SIDE / height);
  pen.save();
  pen.translate((SIDE - width * scale) / 2, (SIDE - height * scale) / 2);
  pen.scale(scale, scale);
  pen.translate(-x, -y);
  pen.fillStyle = '#000000';
  pen.lineWidth = 2 / 50;
  for (const path of extractSvgPaths(svg).map((data) => new Path2D(data))) {
    pen.fill(path);
    pen.stroke(path);
  }
  // The signature's numbers count in the sheet's units, not the glyph's.
  pen.restore();

  await sign(pen, { textKey: 'composedSignature', left: 180, top: 5, width: 300 });
  return fileOf(canvas);
}
