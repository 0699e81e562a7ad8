import { fieldText } from '@/core/json/jsonRecord';
import { formatMoney } from '@/core/money/moneyText';
import { twoDigits } from '@/core/time/businessTime';
import { formatLocalYmd } from '@/core/time/deviceDay';
import { readTime } from '@/records/rowDates';

interface Money {
  /** In shillings; NaN for one that can't be read. */
  readonly amount: number;
  readonly usdAmount?: number;
}

/** In place of rows that nobody has read yet. */
export function unreadText(isReading: boolean): string {
  return isReading ? 'Loading…' : 'These records have not been loaded yet.';
}

export function recordMoney({ amount, usdAmount }: Money): string {
  const shown = usdAmount ?? amount;
  return Number.isFinite(shown) ? formatMoney(shown, usdAmount === undefined ? 'TZS' : 'USD') : '—';
}

/** A day as it is, a moment as "2026-12-21 12:15" by the clock that the days of the report follow; "-" for none. */
export function recordDate(value: unknown): string {
  const text = fieldText(value);
  const time = text.length > 10 ? readTime(text) : null;
  if (time === null) return text || '-';
  const moment = new Date(time);
  return `${formatLocalYmd(moment)} ${twoDigits(moment.getHours())}:${twoDigits(moment.getMinutes())}`;
}

/** Of the shillings that can be read. */
export function sumOf(records: readonly Money[]): number {
  return records.reduce((sum, { amount }) => (Number.isFinite(amount) ? sum + amount : sum), 0);
}
