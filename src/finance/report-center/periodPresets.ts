/*
 * Offers ready-made periods for reports, each worked out from the day passed in. Both ends are
 * local calendar days and belong to the period.
 */
import { formatLocalYmd } from '@/core/time/deviceDay';

import type { ExportRangeText } from '@/reports/exportRanges';

interface PeriodPreset {
  readonly label: string;
  rangeAt(today: Date): ExportRangeText;
}

/** Months count from 0, and may be below 0 or above 11 for other years. Day 0 is the last day of the month before. */
const day = (year: number, month: number, date: number) => formatLocalYmd(new Date(year, month, date));
/**
 * The first month of the quarter, counted from 0. For August, 7 - (7 % 3) = 6, which is July.
 */
const quarterStart = (today: Date) => today.getMonth() - (today.getMonth() % 3);

export const PERIOD_PRESETS: readonly PeriodPreset[] = [
  { label: 'Today', rangeAt: (today) => ({ from: formatLocalYmd(today), to: formatLocalYmd(today) }) },
  {
    label: 'This Month',
    // Ends today, not on the last day of the month.
    rangeAt: (today) => ({ from: day(today.getFullYear(), today.getMonth(), 1), to: formatLocalYmd(today) }),
  },
  {
    label: 'Last Month',
    // In January 2026 the month is -1, which gives 2025-12-01, and day 0 of January gives
    // 2025-12-31.
    rangeAt: (today) => ({
      from: day(today.getFullYear(), today.getMonth() - 1, 1),
      to: day(today.getFullYear(), today.getMonth(), 0),
    }),
  },
  {
    label: 'This Quarter',
    rangeAt: (today) => ({ from: day(today.getFullYear(), quarterStart(today), 1), to: formatLocalYmd(today) }),
  },
  {
    label: 'Last Quarter',
    // In February 2026 the quarter starts at month 0, so the period runs from month -3,
    // 2025-10-01, to 2025-12-31.
    rangeAt: (today) => ({
      from: day(today.getFullYear(), quarterStart(today) - 3, 1),
      to: day(today.getFullYear(), quarterStart(today), 0),
    }),
  },
];
