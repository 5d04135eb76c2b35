/*
 * Holds the state of a screen that turns English text into Chinese characters with a mapping
 * fetched from the CDN. The fetch starts at once, and a conversion tries again if the mapping is
 * still empty. Each conversion goes into a history of its own, from which both texts can be put
 * back without converting anew.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue';
import { $t } from '@/i18n';
import { http } from '@/platform/http';
import { hideLoading, showLoading, toast } from '@/runtime';
import { isRecord } from '@/text/record';
import { askUser } from '@/utils/askUser';
import { getCdnUrl } from '@/utils/cdn';
import { withFiles } from '@/utils/failures';
import { convertEnglishToChinese, type EnglishMapping } from './englishHua';
import { historyOf } from './history';

const MAPPING = { file: '英语汉化/英语注音化/yingshe_zhuyin.json' };
export const LONGEST = 500;

export interface SinicizationHistoryItem {
  english: string;
  chinese: string;
  format: string;
  timestamp: number;
}

const history = historyOf<SinicizationHistoryItem>('english_hua_history', 50);

/** Writes English texts in Chinese characters, word by word. */
export function useEnglishConverter() {
  const inputText = ref('');
  const convertedText = ref('');
  const selectedFormat = ref('ipa');
  const historyList = shallowRef(history.load());
  const englishMapping = shallowRef<EnglishMapping>({});
  // Zero also means that no mapping has come, which is what loading and converting go by.
  const mappedWords = computed(() => Object.keys(englishMapping.value).length);

  /** Loads the mapping if there is none yet; false if it didn't come. */
  async function loadMappingData(): Promise<boolean> {
    if (mappedWords.value > 0) return true;
    const { status, body } = await http.json(getCdnUrl(MAPPING.file));
    // Any other answer leaves the mapping empty, so the next call asks again.
    if (status === 200 && isRecord(body)) englishMapping.value = body;
    return mappedWords.value > 0;
  }
  void loadMappingData();

  function reloadMappingData() {
    // Must come first, since loading stops at once while there are words.
    englishMapping.value = {};
    void loadMappingData();
  }

  async function convertText(): Promise<void> {
    // Read before any waiting, so the text that is converted and recorded is the one from the
    // moment of the call, even if the field changes while the mapping loads.
    const english = inputText.value;
    if (!english.trim()) return toast($t('pleaseInputEnglishText'));
    if (mappedWords.value === 0) {
      void showLoading($t('converting'));
      const isLoaded = await loadMappingData();
      // Closed on success and failure alike, and before the toast that may follow.
      await hideLoading();
      if (!isLoaded) return toast(withFiles($t('convertFailed'), MAPPING.file));
    }
    const format = selectedFormat.value;
    const chinese = convertEnglishToChinese(english, englishMapping.value, format);
    convertedText.value = chinese;
    historyList.value = history.add({ english, chinese, format, timestamp: Date.now() });
  }

  // Shortens the text only after the field was drawn with it, or the field would go on showing the
  // long text.
  watch(
    inputText,
    (text) => {
      // Shortening sets off this watcher once more, and that second run ends here: 620 code units
      // become 500, and 500 passes.
      if (text.length <= LONGEST) return;
      inputText.value = text.slice(0, LONGEST);
      void toast($t('textLengthExceeded'));
    },
    { flush: 'post' },
  );

  function clearText() {
    inputText.value = '';
    convertedText.value = '';
  }

  function selectHistoryItem({ english, chinese }: SinicizationHistoryItem) {
    inputText.value = english;
    convertedText.value = chinese;
  }

  async function clearHistory(): Promise<void> {
    // Nothing is cleared unless the user agrees.
    if (!(await askUser('confirmClearHistory', 'confirmClearHistoryContent'))) return;
    historyList.value = history.clear();
    void toast($t('historyCleared'), { icon: 'success' });
  }

  return reactive({
    inputText,
    convertedText,
    selectedFormat,
    historyList,
    mappedWords,
    loadMappingData,
    reloadMappingData,
    convertText,
    clearText,
    selectHistoryItem,
    clearHistory,
  });
}
