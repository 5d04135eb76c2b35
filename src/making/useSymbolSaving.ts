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

export function useSymbolSaving() {
  /**
   * The last uploaded picture. If saving got no answer, the next try names the same picture, so
   * that the symbol isn't saved twice.
   */
  let sent: { drawing: Drawing; owner: string; imageUrl: string } | undefined;

  /** Saves a symbol on the server. Returns the reason if it fails. */
  async function save({ owner, pinyin, drawing, toPicture }: Writing): Promise<string | undefined> {
    if (sent?.drawing !== drawing || sent.owner !== owner) {
      const picture = await toPicture();
      if (!picture) return t('imageGenerationFailed');
      void showLoading(t('uploadingImage'));
      const path = picturePath(owner, pinyin, Date.now());
      const { address, message } = await sendFile(path, picture);
      if (!address) return message || t('imageUploadFailed');
      sent = { drawing, owner, imageUrl: address };
    }
    const writing = { userId: owner, pinyin, imageUrl: sent.imageUrl };
    const answer = await callFunction('writeService', { action: 'saveWriting', ...writing });
    if (!answer.failed) sent = undefined;
    return answer.ok ? undefined : answer.message || t('saveFailed');
  }

  return { save };
}
