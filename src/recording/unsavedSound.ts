import { dataCache } from '@/platform/dataCache';
import type { HeldSound } from './wordData';

export type SoundFile = Omit<HeldSound, 'address'> & { file: Blob };

/** Where the sound of a word lies on the device until it is saved: no reload loses it. */
export function unsavedSound(owner: string, project: string, word: string) {
  const key = `unsavedRecording_${owner}_${project}_${word}`;
  return {
    find: () => dataCache.get<SoundFile>(key),
    keep: ({ file, fileName, format, duration, isUploadedFile }: HeldSound) =>
      dataCache.set(key, { file, fileName, format, duration, isUploadedFile }),
    drop: () => dataCache.remove(key),
  };
}
