import { watch, type Ref } from 'vue';
import { isOnline, onNetworkChange } from '@/platform/network';
import { getUserInfo, shouldSilentRefresh, silentRefreshToken } from './auth';

const INTERVAL = 3_600_000;

/** Renews the token when it is due. A failure changes nothing: the next check tries again. */
export async function checkAndRefreshToken(): Promise<void> {
  if (getUserInfo() && shouldSilentRefresh()) await silentRefreshToken().catch(() => undefined);
}

/** Checks now, every hour while the app is visible, and when the network comes back. */
export function startTokenCheck(visible: Readonly<Ref<boolean>>): void {
  let timer: ReturnType<typeof setInterval> | undefined;
  watch(
    visible,
    (shown) => {
      clearInterval(timer);
      if (!shown) return;
      void checkAndRefreshToken();
      timer = setInterval(() => void checkAndRefreshToken(), INTERVAL);
    },
    { immediate: true },
  );

  let online = isOnline();
  onNetworkChange((now) => {
    if (now && !online) void checkAndRefreshToken();
    online = now;
  });
}
