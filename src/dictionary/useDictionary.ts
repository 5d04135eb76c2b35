import { useTimeoutFn } from '@vueuse/core';
import { computed, onScopeDispose, ref, shallowRef } from 'vue';
import { t } from '@/i18n';
import { getWordDetailRoute, type StudyLanguage } from '@/languages';
import { dictionaryOf } from '@/languages/dictionary';
import { isOnline } from '@/platform/network';
import { storage } from '@/platform/storage';
import { toast } from '@/runtime';
import { handOver, wordDetailRouter } from '@/vocabulary/handOver';
import { loadDictData } from '@/vocabulary/load';
import type { Row } from '@/text/record';
import { textOf } from '@/languages/word';

const TYPING_PAUSE = 300;

/** A language's whole vocabulary: shown page by page, searched while somebody types. */
export function useDictionary(language: StudyLanguage, onNewResults: () => void) {
  const { code } = language;
  const settings = dictionaryOf(language);

  const searchQuery = ref('');
  /** The query that the results answer; "" for the preview. */
  const answered = ref('');
  const searchResults = shallowRef<readonly Row[]>([]);
  const shown = ref(0);
  const isLoading = ref(false);
  const isDataLoaded = ref(false);
  const hasSearched = ref(false);
  /** The words are those of the device, because there is no network. */
  const isSavedCopy = ref(false);

  const visibleResults = computed(() => searchResults.value.slice(0, shown.value));
  const hasMoreResults = computed(() => shown.value < searchResults.value.length);

  let words: readonly Row[] = [];
  let performSearch: (query: string) => readonly Row[] = () => [];

  const preview = () => (settings.preview === 'all' ? words : words.slice(0, settings.pageSize));

  /** Also what a query waits for that was typed while the words were loading. */
  function handleSearch() {
    waiting.stop();
    if (!isDataLoaded.value) return;
    const query = searchQuery.value.trim();
    answered.value = query;
    searchResults.value = query ? performSearch(query) : preview();
    shown.value = query && settings.allHits ? searchResults.value.length : settings.pageSize;
    hasSearched.value = true;
    onNewResults();
  }

  const waiting = useTimeoutFn(handleSearch, TYPING_PAUSE, { immediate: false });

  function handleInputChange(event: Event) {
    // Letters that an input method still holds are no query yet.
    if ((event as InputEvent).isComposing) return;
    if (searchQuery.value) waiting.start();
    else handleSearch();
  }

  let isLeft = false;
  onScopeDispose(() => (isLeft = true));

  async function load() {
    isLoading.value = true;
    const { copyKey = `${code}_dict` } = settings;
    const rows = await loadDictData(code, { cacheKey: copyKey, force: true });
    if (isLeft) return;
    words = rows.filter((row) => textOf(row, language, 'word').trim());
    performSearch = await settings.search(words, language);
    isLoading.value = false;
    isDataLoaded.value = words.length > 0;
    isSavedCopy.value = isDataLoaded.value && !isOnline();
    if (!isDataLoaded.value) {
      void toast(t(settings.failure ?? (isOnline() ? 'remoteDataFailed' : 'networkRequestError')));
    } else handleSearch();
  }

  function navigateToWordDetail(word: Row) {
    if (settings.setsLanguage) storage.set('currentLanguage', code);
    const prefix = settings.handOver ?? language.handOver ?? `${code}Detail`;
    return handOver(prefix, wordDetailRouter.buildData(word, code), getWordDetailRoute(code));
  }

  return {
    settings,
    searchQuery,
    answered,
    searchResults,
    visibleResults,
    hasMoreResults,
    isLoading,
    isDataLoaded,
    isSavedCopy,
    hasSearched,
    load,
    handleSearch,
    handleInputChange,
    loadMoreResults: () => {
      if (hasMoreResults.value) shown.value += settings.pageSize;
    },
    navigateToWordDetail,
  };
}
