import type { LevelNode, LevelUnit } from './units';

export type Status = 'completed' | 'current' | 'locked';
type IsCompleted = (nodeId: string) => boolean;
type Units = readonly LevelUnit[];

export const nodesOf = (unit: LevelUnit | undefined): LevelNode[] => unit?.stages[0]?.nodes ?? [];

const isHomework = ({ type }: LevelNode): boolean => type === 'homework';

/**
 * Whether all levels of the unit before are passed. Units with no levels, or only homework, are
 * skipped: a review of homework may take days.
 */
export function isUnitAvailableForStudy(units: Units, index: number, isCompleted: IsCompleted) {
  const before = units.slice(0, index).findLast((unit) => !nodesOf(unit).every(isHomework));
  return nodesOf(before).every(({ id }) => isCompleted(id));
}

export function getNodeStatus(
  units: Units,
  unitIndex: number,
  nodeIndex: number,
  isCompleted: IsCompleted,
): Status {
  const nodes = nodesOf(units[unitIndex]);
  if (isCompleted(nodes[nodeIndex]?.id ?? '')) return 'completed';
  const before = nodes[nodeIndex - 1];
  const isOpen = before
    ? isCompleted(before.id)
    : isUnitAvailableForStudy(units, unitIndex, isCompleted);
  return isOpen ? 'current' : 'locked';
}

/** From 0 to 100. */
export function getUnitProgress(unit: LevelUnit | undefined, isCompleted: IsCompleted): number {
  const nodes = nodesOf(unit);
  const completed = nodes.filter(({ id }) => isCompleted(id)).length;
  return Math.round((100 * completed) / (nodes.length || 1));
}

/**
 * The first open level. Homework is skipped once it is handed in, or a later level is passed, since its
 * review may take days.
 */
export function findCurrent(units: Units, isCompleted: IsCompleted, isWaiting: IsCompleted) {
  const levels = units.flatMap((unit, unitIndex) =>
    nodesOf(unit).map((node, nodeIndex) => ({ node, unitIndex, nodeIndex })),
  );
  const last = levels.findLastIndex(({ node }) => isCompleted(node.id));
  const isOpen = ({ unitIndex, nodeIndex }: (typeof levels)[number]) =>
    getNodeStatus(units, unitIndex, nodeIndex, isCompleted) === 'current';
  const next = levels.find(
    (level, place) =>
      (place > last || !isHomework(level.node)) && !isWaiting(level.node.id) && isOpen(level),
  );
  const found = next ?? levels.find(isOpen);
  return found && { unitIndex: found.unitIndex, nodeIndex: found.nodeIndex };
}
