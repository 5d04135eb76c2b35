import { onScopeDispose, ref, type Ref } from 'vue';
import { t } from '@/i18n';
import { onPageHide, toast } from '@/runtime';
import { usePlayer } from './usePlayer';

/** Plays the clip of an audio element; after a stop it goes on from the same place. */
export function useClip(player: Ref<HTMLAudioElement | null>) {
  const { isPlaying, start, pause } = usePlayer(player, (outcome, element) => {
    if (outcome === 'failed') void toast(t('audioLoadFailed'));
    if (outcome === 'ended') element.currentTime = 0;
  });
  const rate = ref(1);

  onPageHide(pause);
  onScopeDispose(pause);

  function toggle(): void {
    if (isPlaying.value || !player.value) return pause();
    player.value.playbackRate = rate.value;
    void start();
  }

  function setRate(chosen: number): void {
    rate.value = chosen;
    if (player.value) player.value.playbackRate = chosen;
  }

  return { isPlaying, rate, toggle, pause, setRate };
}
