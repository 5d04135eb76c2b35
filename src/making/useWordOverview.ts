/*
 * Loads the map of words once when the composable is called, and derives from it the list that the
 * page shows. The shared file comes first, and the device's copy stands in when no map came. From
 * `wordData` a chain of computed values lists, sorts, filters, searches and finally cuts the
 * words, so replacing that one map refreshes the counts and the list together. Selecting a word
 * opens the editor, whose additions are laid over the map when this page shows again.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue';
import { $t } from '@/i18n';
import { onPageShow, pageAddress, push } from '@/runtime';
import { loadHanzi } from '@/text/hanzi';
import { withFiles } from '@/utils/failures';
import { loadWriting } from '@/vocabulary/meanings';
import {
  filterWords,
  layOver,
  listWords,
  searchWords,
  sortWords,
  type SinicizationMap,
  type Word,
} from './sinicization';
import { readCopy, readWorkFile, renewCopy, SHARED } from './workFile';

const PAGE_SIZE = 20;

/**
 * The words of the shared file, with those saved on this device, filtered and sorted by the user's
 * choice.
 */
export function useWordOverview() {
  const wordData = shallowRef<SinicizationMap>({});
  const isLoading = ref(true);
  const errorMessage = ref('');

  async function load(): Promise<void> {
    isLoading.value = true;
    errorMessage.value = '';
    const { map, status } = await readWorkFile();
    // The copy is read only when the shared file gave no map. A `status` of 0 then means that no
    // answer came, which decides between the two messages below.
    const copy = map ? undefined : await readCopy();
    if (map) {
      wordData.value = map;
      // The editor uses the device's copy, which needs the changes that others have made.
      await renewCopy(map);
    } else if (copy) {
      wordData.value = copy;
    } else {
      const reason = status ? $t('loadFailedWithStatus', { status }) : $t('networkError');
      errorMessage.value = withFiles(`${$t('loadDataFailed')}: ${reason}`, SHARED.file);
    }
    isLoading.value = false;
  }
  void load();
  void loadHanzi();
  void loadWriting();

  onPageShow(async () => {
    const copy = await readCopy();
    // Skipped during a load, which sets the map itself when it ends.
    if (copy && !isLoading.value) wordData.value = layOver(wordData.value, copy);
  });

  const currentFilter = ref('incomplete');
  const currentSort = ref('original');
  const searchKeyword = ref('');
  const words = computed(() => listWords(wordData.value));
  const counts = computed(() => {
    const completed = filterWords(words.value, 'completed').length;
    const all = words.value.length;
    return { all, incomplete: all - completed, completed };
  });
  const sorted = computed(() => sortWords(words.value, currentSort.value));
  const filteredWords = computed(() =>
    searchWords(filterWords(sorted.value, currentFilter.value), searchKeyword.value),
  );

  const currentPage = ref(1);
  watch([currentFilter, currentSort, searchKeyword], () => (currentPage.value = 1));
  // The pages add up instead of replacing each other: of 45 words, page 1 shows 20, page 2 shows
  // 40 and page 3 all 45, after which `hasMoreWords` is false.
  const paginatedWords = computed(() =>
    filteredWords.value.slice(0, currentPage.value * PAGE_SIZE),
  );
  const hasMoreWords = computed(() => paginatedWords.value.length < filteredWords.value.length);
  function loadMoreWords() {
    if (hasMoreWords.value) currentPage.value++;
  }

  function selectWord({ word }: Word) {
    const filter = currentFilter.value;
    // The index counts in the filtered list without sorting or search, since the editor builds its
    // own list in that way.
    const index = filterWords(words.value, filter).findIndex((other) => other.word === word);
    void push(pageAddress('/pages/yingyuhanhua/edit', { index, filter, word }));
  }

  return reactive({
    isLoading,
    errorMessage,
    load,
    currentFilter,
    currentSort,
    searchKeyword,
    counts,
    filteredWords,
    paginatedWords,
    hasMoreWords,
    loadMoreWords,
    selectWord,
  });
}
