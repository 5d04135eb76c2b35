import { computed, shallowReactive, watch } from 'vue';
import { dataCache } from '@/platform/dataCache';
import { accountId } from '@/session/user';
import { EMPTY, type Drawing } from './drawing';

interface Draft {
  pinyin: string;
  drawing: Drawing;
  /**
   * The uploaded picture of this drawing. The next try to save it names the same one, so that the
   * server stores one symbol, whatever answers get lost.
   */
  imageUrl?: string;
  /** What the account had drawn before its user began this one as a guest. */
  older?: Draft;
}

const NONE: Draft = { pinyin: '', drawing: EMPTY };
const isBlank = ({ pinyin, drawing }: Draft): boolean =>
  !pinyin && drawing.strokes.length + drawing.undoneStrokes.length === 0;

/** Each account's draft, and a guest's, which goes to the account in which he signs in. */
const drafts = shallowReactive(new Map<string | undefined, Draft>());

export const draftOf = (owner?: string): Draft => drafts.get(owner) ?? NONE;

/** The key under which the device keeps a draft; it goes with an account that is deleted. */
const placeOf = (owner = 'guest') => `symbolDraft_${owner}`;

function put(owner: string | undefined, draft: Draft): void {
  drafts.set(owner, draft);
  const isOver = isBlank(draft) && !draft.older;
  void (isOver ? dataCache.remove(placeOf(owner)) : dataCache.set(placeOf(owner), draft));
}

/** The one draft that earlier versions of the app kept, for whichever account. */
const FORMER = 'symbolDraft';

async function takeFormer(owner?: string): Promise<Draft | undefined> {
  const former = await dataCache.get<Draft & { owner?: string }>(FORMER);
  if (!former || (former.owner && former.owner !== owner)) return undefined;
  const draft = { pinyin: former.pinyin, drawing: former.drawing };
  await dataCache.set(placeOf(owner), draft);
  await dataCache.remove(FORMER);
  return draft;
}

/** Finds what there is to go on with, if nothing has been begun. */
async function load(owner?: string): Promise<void> {
  if (!isBlank(draftOf(owner))) return;
  const kept =
    draftOf(owner).older ??
    (await dataCache.get<Draft>(placeOf(owner))) ??
    (await takeFormer(owner));
  if (!kept || !isBlank(draftOf(owner))) return;
  drafts.set(owner, isBlank(kept) && kept.older ? kept.older : kept);
}

async function restore(owner?: string): Promise<void> {
  await load(owner);
  if (!owner) return;
  await load();
  const [guests, own] = [draftOf(), draftOf(owner)];
  if (isBlank(guests)) return;
  put(owner, { ...guests, older: isBlank(own) ? own.older : own });
  put(undefined, NONE);
}

/** One after another, or a guest's draft would be taken over twice. */
let restored = Promise.resolve();
const restoreNext = (owner = accountId()) => (restored = restored.then(() => restore(owner)));
watch(accountId, (owner) => restoreNext(owner), { flush: 'sync' });

const change = (changes: Partial<Draft>) =>
  put(accountId(), { ...draftOf(accountId()), ...changes });

const pinyin = computed({
  get: () => draftOf(accountId()).pinyin,
  set: (text) => change({ pinyin: text }),
});
const drawing = computed({
  get: () => draftOf(accountId()).drawing,
  set: (changed) => change({ drawing: changed, imageUrl: undefined }),
});

export function notePicture(owner: string, drawn: Drawing, imageUrl: string): void {
  const draft = draftOf(owner);
  if (draft.drawing === drawn) put(owner, { ...draft, imageUrl });
}

/** Removes a draft that is saved, unless its name or drawing has changed since. */
export function clearDraft(owner: string, saved: Pick<Draft, 'pinyin' | 'drawing'>): void {
  const { pinyin, drawing, older } = draftOf(owner);
  if (drawing === saved.drawing && pinyin.trim() === saved.pinyin) put(owner, { ...NONE, older });
}

/**
 * The symbol that the user is drawing, kept until it is saved. It outlives its screen, which closes
 * when he signs in or goes back, and the app, which a phone may close while he looks for the code.
 */
export function useSymbolDraft() {
  void restoreNext();
  return { pinyin, drawing };
}
