import { anyText, type TextValues } from '@/i18n';
import { addCallHeaders, explainRefusals } from '@/platform/cloud';
import { getToken } from './user';

/** The text of a refusal. For a reason that only a newer server knows it is "". */
function refusalText(reason: string, values?: TextValues): string {
  const key = `refused_${reason}`;
  const text = anyText(key, values);
  return text === key ? '' : text;
}

/**
 * Adds the app's name and the session to every cloud call, and has refusals told in the user's
 * language.
 */
export function initCloudInterceptor(): void {
  addCallHeaders((token = getToken() ?? '') => ({
    'X-Requested-With': 'XMLHttpRequest',
    ...(token && { 'X-Session-Token': token }),
  }));
  explainRefusals(refusalText);
}
