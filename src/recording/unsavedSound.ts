import { dataCache } from '@/platform/dataCache';
import type { HeldSound, SpokenWord } from './wordData';

export type SoundFile = Omit<HeldSound, 'address'> & { file: Blob };
type Typed = Pick<SpokenWord, 'inputWord' | 'remark'>;

/** Where a word's sound lies with what was typed until it is saved: no reload loses it. */
export function unsavedSound(owner: string, project: string, word: string) {
  const key = `unsavedRecording_${owner}_${project}_${word}`;
  return {
    find: () => dataCache.get<SoundFile & Typed>(key),
    keep: ({ file, fileName, format, duration, isUploadedFile }: HeldSound, typed: Typed) =>
      dataCache.set(key, { file, fileName, format, duration, isUploadedFile, ...typed }),
    drop: () => dataCache.remove(key),
  };
}
