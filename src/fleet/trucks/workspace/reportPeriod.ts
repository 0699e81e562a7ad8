import { formatLocalYmd } from '@/core/time/deviceDay';

import type { ReportDays } from './truckView';

/**
 * `chosen` are the dates in the fields, `applied` those that the data was loaded for. The period counts only while both
 * are the same.
 */
export interface ReportPeriod {
  readonly chosen: ReportDays;
  readonly applied: ReportDays;
}

export const ALL_DAYS: ReportDays = { from: '', to: '' };
export const NO_PERIOD: ReportPeriod = { chosen: ALL_DAYS, applied: ALL_DAYS };

export function hasDays({ from, to }: ReportDays): boolean {
  return from.trim() !== '' || to.trim() !== '';
}

/** The dates that limit all lists. Empty while the user is still choosing. */
export function effectivePeriod({ chosen, applied }: ReportPeriod): ReportDays {
  const isApplied = chosen.from.trim() === applied.from && chosen.to.trim() === applied.to;
  return isApplied ? applied : ALL_DAYS;
}

/** The user has chosen dates, but not loaded the data for them yet. */
export function isPeriodPending(period: ReportPeriod): boolean {
  return hasDays(period.chosen) && !hasDays(effectivePeriod(period));
}

export function thisMonth(now = new Date()): ReportDays {
  const to = formatLocalYmd(now);
  return { from: `${to.slice(0, 8)}01`, to };
}

export function today(now = new Date()): ReportDays {
  const day = formatLocalYmd(now);
  return { from: day, to: day };
}
