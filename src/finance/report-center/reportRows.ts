import { loadReportRowsCache, type ReportRowsSnapshot, saveReportRowsCache } from '@/core/caches/screenSnapshots';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { fetchCorridorExpenseAnomaliesReport } from '@/core/server-calls/corridorAnomalies';
import { listQuery } from '@/core/server-calls/listCalls';
import { withOverpayments } from '@/records/expenses/expenseAmounts';
import { toRows } from '@/records/owners/reportPayload';

import type { ExportRange } from '../financial-export/exportRanges';
import { CORRIDOR_REPORT, type ReportCatalogEntry } from './catalogue';
import { reportPeriodKey } from './reportPeriod';

/** A report as the server is asked for it. */
export interface AskedReport {
  readonly entry: ReportCatalogEntry;
  /** Empty where the report isn't about one record. */
  readonly recordId: string;
  readonly period: ExportRange;
}

/** Rows with the question that they answer: its days hold for them, whatever is chosen since. */
export interface ShownReport extends AskedReport {
  readonly rows: readonly JsonRecord[];
  /** The device's copy, kept at this time: the server couldn't be reached. */
  readonly savedAt?: number;
}

function withDateQuery(path: string, { from, to }: ExportRange): string {
  const query = listQuery({ from, to });
  return query ? `${path}${path.includes('?') ? '&' : '?'}${query}` : path;
}

export async function readReportRows(
  token: string,
  { entry, recordId, period }: AskedReport,
): Promise<readonly JsonRecord[]> {
  const path = withDateQuery(recordId ? entry.endpoint + apiPath`/${recordId}` : entry.endpoint, period);
  if (entry.id !== CORRIDOR_REPORT) {
    const rows = toRows(await fetchAuthedResource(path, token));
    return entry.endpoint.endsWith('expenses') ? withOverpayments(rows) : rows;
  }
  const { summary, rows } = await fetchCorridorExpenseAnomaliesReport(token, path);
  // A server that doesn't know this report has found nothing, and says why.
  if (summary.corridor_api_mismatch) throw new Error(fieldText(summary.note));
  return rows;
}

/** Tells one asked report from all others. */
export function reportKey(asked: AskedReport): string {
  return placeOf(asked).join(' ');
}

export function keepOnDevice(asked: AskedReport, rows: readonly JsonRecord[]): void {
  void saveReportRowsCache(...placeOf(asked), rows);
}

export function readFromDevice(asked: AskedReport): Promise<ReportRowsSnapshot | null> {
  return loadReportRowsCache(...placeOf(asked));
}

function placeOf({ entry, recordId, period }: AskedReport): [kind: string, period: string] {
  return [recordId ? `${entry.id}_${recordId}` : entry.id, reportPeriodKey(period.from, period.to)];
}
