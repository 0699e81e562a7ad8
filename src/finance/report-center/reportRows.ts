import { loadReportRowsCache, type ReportRowsSnapshot, saveReportRowsCache } from '@/core/caches/screenSnapshots';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fetchCorridorExpenseAnomaliesReport } from '@/core/server-calls/corridorAnomalies';
import { buildListQuery } from '@/core/server-calls/listCalls';
import { withOverpayments } from '@/records/expenses/expenseAmounts';
import { toRows } from '@/records/owners/reportPayload';

import type { ExportRangeText } from '@/reports/exportRanges';
import { reportPeriodKey } from '@/reports/reportPeriod';

import { CORRIDOR_REPORT_ID, type ReportCatalogEntry } from './reportCatalogue';

/** Which report to load, for which record and period. */
export interface ReportRequest {
  readonly entry: ReportCatalogEntry;
  /** Id of the trip or order. Empty for all other reports. */
  readonly recordId: string;
  readonly period: ExportRangeText;
}

/** Loaded rows, with the period they were loaded for, even if the user has changed it since. */
export interface LoadedReport extends ReportRequest {
  readonly rows: readonly JsonRecord[];
  /** When the device cached these rows. Only set if the server couldn't be reached. */
  readonly savedAt?: number;
}

function withDateQuery(path: string, { from, to }: ExportRangeText): string {
  const query = buildListQuery({ from, to });
  return query ? `${path}${path.includes('?') ? '&' : '?'}${query}` : path;
}

export async function loadReportRows(
  token: string,
  { entry, recordId, period }: ReportRequest,
): Promise<readonly JsonRecord[]> {
  const path = withDateQuery(recordId ? entry.endpoint + apiPath`/${recordId}` : entry.endpoint, period);
  if (entry.id !== CORRIDOR_REPORT_ID) {
    const rows = toRows(await fetchAuthedResource(path, token));
    return entry.endpoint.endsWith('expenses') ? withOverpayments(rows) : rows;
  }
  const { summary, rows } = await fetchCorridorExpenseAnomaliesReport(token, path);
  // Older servers don't know this report. They send no rows, and a note that says why.
  if (summary.corridor_api_mismatch) throw new Error(fieldText(summary.note));
  return rows;
}

/** Identifies a report together with its record and period. */
export function reportRequestKey(asked: ReportRequest): string {
  return placeOf(asked).join(' ');
}

export function cacheLoadedReport(asked: ReportRequest, rows: readonly JsonRecord[]): void {
  void saveReportRowsCache(...placeOf(asked), rows);
}

export function loadCachedReport(asked: ReportRequest): Promise<ReportRowsSnapshot | null> {
  return loadReportRowsCache(...placeOf(asked));
}

function placeOf({ entry, recordId, period }: ReportRequest): [kind: string, period: string] {
  return [recordId ? `${entry.id}_${recordId}` : entry.id, reportPeriodKey(period.from, period.to)];
}
