import {
  looksLikeLaravelErrorPayload,
  looksLikeLaravelHttpEnvelope,
  readEnvelopeDataField,
  tryParseJsonString,
} from '@/core/http/envelope';
import { isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText } from '@/core/json/recordFields';

import { arrayLikeRows } from './reportRowReaders';

/** What trips and routes have earned and cost, by the company name that their trucks are registered under. */
export interface ProfitLossByRegistrationReport {
  /** Totals, as the server sent them. */
  readonly summary: JsonRecord;
  /** Customers who still owe money. */
  readonly customers_due: readonly JsonRecord[];
  readonly rows: readonly JsonRecord[];
}

type Found = ProfitLossByRegistrationReport | null;

/** The fields in which servers send the rows, in the order in which they are tried. */
const ROW_MEMBERS = ['rows', 'Rows', 'trips', 'routes', 'reports', 'records', 'entries', 'lines', 'items', 'result'];
const BRUTE_ROW_MEMBERS = ['rows', 'Rows', 'report', 'reports', 'records', 'results'];
const LOOSE_ROW_MEMBERS = ['rows', 'Rows', 'data', 'trips', 'routes', 'reports', 'records'];

const ROW_KIND = fieldList('row_kind', 'rowKind');
const REPORT_ROW_MARKS = fieldList('row_kind', 'row_title', 'rowKind', 'rowTitle');
const ROUTE_MARKS = fieldList('trip_id', 'route_id', 'tripId', 'routeId');

export const EMPTY_PROFIT_LOSS_REPORT: ProfitLossByRegistrationReport = { summary: {}, customers_due: [], rows: [] };

/**
 * Returns the first report with rows, otherwise one without. The strict readers take records that only wrap a report
 * for an empty one.
 */
export function findFullestReport(reports: Iterable<Found>): Found {
  let fullest: Found = null;
  for (const report of reports) {
    if (report?.rows.length) return report;
    if (!fullest?.customers_due.length && !Object.keys(fullest?.summary ?? {}).length) fullest = report ?? fullest;
  }
  return fullest;
}

export function isProfitLossRow(row: unknown): row is JsonRecord {
  if (!isJsonRecord(row)) return false;
  return ['trip', 'route'].includes(firstPresentText(row, ROW_KIND).toLowerCase()) || hasTitle(row);
}

function hasTitle(row: unknown): boolean {
  return isJsonRecord(row) && ('row_title' in row || 'rowTitle' in row);
}

function hasSummaryShape(summary: JsonRecord): boolean {
  return 'registration' in summary || ('trip_count' in summary && 'route_count' in summary);
}

export function readReportSummary({ summary, Summary }: JsonRecord): unknown {
  return summary ?? Summary;
}

function reportOf(
  record: JsonRecord,
  rows: readonly unknown[],
  summary = readReportSummary(record),
): ProfitLossByRegistrationReport {
  const due = record.customers_due ?? record.customersDue;
  return {
    summary: isJsonRecord(summary) ? summary : {},
    customers_due: readRecords(due),
    rows: readRecords(rows),
  };
}

export function coerceProfitLossByRegistrationPayload(record: JsonRecord): Found {
  const sent = tryParseJsonString(readReportSummary(record)) ?? {};
  const summary = Array.isArray(sent) ? {} : sent;
  if (!isJsonRecord(summary)) return null;
  const rows = pickRowsRawForPl(record, summary);
  const namesRows = (record.rows ?? record.Rows ?? null) !== null;
  if (!rows && (namesRows || !hasSummaryShape(summary))) return null;
  return reportOf(record, rows ?? [], summary);
}

function pickRowsRawForPl(record: JsonRecord, summary: JsonRecord): readonly unknown[] | null {
  for (const member of hasSummaryShape(summary) ? [...ROW_MEMBERS, 'data'] : ROW_MEMBERS) {
    const rows = arrayLikeRows(tryParseJsonString(record[member]));
    if (rows && looksLikePlRowArray(rows, summary)) return rows;
  }
  return null;
}

function looksLikePlRowArray(rows: readonly unknown[], summary: JsonRecord): boolean {
  const [first] = rows;
  if (!rows.length || isProfitLossRow(first)) return true;
  return isJsonRecord(first) && hasSummaryShape(summary) && firstPresent(first, ROUTE_MARKS) !== undefined;
}

/** Also accepts a list of rows that contains other entries than records. */
export function coerceProfitLossLenient(record: JsonRecord): Found {
  if (!isJsonRecord(readReportSummary(record)) || !Array.isArray(record.rows)) return null;
  const rows = record.rows.filter(isJsonRecord);
  return !rows.length || isProfitLossRow(rows[0]) ? reportOf(record, rows) : null;
}

export function profitLossRowsOnlyArray(value: unknown): Found {
  if (!Array.isArray(value)) return null;
  if (!value.length) return EMPTY_PROFIT_LOSS_REPORT;
  const [first] = value;
  if (!isProfitLossRow(first)) return null;
  const isInvoice = (first.invoice_number ?? null) !== null && firstPresent(first, REPORT_ROW_MARKS) === undefined;
  return isInvoice ? null : reportOf({}, value);
}

export function tryPlPayloadFromLaravelDataProperty(value: unknown): Found {
  if (!isJsonRecord(value) || !('data' in value || 'Data' in value) || !looksLikeLaravelHttpEnvelope(value))
    return null;
  const data = tryParseJsonString(readEnvelopeDataField(value));
  return isJsonRecord(data) ? plPayloadBruteFromAnyObject(data) : profitLossRowsOnlyArray(data);
}

/** Accepts any record as a report, even one without rows, unless it is a server error. */
export function plPayloadBruteFromAnyObject(record: JsonRecord): Found {
  if (looksLikeLaravelErrorPayload(record)) return null;
  const lists = BRUTE_ROW_MEMBERS.map((member) => arrayLikeRows(record[member]));
  if (Array.isArray(record.data)) lists.push(record.data);
  const rows = lists.find((list) => list?.some(isProfitLossRow)) ?? [];
  return reportOf(record, rows.filter(isProfitLossRow));
}

export function looseProfitLossFromRecord(record: JsonRecord): Found {
  const lists = [...LOOSE_ROW_MEMBERS.map((member) => record[member]), ...Object.values(record)].map(arrayLikeRows);
  const rows = lists.find((list) => hasTitle(list?.[0]));
  return rows ? reportOf(record, rows) : null;
}
