/*
 * Loads the writing function of one lyric script on demand and keeps it, with its font face, for
 * the caller. Until load has succeeded, write stays undefined; a failed attempt is repeated once
 * after a pause before the reader is told.
 */
import { promiseTimeout } from '@vueuse/core';
import { ref, shallowRef } from 'vue';
import { withFiles } from '@/utils/failures';
import { conversionOf, filesOf } from '@/vocabulary/conversions';
import { scriptFaceReady, useScriptFace } from '@/components/scriptFace';
import { t } from '@/i18n';
import { toast } from '@/runtime';
import { loadWriter, type LyricScript, type Write } from './lyricScripts';

const PAUSE = 2000;

/** Writes lyrics in a script as soon as `load` has brought its table. */
export function useWriter(script: LyricScript) {
  const family = conversionOf(script.type)?.face;
  const face = useScriptFace(family);
  const write = shallowRef<Write>();
  const isLoading = ref(false);

  async function load(): Promise<void> {
    // A call during a load or after success does nothing; after a failure, write is still empty
    // and a new call starts afresh.
    if (write.value || isLoading.value) return;
    isLoading.value = true;
    let loaded = await loadWriter(script);
    if (!loaded) {
      await promiseTimeout(PAUSE);
      loaded = await loadWriter(script);
    }
    if (loaded) await scriptFaceReady(family);
    else if (script.failure) {
      void toast(withFiles(t(script.failure), ...filesOf(script.type)), { duration: 3000 });
    }
    // Set only after the wait for the face.
    write.value = loaded;
    isLoading.value = false;
  }

  return { face, write, isLoading, load };
}
