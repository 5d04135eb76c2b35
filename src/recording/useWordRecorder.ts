import { promiseTimeout, watchDebounced } from '@vueuse/core';
import { computed, onScopeDispose, reactive, ref, watch } from 'vue';
import { t } from '@/i18n';
import { chooseFiles } from '@/platform/files';
import { http } from '@/platform/http';
import { onNetworkChange } from '@/platform/network';
import { newServerTime } from '@/platform/serverTime';
import { storage } from '@/platform/storage';
import { toast } from '@/runtime';
import { askUser } from '@/utils/askUser';
import { answerIn, type Outcome } from '@/session/fate';
import { getUserInfo } from '@/session/user';
import { deleteStored, deleteWaiting, isDeleted } from './deletions';
import { callRecording, type HandedOver } from './project';
import { useHeldSound } from './useHeldSound';
import { useMicrophone } from './useMicrophone';
import { unsavedSound } from './unsavedSound';
import {
  findWaiting,
  keepWaiting,
  recordings,
  recordTimesOf,
  troubleWith,
  type WaitingRecording,
} from './waiting';
import { isSoundFile, recordingWordData, SOUND_FILES } from './wordData';

const UNFINISHED = 'unfinishedRecording';
const TYPING_PAUSE = 300;
const PATIENCE = 5000;
/** The server takes no larger sound. */
const LARGEST = 10 * 1024 * 1024;

const OUTCOMES = {
  sent: 'saveSuccess',
  unanswered: 'recordingWaits',
  otherAccount: 'recordingWaitsForAccount',
} as const;

/** Records one word of a project: the sound that is held, how the word is said, and its saving. */
export function useWordRecorder(word: string, frequency: number, project?: HandedOver) {
  /** The account of the speaker. Another tab may sign in another account before he saves. */
  const speaker = getUserInfo()?._id;
  const inputWord = ref(word);
  const remark = ref('');
  /**
   * The message on the cover over the screen. It is empty once the word is saved and the next
   * screen is about to open, and undefined without a cover.
   */
  const processing = ref<string>();
  const isCovered = computed(() => processing.value !== undefined);
  const { held, hold, holdFile, holdRecorded, holdChosen, holdWaiting, holdStored } =
    useHeldSound();

  /** Whether the sound would be lost if this screen, or the app, closed now. */
  const hasUnsaved = computed(() => {
    const kept = held.value?.kept;
    return !!held.value && (!kept || (kept.by === 'device' && !recordings.isSafe(kept.recording)));
  });
  const unsaved = unsavedSound(speaker ?? '', project?.id ?? '', word);
  let isOpen = true;
  onScopeDispose(() => (isOpen = false));
  const keepUnsaved = () =>
    held.value && hasUnsaved.value
      ? unsaved.keep(held.value, { inputWord: inputWord.value, remark: remark.value })
      : unsaved.drop();
  watch([held, hasUnsaved], keepUnsaved);
  watchDebounced([inputWord, remark], keepUnsaved, { debounce: TYPING_PAUSE });

  /** After the user's first action, a recording that is still loading must not replace his own. */
  let hasBegun = false;
  const touch = () => void (hasBegun = true);

  const microphone = useMicrophone({
    onStart: () =>
      storage.set(UNFINISHED, {
        word,
        frequency,
        timestamp: Date.now(),
        languageInfo: project ?? null,
      }),
    onEnd(recorded) {
      storage.remove(UNFINISHED);
      if (recorded && isOpen) holdRecorded(word, recorded);
    },
  });
  // `UNFINISHED` is only for recordings that were cut off: the user has left this one on purpose.
  onScopeDispose(() => storage.remove(UNFINISHED));

  const isIdle = () => !isCovered.value && !microphone.isBusy.value;
  const canSave = computed(() => !!held.value && !!inputWord.value.trim() && isIdle());

  /** When the recordings were made that the next one replaces; the server may have them. */
  let replaced: readonly string[] = [];

  async function load(): Promise<void> {
    if (!project) return;
    const [sound, waiting] = await Promise.all([unsaved.find(), findWaiting(project.id, word)]);
    if (waiting) replaced = recordTimesOf(waiting.content);
    if (hasBegun) return;
    if (sound) {
      ({ inputWord: inputWord.value = word, remark: remark.value = '' } = sound);
      return holdFile(sound);
    }
    if (waiting) {
      holdWaiting(waiting);
      ({ inputWord: inputWord.value, remark: remark.value } = waiting.content.wordData);
      return;
    }
    const { ok, data } = await callRecording('getWordRecording', {
      word,
      languageId: project.id,
    });
    if (data?.languageId === project.id) replaced = [...replaced, data.recordTime ?? ''];
    if (!ok || !data?.audioUrl || (await isDeleted(word, data)) || hasBegun) return;
    holdStored(word, data.audioUrl, data);
    inputWord.value = data.inputWord ?? '';
    remark.value = data.remark ?? '';
  }

  function toggle(): void {
    if (isCovered.value) return;
    touch();
    microphone.toggle();
  }

  async function uploadAudioFile(): Promise<void> {
    if (!isIdle()) return;
    const [file] = await chooseFiles({ accept: SOUND_FILES });
    if (!file || !isIdle()) return;
    const complaint =
      file.size > LARGEST ? 'soundFileTooLarge' : !isSoundFile(file) && 'soundFileUnknown';
    if (complaint) return toast(t('processingFailed') + t(complaint), { duration: 3000 });
    touch();
    microphone.trouble.value = '';
    holdChosen(file);
    void toast(t('soundFileHeld'), { icon: 'success' });
  }

  async function reRecord(): Promise<void> {
    if (!isIdle() || !(await askUser('confirmReRecord', 'confirmReRecordContent'))) return;
    touch();
    hold();
    void toast(t('readyToReRecord'), { icon: 'success' });
  }

  /** Deletes the saved recording, if there is one; false if that failed. */
  async function forget(): Promise<boolean> {
    const kept = held.value?.kept;
    if (kept?.by === 'device') return deleteWaiting(kept.recording);
    // A recording of another project stays there, and only leaves this screen.
    if (!kept || !project || !speaker || kept.project !== project.id) return true;
    const { recordTime } = kept;
    return deleteStored({ owner: speaker, project: project.id, word, recordTimes: [recordTime] });
  }

  async function deleteRecording(): Promise<void> {
    if (!isIdle() || !(await askUser('confirmDelete', 'confirmDeleteSound'))) return;
    touch();
    processing.value = t('deleting');
    const isGone = await forget();
    processing.value = undefined;
    if (!isGone) return void toast(t('deleteFailedRetry'));
    hold();
    inputWord.value = '';
    remark.value = '';
    void toast(t('soundDeleted'), { icon: 'success' });
  }

  /** Drops the sound, also from the device: the user leaves without saving it. */
  function discard(): void {
    isOpen = false;
    hold();
    void unsaved.drop();
  }

  /** Stores the recording with its texts on the device; gives the reason if it can't. */
  async function keep(): Promise<WaitingRecording | string> {
    const owner = speaker ?? getUserInfo()?._id;
    const sound = held.value;
    if (!owner) return t('userInfoNotExists');
    if (!project || !sound) return t('projectMissing');
    // Each recording needs its own file: if only the texts have changed, the old sound is loaded.
    const file = sound.file ?? (await http.blob(sound.address));
    if (!file || file.size > LARGEST) return t('audioUploadFailed');
    const spoken = { word, frequency, inputWord: inputWord.value, remark: remark.value };
    const wordData = recordingWordData(
      spoken,
      { ...sound, file },
      project,
      new Date(newServerTime()),
    );
    const recording = await keepWaiting({ owner, project, wordData, file, replaced });
    replaced = recordTimesOf(recording.content);
    held.value = { ...sound, kept: { by: 'device', recording } };
    return recording;
  }

  function complain(refusal: string): false {
    processing.value = undefined;
    // Another word may be open by now: say which one failed.
    const name = isOpen ? '' : `${word}: `;
    void toast(`${name}${t('saveFailed')}: ${refusal}`, { duration: 3000 });
    return false;
  }

  const send = async (recording: WaitingRecording, goesOn: boolean): Promise<boolean> => {
    const sending = recordings.send(recording);
    // A recording on the device is sent by itself: don't wait long for a slow network.
    const patience = promiseTimeout(PATIENCE).then((): Outcome => 'unanswered');
    const outcome = await (recordings.isSafe(recording)
      ? Promise.race([sending, patience])
      : sending);
    const isKept = recordings.isSafe(recording);
    // What the server has no room for today is kept, and goes by itself: nothing has failed.
    const goesLater = isKept && typeof outcome === 'object' && 'later' in outcome;
    const answer = answerIn(outcome);
    if (answer && !goesLater) return complain(answer);
    if (!isKept) return complain(t('recordingNotKept'));
    void sending.then(() => recording.refusal && complain(troubleWith(recording)));
    processing.value = '';
    // The next word is open by now, and a message would lie on its record button. Only what waits for
    // another account must be told: it doesn't go by itself.
    if (goesOn && outcome !== 'otherAccount') return true;
    const told = OUTCOMES[typeof outcome === 'object' ? 'unanswered' : outcome];
    void toast(t(told), { icon: 'success' });
    return true;
  };

  /**
   * Saves the recording; true once it is safe, and then the screen stays covered. With `goesOn`, a
   * recording that is stored on the device doesn't wait for the network.
   */
  async function save({ goesOn = false } = {}): Promise<boolean> {
    if (!canSave.value) return false;
    touch();
    processing.value = `${t('saving')}...`;
    const recording = await keep();
    if (typeof recording === 'string') return complain(recording);
    storage.remove(UNFINISHED);
    const sending = send(recording, goesOn);
    return (goesOn && recordings.isSafe(recording)) || sending;
  }

  void load();
  onScopeDispose(onNetworkChange((online) => void (online && !held.value && load())));

  return reactive({
    inputWord,
    remark,
    processing,
    isCovered,
    held,
    microphone,
    canSave,
    hasUnsaved,
    touch,
    toggle,
    uploadAudioFile,
    reRecord,
    deleteRecording,
    discard,
    save,
  });
}
