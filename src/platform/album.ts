import { getSystemInfo } from './system';

export type Saving = 'saved' | 'shared' | 'cancelled' | 'failed';

const wasCancelled = (error: unknown) => error instanceof Error && error.name === 'AbortError';

/**
 * Gives the user a picture to keep: a browser downloads it. An iPhone keeps downloads away from
 * the album, but its share sheet leads there.
 */
export async function saveToAlbum(picture: Blob, name: string): Promise<Saving> {
  try {
    const files = [new File([picture], name, { type: picture.type })];
    if (getSystemInfo().osName === 'iOS' && navigator.canShare?.({ files })) {
      await navigator.share({ files });
      return 'shared';
    }
    const link = document.createElement('a');
    link.href = URL.createObjectURL(picture);
    link.download = name;
    link.click();
    // Revoked at once, the address could be gone before the download begins.
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
    return 'saved';
  } catch (error) {
    return wasCancelled(error) ? 'cancelled' : 'failed';
  }
}
