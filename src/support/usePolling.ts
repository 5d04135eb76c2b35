import { useIntervalFn } from '@vueuse/core';
import { onPageHide, onPageShow } from '@/runtime';

/** Asks again and again while the page is shown; no question starts while one is under way. */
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
