import { t } from '@/i18n';
import { storage } from '@/platform/storage';
import { SIGN_IN, signInAs } from '@/session/toSignIn';
import { getToken, getUserInfo, type UserRecord } from '@/session/user';
import { endSession, keepProfile, type Ban, type SessionEnd } from '@/session/session';
import { verdictOn, type Verdict } from './profile';
import { askAccount } from './studyLanguage';

type Reason = Omit<SessionEnd, 'user'>;

const signedInElsewhere = (user: UserRecord): Reason => ({
  clear: 'session',
  message: {
    title: t('signInConflict'),
    content: t('signedInElsewhereContent'),
  },
  leave: { to: signInAs(user) },
});

const expired = (): Reason => ({ clear: 'session', message: t('refused_sessionExpired') });

const banned = (ban: Ban = {}): Reason => ({
  clear: 'session',
  ban,
  leave: { to: `${SIGN_IN}?blacklist=1`, after: 1500 },
});

async function check(): Promise<Verdict> {
  const token = getToken();
  const user = getUserInfo();
  const end = (reason: Reason) => void endSession({ user, ...reason });
  if (!user?.id) {
    end(expired());
    return 'expired';
  }
  const answer = await askAccount('getProfile');
  // The session has changed meanwhile: the answer says nothing about the new one.
  if (getToken() !== token) return getToken() ? checkProfile() : 'unknown';

  const verdict = verdictOn(answer, storage.get<number>('forceLogoutVersion') || 0);
  if (verdict === 'good') keepProfile(user, answer.data!);
  if (verdict === 'elsewhere') end(signedInElsewhere(user));
  if (verdict === 'banned') end(banned(answer.data));
  if (verdict === 'expired') end(expired());
  return verdict;
}

let running: { token: string | null; verdict: Promise<Verdict> } | undefined;

/** When a fresh record was last stored. */
export const TIMESTAMP = 'user_profile_timestamp';

/**
 * Asks the server for the signed-in user's profile, and ends the session when it says so. Those who
 * ask at the same time share a call, but never one of an earlier session: it may hang for a minute.
 */
export function checkProfile(): Promise<Verdict> {
  const token = getToken();
  if (running && running.token === token) return running.verdict;
  const verdict = check().finally(() => {
    if (running?.verdict === verdict) running = undefined;
  });
  running = { token, verdict };
  return verdict;
}

/**
 * Reads the profile after a change that got no answer: the server may have made it. If this gets no
 * answer either, the next screen that shows the profile asks.
 */
export async function readAgain(): Promise<void> {
  storage.remove(TIMESTAMP);
  // A call that began before the change may give the older record.
  await running?.verdict;
  await checkProfile();
}
