import { SIDE, type Drawing, type Stroke } from './drawing';

/** Pixels for each unit of a drawing: sharp on every phone, and in the picture. */
export const SHARPNESS = 3;

/** Paints a line from one of its points on, over what stands there. */
export function paintLine(pen: CanvasRenderingContext2D, { size, points }: Stroke, from = 0): void {
  const [start, ...others] = points.slice(from);
  if (!start) return;
  pen.beginPath();
  if (points.length === 1) {
    pen.arc(start.x, start.y, size / 2, 0, 2 * Math.PI);
    return pen.fill();
  }
  pen.lineWidth = size;
  pen.moveTo(start.x, start.y);
  for (const { x, y } of others) pen.lineTo(x, y);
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
