import { $t } from '@/i18n';
import { isOnline } from '@/platform/network';

/**
 * What is said of a failure, with the files that it is about: whoever keeps the store can mend them.
 * Without a network none of them is to blame.
 */
export const withFiles = (text: string, ...files: readonly (string | undefined)[]): string =>
  isOnline() ? [text, ...files].filter(Boolean).join('\n') : text;

/** Why there is nothing to show of these files. */
export const whyNotLoaded = (...files: readonly (string | undefined)[]): string =>
  isOnline() ? withFiles($t('loadFailed'), ...files) : $t('loadingFailedCheckNetwork');
