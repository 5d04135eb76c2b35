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
import { useHeldSound, type StoredRecording } from './useHeldSound';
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
};

/** Records one word of a project: the sound that is held, how the word is said, and its saving. */
export function useWordRecorder(word: string, frequency: number, project?: HandedOver) {
  /** Who speaks. Another tab may sign another account in before he saves. */
  const speaker = getUserInfo()?._id;
  const inputWord = ref(word);
  const remark = ref('');
  /** What the screen is covered for; empty when it is done and another one comes. */
  const processing = ref<string>();
  const isCovered = computed(() => processing.value !== undefined);
  const { held, hold, holdFile, holdRecorded, holdChosen, holdWaiting, holdStored } =
    useHeldSound();

  /** Something is recorded that ends with this screen, or with the app. */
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

  /** From then on nothing that was asked for before may take the place of the user's own. */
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
  // Who leaves a recording on purpose isn't asked whether it was cut off.
  onScopeDispose(() => storage.remove(UNFINISHED));

  const isIdle = () => !isCovered.value && !microphone.isBusy.value;
  const canSave = computed(() => !!held.value && !!inputWord.value.trim() && isIdle());

  /** When those were recorded that the next one replaces: the server has them, or may. */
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
    const { ok, data } = await callRecording<StoredRecording>('getWordRecording', {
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
    void microphone.toggle();
  }

  async function uploadAudioFile(): Promise<void> {
    if (!isIdle()) return;
    const [file] = await chooseFiles({ accept: SOUND_FILES });
    if (!file || !isIdle()) return;
    const complaint =
      file.size > LARGEST ? 'soundFileTooLarge' : !isSoundFile(file) && 'soundFileUnknown';
    if (complaint) return toast(t('processingFailed') + t(complaint), { duration: 3000 });
    touch();
    holdChosen(file);
    void toast(t('soundFileHeld'), { icon: 'success' });
  }

  async function reRecord(): Promise<void> {
    if (!isIdle() || !(await askUser('confirmReRecord', 'confirmReRecordContent'))) return;
    touch();
    hold();
    void toast(t('readyToReRecord'), { icon: 'success' });
  }

  /** Takes the recording from where it is kept; false when it is still there. */
  async function forget(): Promise<boolean> {
    const kept = held.value?.kept;
    if (kept?.by === 'device') return deleteWaiting(kept.recording);
    // Another project's recording is only put away.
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

  /** Who leaves on purpose leaves nothing on the device that nobody would find again. */
  function discard(): void {
    isOpen = false;
    hold();
    void unsaved.drop();
  }

  /** Puts everything together and keeps it on the device; gives the reason when it can't. */
  async function keep(): Promise<WaitingRecording | string> {
    const owner = speaker ?? getUserInfo()?._id;
    const sound = held.value;
    if (!owner) return t('userInfoNotExists');
    if (!project || !sound) return t('projectMissing');
    // Each recording has a file of its own, also one that is only described anew.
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
    // Another word may be open by now.
    const name = isOpen ? '' : `${word}: `;
    void toast(`${name}${t('saveFailed')}: ${refusal}`, { duration: 3000 });
    return false;
  }

  const send = async (recording: WaitingRecording): Promise<boolean> => {
    const sending = recordings.send(recording);
    // What lies on the device goes by itself: nobody has to watch a slow line.
    const patience = promiseTimeout(PATIENCE).then((): Outcome => 'unanswered');
    const outcome = await (recordings.isSafe(recording)
      ? Promise.race([sending, patience])
      : sending);
    const answer = answerIn(outcome);
    if (answer) return complain(answer);
    if (!recordings.isSafe(recording)) return complain(t('recordingNotKept'));
    void sending.then(() => recording.refusal && complain(troubleWith(recording)));
    processing.value = '';
    const told = OUTCOMES[typeof outcome === 'object' ? 'unanswered' : outcome];
    void toast(t(told), { icon: 'success' });
    return true;
  };

  /**
   * True once the recording is safe; the screen stays covered then. Who goes on to the next word
   * doesn't wait for the network.
   */
  async function save({ goesOn = false } = {}): Promise<boolean> {
    if (!canSave.value) return false;
    touch();
    processing.value = `${t('saving')}...`;
    const recording = await keep();
    if (typeof recording === 'string') return complain(recording);
    storage.remove(UNFINISHED);
    const sending = send(recording);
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
