import { computed, shallowRef, watch } from 'vue';
import { dataCache } from '@/platform/dataCache';
import { accountId } from '@/session/user';
import { EMPTY, type Drawing } from './drawing';

interface Draft {
  /** The account that draws it; a guest's draft goes to the account in which he signs in. */
  owner?: string;
  pinyin: string;
  drawing: Drawing;
}

const DRAFT = 'symbolDraft';
const NONE: Draft = { pinyin: '', drawing: EMPTY };
const isEmpty = ({ pinyin, drawing }: Draft): boolean => !pinyin && drawing === EMPTY;

const draft = shallowRef(NONE);
const own = computed(() => (draft.value.owner === accountId() ? draft.value : NONE));

function change(changes: Partial<Draft>): void {
  const changed = { ...own.value, ...changes, owner: accountId() };
  draft.value = changed;
  void (isEmpty(changed) ? dataCache.remove(DRAFT) : dataCache.set(DRAFT, changed));
}

watch(
  accountId,
  (owner) => {
    if (owner && !draft.value.owner && !isEmpty(draft.value)) change(draft.value);
  },
  { flush: 'sync' },
);

async function restore(): Promise<void> {
  const kept = await dataCache.get<Draft>(DRAFT);
  if (!kept || !isEmpty(own.value) || (kept.owner && kept.owner !== accountId())) return;
  change(kept);
}

const pinyin = computed({ get: () => own.value.pinyin, set: (text) => change({ pinyin: text }) });
const drawing = computed({
  get: () => own.value.drawing,
  set: (changed) => change({ drawing: changed }),
});

/** Removes a draft that is saved, unless its drawing has changed since. */
function clear(saved: Drawing): void {
  if (draft.value.drawing !== saved) return;
  draft.value = NONE;
  void dataCache.remove(DRAFT);
}

/**
 * The symbol that the user is drawing, kept until it is saved. It outlives its screen, which closes
 * when he signs in or goes back, and the app, which a phone may close while he looks for the code.
 */
export function useSymbolDraft() {
  void restore();
  return { pinyin, drawing, clear };
}
