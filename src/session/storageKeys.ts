import { dataCache } from '@/platform/dataCache';
import { storage } from '@/platform/storage';

export interface KeyGroup {
  names: readonly string[];
  beginnings: readonly string[];
}

/**
 * Keys of what an account has learned, recorded and read on this device, and of the words it saw.
 */
export const STUDY_STATE: KeyGroup = {
  names: [
    'user_profile_timestamp',
    'userProgress',
    'completedLevels',
    'waitingHomework',
    'readingStats',
    'recordedWords',
    'unfinishedRecording',
    'recordingProjects',
    'languageInfo',
    'recordFormData',
  ],
  beginnings: [
    'wrongWords_',
    'wrongWordCount_',
    'learnedWords_',
    'vocabData_',
    'vocabCache_',
    'dict_',
    'dictCache_',
    'tempBookData',
    'bookData_',
  ],
};

/**
 * Keys of the lists that a user has made, the newest item first: they stay his after a sign-out.
 */
export const MADE_LISTS = ['zaozi_history', 'english_hua_history'];

/** This device's copy of the shared words, with those that were typed here. */
export const TYPED_WORDS: KeyGroup = { names: ['word_mapping_edits'], beginnings: [] };

/** Removes the matching keys from both storages. */
export function removeWhere(isMeant: (key: string) => boolean): void {
  for (const key of storage.keys()) if (isMeant(key)) storage.remove(key);
  void dataCache
    .keys()
    .then((keys) => Promise.all(keys.filter(isMeant).map((key) => dataCache.remove(key))));
}

export const removeKeys = (...groups: KeyGroup[]): void =>
  removeWhere((key) =>
    groups.some(
      ({ names, beginnings }) =>
        names.includes(key) || beginnings.some((beginning) => key.startsWith(beginning)),
    ),
  );
