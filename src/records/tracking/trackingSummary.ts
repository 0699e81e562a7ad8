import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, fieldTexts, firstPresentRecord, joinFilled } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';

const SUMMARY = fieldList('trackingSummary', 'tracking_summary');
const SEARCHED = fieldList(
  'truck_no',
  'trailer_no',
  'driver_name',
  'client_name',
  'route',
  'current_location',
  'invoice_number',
);

/** The server's summary of a tracked route, as texts to show. */
export function trackingSummaryRecord(row: JsonRecord): JsonRecord | null {
  return firstPresentRecord(row, SUMMARY);
}

/** Paths to fields of the summary, for a `fieldList`. */
export function trackingSummaryPaths(...names: readonly string[]): readonly string[] {
  return names.flatMap((name) => [`trackingSummary.${name}`, `tracking_summary.${name}`]);
}

/** The longer of the waits before departure and at offloading. */
export function trackingIdleDays(row: JsonRecord): number {
  const summary = trackingSummaryRecord(row);
  const waits = [summary?.iddle_time_depart, summary?.iddle_time_offloading].map(amountOrZero);
  return Math.round(Math.max(...waits));
}

export function trackingSummarySearchBlob(row: JsonRecord): string {
  const summary = trackingSummaryRecord(row);
  return summary ? joinFilled(fieldTexts(summary, SEARCHED), ' ') : '';
}
