import { t, type TextKey } from '@/i18n';
import { saveToAlbum } from '@/platform/album';
import { hideLoading, showLoading, toast } from '@/runtime';
import { askUser } from './askUser';

interface Picture {
  name: string;
  /** Draws or fetches the picture. */
  make: () => Promise<Blob | null>;
  /** Text keys for a picture that couldn't be made, and for one that was saved. */
  texts: { missing: TextKey; saved: TextKey };
}

/** Asks, each time, whether a picture may go to the user's album, and brings it there. */
export async function keepPicture({ name, make, texts }: Picture): Promise<void> {
  if (!(await askUser('permissionRequestTitle', 'albumRequestContent', { yes: 'agree' }))) return;
  void showLoading(`${t('saving')}...`);
  const picture = await make().catch(() => null);
  const saving = picture && (await saveToAlbum(picture, name));
  await hideLoading();
  if (!saving) void toast(t(texts.missing));
  if (saving === 'saved') void toast(t(texts.saved), { icon: 'success' });
  if (saving === 'failed') void toast(t('saveFailed'));
}
