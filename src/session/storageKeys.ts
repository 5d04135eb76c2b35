import { dataCache } from '@/platform/dataCache';
import { storage } from '@/platform/storage';

export interface KeyGroup {
  names: readonly string[];
  beginnings: readonly string[];
}

/** What an account has learned, recorded and written on this device, and the words it saw. */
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
    'zaozi_history',
    'english_hua_history',
    'word_mapping_edits',
    'refusedWords',
  ],
  beginnings: [
    'wrongWords_',
    'wrongWordCount_',
    'learnedWords_',
    'vocabData_',
    'vocabCache_',
    'dict_',
    'dictCache_',
  ],
};

/** Tables of the converters and readers; a missing one is fetched again. */
export const CONVERSION_TABLES: KeyGroup = {
  names: [
    'nushuMappingData',
    'nushuDataCacheTime',
    'nushuMapping',
    'pinyinMappingData',
    'pinyinMapping',
    'jiamingMappingData',
    'jiamingMappingDataTime',
    'xiaoerjingMappingData',
    'xiaoerjingDataCacheTime',
    'yangwenMappingData',
    'yangwenMappingDataTime',
    'koreanMappingData',
  ],
  beginnings: ['_dict', 'Mapping', 'pinyinLib', 'cacheTime', 'tempBookData', 'bookData_'],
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
