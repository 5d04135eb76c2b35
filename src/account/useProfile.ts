import { onUnmounted, ref } from 'vue';
import { bus } from '@/platform/bus';
import { callFunction } from '@/platform/cloud';
import { storage } from '@/platform/storage';
import { t } from '@/i18n';
import { onPageShow } from '@/runtime';
import { getToken, getUserInfo, SIGN_IN, type UserRecord } from '@/utils/auth';
import { endSession, keepProfile, type Ban, type SessionEnd } from '@/utils/session';
import { shouldRefreshProfile, verdictOn } from './profile';

const TIMESTAMP = 'user_profile_timestamp';

const signedInElsewhere = (): SessionEnd => ({
  clear: 'session',
  message: {
    title: t('signInConflict'),
    content: t('signedInElsewhereContent'),
  },
  leave: { to: SIGN_IN },
});

const expired = (): SessionEnd => ({ clear: 'session', message: t('refused_sessionExpired') });

const banned = (ban: Ban = {}): SessionEnd => ({
  clear: 'session',
  ban,
  leave: { to: `${SIGN_IN}?blacklist=1`, after: 1500 },
});

/**
 * Keeps the signed-in user's record fresh while the screen is open, and ends the session when the
 * server says so.
 */
export function useProfile() {
  const isLoading = ref(false);
  /** The last request got no answer about the profile; the next showing asks again. */
  const hasFailed = ref(false);
  const storedTime = () => storage.get<number>(TIMESTAMP) || 0;
  let loaded = storedTime();
  let isStale = false;

  async function load(): Promise<boolean> {
    const token = getToken();
    const user = getUserInfo();
    if (!token) return false;
    const userId = user?.id || user?._id;
    if (!userId) {
      void endSession(expired());
      return false;
    }
    isLoading.value = true;
    isStale = false;
    const answer = await callFunction<UserRecord & Ban>('userService', {
      action: 'getProfile',
      userId,
    });
    isLoading.value = false;
    // Another session has begun meanwhile, and the answer says nothing about it.
    if (getToken() !== token) return load();

    const verdict = verdictOn(answer, storage.get<number>('forceLogoutVersion') || 0);
    hasFailed.value = verdict === 'unknown';
    if (hasFailed.value) loaded = 0;
    if (verdict === 'good') {
      keepProfile(answer.data!);
      loaded = Date.now();
      storage.set(TIMESTAMP, loaded);
    }
    if (verdict === 'elsewhere') void endSession(signedInElsewhere());
    if (verdict === 'banned') void endSession(banned(answer.data));
    if (verdict === 'expired') void endSession(expired());
    return verdict === 'good';
  }

  let running: Promise<boolean> | null = null;
  /** Gives whether a fresh record is stored now; calls that overlap share one request. */
  const loadUserProfile = () => (running ??= load().finally(() => (running = null)));

  function refreshWhenDue() {
    if (shouldRefreshProfile({ loaded, stored: storedTime(), isStale }, Date.now())) {
      void loadUserProfile();
    }
  }

  onPageShow(refreshWhenDue);
  const listeners = [
    bus.on('profileUpdated', () => {
      isStale = true;
      refreshWhenDue();
    }),
    bus.on('loginStateChanged', ({ isLoggedIn }) => void (isLoggedIn && loadUserProfile())),
    bus.on('loginDataReady', ({ ready }) => void (ready && loadUserProfile())),
    bus.on('accountSwitched', () => void loadUserProfile()),
  ];
  onUnmounted(() => listeners.forEach((off) => off()));

  return { isLoading, hasFailed, loadUserProfile };
}
