export interface Point {
  x: number;
  y: number;
}

export interface Stroke {
  size: number;
  /** A single point is a dot. */
  points: readonly Point[];
}

export interface Drawing {
  strokes: readonly Stroke[];
  /** The stroke that was undone last stands at the end. */
  undoneStrokes: readonly Stroke[];
}

/**
 * The width and height of a drawing: on a phone that is held upright, about its px. All points and
 * sizes are measured by it, so that a turned screen changes nothing.
 */
export const SIDE = 360;

export const LINE_SIZES = [1, 2, 3, 5, 8, 12] as const;

const LEAST_DISTANCE = 3;

export const EMPTY: Drawing = { strokes: [], undoneStrokes: [] };

export const addStroke = ({ strokes }: Drawing, stroke: Stroke): Drawing => ({
  strokes: [...strokes, stroke],
  undoneStrokes: [],
});

export function undo(drawing: Drawing): Drawing {
  const { strokes, undoneStrokes } = drawing;
  const last = strokes.at(-1);
  if (!last) return drawing;
  return { strokes: strokes.slice(0, -1), undoneStrokes: [...undoneStrokes, last] };
}

export function redo(drawing: Drawing): Drawing {
  const { strokes, undoneStrokes } = drawing;
  const last = undoneStrokes.at(-1);
  if (!last) return drawing;
  return { strokes: [...strokes, last], undoneStrokes: undoneStrokes.slice(0, -1) };
}

/**
 * The finger's place on the sheet, in units of the drawing; for a finger beside the sheet, its
 * edge.
 */
export function pointOn(
  sheet: { left: number; top: number; width: number },
  finger: { clientX: number; clientY: number },
): Point {
  const within = (distance: number) => Math.min(SIDE, Math.max(0, (distance * SIDE) / sheet.width));
  return { x: within(finger.clientX - sheet.left), y: within(finger.clientY - sheet.top) };
}

/** Adds a point to a line, unless it is too close to the last one. */
export function extend(points: Point[], point: Point): void {
  const last = points.at(-1);
  const distance = last ? Math.hypot(point.x - last.x, point.y - last.y) : Infinity;
  if (distance >= LEAST_DISTANCE) points.push(point);
}
