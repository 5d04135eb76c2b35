import { dataCache } from '@/platform/dataCache';
import type { HeldSound, SpokenWord } from './wordData';

export type SoundFile = Omit<HeldSound, 'address'> & { file: Blob };
type Typed = Pick<SpokenWord, 'inputWord' | 'remark'>;

/** Stores a word's sound and typed texts until they are saved: a reload doesn't lose them. */
export function unsavedSound(owner: string, project: string, word: string) {
  const key = `unsavedRecording_${owner}_${project}_${word}`;
  return {
    find: () => dataCache.get<SoundFile & Typed>(key),
    keep: ({ file, fileName, format, duration, isUploadedFile }: HeldSound, typed: Typed) =>
      dataCache.set(key, { file, fileName, format, duration, isUploadedFile, ...typed }),
    drop: () => dataCache.remove(key),
  };
}
