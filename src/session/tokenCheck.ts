import { useIntervalFn } from '@vueuse/core';
import { watch, type Ref } from 'vue';
import { onNetworkChange } from '@/platform/network';
import { getUserInfo, shouldSilentRefresh, silentRefreshToken } from '@/utils/auth';

const INTERVAL = 3_600_000;

/** Renews the token when it is due. A failure changes nothing: the next check tries again. */
export async function checkAndRefreshToken(): Promise<void> {
  if (getUserInfo() && shouldSilentRefresh()) await silentRefreshToken().catch(() => undefined);
}

/** Checks now, every hour while the app is visible, and when the network comes back. */
export function startTokenCheck(visible: Readonly<Ref<boolean>>): void {
  const check = () => void checkAndRefreshToken();
  const { pause, resume } = useIntervalFn(check, INTERVAL, {
    immediate: false,
    immediateCallback: true,
  });
  watch(visible, (shown) => (shown ? resume() : pause()), { immediate: true });
  onNetworkChange((online) => online && check());
}
