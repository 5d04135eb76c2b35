import { anyText } from '@/i18n';
import { isRefusal, type CallResult } from '@/platform/cloud';

/**
 * Why the server will never accept something. The reason is put into words when it is shown, in the
 * language of that time; earlier versions stored the words.
 */
export type Why = (Pick<CallResult, 'values'> & { reason: string }) | string;

export const say = (why: Why): string =>
  typeof why === 'string' ? why : anyText(`refused_${why.reason}`, why.values);

/**
 * The result of sending something. `unanswered` and `later` are tried again: no answer came, or the
 * server, or a proxy in its place, can't take it now.
 */
export type Fate = 'sent' | 'unanswered' | { later: string } | { never: Why };
/** `otherAccount`: it waits for its owner while another user is signed in. */
export type Outcome = Fate | 'otherAccount';

/** Reasons for a refusal that no later try changes. */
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

/** Turns an answer that is no success into a fate; `text` stands in for a missing message. */
export function fateOf(answer: Answer, text = ''): Exclude<Fate, 'sent'> {
  const { status, reason, values, message } = answer;
  if (status === 0) return 'unanswered';
  if (reason && FOR_GOOD.has(reason)) return { never: { reason, values } };
  // A proxy finds it too large, and gives no reason that our users could read.
  if (status === 413) return { never: { reason: 'tooLarge' } };
  return { later: isRefusal(answer) ? (message ?? text) : '' };
}

/** The server's message about something that it hasn't accepted; empty when it never saw it. */
export function answerIn(outcome: Outcome): string {
  if (typeof outcome === 'string') return '';
  return 'never' in outcome ? say(outcome.never) : outcome.later;
}

/** Whether our server never saw it: there is no network, or something else answers in its place. */
export const isUnheard = (outcome: Outcome): boolean =>
  outcome === 'unanswered' || (typeof outcome === 'object' && !answerIn(outcome));
