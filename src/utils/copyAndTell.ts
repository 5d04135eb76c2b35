import { t } from '@/i18n';
import { copyText } from '@/platform/clipboard';
import { toast } from '@/runtime';

/** Puts a text on the clipboard and says whether it is there. */
export async function copyAndTell(text: string): Promise<void> {
  const copied = await copyText(text);
  await toast(t(copied ? 'copySuccess' : 'copyFailed'), { icon: copied ? 'success' : undefined });
}
