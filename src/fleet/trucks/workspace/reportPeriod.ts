import { formatLocalYmd } from '@/core/time/deviceDay';

import type { ReportDateRange } from './truckView';

/**
 * `chosen` are the dates in the fields, `applied` those that the data was loaded for. The period counts only while both
 * are the same.
 */
export interface ReportPeriod {
  readonly chosen: ReportDateRange;
  readonly applied: ReportDateRange;
}

export const UNLIMITED_DATE_RANGE: ReportDateRange = { from: '', to: '' };
export const NO_REPORT_PERIOD: ReportPeriod = { chosen: UNLIMITED_DATE_RANGE, applied: UNLIMITED_DATE_RANGE };

export function hasDateLimit({ from, to }: ReportDateRange): boolean {
  return from.trim() !== '' || to.trim() !== '';
}

/** The dates that limit all lists. Empty while the user is still choosing. */
export function getAppliedDateRange({ chosen, applied }: ReportPeriod): ReportDateRange {
  const isApplied = chosen.from.trim() === applied.from && chosen.to.trim() === applied.to;
  return isApplied ? applied : UNLIMITED_DATE_RANGE;
}

/** The user has chosen dates, but not loaded the data for them yet. */
export function isPeriodPending(period: ReportPeriod): boolean {
  return hasDateLimit(period.chosen) && !hasDateLimit(getAppliedDateRange(period));
}

export function getCurrentMonthRange(now = new Date()): ReportDateRange {
  const to = formatLocalYmd(now);
  return { from: `${to.slice(0, 8)}01`, to };
}

export function today(now = new Date()): ReportDateRange {
  const day = formatLocalYmd(now);
  return { from: day, to: day };
}
