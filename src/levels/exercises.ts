import { getCurrentLanguage, t, type TextKey } from '@/i18n';
import { readsChinese } from '@/i18n/translation';
import type { LevelNode, LevelUnit } from './units';

type RouteOf = (level: string, unitIndex: number, language: string) => string;

interface Exercise {
  textKey: TextKey;
  route: RouteOf;
}

const withUnit =
  (page: string): RouteOf =>
  (level, unitIndex) =>
    `/pages/level/${page}?nodeId=${level}&unitIndex=${unitIndex}&level=${level}`;

const QUIZ: Exercise = { textKey: 'selectionPractice', route: withUnit('choose') };

const EXERCISES = new Map<string, Exercise>([
  [
    'conversation',
    { textKey: 'cardMemory', route: (level) => `/pages/level/conversation?id=${level}` },
  ],
  ['game', { textKey: 'gamePractice', route: withUnit('play') }],
  [
    'homework',
    {
      textKey: 'homeworkCopywriting',
      route: (level, unitIndex, language) =>
        `/pages/level/homework?nodeId=${level}&unitIndex=${unitIndex}&language=${language}`,
    },
  ],
]);

/** The exercise that a level of this type opens; a type without one of its own opens a quiz. */
export const exerciseOf = ({ type }: Pick<LevelNode, 'type'>): Exercise =>
  EXERCISES.get(type) ?? QUIZ;

const NUMBERED = /单元\s*(\d+)|第\s*(\d+)\s*单元/;
const HAN = /\p{Script=Han}/u;

const unitWithNumber = (number: number | string): string => `${t('unitWithNumber')} ${number}`;

/** Courses number their units in Chinese; the reader sees the number in his own language. */
function numberedUnit(title: string): string | undefined {
  const [, after, before] = NUMBERED.exec(title) ?? [];
  const number = after ?? before;
  return number && unitWithNumber(number);
}

/** A level's title without the parts in Chinese, if the reader doesn't read it; may be empty. */
export function titleToRead(title: string): string {
  if (readsChinese(getCurrentLanguage())) return title;
  const parts = title
    .split(' · ')
    .map((part) => numberedUnit(part) ?? (HAN.test(part) ? '' : part));
  return parts.filter(Boolean).join(' · ');
}

export const formatUnitTitle = (title: string, index: number): string =>
  numberedUnit(title) ?? (titleToRead(title) || unitWithNumber(index + 1));

export const unitStudyRoute = ({ id, title }: LevelUnit, index: number): string =>
  `/pages/level/unit-study?unitId=${id}&title=${encodeURIComponent(formatUnitTitle(title, index))}`;
