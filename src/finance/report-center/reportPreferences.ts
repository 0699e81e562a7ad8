import { parseJsonRecord } from '@/core/json/jsonRecord';
import { keyValueStore } from '@/platform/keyValueStore';

import type { ExportRange } from '../financial-export/exportRanges';
import { OWNERS_REPORT } from './catalogue';

const KEY = 'qim_reports_center_prefs';

/** The report that was open last on this device, and its days. */
export interface ReportPreferences {
  readonly reportId: string;
  readonly period: ExportRange;
}

/** Fails when the device can't be read: what it has kept must not be written over then. */
export async function readPreferences(): Promise<ReportPreferences | null> {
  const stored = parseJsonRecord(await keyValueStore.get(KEY));
  if (!stored) return null;
  const { reportId, fromDate, toDate } = stored;
  const text = (value: unknown) => (typeof value === 'string' ? value : '');
  return { reportId: text(reportId), period: { from: text(fromDate), to: text(toDate) } };
}

export function savePreferences({ reportId, period }: ReportPreferences): void {
  // The owners' report has a period of its own, which always starts with all time.
  const { from, to } = reportId === OWNERS_REPORT ? { from: '', to: '' } : period;
  // Without it, the next visit starts from scratch.
  keyValueStore.set(KEY, JSON.stringify({ fromDate: from, toDate: to, reportId })).catch(() => {});
}
