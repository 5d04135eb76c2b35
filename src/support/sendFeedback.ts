import { t } from '@/i18n';
import { callFunction, isRefusal, sendFile, type Upload } from '@/platform/cloud';
import { hideLoading, showLoading } from '@/runtime';
import { accountId, getUserInfo } from '@/session/user';
import type { Feedback } from './feedback';

/** Whether another try would be refused as well today. */
const isRefused = (upload: Upload): boolean =>
  isRefusal(upload) && upload.status < 500 && upload.reason !== 'tooOften';

/** The server's addresses of pictures whose feedback hasn't arrived yet. */
const addresses = new WeakMap<Blob, string>();

/**
 * Gives the addresses of the pictures that the server takes, and why it refused others; undefined
 * if another try may succeed.
 */
async function uploadPictures(pictures: readonly Blob[]) {
  const images: string[] = [];
  let complaint: string | undefined;
  for (const [index, picture] of pictures.entries()) {
    const known = addresses.get(picture);
    if (known) {
      images.push(known);
      continue;
    }
    const upload = await sendFile(`feedback/${Date.now()}_${index}.jpg`, picture);
    if (upload.address) {
      images.push(upload.address);
      addresses.set(picture, upload.address);
    } else if (!isRefused(upload)) return undefined;
    else complaint = [t('imageUploadFailed'), upload.message].filter(Boolean).join('\n');
  }
  return { images, complaint };
}

/** The writer, whom the server knows by his session anyway. */
function sender() {
  const { _id, id, userId, nickname, avatar } = getUserInfo() ?? {};
  return { userId: accountId() ?? '', userInfo: { _id, id, userId, nickname, avatar } };
}

type Written = Omit<Feedback, 'images'>;

/**
 * Sends the pictures, then the text, which also goes without pictures that the server refuses. Says
 * whether the text has arrived, and what failed. `formId` stays the same when feedback is sent again,
 * as an answer may have got lost: the server then keeps it once.
 */
export async function sendFeedback(
  written: Written,
  pictures: readonly Blob[],
  formId: string,
): Promise<{ isSent: boolean; complaint?: string }> {
  if (pictures.length > 0) void showLoading(t('uploadingImages'));
  const uploaded = await uploadPictures(pictures);
  if (pictures.length > 0) await hideLoading();
  if (!uploaded) return { isSent: false, complaint: t('imageUploadFailed') };
  const feedback = {
    ...written,
    ...sender(),
    status: 'pending',
    images: uploaded.images,
    createTime: Date.now(),
  };
  const { ok, failed, msg, reason } = await callFunction('feedbackService', {
    action: 'submitFeedback',
    formId,
    feedback,
  });
  // The server deletes pictures that no feedback names after some days: upload them again.
  if (ok || reason === 'uploadPathBad') pictures.forEach((picture) => addresses.delete(picture));
  if (ok) return { isSent: true, complaint: uploaded.complaint };
  return { isSent: false, complaint: msg || t(failed ? 'submitFailedRetry' : 'submitFailed') };
}
