import { appOrigin } from '@/platform/system';
import { pageAddress, push } from '@/runtime';
import { getCdnBaseUrl, isBelow } from './cdn';

/** What the app's own screens have shown, wherever it lies: the pictures of posts can lie anywhere. */
const shown = new Set<string>();

/** Shows pictures on the whole screen, one at a time. */
export function previewImages(urls: readonly string[], index = 0): Promise<unknown> {
  for (const url of urls) shown.add(url);
  return push(pageAddress('/pages/memo/image-preview', { index, images: JSON.stringify(urls) }));
}

const OWN = [getCdnBaseUrl(), '/api/files', `blob:${appOrigin()}`];

/** An address of the app can name any picture; only those of its stores and the device are its own. */
export const isOwnPicture = (url: string): boolean =>
  shown.has(url) || OWN.some((root) => isBelow(root, url));
