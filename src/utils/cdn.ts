import { cdnBaseUrl } from '@/config';
import { appOrigin } from '@/platform/system';

// eslint-disable-next-line no-restricted-syntax -- a folder's name
const WENZHOU_FOLDER = encodeURIComponent('汉族温州话');

const isAbsolute = (path: string) => /^https?:\/\//.test(path);

export const getCdnBaseUrl = (): string => cdnBaseUrl;

/** The address of a file of the content store; folder names pass as they are. */
export function getCdnUrl(path: string | null | undefined): string {
  if (!path || isAbsolute(path)) return path ?? '';
  return `${cdnBaseUrl}/${path.replace(/^\//, '')}`;
}

/** Whether an address lies below another one, also if it contains "..". */
export function isBelow(root: string, address: string): boolean {
  try {
    const hrefOf = (url: string) => new URL(url, appOrigin()).href;
    return hrefOf(address).startsWith(hrefOf(`${root}/`));
  } catch {
    return false;
  }
}

/** The address of a clip that a dictionary row names. */
export function getAudioUrl(language: string, path: string | null | undefined): string {
  if (!path || isAbsolute(path)) return path ?? '';
  const clip = path.replace(/^Audio\//, '');
  if (language === 'wenzhouhua') return `${cdnBaseUrl}/${WENZHOU_FOLDER}/Audio/${clip}`;
  return `${cdnBaseUrl}/${clip.startsWith('cloudstorage') ? '' : 'cloudstorage/'}${clip}`;
}
