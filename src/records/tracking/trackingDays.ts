import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts } from '@/core/json/recordFields';
import { businessDay } from '@/core/time/businessTime';
import { readIsoDay } from '@/core/time/readIsoDay';

import { isOpenRouteRowForTrackingReport } from './trackingFacts';
import { trackingSummaryPaths } from './trackingSummary';

const DATES = fieldList(
  ...trackingSummaryPaths('loading_date', 'depature_date', 'arrive_date', 'offloading_date'),
  'tracking_date',
  'start_date',
  'created_at',
);

/** All days on which something happened on the route. */
export function trackingRowYmds(row: JsonRecord): readonly string[] {
  return fieldTexts(row, DATES).map(readIsoDay).filter(Boolean);
}

/** Rows without a date are always shown. A range that ends before it starts shows all rows. */
export function trackingRowInDateRange(row: JsonRecord, from: string, to: string): boolean {
  const [first, last] = [from.trim(), to.trim()];
  if ((!first && !last) || (last && first > last)) return true;
  const days = trackingRowYmds(row);
  return days.length === 0 || days.some((day) => day >= first && (!last || day <= last));
}

export function isPostedTodayTrackingRow(row: JsonRecord): boolean {
  return readIsoDay(row.tracking_date) === businessDay();
}

export function isPendingNotPostedTodayTrackingRow(row: JsonRecord): boolean {
  return isOpenRouteRowForTrackingReport(row) && !isPostedTodayTrackingRow(row);
}
