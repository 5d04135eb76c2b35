import { t } from '@/i18n';
import type { LevelNode, LevelUnit, Records } from './units';

const LEVELS_A_UNIT = 8;

/** A course of quizzes for a language that only has words, numbered from level to level. */
export function generateUnitsFromWordsData(records: Records): LevelUnit[] {
  const levels = Object.keys(records).length;

  const nodeAt = (unit: number, place: number): LevelNode[] => {
    const number = LEVELS_A_UNIT * (unit - 1) + place;
    const record = number <= levels ? records[number] : undefined;
    if (!record) return [];
    const id = `node_${unit}_${place}`;
    const title = `${t('levelWithNumber')} ${place}`;
    const words = record.words ?? [];
    return [{ id, title, type: 'book', icon: 'book', status: 'locked', words }];
  };

  return Array.from({ length: Math.ceil(levels / LEVELS_A_UNIT) }, (_, index): LevelUnit => {
    const unit = index + 1;
    const places = Array.from({ length: LEVELS_A_UNIT }, (_, place) => place + 1);
    const nodes = places.flatMap((place) => nodeAt(unit, place));
    const title = `${t('unitWithNumber')} ${unit}`;
    const description = `${t('ningyuanLearning')} - ${title}`;
    const stage = { id: `stage_${unit}`, title, description, nodes };
    return { id: `unit_${unit}`, title, description, stages: [stage] };
  }).filter(({ stages }) => stages[0]?.nodes.length);
}
