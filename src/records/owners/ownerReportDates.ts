import { businessDay, LONG_MONTHS, SHORT_MONTHS } from '@/core/time/businessTime';
import { readIsoDay } from '@/core/time/readIsoDay';

import type { OwnerQueryDates } from './truckOwnerPeriod';

const DAY_MS = 24 * 60 * 60 * 1000;

/** Such as "5 Jan 2025". Text that isn't a date stays as it is. */
export function formatReportPeriodDay(date: string | null | undefined): string {
  return dayInWords(date, SHORT_MONTHS);
}

/** Such as "5 January 2025". */
export function formatReportDate(date: string | null | undefined): string {
  return dayInWords(date, LONG_MONTHS);
}

function dayInWords(date: string | null | undefined, months: readonly string[]): string {
  const day = readIsoDay(date);
  if (!day) return (date ?? '').trim();
  const month = months[Number(day.slice(5, 7)) - 1];
  return month ? `${Number(day.slice(8))} ${month} ${day.slice(0, 4)}` : day;
}

/** The given date, or else today's date in the company's time zone. */
export function asOfDateYmd(date: string | null | undefined, now: Date | number = Date.now()): string {
  return readIsoDay(date) || businessDay(now);
}

export interface ReportPeriodPresentation {
  readonly title: 'Report Period';
  readonly value: string;
}

export function reportPeriodPresentation(
  from: string | null | undefined,
  to: string | null | undefined,
  asOf: string | null | undefined,
): ReportPeriodPresentation {
  return {
    title: 'Report Period',
    value: periodInWords(normalizeReportDate(from), normalizeReportDate(to), normalizeReportDate(asOf)),
  };
}

/** Such as "Report Period: 1 Jan 2026 – 31 Mar 2026". */
export function ownerPeriodLabel({ from, to }: OwnerQueryDates): string {
  const { title, value } = reportPeriodPresentation(from, to, formatReportDate(asOfDateYmd(to)));
  return `${title}: ${value}`;
}

function periodInWords(from: string, to: string, asOf: string): string {
  if (from && to) return `${formatReportPeriodDay(from)} – ${formatReportPeriodDay(to)}`;
  if (from) return `From ${formatReportPeriodDay(from)}`;
  if (to) return `Until ${formatReportPeriodDay(to)}`;
  const isPlainDay = asOf === readIsoDay(asOf);
  return `All time — through ${isPlainDay ? formatReportDate(asOf || businessDay()) : asOf}`;
}

/** Empty for a missing date, which servers and addresses may also write as "—", "null" or "undefined". */
export function normalizeReportDate(text: unknown): string {
  const bound = String(text ?? '').trim();
  return /^(—|null|undefined)$/i.test(bound) ? '' : bound;
}

/** The number of days between two dates. 0 if the second is earlier, and null if one isn't a date. */
export function daysOutstanding(from: string | null | undefined, to: string | null | undefined): number | null {
  const [start, end] = [dayStart(from), dayStart(to)];
  return start === null || end === null ? null : Math.max(0, (end - start) / DAY_MS);
}

function dayStart(date: string | null | undefined): number | null {
  const day = readIsoDay(date);
  const start = Date.parse(day);
  // JavaScript may read 30 February as 2 March.
  return Number.isNaN(start) || new Date(start).toISOString().slice(0, 10) !== day ? null : start;
}
