import { t, type TextKey } from '@/i18n';
import { isOnline } from '@/platform/network';
import { checkPage, push, toast } from '@/runtime';

/** Opens a screen over the current one, or says that it didn't open. */
export async function openPage(url: string, failure: TextKey = 'pageNotAvailable'): Promise<void> {
  if (checkPage(url) && !(await push(url)))
    void toast(t(isOnline() ? failure : 'networkRequestError'));
}
