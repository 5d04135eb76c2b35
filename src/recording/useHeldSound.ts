import { onScopeDispose, shallowRef } from 'vue';
import type { DataFrom } from '@/platform/functions';
import { silence } from '@/platform/sound';
import type { Recorded } from './useMicrophone';
import { formatOf, recordedFile, storedFileName, type HeldSound } from './wordData';
import type { SoundFile } from './unsavedSound';
import type { WaitingRecording } from './waiting';

/** A recording as the server sends it. */
export type StoredRecording = DataFrom<'languageRecordService', 'getWordRecording'>;

export type Held = HeldSound & {
  /** Where the sound is saved: on the server for a project, or on this device until it is sent. */
  kept?:
    | { by: 'server'; project?: string; recordTime: string }
    | { by: 'device'; recording: WaitingRecording };
};

/**
 * The one sound that the recorder holds. When it is replaced or the screen closes, it stops, and the
 * address of a sound in memory is given back.
 */
export function useHeldSound() {
  const held = shallowRef<Held>();

  function hold(sound?: Held): void {
    if (held.value) silence();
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
