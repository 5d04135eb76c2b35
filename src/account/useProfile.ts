import { onUnmounted, ref } from 'vue';
import { bus } from '@/platform/bus';
import { storage } from '@/platform/storage';
import { onPageShow } from '@/runtime';
import { getToken } from '@/session/user';
import { latest } from '@/utils/latest';
import { checkProfile, TIMESTAMP } from './checkProfile';
import { shouldRefreshProfile } from './profile';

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

  const newLoad = latest();
  /** Gives whether a fresh record is stored now. */
  async function loadUserProfile(): Promise<boolean> {
    if (!getToken()) return false;
    const isCurrent = newLoad();
    isLoading.value = true;
    isStale = false;
    const verdict = await checkProfile();
    if (!isCurrent()) return verdict === 'good';
    isLoading.value = false;
    hasFailed.value = verdict === 'unknown';
    if (hasFailed.value) loaded = 0;
    if (verdict === 'good') {
      loaded = Date.now();
      storage.set(TIMESTAMP, loaded);
    }
    return verdict === 'good';
  }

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
