import { useIntervalFn } from '@vueuse/core';
import { computed, ref, watch } from 'vue';
import { onPageHide, onPageShow } from '@/runtime';
import type { LevelWord } from './units';
import { generateGameItems, selectItem, type GameItem } from './matching';
import { translateWords } from './translated';

/** Seconds for one board. */
export const TIME_LIMIT = 60;
/** Milliseconds for which a wrong pair is marked. */
const WRONG = 600;

/** The matching game. `end` is called when a board is solved or its time is up. */
export function useMatchingGame(end: (hasPassed: boolean) => void) {
  const gameItems = ref<GameItem[]>([]);
  const timeLeft = ref(TIME_LIMIT);
  const isPlaying = ref(false);
  const isShown = ref(true);
  onPageShow(() => (isShown.value = true));
  onPageHide(() => (isShown.value = false));

  const totalPairs = computed(() => gameItems.value.length / 2);
  const currentPairs = computed(() => gameItems.value.filter(({ matched }) => matched).length / 2);

  function finish(hasPassed: boolean): void {
    isPlaying.value = false;
    end(hasPassed);
  }

  const countdown = useIntervalFn(
    () => {
      if (timeLeft.value > 0) timeLeft.value--;
      else finish(false);
    },
    1000,
    { immediate: false },
  );
  watch([isPlaying, isShown], ([plays, shown]) =>
    plays && shown ? countdown.resume() : countdown.pause(),
  );

  /** Deals a new board; false when the words don't give a single pair. */
  function deal(words: readonly LevelWord[], language: string): boolean {
    gameItems.value = generateGameItems(translateWords(words, language), language);
    timeLeft.value = TIME_LIMIT;
    isPlaying.value = totalPairs.value > 0;
    return isPlaying.value;
  }

  function select(item: GameItem): void {
    if (!isPlaying.value) return;
    const wrong = selectItem(gameItems.value, item);
    if (wrong.length > 0) {
      setTimeout(() => wrong.forEach((tile) => (tile.wrong = false)), WRONG);
    }
    if (currentPairs.value === totalPairs.value) finish(true);
  }

  return { gameItems, timeLeft, isPlaying, totalPairs, currentPairs, deal, select };
}
