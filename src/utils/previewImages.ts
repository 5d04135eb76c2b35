import { appOrigin } from '@/platform/system';
import { pageAddress } from '@/runtime';
import { getCdnBaseUrl, isBelow } from './cdn';
import { openPage } from './openPage';

/** Pictures that the app's screens have opened: those of posts can lie on any server. */
const shown = new Set<string>();

/** Shows pictures on the whole screen, one at a time; gives whether that screen has opened. */
export function previewImages(urls: readonly string[], index = 0): Promise<boolean> {
  for (const url of urls) shown.add(url);
  return openPage(
    pageAddress('/pages/memo/image-preview', { index, images: JSON.stringify(urls) }),
  );
}

const OWN = [getCdnBaseUrl(), '/api/files', `blob:${appOrigin()}`];

/**
 * Whether the preview may show a picture. Its address can name any; allowed are those from the
 * app's stores, from this device, and those that a screen has opened.
 */
export const isOwnPicture = (url: string): boolean =>
  shown.has(url) || OWN.some((root) => isBelow(root, url));
