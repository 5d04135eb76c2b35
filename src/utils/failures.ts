import { $t } from '@/i18n';
import type { CallResult } from '@/platform/cloud';
import { wasOutOfReach } from '@/platform/http';
import { isOnline } from '@/platform/network';
import { getCdnUrl } from './cdn';

/** Its message is for the user. */
export class Refused extends Error {}

/**
 * What is said of a failure, with the files that it is about: whoever keeps the store can mend them.
 * Where the network or the server has failed, none of them is to blame.
 */
export function withFiles(text: string, ...files: readonly (string | undefined)[]): string {
  const named = files.filter((file) => file !== undefined);
  if (named.length === 0) return text;
  const isCutOff = !isOnline() || named.some((file) => wasOutOfReach(getCdnUrl(file)));
  return isCutOff ? $t('loadingFailedCheckNetwork') : [text, ...named].join('\n');
}

/** Why there is nothing to show of these files. */
export const whyNotLoaded = (...files: readonly (string | undefined)[]): string =>
  isOnline() ? withFiles($t('loadFailed'), ...files) : $t('loadingFailedCheckNetwork');

/** Why a cloud function gave nothing: its own words, else `text`; or the network has lost its answer. */
export const whyNoAnswer = (
  { failed, message }: Pick<CallResult, 'failed' | 'message'>,
  text: string,
): string => (failed ? $t('networkRequestError') : message || text);
