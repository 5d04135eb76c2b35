import { t, type TextKey } from '@/i18n';
import { isOnline } from '@/platform/network';
import { checkPage, push, toast } from '@/runtime';

/** Opens a screen over the current one, or says that it didn't open; gives whether it did. */
export async function openPage(
  url: string,
  failure: TextKey = 'pageNotAvailable',
): Promise<boolean> {
  if (!checkPage(url)) return false;
  const isOpen = await push(url);
  if (!isOpen) void toast(t(isOnline() ? failure : 'networkRequestError'));
  return isOpen;
}
