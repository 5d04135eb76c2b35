import { t, type TextKey } from '@/i18n';
import type { InputOf, RowOf } from '@/platform/functions';
import { decodeText } from '@/runtime';

/** The types of feedback, with their text keys. */
export const FEEDBACK_TYPES: Readonly<Record<string, TextKey>> = {
  word: 'wordError',
  level: 'levelError',
  function: 'functionIssue',
  other: 'other',
};

/** The text keys of the screens that open the form. */
const SOURCE_PAGES: readonly TextKey[] = ['wordDetailPage', 'levelQuizPage'];

/** The name of the screen that feedback came from. Earlier versions sent the name, not its key. */
export const sourcePageName = (page: string): string => {
  const key = SOURCE_PAGES.find((name) => name === page);
  return key ? t(key) : page;
};

/** Feedback as a form sends it. */
export type Feedback = InputOf<'feedbackService', 'submitFeedback'>['feedback'];
/** Feedback as its reviewers get it. */
export type FeedbackRecord = RowOf<'feedbackService', 'getFeedbackList'>;

/** The most letters of `detailInfo` that the server takes. */
const LONGEST_DETAILS = 10_000;

/** The details that the screen before has put into the address of the form. */
export function openingOf(query: Record<string, string>) {
  const told = (name: string) => decodeText(query[name] ?? '');
  const known = (name: string) => ({
    content: '',
    detailInfo: told(name).slice(0, LONGEST_DETAILS),
  });
  return {
    presetType: told('type'),
    sourcePage: told('sourcePage'),
    wordInfo: { word: told('word'), language: told('language'), ...known('wordInfo') },
    levelInfo: {
      nodeId: told('nodeId'),
      unitId: told('unitId') || told('unitIndex'),
      ...known('levelInfo'),
    },
  };
}

const LEFT_OUT = new Map([
  ['word', 'level'],
  ['level', 'word'],
]);

/** The types that the form offers: opened from a word, it leaves out levels, and vice versa. */
export const availableTypes = (presetType: string): Record<string, TextKey> =>
  Object.fromEntries(
    Object.entries(FEEDBACK_TYPES).filter(([type]) => type !== LEFT_OUT.get(presetType)),
  );
