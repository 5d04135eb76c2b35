/** A local time as lists show it: "2024-03-07 09:05", as Sweden writes it; "" without a time. */
export function dateTime(time: number | string | null | undefined): string {
  const date = new Date(time || NaN);
  if (Number.isNaN(date.getTime())) return '';
  return date.toLocaleString('sv-SE', { dateStyle: 'short', timeStyle: 'short' });
}

const dayOf = (time: number | Date) => new Date(time).toDateString();

export const isSameDay = (one: number | Date, other: number | Date): boolean =>
  dayOf(one) === dayOf(other);

export function isYesterday(time: number | Date, now: number): boolean {
  const yesterday = new Date(now);
  yesterday.setDate(yesterday.getDate() - 1);
  return isSameDay(time, yesterday);
}
