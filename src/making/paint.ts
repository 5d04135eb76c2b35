import { SIDE, type Drawing, type Point, type Stroke } from './drawing';

/** Pixels for each unit of a drawing: sharp on every phone, and in the picture. */
export const SHARPNESS = 3;

const between = (a: Point, b: Point): Point => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });

/**
 * Paints a line, or only its part since the point `from`. The line curves round its points, so
 * until `isDone` it ends halfway to the last one.
 */
export function paintLine(
  pen: CanvasRenderingContext2D,
  { size, points }: Stroke,
  { from = 0, isDone = true } = {},
): void {
  const [first, ...others] = points.slice(from);
  if (!first) return;
  let corner = first;
  pen.beginPath();
  if (points.length === 1) {
    pen.arc(corner.x, corner.y, size / 2, 0, 2 * Math.PI);
    return pen.fill();
  }
  const before = points[from - 1];
  const start = before ? between(before, corner) : corner;
  pen.lineWidth = size;
  pen.moveTo(start.x, start.y);
  for (const point of others) {
    const end = between(corner, point);
    pen.quadraticCurveTo(corner.x, corner.y, end.x, end.y);
    corner = point;
  }
  if (isDone) pen.lineTo(corner.x, corner.y);
  pen.stroke();
}

/** Paints everything anew, in black on white. */
export function paint(pen: CanvasRenderingContext2D, { strokes }: Drawing): void {
  pen.setTransform(SHARPNESS, 0, 0, SHARPNESS, 0, 0);
  pen.fillStyle = '#fff';
  pen.fillRect(0, 0, SIDE, SIDE);
  pen.fillStyle = pen.strokeStyle = '#000';
  pen.lineCap = pen.lineJoin = 'round';
  for (const stroke of strokes) paintLine(pen, stroke);
}

/** A drawing as a PNG file; null if this device can't make one. */
export const toPicture = (drawing: Drawing): Promise<Blob | null> =>
  new Promise((resolve) => {
    const canvas = document.createElement('canvas');
    canvas.width = canvas.height = SIDE * SHARPNESS;
    const pen = canvas.getContext('2d', { alpha: false });
    if (!pen) return resolve(null);
    paint(pen, drawing);
    canvas.toBlob(resolve, 'image/png');
  });
