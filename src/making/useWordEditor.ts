import { computed, reactive, ref, shallowRef } from 'vue';
import { $t } from '@/i18n';
import { decodeText, toast, usePage } from '@/runtime';
import { useLoaded } from '@/utils/useLoaded';
import {
  addParts,
  filterWords,
  isCompleted,
  listWords,
  type SinicizationEntry,
  type SinicizationMap,
} from './sinicization';
import { keepCopy, readCopy, readWorkFile, saveMap } from './workFile';

/** The words to go through, and the index to begin at: that of the word asked for, else `index`. */
function chooseWords(map: SinicizationMap, filter: string, asked: string, index: number) {
  const all = Object.keys(map);
  const listed = filterWords(listWords(map), filter).map(({ word }) => word);
  const isElsewhere = !listed.includes(asked) && Object.hasOwn(map, asked);
  const words = isElsewhere ? all : listed;
  const place = words.indexOf(asked);
  return { words, start: place >= 0 ? place : words[index] === undefined ? 0 : index };
}

/** Goes through the words of the shared file, so that the user can add the Chinese writing of each. */
export function useWordEditor() {
  const { query, remembered, remember } = usePage();
  const wordData = shallowRef<SinicizationMap>({});
  const currentIndex = ref(0);
  const editChinese = ref('');

  const { data: words, ...loading } = useLoaded(async () => {
    const copy = await readCopy();
    const map = copy ?? (await readWorkFile()).map;
    if (!map) return undefined;
    if (!copy) void keepCopy(map);
    wordData.value = map;
    const { filter = 'all', word = '', index = '' } = query;
    // After a reload the address still names the word that the page was opened with.
    const last = remembered as string | undefined;
    const asked = last !== undefined && Object.hasOwn(map, last) ? last : decodeText(word);
    const chosen = chooseWords(map, filter, asked, Number.parseInt(index));
    show(chosen.start, chosen.words);
    return chosen.words;
  }, []);

  const currentWord = computed(() => words.value[currentIndex.value] ?? '');
  const entryOf = (word: string): SinicizationEntry => wordData.value[word] ?? {};
  const entry = computed(() => entryOf(currentWord.value));

  function show(index: number, list: readonly string[] = words.value) {
    const word = list[index];
    if (word === undefined) return;
    currentIndex.value = index;
    // The word itself, since its index changes with the list.
    remember(word);
    editChinese.value = entryOf(word).汉化 ?? '';
  }

  async function saveCurrent(): Promise<void> {
    const typed = editChinese.value.trim();
    if (!typed) return toast($t('pleaseInputSinicizationContent'));
    const wasCompleted = isCompleted(entry.value);
    const changed = { ...entry.value, 汉化: addParts(entry.value.汉化, typed) };
    wordData.value = { ...wordData.value, [currentWord.value]: changed };

    const { isKept, isShared, message } = await saveMap(wordData.value, currentWord.value, typed);
    if (isKept && isShared) {
      const text = $t(wasCompleted ? 'addedAsReference' : 'savedAndSynced');
      return toast(text, { icon: 'success', duration: 2000 });
    }
    const failure = isKept ? 'savedOnlyHere' : isShared ? 'savedOnlyInCloud' : 'saveFailed';
    return toast([$t(failure), message].filter(Boolean).join('\n'), { duration: 3000 });
  }

  return reactive({
    ...loading,
    words,
    currentIndex,
    currentWord,
    entry,
    editChinese,
    show,
    saveCurrent,
  });
}
