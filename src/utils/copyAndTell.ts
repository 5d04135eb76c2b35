import { t, type TextKey } from '@/i18n';
import { copyText } from '@/platform/clipboard';
import { toast } from '@/runtime';

/** Puts a text on the clipboard and says, by a text key, whether it is there. */
export async function copyAndTell(text: string, success: TextKey = 'copySuccess'): Promise<void> {
  const copied = await copyText(text);
  await toast(t(copied ? success : 'copyFailed'), { icon: copied ? 'success' : undefined });
}
