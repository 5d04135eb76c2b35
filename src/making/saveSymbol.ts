import { t } from '@/i18n';
import { callFunction, sendFile } from '@/platform/cloud';
import { showLoading } from '@/runtime';
import type { Drawing } from './drawing';

export const picturePath = (owner: string, pinyin: string, time: number): string =>
  `user-writings/${owner}/${pinyin.replace(/[^A-Za-z0-9]/g, '_')}_${time}.png`;

interface Writing {
  owner: string;
  pinyin: string;
  drawing: Drawing;
  toPicture: () => Promise<Blob | null>;
}

/**
 * Uploaded pictures. If saving got no answer, the next try names the same picture, so that the symbol
 * isn't saved twice.
 */
const sent = new WeakMap<Drawing, { owner: string; imageUrl: string }>();

async function send({ owner, pinyin, drawing, toPicture }: Writing): Promise<string | undefined> {
  let upload = sent.get(drawing);
  if (upload?.owner !== owner) {
    const picture = await toPicture();
    if (!picture) return t('imageGenerationFailed');
    void showLoading(t('uploadingImage'));
    const path = picturePath(owner, pinyin, Date.now());
    const { address, message } = await sendFile(path, picture);
    if (!address) return message || t('imageUploadFailed');
    upload = { owner, imageUrl: address };
    sent.set(drawing, upload);
  }
  const writing = { userId: owner, pinyin, imageUrl: upload.imageUrl };
  const answer = await callFunction('writeService', { action: 'saveWriting', ...writing });
  if (!answer.failed) sent.delete(drawing);
  return answer.ok ? undefined : answer.message || t('saveFailed');
}

/** The accounts whose symbols are on their way, also when the screen was left meanwhile. */
const saving = new Set<string>();

export const isSaving = (owner: string): boolean => saving.has(owner);

/** Saves a symbol on the server. Returns the reason if it fails. */
export async function saveSymbol(writing: Writing): Promise<string | undefined> {
  saving.add(writing.owner);
  try {
    return await send(writing);
  } finally {
    saving.delete(writing.owner);
  }
}
