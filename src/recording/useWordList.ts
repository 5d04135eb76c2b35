/*
 * Joins the ranked words, the user's own words and the recordings on the device and server into
 * one list, then narrows it by filter and search and cuts it into pages. Nearly everything is
 * computed, so a sent, refused or newly added recording shows without being copied by hand. The
 * word table is loaded at once; what is recorded is asked for when the page shows and after a
 * recording is saved.
 */
import { computed, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue';
import { useNameSearch } from '@/components/nameSearch';
import { t } from '@/i18n';
import { bus } from '@/platform/bus';
import { storage } from '@/platform/storage';
import { onPageShow, toast } from '@/runtime';
import { withFiles } from '@/utils/failures';
import { meaningTold } from './meaningTold';
import type { HandedOver } from './project';
import { loadRanks, RANKS, type Ranks } from './ranks';
import { useProject } from './useProject';
import { comesByItself, recordings, statusIn } from './waiting';
import { buildWords, narrow, type WordFilter, type WordListItem } from './words';

const PAGE_SIZE = 50;

/** The words that a user has added to a project, the newest first. */
function customWordsOf(project?: HandedOver) {
  // Without a project id, the words go under the shared key `customWords_default`.
  const key = `customWords_${project?.id || 'default'}`;
  const stored = storage.watch(key);
  // A stored value that isn't an array, such as none at all, counts as an empty list.
  const words = computed(() =>
    Array.isArray(stored.value) ? (stored.value as WordListItem[]) : [],
  );
  const add = (word: string) =>
    storage.set(key, [{ word, frequency: 0, recorded: false }, ...words.value]);
  return { words, add };
}

/** The words of a project with their status, and the part of the list that is shown. */
export function useWordList(project?: HandedOver) {
  const ranks = shallowRef<Ranks>({});
  const state = ref<'loading' | 'failed' | 'done'>('loading');
  const { project: known, isGone, load: loadRecorded } = useProject(project?.id ?? '');
  const custom = customWordsOf(project);

  const own = computed(() =>
    recordings.letters.value.filter(({ content }) => content.project.id === project?.id),
  );
  /** Words whose recordings lie on the device and will be sent by themselves. */
  const unsent = computed(
    () => new Set(own.value.filter(comesByItself).map(({ content }) => content.wordData.word)),
  );
  /** Words whose recordings won't arrive unless their speaker saves them again. */
  const failed = computed(() =>
    own.value
      .filter((recording) => !comesByItself(recording))
      .map(({ content: { wordData } }): WordListItem => {
        const { word, frequency } = wordData;
        return { word, frequency, recorded: false };
      }),
  );
  const words = computed(() => {
    // Words in `failed` are not added here: such a word counts as recorded only if the project
    // already knows it or another recording of it is unsent.
    const recorded = new Set([...(known.value?.words ?? []), ...unsent.value]);
    return buildWords(ranks.value, custom.words.value, recorded);
  });
  const statuses = computed(() => statusIn(project?.id));

  const searchKeyword = ref('');
  const chosenFilter = ref<WordFilter | 'failed'>('all');
  /** Once no failed recording is left, the whole list shows again. */
  const currentFilter = computed({
    // The choice itself isn't overwritten: `chosenFilter` stays `failed`, so the failed words come
    // back if another recording fails later.
    get: () =>
      chosenFilter.value === 'failed' && failed.value.length === 0 ? 'all' : chosenFilter.value,
    set: (filter) => (chosenFilter.value = filter),
  });
  const chosenPage = ref(1);
  // Watching `currentFilter` rather than the raw choice also resets the page when the failed
  // filter falls back to `all`.
  watch([searchKeyword, currentFilter], () => (chosenPage.value = 1));

  const holds = useNameSearch();
  // Kept apart from the search, so that typing a keyword doesn't look up the meanings again.
  const meanings = computed(
    () => new Map(words.value.map(({ word }) => [word, meaningTold(word)])),
  );
  const isWanted = (word: string) =>
    !searchKeyword.value.trim() ||
    holds(searchKeyword.value, [word, meanings.value.get(word) ?? '']);
  // `failed` is no filter that `narrow` takes: those words are a list of their own, and only the
  // search narrows them.
  const filteredWords = computed(() =>
    currentFilter.value === 'failed'
      ? narrow(failed.value, 'all', isWanted)
      : narrow(words.value, currentFilter.value, isWanted),
  );
  const totalPages = computed(() => Math.ceil(filteredWords.value.length / PAGE_SIZE));
  /** A list that has become shorter shows its last page. */
  const currentPage = computed({
    // With 101 words and page 3 chosen, losing one word leaves 2 pages, so page 2 shows. An empty
    // list gives page 1, not 0.
    get: () => Math.max(1, Math.min(chosenPage.value, totalPages.value)),
    set: (page) => (chosenPage.value = page),
  });
  const paginatedWords = computed(() =>
    filteredWords.value.slice((currentPage.value - 1) * PAGE_SIZE, currentPage.value * PAGE_SIZE),
  );

  async function load(): Promise<void> {
    state.value = 'loading';
    const table = await loadRanks();
    state.value = table ? 'done' : 'failed';
    // A failed load leaves the earlier ranks in place, so words already listed don't vanish.
    if (!table) return toast(withFiles(t('wordsLoadFailed'), RANKS.file), { duration: 3000 });
    ranks.value = table;
  }

  void load();
  onPageShow(() => {
    void loadRecorded();
    void recordings.sendWaiting();
  });
  // `bus.on` returns its unsubscriber, which ends the listening together with the scope.
  onScopeDispose(bus.on('recordingSaved', () => void loadRecorded()));

  return reactive({
    words,
    unsent,
    failed,
    markOf: ({ word }: WordListItem) => statuses.value(word),
    isGone,
    state,
    load,
    searchKeyword,
    currentFilter,
    filteredWords,
    currentPage,
    totalPages,
    paginatedWords,
    recordedCount: computed(() => words.value.filter(({ recorded }) => recorded).length),
    addCustom: custom.add,
  });
}
