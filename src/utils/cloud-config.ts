import { addCallHeaders } from '@/platform/cloud';
import { getToken } from './auth';

/** From here on every cloud call says that it comes from the app, and for whom. */
export function initCloudInterceptor(): void {
  addCallHeaders(() => {
    const token = getToken();
    return {
      'X-Requested-With': 'XMLHttpRequest',
      ...(token && { 'X-Session-Token': token }),
    };
  });
}
