import { pageAddress, push } from '@/runtime';

/** Shows pictures on the whole screen, one at a time. */
export const previewImages = (urls: readonly string[], index = 0): Promise<unknown> =>
  push(pageAddress('/pages/memo/image-preview', { index, images: JSON.stringify(urls) }));
