import { useIntervalFn } from '@vueuse/core';
import { onPageHide, onPageShow } from '@/runtime';

/** Calls `ask` at intervals while the page is shown, but not while an earlier call is under way. */
export function usePolling(ask: () => Promise<unknown>, every: number): void {
  let isAsking = false;
  const { pause, resume } = useIntervalFn(
    async () => {
      if (isAsking) return;
      isAsking = true;
      await ask().finally(() => (isAsking = false));
    },
    every,
    { immediate: false },
  );
  onPageShow(resume);
  onPageHide(pause);
}
