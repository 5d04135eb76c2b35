import { $t, type TextValues } from '@/i18n';
import { addCallHeaders, explainRefusals } from '@/platform/cloud';
import { getToken } from './user';

/** A newer server may give reasons that this app has no words for. */
function refusalText(reason: string, values?: TextValues): string {
  const key = `refused_${reason}`;
  const text = $t(key, values);
  return text === key ? '' : text;
}

/**
 * From here on every cloud call says that it comes from the app, and for whom, and a refusal is
 * told in the user's language.
 */
export function initCloudInterceptor(): void {
  addCallHeaders((token = getToken() ?? '') => ({
    'X-Requested-With': 'XMLHttpRequest',
    ...(token && { 'X-Session-Token': token }),
  }));
  explainRefusals(refusalText);
}
