import { $t } from '@/i18n';
import type { CallResult } from '@/platform/cloud';
import { gavePage, wasOutOfReach } from '@/platform/http';
import { isOnline } from '@/platform/network';
import { getCdnUrl } from './cdn';

/** An error whose message is shown to the user. */
export class Refused extends Error {}

/**
 * An error text with the files that failed, so that the people who run the store can mend them. If
 * the network or the server failed, it says that instead. A web page in place of a file may come from
 * either, the network or the store: then it names both.
 */
export function withFiles(text: string, ...files: readonly (string | undefined)[]): string {
  const named = files.filter((file) => file !== undefined);
  if (named.length === 0) return text;
  const network = $t('loadingFailedCheckNetwork');
  if (!isOnline() || named.some((file) => wasOutOfReach(getCdnUrl(file)))) return network;
  const isDisguised = named.some((file) => gavePage(getCdnUrl(file)));
  return [isDisguised ? network : text, ...named].join('\n');
}

/** The error text for files that couldn't be loaded. */
export const whyNotLoaded = (...files: readonly (string | undefined)[]): string =>
  isOnline() ? withFiles($t('loadFailed'), ...files) : $t('loadingFailedCheckNetwork');

/**
 * The error text for a failed cloud call: the server's own, else `text`; or that no answer came.
 */
export const whyNoAnswer = (
  { failed, message }: Pick<CallResult, 'failed' | 'message'>,
  text: string,
): string => (failed ? $t('networkRequestError') : message || text);
