/*
 * Keeps a list of glyph files and sends the waiting ones as text through a cloud function. Each
 * file goes from pending to uploading and ends as success or error, while a separate list of
 * results feeds the two counts. Adding or clearing files empties those results.
 */
import { computed, ref, shallowRef } from 'vue';
import { t } from '@/i18n';
import { callFunction } from '@/platform/cloud';

type Status = 'pending' | 'uploading' | 'success' | 'error';

interface FileEntry {
  file: File;
  status: Status;
  /** Why the upload failed. */
  message?: string;
}

interface UploadResult {
  ok: boolean;
  message?: string;
}

const MOST = 100;

async function upload(file: File): Promise<UploadResult> {
  // A file that can't be read becomes a failed result instead of an exception, so the files after
  // it still get their turn.
  const content = await file.text().catch(() => undefined);
  if (content === undefined) return { ok: false, message: t('loadFailed') };
  const call = { cloudPath: `hanzi/${file.name}`, content, isBase64: false };
  const { ok, message } = await callFunction('uploadSvg', call);
  return { ok, message: message || t('unknownError') };
}

/** Uploads glyph files to the store, one after another. */
export function useGlyphUpload() {
  const fileList = ref<FileEntry[]>([]);
  const uploadResults = shallowRef<readonly UploadResult[]>([]);
  const uploading = ref(false);
  const hasPendingFiles = computed(() => fileList.value.some(({ status }) => status === 'pending'));
  const successCount = computed(() => uploadResults.value.filter(({ ok }) => ok).length);
  const failCount = computed(() => uploadResults.value.length - successCount.value);

  function addFiles(files: readonly File[]): void {
    // Filters before it cuts, so other files don't use up places: 130 files with 20 glyphs among
    // them give 20. The limit holds for one call, not for the whole list.
    const glyphs = files.filter(({ name }) => name.endsWith('.svg')).slice(0, MOST);
    fileList.value.push(...glyphs.map((file) => ({ file, status: 'pending' as const })));
    uploadResults.value = [];
  }

  function clearFiles(): void {
    fileList.value = [];
    uploadResults.value = [];
  }

  /** Uploads all waiting files, but none that the user removes meanwhile. */
  async function uploadAll(): Promise<void> {
    // A second call during a run would send other files at the same time.
    if (uploading.value) return;
    uploading.value = true;
    uploadResults.value = [];
    // Looks through the list anew each time, so files added during the run are sent too. The
    // status changes before the wait, so no file is found twice.
    for (let next; (next = fileList.value.find(({ status }) => status === 'pending'));) {
      next.status = 'uploading';
      const result = await upload(next.file);
      next.status = result.ok ? 'success' : 'error';
      if (!result.ok) next.message = result.message;
      // A new array, because a shallowRef doesn't notice a push.
      uploadResults.value = [...uploadResults.value, result];
    }
    uploading.value = false;
  }

  return {
    fileList,
    uploadResults,
    uploading,
    hasPendingFiles,
    successCount,
    failCount,
    addFiles,
    clearFiles,
    uploadAll,
  };
}
