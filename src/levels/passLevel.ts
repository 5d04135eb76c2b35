import { t } from '@/i18n';
import { toast } from '@/runtime';
import { completeLevel } from './progress';

/** Records a passed level; the user is told when the backend hasn't taken it yet. */
export async function passLevel(language: string, nodeId: string, details: object): Promise<void> {
  const outcome = await completeLevel(language, nodeId, details);
  if (outcome === 'kept') await toast(t('progressKept'));
}
