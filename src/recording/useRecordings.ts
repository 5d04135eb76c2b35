/*
 * Fetches the recordings of one project and derives the filtered list, the page count and the
 * visible page from that single array. Nothing is requested until the caller runs `load`; `remove`
 * runs it again after a deletion. Playback is keyed by the word, so `playing` holds the word whose
 * sound is heard.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue';
import { useVoice } from '@/components/voice/useVoice';
import { t } from '@/i18n';
import { isGone } from '@/platform/cloud';
import type { RowOf } from '@/platform/functions';
import { toast } from '@/runtime';
import { askUser } from '@/utils/askUser';
import { latest } from '@/utils/latest';
import { forgetRecorded } from './knownProjects';
import { callRecording } from './project';

type Stored = RowOf<'languageRecordService', 'getLanguageRecordings'>;
/** A recording that the server has, or a word that is about to be recorded. */
export type Recording = Pick<Stored, 'word'> & Partial<Stored>;

const PAGE_SIZE = 10;

/** The recordings of a project, page by page: all of them, or only that of the target word. */
export function useRecordings(languageId: string, targetWord: string) {
  const recordings = shallowRef<readonly Recording[]>([]);
  const state = ref<'loading' | 'done'>(languageId ? 'loading' : 'done');
  const complaint = ref('');
  const filter = ref(targetWord ? 'target' : 'all');
  const currentPage = ref(1);

  const filtered = computed(() =>
    filter.value === 'all'
      ? recordings.value
      : recordings.value.filter(({ word }) => word === targetWord),
  );
  // Zero for an empty list, which is why the clamp on `currentPage` has a lower bound of 1.
  const totalPages = computed(() => Math.ceil(filtered.value.length / PAGE_SIZE));
  // With 21 recordings there are 3 pages, and page 3 slices from 20 to 30, which gives the one
  // that is left.
  const shown = computed(() =>
    filtered.value.slice((currentPage.value - 1) * PAGE_SIZE, currentPage.value * PAGE_SIZE),
  );
  // The clamp below isn't enough here: page 2 of one filter may also exist in the other.
  watch(filter, () => (currentPage.value = 1));
  // The last page may have lost its last recording.
  watch(
    totalPages,
    (total) => (currentPage.value = Math.max(1, Math.min(currentPage.value, total))),
  );

  const begin = latest();
  async function load(): Promise<void> {
    const isCurrent = begin();
    // A reload with recordings on screen leaves them there instead of showing the loading state.
    if (recordings.value.length === 0) state.value = 'loading';
    const answer = await callRecording('getLanguageRecordings', { languageId });
    // An answer that a later `load` has overtaken must change neither the state nor the list.
    if (!isCurrent()) return;
    state.value = 'done';
    complaint.value = '';
    if (answer.ok) {
      recordings.value = answer.data ?? [];
      return;
    }
    const text = answer.message || t(answer.failed ? 'loadFailed' : 'recordingsFailed');
    // With a list on screen the trouble is only a passing message; `complaint` is for a screen
    // that has nothing else to show.
    if (recordings.value.length > 0) void toast(text);
    else complaint.value = text;
  }

  const voice = useVoice({ restarts: true });
  const playing = computed(() => voice.playing.value?.button);
  voice.stopsWithout(
    () => recordings.value,
    ({ word }) => word,
  );

  function play({ word, audioUrl }: Recording) {
    if (!audioUrl) return toast(t('soundMissing'));
    return voice.toggle(word, [{ clips: [[audioUrl]], mark: word }]);
  }

  async function remove({ word, recordTime = '' }: Recording) {
    if (!(await askUser('confirmDelete', 'confirmDeleteRecording', { yes: 'delete' }))) return;
    const recordTimes = [recordTime];
    const answer = await callRecording('deleteRecording', { languageId, word, recordTimes });
    // The answer to an earlier try may have been lost.
    if (!isGone(answer)) return void toast(answer.message || t('deleteFailed'));
    // The word leaves the list before the reload, so it stays away even if the reload fails.
    recordings.value = recordings.value.filter((recording) => recording.word !== word);
    void toast(t('deleteSuccess'), { icon: 'success' });
    // Another phone may have recorded the word anew.
    await load();
    if (!recordings.value.some((recording) => recording.word === word)) {
      forgetRecorded(languageId, word);
    }
  }

  return reactive({
    filtered,
    shown,
    currentPage,
    totalPages,
    filter,
    state,
    complaint,
    load,
    playing,
    play,
    remove,
  });
}
