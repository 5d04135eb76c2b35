import { useEventListener, useRafFn } from '@vueuse/core';
import { onScopeDispose, ref, watch, type Ref } from 'vue';
import { usePlayer } from '@/components/voice/usePlayer';
import { t } from '@/i18n';
import { onPageHide, toast } from '@/runtime';

/**
 * How often the position is read. The player's own `timeupdate` comes too rarely for lines that
 * follow the voice.
 */
const LOOKS_PER_SECOND = 20;

interface Hooks {
  /** The position in the song has changed. */
  moved: (time: number) => void;
  /** The song is over, or was stopped because the user left the screen. */
  ended: () => void;
}

/** Plays songs on an audio element, and stops them when the user leaves the screen. */
export function useSong(player: Ref<HTMLAudioElement | null>, { moved, ended }: Hooks) {
  const { isPlaying, start, pause } = usePlayer(player, (outcome) => {
    if (outcome === 'failed') void toast(t('audioPlaybackFailed'));
    if (outcome === 'ended') rewind();
  });
  const time = ref(0);
  const duration = ref(0);
  useEventListener(player, 'durationchange', () => {
    duration.value = player.value?.duration || 0;
  });

  function follow() {
    time.value = player.value?.currentTime ?? 0;
    moved(time.value);
  }
  const clock = useRafFn(follow, { immediate: false, fpsLimit: LOOKS_PER_SECOND });
  watch(isPlaying, (plays) => (plays ? clock.resume() : clock.pause()));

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

  /** Plays on from where the song paused; a new address plays from its beginning. */
  function play(address: string): void {
    if (!player.value || !address) return;
    // After an error the address must be set again, or the song isn't loaded again.
    const { error } = player.value;
    if (error || player.value.getAttribute('src') !== address) player.value.src = address;
    void start();
  }

  function seek(seconds: number) {
    if (!player.value?.duration) return;
    player.value.currentTime = seconds;
    follow();
  }

  return { isPlaying, time, duration, play, pause, stop, seek };
}
