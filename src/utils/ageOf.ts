import { getCurrentLanguage, t } from '@/i18n';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** How long ago something was, as lists show it: "3 min ago", later the day; "" without a time. */
export function ageOf(time: number | string | undefined, now = Date.now()): string {
  const date = new Date(time || NaN);
  const age = now - date.getTime();
  if (Number.isNaN(age)) return '';
  if (age < MINUTE) return t('justNow');
  if (age < HOUR) return `${Math.floor(age / MINUTE)}${t('minutesAgo')}`;
  if (age < DAY) return `${Math.floor(age / HOUR)}${t('hoursAgo')}`;
  const days = Math.floor(age / DAY);
  if (days === 1) return t('yesterday');
  if (days < 7) return `${days}${t('daysAgo')}`;
  if (days > 30) return date.toLocaleDateString('sv-SE'); // Sweden writes dates as 2024-03-07.
  return date.toLocaleDateString(getCurrentLanguage(), { month: 'long', day: 'numeric' });
}
