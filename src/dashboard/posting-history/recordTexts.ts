import { fieldText } from '@/core/json/jsonRecord';
import { formatMoney } from '@/core/money/moneyText';
import { padTwoDigits } from '@/core/time/businessTime';
import { formatLocalYmd } from '@/core/time/deviceDay';
import { readTimestamp } from '@/records/rowDates';

interface Money {
  /** In shillings. NaN if the amount can't be read. */
  readonly amount: number;
  readonly usdAmount?: number;
}

/** Shown instead of records that aren't loaded. */
export function recordsNotLoadedMessage(isReading: boolean): string {
  return isReading ? 'Loading…' : "These records haven't loaded yet.";
}

export function formatRecordAmount({ amount, usdAmount }: Money): string {
  const shown = usdAmount ?? amount;
  return Number.isFinite(shown) ? formatMoney(shown, usdAmount === undefined ? 'TZS' : 'USD') : '—';
}

/** Dates stay as they are. Times become "2026-12-21 12:15" in the device's time zone. "-" if there is neither. */
export function recordDate(value: unknown): string {
  const text = fieldText(value);
  const time = text.length > 10 ? readTimestamp(text) : null;
  if (time === null) return text || '-';
  const moment = new Date(time);
  return `${formatLocalYmd(moment)} ${padTwoDigits(moment.getHours())}:${padTwoDigits(moment.getMinutes())}`;
}

/** Leaves out amounts that can't be read. */
export function sumRecordAmounts(records: readonly Money[]): number {
  return records.reduce((sum, { amount }) => (Number.isFinite(amount) ? sum + amount : sum), 0);
}
