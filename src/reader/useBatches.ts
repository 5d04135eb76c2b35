import { refAutoReset } from '@vueuse/core';
import { computed, ref, type Ref } from 'vue';

const FIRST = 40;
const BATCH = 20;
/** Milliseconds in which another call for more is ignored. */
const REST = 220;

/** Shows a list batch by batch. The first batch reaches beyond `place`, the reading position. */
export function useBatches<T>(all: Readonly<Ref<readonly T[]>>, place = 0) {
  const count = ref(Math.max(FIRST, Math.ceil(place) + BATCH));
  const isLoadingMore = refAutoReset(false, REST);
  const displayed = computed(() => all.value.slice(0, count.value));
  const remainingCount = computed(() => all.value.length - displayed.value.length);

  function loadMore() {
    if (isLoadingMore.value || remainingCount.value === 0) return;
    isLoadingMore.value = true;
    count.value += BATCH;
  }

  return { displayed, remainingCount, isLoadingMore, loadMore };
}
