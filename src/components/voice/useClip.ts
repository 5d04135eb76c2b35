import { onScopeDispose, ref, type Ref } from 'vue';
import { t } from '@/i18n';
import { playOn, silence } from '@/platform/sound';
import { onPageHide, toast } from '@/runtime';

/** Plays the clip of an audio element; after a stop it goes on from the same place. */
export function useClip(player: Ref<HTMLAudioElement | null>) {
  const isPlaying = ref(false);
  const rate = ref(1);

  const pause = () => void (isPlaying.value && silence());
  onPageHide(pause);
  onScopeDispose(pause);

  async function toggle(): Promise<void> {
    if (isPlaying.value || !player.value) return pause();
    isPlaying.value = true;
    player.value.playbackRate = rate.value;
    const outcome = await playOn(player.value);
    isPlaying.value = false;
    if (outcome === 'failed') void toast(t('audioLoadFailed'));
    if (outcome === 'ended' && player.value) player.value.currentTime = 0;
  }

  function setRate(chosen: number): void {
    rate.value = chosen;
    if (player.value) player.value.playbackRate = chosen;
  }

  return { isPlaying, rate, toggle, pause, setRate };
}
