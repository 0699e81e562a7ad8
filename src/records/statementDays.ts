import { formatLocalYmd } from '@/core/time/deviceDay';
import { parseTime } from '@/core/time/parseTime';

/** The day of a date for statements and their exports, or null. */
export function normalizeStatementYmd(value: unknown): string | null {
  const text = String(value ?? '').trim();
  if (/^\d{4}-\d{2}-\d{2}/.test(text)) return text.slice(0, 10);
  const time = parseTime(text);
  return Number.isNaN(time) ? null : formatLocalYmd(new Date(time));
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
