import { useEventListener, useRafFn } from '@vueuse/core';
import { onScopeDispose, ref, type Ref } from 'vue';
import { t } from '@/i18n';
import { playOn, silence } from '@/platform/sound';
import { onPageHide, toast } from '@/runtime';
import { latest } from '@/utils/latest';

/** Often enough for lines that change with the voice; a player's own reports come too late. */
const LOOKS_PER_SECOND = 20;

interface Hooks {
  /** The song stands at another place. */
  moved: (time: number) => void;
  /** It is over, or was ended because the screen was left. */
  ended: () => void;
}

/** Plays songs on an audio element, and nothing once the screen is left. */
export function useSong(player: Ref<HTMLAudioElement | null>, { moved, ended }: Hooks) {
  const isPlaying = ref(false);
  const time = ref(0);
  const duration = ref(0);
  useEventListener(player, 'durationchange', () => {
    duration.value = player.value?.duration || 0;
  });
  const begin = latest();

  function follow() {
    time.value = player.value?.currentTime ?? 0;
    moved(time.value);
  }
  const clock = useRafFn(follow, { immediate: false, fpsLimit: LOOKS_PER_SECOND });

  const pause = () => void (isPlaying.value && silence());

  function rewind() {
    if (player.value) player.value.currentTime = 0;
    time.value = 0;
    ended();
  }

  function stop() {
    pause();
    rewind();
  }
  onPageHide(stop);
  onScopeDispose(pause);

  /** Goes on where the song rests; another address begins at its start. */
  async function play(address: string): Promise<void> {
    if (!player.value || !address) return;
    const isCurrent = begin();
    // Setting it again loads anew what failed before.
    const { error } = player.value;
    if (error || player.value.getAttribute('src') !== address) player.value.src = address;
    isPlaying.value = true;
    clock.resume();
    const outcome = await playOn(player.value);
    if (!isCurrent()) return;
    clock.pause();
    isPlaying.value = false;
    if (outcome === 'failed') void toast(t('audioPlaybackFailed'));
    if (outcome === 'ended') rewind();
  }

  function seek(seconds: number) {
    if (!player.value?.duration) return;
    player.value.currentTime = seconds;
    follow();
  }

  return { isPlaying, time, duration, play, pause, stop, seek };
}
