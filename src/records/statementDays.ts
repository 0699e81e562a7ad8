import { formatLocalYmd } from '@/core/time/deviceDay';

/** The day of a date for statements and their exports, or null. */
export function normalizeStatementYmd(value: unknown): string | null {
  const text = String(value ?? '').trim();
  if (/^\d{4}-\d{2}-\d{2}/.test(text)) return text.slice(0, 10);
  // Some JavaScript engines find a date in any text with a number, such as "Truck 12".
  if (!/\d{4}.*\d|\d.*\d{4}/.test(text)) return null;
  const date = new Date(text);
  return Number.isNaN(date.getTime()) ? null : formatLocalYmd(date);
}

/** True if the first readable date among `dateKeys` is between `from` and `to`. */
export function rowMatchesStatementRange<Key extends string>(
  row: Readonly<Partial<Record<Key, unknown>>>,
  dateKeys: readonly Key[],
  from: string | null | undefined,
  to: string | null | undefined,
): boolean {
  if (!from && !to) return true;
  for (const key of dateKeys) {
    const day = normalizeStatementYmd(row[key]);
    if (day) return (!from || day >= from) && (!to || day <= to);
  }
  return false;
}
