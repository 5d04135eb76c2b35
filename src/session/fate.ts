import { $t } from '@/i18n';
import { isRefusal, type CallResult } from '@/platform/cloud';

/**
 * Why the server never takes something. It is said only when it is shown, in the language of that
 * time; earlier versions have kept the words.
 */
export type Why = (Pick<CallResult, 'values'> & { reason: string }) | string;

export const say = (why: Why): string =>
  typeof why === 'string' ? why : $t(`refused_${why.reason}`, why.values);

/**
 * What came of sending something. It waits where no answer came, and where the server, or whoever
 * answers in its place, can't take it now.
 */
export type Fate = 'sent' | 'unanswered' | { later: string } | { never: Why };
/** It also waits for its owner while another account is signed in. */
export type Outcome = Fate | 'otherAccount';

/** Why the server refuses something that no later try changes. */
const FOR_GOOD: ReadonlySet<string> = new Set([
  'badInput',
  'tooLarge',
  'fileTooLarge',
  'fileTypeUnsupported',
  'notAdministrator',
  'notFound',
  'projectMissing',
  'textSensitive',
]);

type Answer = Pick<CallResult, 'status' | 'reason' | 'values' | 'message'>;

/** What an answer that is no success means for what was sent. Only our own server refuses. */
export function fateOf(answer: Answer, text = ''): Exclude<Fate, 'sent'> {
  const { status, reason, values, message } = answer;
  if (status === 0) return 'unanswered';
  if (reason && FOR_GOOD.has(reason)) return { never: { reason, values } };
  // Whoever finds it too large on the way has no reason that our users could read.
  if (status === 413) return { never: { reason: 'tooLarge' } };
  return { later: isRefusal(answer) ? (message ?? text) : '' };
}

/** What the server has to say to something that isn't there yet; empty when it didn't hear of it. */
export function answerIn(outcome: Outcome): string {
  if (typeof outcome === 'string') return '';
  return 'never' in outcome ? say(outcome.never) : outcome.later;
}

/** Whether our server didn't hear of it: there is no network, or somebody else answers in its place. */
export const isUnheard = (outcome: Outcome): boolean =>
  outcome === 'unanswered' || (typeof outcome === 'object' && !answerIn(outcome));
