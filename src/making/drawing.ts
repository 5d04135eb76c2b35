export interface Point {
  x: number;
  y: number;
}

export interface Stroke {
  size: number;
  /** One alone is a dot. */
  points: readonly Point[];
}

export interface Drawing {
  strokes: readonly Stroke[];
  /** The last undone one is the last. */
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

/** The place of the finger on a sheet that stands somewhere on the screen; beside it, its edge. */
export function pointOn(
  sheet: { left: number; top: number; width: number },
  finger: { clientX: number; clientY: number },
): Point {
  const within = (distance: number) => Math.min(SIDE, Math.max(0, (distance * SIDE) / sheet.width));
  return { x: within(finger.clientX - sheet.left), y: within(finger.clientY - sheet.top) };
}

/** Carries a line on; what is too near to its end adds nothing. */
export function extend(points: Point[], point: Point): void {
  const last = points.at(-1);
  const distance = last ? Math.hypot(point.x - last.x, point.y - last.y) : Infinity;
  if (distance >= LEAST_DISTANCE) points.push(point);
}
