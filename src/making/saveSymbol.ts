import { t } from '@/i18n';
import { callFunction, sendFile } from '@/platform/cloud';
import { showLoading } from '@/runtime';
import { accountId } from '@/session/user';
import { toPicture } from './paint';
import { clearDraft, draftOf, notePicture } from './useSymbolDraft';

export const picturePath = (owner: string, pinyin: string, time: number): string =>
  `user-writings/${owner}/${pinyin.replace(/[^A-Za-z0-9]/g, '_')}_${time}.png`;

const isHere = (owner: string): boolean => accountId() === owner;

/** Waits; tells whether the user is still on the screen on which he saves. */
type StaysFor = (time: Promise<unknown>) => Promise<boolean>;

/**
 * Sends an account's draft as it is now. Nothing more is sent once another account is here: the
 * draft stays for its owner.
 */
async function send(owner: string, staysFor: StaysFor): Promise<string | undefined> {
  const { drawing, imageUrl, ...draft } = draftOf(owner);
  const pinyin = draft.pinyin.trim();
  const save = (imageUrl: string) =>
    callFunction('writeService', { action: 'saveWriting', userId: owner, pinyin, imageUrl });

  let answer = imageUrl ? await save(imageUrl) : undefined;
  // The server doesn't keep a picture for long that no symbol uses.
  if (!answer || answer.reason === 'uploadPathBad') {
    const painting = toPicture(drawing);
    const stays = await staysFor(painting);
    const picture = await painting;
    if (!picture) return t('imageGenerationFailed');
    if (!isHere(owner)) return undefined;
    if (stays) void showLoading(t('uploadingImage'));
    const { address, message } = await sendFile(picturePath(owner, pinyin, Date.now()), picture);
    if (!isHere(owner)) return undefined;
    if (!address) return message || t('imageUploadFailed');
    notePicture(owner, drawing, address);
    answer = await save(address);
  }
  if (!answer.ok) return answer.message || t('saveFailed');
  clearDraft(owner, { pinyin, drawing });
  return undefined;
}

/** The accounts whose symbols are on their way, and whether they have asked to save again since. */
const saving = new Map<string, { again: boolean }>();

/**
 * If a symbol is on its way, has what is there by then saved after it. Whoever has called
 * `saveSymbol` learns how both end.
 */
export function saveAfterwards(owner: string): boolean {
  const underWay = saving.get(owner);
  if (underWay) underWay.again = true;
  return underWay !== undefined;
}

function isReady(owner: string): boolean {
  const { pinyin, drawing } = draftOf(owner);
  return isHere(owner) && pinyin.trim() !== '' && drawing.strokes.length > 0;
}

/** Saves an account's draft on the server. Returns the reason if it fails. */
export async function saveSymbol(owner: string, staysFor: StaysFor): Promise<string | undefined> {
  const underWay = { again: false };
  saving.set(owner, underWay);
  try {
    let complaint = await send(owner, staysFor);
    while (underWay.again && isReady(owner)) {
      underWay.again = false;
      complaint = await send(owner, staysFor);
    }
    return complaint;
  } finally {
    saving.delete(owner);
  }
}
