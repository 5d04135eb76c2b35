import { ref, shallowRef, watch } from 'vue';
import { dataCache } from '@/platform/dataCache';
import { accountId } from '@/session/user';
import { EMPTY, type Drawing } from './drawing';

interface Draft {
  /** The account that drew it; a guest's draft goes to the account in which he signs in. */
  owner: string | undefined;
  pinyin: string;
  drawing: Drawing;
}

const DRAFT = 'symbolDraft';

/**
 * The symbol that the user is drawing, kept until it is saved. The screen closes when he signs in,
 * and a phone may close the whole app while he looks for the code.
 */
export function useSymbolDraft() {
  const pinyin = ref('');
  const drawing = shallowRef(EMPTY);

  async function restore() {
    const draft = await dataCache.get<Draft>(DRAFT);
    const isNew = drawing.value === EMPTY && !pinyin.value;
    if (!draft || !isNew || (draft.owner && draft.owner !== accountId())) return;
    pinyin.value = draft.pinyin;
    drawing.value = draft.drawing;
  }
  void restore();

  watch([pinyin, drawing], () => {
    const draft: Draft = { owner: accountId(), pinyin: pinyin.value, drawing: drawing.value };
    const isEmpty = !pinyin.value && drawing.value === EMPTY;
    void (isEmpty ? dataCache.remove(DRAFT) : dataCache.set(DRAFT, draft));
  });

  /** Removes the draft, even if the screen has closed and nothing watches the fields any more. */
  function clear() {
    drawing.value = EMPTY;
    pinyin.value = '';
    void dataCache.remove(DRAFT);
  }

  return { pinyin, drawing, clear };
}
