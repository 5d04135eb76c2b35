import { useEventListener } from '@vueuse/core';
import { ref, type Ref } from 'vue';
import { playOn, silence, type Outcome } from '@/platform/sound';
import { latest } from '@/utils/latest';

/** Plays on an audio element; a headset that pauses it, or lets it go on, shows in `isPlaying`. */
export function usePlayer(player: Ref<HTMLAudioElement | null>) {
  const isPlaying = ref(false);
  /** The sound has begun and isn't over, though it may be paused. */
  let isOn = false;
  useEventListener(player, ['play', 'pause'], () => {
    if (isOn) isPlaying.value = player.value?.paused === false;
  });
  const begin = latest();

  /** Plays from the element's position; undefined when a newer start has taken over. */
  async function start(element: HTMLAudioElement): Promise<Outcome | undefined> {
    const isCurrent = begin();
    isOn = isPlaying.value = true;
    const outcome = await playOn(element);
    if (!isCurrent()) return undefined;
    isOn = isPlaying.value = false;
    return outcome;
  }

  const pause = () => void (isOn && silence());

  return { isPlaying, start, pause };
}
