import { t } from '@/i18n';
import { callFunction, uploadFile } from '@/platform/cloud';
import { hideLoading, showLoading } from '@/runtime';
import { accountId, getUserInfo } from '@/session/user';
import type { Feedback } from './feedback';

/** Gives the pictures' addresses; undefined if one of them wasn't taken. */
async function uploadPictures(pictures: readonly Blob[]): Promise<string[] | undefined> {
  const addresses: string[] = [];
  for (const [index, picture] of pictures.entries()) {
    const address = await uploadFile(`feedback/${Date.now()}_${index}.jpg`, picture);
    if (!address) return undefined;
    addresses.push(address);
  }
  return addresses;
}

function sender(): Pick<Feedback, 'userId' | 'userInfo'> {
  const { _id, id, userId, nickname, avatar } = getUserInfo() ?? {};
  return { userId: accountId() ?? '', userInfo: { _id, id, userId, nickname, avatar } };
}

type Written = Omit<Feedback, 'userId' | 'userInfo' | 'status' | 'images' | 'createTime'>;

/** Sends the pictures, then the text. Gives the reason if that fails. */
export async function sendFeedback(
  written: Written,
  pictures: readonly Blob[],
): Promise<string | undefined> {
  if (pictures.length > 0) void showLoading(t('uploadingImages'));
  const images = await uploadPictures(pictures);
  if (pictures.length > 0) await hideLoading();
  if (!images) return t('imageUploadFailed');
  const feedback: Feedback = {
    ...written,
    ...sender(),
    status: 'pending',
    images,
    createTime: Date.now(),
  };
  const call = { action: 'submitFeedback', feedback };
  const { ok, failed, msg } = await callFunction('feedbackService', call);
  return ok ? undefined : msg || t(failed ? 'submitFailedRetry' : 'submitFailed');
}
