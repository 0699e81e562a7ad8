import { formatLocalYmd } from '@/core/time/deviceDay';

import type { ReportDays } from './truckView';

/** The days in the fields, and those for which the truck was loaded. Only when both are the same, they count. */
export interface ReportPeriod {
  readonly chosen: ReportDays;
  readonly applied: ReportDays;
}

export const ALL_DAYS: ReportDays = { from: '', to: '' };
export const NO_PERIOD: ReportPeriod = { chosen: ALL_DAYS, applied: ALL_DAYS };

export function hasDays({ from, to }: ReportDays): boolean {
  return from.trim() !== '' || to.trim() !== '';
}

/** The days that filter all lists; empty ones while the user is still choosing. */
export function countingDays({ chosen, applied }: ReportPeriod): ReportDays {
  const isApplied = chosen.from.trim() === applied.from && chosen.to.trim() === applied.to;
  return isApplied ? applied : ALL_DAYS;
}

/** Days were chosen, and nothing was loaded for them yet. */
export function isPending(period: ReportPeriod): boolean {
  return hasDays(period.chosen) && !hasDays(countingDays(period));
}

export function thisMonth(now = new Date()): ReportDays {
  const to = formatLocalYmd(now);
  return { from: `${to.slice(0, 8)}01`, to };
}

export function today(now = new Date()): ReportDays {
  const day = formatLocalYmd(now);
  return { from: day, to: day };
}
