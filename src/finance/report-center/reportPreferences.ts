import { parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';

import type { ExportRangeText } from '@/reports/exportRanges';

import { OWNERS_REPORT_ID } from './reportCatalogue';

const KEY = 'qim_reports_center_prefs';

/** The report that was last open on this device, and its period. */
export interface ReportPreferences {
  readonly reportId: string;
  readonly period: ExportRangeText;
}

/** Throws if the device's storage can't be read. The caller must not overwrite the saved choice then. */
export async function loadReportPreferences(): Promise<ReportPreferences | null> {
  const stored = parseJsonRecord(await keyValueStore.get(KEY));
  if (!stored) return null;
  const { reportId, fromDate, toDate } = stored;
  const text = (value: unknown) => (typeof value === 'string' ? value : '');
  return { reportId: text(reportId), period: { from: text(fromDate), to: text(toDate) } };
}

export function saveReportPreferences({ reportId, period }: ReportPreferences): void {
  // The truck owners' report has a separate period, which isn't saved and always starts with "All time".
  const { from, to } = reportId === OWNERS_REPORT_ID ? { from: '', to: '' } : period;
  // If saving fails, the next visit only starts without a chosen report.
  keyValueStore.set(KEY, JSON.stringify({ fromDate: from, toDate: to, reportId })).catch(() => {});
}
