import { useEventListener } from '@vueuse/core';
import { ref, type Ref } from 'vue';
import { playOn, silence, type Outcome } from '@/platform/sound';
import { latest } from '@/utils/latest';

/**
 * Plays on an audio element. A headset may pause the sound and let it go on: that counts as if the app
 * had done it. `over` hears how each sound ends.
 */
export function usePlayer(
  player: Ref<HTMLAudioElement | null>,
  over: (outcome: Outcome, player: HTMLAudioElement) => void,
) {
  const isPlaying = ref(false);
  const begin = latest();

  /** Plays from the element's position. */
  async function start(): Promise<void> {
    const element = player.value;
    if (!element) return;
    const isCurrent = begin();
    isPlaying.value = true;
    const outcome = await playOn(element);
    if (!isCurrent()) return;
    isPlaying.value = false;
    over(outcome, element);
  }

  const pause = () => void (isPlaying.value && silence());

  useEventListener(player, 'pause', () => player.value?.paused && !player.value.ended && pause());
  useEventListener(player, 'play', () => {
    if (!isPlaying.value && player.value?.paused === false) void start();
  });

  return { isPlaying, start, pause };
}
