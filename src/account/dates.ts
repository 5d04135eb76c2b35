import { $t, t } from '@/i18n';

const two = (value: number) => String(value).padStart(2, '0');

/** A local day as date fields write it: "2026-01-31". */
export const dayText = (time: Date): string =>
  [time.getFullYear(), two(time.getMonth() + 1), two(time.getDate())].join('-');

/** A stored time as local date and time; a text that is no time stays as it is. */
export function localTime(stored: string): string {
  const time = new Date(stored);
  if (Number.isNaN(time.getTime())) return stored;
  const day = dayText(time).replaceAll('-', '/');
  const clock = [time.getHours(), time.getMinutes(), time.getSeconds()].map(two).join(':');
  return `${day} ${clock}`;
}

/** The age in full years on a day, as a text; for an impossible birth date, a complaint. */
export function ageText(birthDate: string, today = new Date()): string {
  // Without a time of day, the date would be read in UTC, not in local time.
  const birth = new Date(`${birthDate}T00:00`);
  if (Number.isNaN(birth.getTime())) return t('invalidDate');
  const hadBirthday =
    today.getMonth() > birth.getMonth() ||
    (today.getMonth() === birth.getMonth() && today.getDate() >= birth.getDate());
  const age = today.getFullYear() - birth.getFullYear() - (hadBirthday ? 0 : 1);
  return age < 0 ? t('invalidAge') : `${age}${$t('ageSuffix', { count: age })}`;
}
