/** A local time as lists show it: "2024-03-07 09:05", as Sweden writes it; "" without a time. */
export function dateTime(time: number | string | null | undefined): string {
  const date = new Date(time || NaN);
  if (Number.isNaN(date.getTime())) return '';
  return date.toLocaleString('sv-SE', { dateStyle: 'short', timeStyle: 'short' });
}
