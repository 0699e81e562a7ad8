/*
 * Turns one day, passed in as `today`, into pairs of date texts for preset ranges, and describes
 * such a pair in words. The range functions take the year and month from that day in local time,
 * so the caller decides what counts as today. An empty text in a pair stands for an open side.
 */
import { formatLocalYmd } from '@/core/time/deviceDay';

export interface ExportRangeText {
  readonly from: string;
  readonly to: string;
}

interface QuickRange {
  readonly id: string;
  readonly label: string;
  rangeAt(today: Date): ExportRangeText;
}

/** Months count from 0. Day 0 is the last day of the month before. */
const day = (year: number, month: number, date: number) => formatLocalYmd(new Date(year, month, date));

export const QUICK_DATE_RANGES: readonly QuickRange[] = [
  {
    id: 'this_year',
    label: 'This year',
    rangeAt: (today) => ({ from: day(today.getFullYear(), 0, 1), to: formatLocalYmd(today) }),
  },
  {
    id: 'jan_last_to_today',
    label: 'Jan last year → today',
    rangeAt: (today) => ({ from: day(today.getFullYear() - 1, 0, 1), to: formatLocalYmd(today) }),
  },
  {
    id: 'last_cal_year',
    label: 'Last calendar year',
    rangeAt: (today) => ({ from: day(today.getFullYear() - 1, 0, 1), to: day(today.getFullYear(), 0, 0) }),
  },
  {
    id: 'this_month',
    label: 'This month',
    rangeAt: (today) => ({ from: day(today.getFullYear(), today.getMonth(), 1), to: formatLocalYmd(today) }),
  },
  {
    id: 'last_month',
    label: 'Last month',
    // In January the month before is -1, which `Date` carries back into the previous year: 15
    // January 2026 gives 1 to 31 December 2025.
    rangeAt: (today) => ({
      from: day(today.getFullYear(), today.getMonth() - 1, 1),
      to: day(today.getFullYear(), today.getMonth(), 0),
    }),
  },
];

export function formatExportRange({ from, to }: ExportRangeText): string {
  if (from && to) return `${from} → ${to}`;
  if (from) return `from ${from}`;
  return to ? `until ${to}` : 'all dates';
}
