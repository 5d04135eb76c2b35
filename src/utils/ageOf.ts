import { $t, getCurrentLanguage, t } from '@/i18n';
import { isYesterday } from './dateTime';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

function ageWithinDay(age: number): string {
  if (age < MINUTE) return t('justNow');
  return age < HOUR
    ? $t('minutesAgo', { count: Math.floor(age / MINUTE) })
    : $t('hoursAgo', { count: Math.floor(age / HOUR) });
}

// Sweden writes dates as 2024-03-07.
const plainDate = (date: Date): string => date.toLocaleDateString('sv-SE');

/** How long ago something was, as lists show it: "3 min ago", later the day; "" without a time. */
export function ageOf(time: number | string | undefined, now = Date.now()): string {
  const date = new Date(time || NaN);
  const age = now - date.getTime();
  if (Number.isNaN(age)) return '';
  if (age < DAY) return ageWithinDay(age);
  const days = Math.floor(age / DAY);
  if (isYesterday(date, now)) return t('yesterday');
  // An evening two days ago can be less than 48 hours back, but is no longer "yesterday".
  if (days < 7) return $t('daysAgo', { count: Math.max(days, 2) });
  if (days > 30) return plainDate(date);
  const [locale] = Intl.DateTimeFormat.supportedLocalesOf(getCurrentLanguage());
  // A browser that doesn't know the language would write the date in its own.
  return locale
    ? date.toLocaleDateString(locale, { month: 'long', day: 'numeric' })
    : plainDate(date);
}

/** Like `ageOf`, but counts the days for a month, so that a long wait is seen. */
export function daysSince(time: number | string | undefined, now = Date.now()): string {
  const date = new Date(time || NaN);
  const age = now - date.getTime();
  if (Number.isNaN(age)) return '';
  if (age < DAY) return ageWithinDay(age);
  return age < 30 * DAY ? $t('daysAgo', { count: Math.floor(age / DAY) }) : plainDate(date);
}
