import { onScopeDispose, shallowRef } from 'vue';
import type { Recorded } from './useMicrophone';
import { formatOf, recordedFile, storedFileName, type HeldSound } from './wordData';
import type { SoundFile } from './unsavedSound';
import type { WaitingRecording } from './waiting';

/** What the server tells of a recording. */
export interface StoredRecording {
  audioUrl?: string;
  inputWord?: string;
  remark?: string;
  duration?: number;
  isUploadedFile?: boolean;
  originalFileName?: string;
  format?: string;
  recordTime?: string;
  languageId?: string;
}

export type Held = HeldSound & {
  /** It is already kept: by the server for a project, or on this device until there is a network. */
  kept?:
    | { by: 'server'; project?: string; recordTime: string }
    | { by: 'device'; recording: WaitingRecording };
};

/** The one sound that the recorder holds. Addresses of sounds in memory end with their use. */
export function useHeldSound() {
  const held = shallowRef<Held>();

  function hold(sound?: Held): void {
    if (held.value?.file) URL.revokeObjectURL(held.value.address);
    held.value = sound;
  }
  onScopeDispose(() => hold());

  const holdFile = (sound: SoundFile, kept?: Held['kept']) =>
    hold({ ...sound, address: URL.createObjectURL(sound.file), kept });

  return {
    held,
    hold,
    holdFile,

    holdRecorded: (word: string, { file, duration }: Recorded) =>
      holdFile({ file, duration, isUploadedFile: false, ...recordedFile(word, file) }),

    holdChosen: (file: File) =>
      holdFile({
        file,
        duration: 0,
        isUploadedFile: true,
        fileName: file.name,
        format: formatOf(file.name),
      }),

    holdWaiting(recording: WaitingRecording) {
      const {
        duration,
        isUploadedFile,
        originalFileName: fileName,
        format,
      } = recording.content.wordData;
      const sound = { file: recording.content.file, duration, isUploadedFile, fileName, format };
      holdFile(sound, { by: 'device', recording });
    },

    holdStored: (word: string, address: string, stored: StoredRecording) =>
      hold({
        address,
        duration: stored.duration || 0,
        isUploadedFile: stored.isUploadedFile ?? false,
        fileName: stored.originalFileName || storedFileName(word),
        format: stored.format || 'mp3',
        kept: { by: 'server', project: stored.languageId, recordTime: stored.recordTime ?? '' },
      }),
  };
}
