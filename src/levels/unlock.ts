import type { LevelNode, LevelUnit } from './course';

export type Status = 'completed' | 'current' | 'locked';
type IsCompleted = (nodeId: string) => boolean;
type Units = readonly LevelUnit[];

export const nodesOf = (unit: LevelUnit | undefined): LevelNode[] => unit?.stages[0]?.nodes ?? [];

/** All levels of the unit before are passed; one without levels is no hindrance. */
export function isUnitAvailableForStudy(units: Units, index: number, isCompleted: IsCompleted) {
  const before = units.slice(0, index).findLast((unit) => nodesOf(unit).length > 0);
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

/** The first level that is open and not passed yet. */
export function findCurrent(units: Units, isCompleted: IsCompleted) {
  for (const [unitIndex, unit] of units.entries()) {
    const nodeIndex = nodesOf(unit).findIndex(
      (_, index) => getNodeStatus(units, unitIndex, index, isCompleted) === 'current',
    );
    if (nodeIndex >= 0) return { unitIndex, nodeIndex };
  }
  return undefined;
}
