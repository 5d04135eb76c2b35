import { dataCache } from '@/platform/dataCache';
import { storage } from '@/platform/storage';

export interface KeyGroup {
  names: readonly string[];
  beginnings: readonly string[];
}

/** What an account has learned, recorded and read on this device, and the words it saw. */
export const STUDY_STATE: KeyGroup = {
  names: [
    'user_profile_timestamp',
    'userProgress',
    'completedLevels',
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

/** Lists of what somebody has made, the newest first. */
export const MADE_LISTS = ['zaozi_history', 'english_hua_history'];

/** What somebody has made on this device: a guest takes it along into his account. */
export const MADE: KeyGroup = {
  names: [...MADE_LISTS, 'word_mapping_edits'],
  beginnings: [],
};

/** Removes the keys of the groups from both storages. */
export function removeKeys(...groups: KeyGroup[]): void {
  const matches = (key: string) =>
    groups.some(
      ({ names, beginnings }) =>
        names.includes(key) || beginnings.some((beginning) => key.startsWith(beginning)),
    );
  for (const key of storage.keys()) if (matches(key)) storage.remove(key);
  void dataCache
    .keys()
    .then((keys) => Promise.all(keys.filter(matches).map((key) => dataCache.remove(key))));
}
