/*
 * Finds a corridor report inside a reply of unknown shape and reduces it to a summary and rows.
 * The outer function opens one envelope after another, and in each payload a breadth-first search
 * tests records and lists until one passes as a report. Text that holds JSON is parsed on the way.
 * Null means that nothing was recognised, which differs from a report without rows.
 */
import { tryParseJsonString, unwrapLaravelApiData } from '@/core/http/envelope';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresentRecord } from '@/core/json/recordFields';

import {
  arrayLikeRows,
  looksLikePlainInvoiceListAfterUnwrap,
  pickNestedPayloadField,
  rowLooksLikeCorridorAnomaly,
} from './reportRowReaders';

/** Routes whose expenses are unusual compared with others on the same corridor. */
export interface CorridorAnomalyReport {
  readonly summary: JsonRecord;
  readonly rows: readonly JsonRecord[];
}

const MAX_ENVELOPES = 14;
/**
 * Limits both the values examined in one search and the members taken from one record.
 */
const MAX_SEARCHED = 120;
const MAX_ELEMENTS = 24;

const ROW_MEMBERS = ['rows', 'Rows', 'anomalies', 'items', 'results', 'data'];
const SUMMARY = fieldList('summary', 'Summary');
const REPORT = fieldList('report', 'Report');

/** Finds the report in a server's reply, however it is wrapped. */
export function normalizeCorridorExpenseAnomalyResponse(value: unknown): CorridorAnomalyReport | null {
  let payload = tryParseJsonString(value);
  for (let envelopes = 0; envelopes <= MAX_ENVELOPES; envelopes += 1) {
    const report = deepFindCorridorExpenseReport(payload);
    // A payload that isn't a record has no envelope left to open, so the search result is final,
    // even if null.
    if (report || !isJsonRecord(payload)) return report;
    const data = unwrapLaravelApiData(payload);
    // Getting the same object back means there was nothing to unwrap, so a nested payload field is
    // tried instead.
    payload = tryParseJsonString(data === payload ? pickNestedPayloadField(payload) : data);
  }
  return null;
}

/** Searches level by level, because the report is near the top. Gives up on very large replies. */
export function deepFindCorridorExpenseReport(value: unknown): CorridorAnomalyReport | null {
  const queue = [tryParseJsonString(value)];
  for (let taken = 0; taken < Math.min(queue.length, MAX_SEARCHED); taken += 1) {
    const item = queue[taken];
    const isList = Array.isArray(item);
    if (!isList && !isJsonRecord(item)) continue;
    const report = isList ? tryNormalizeCorridorFromTopLevelArray(item) : tryExtractCorridorReportFromRecord(item);
    if (report) return report;
    const members = isList ? item.slice(0, MAX_ELEMENTS) : Object.values(item).slice(0, MAX_SEARCHED);
    // Plain values are dropped so that they don't use up the 120 places of the search.
    queue.push(...members.map(tryParseJsonString).filter((member) => typeof member === 'object' && member !== null));
  }
  return null;
}

export function tryExtractCorridorReportFromRecord(record: JsonRecord): CorridorAnomalyReport | null {
  const summary = readCorridorSummaryFromRecord(record);
  const hasShape = summaryLooksLikeCorridorReport(summary);
  const mayBeEmpty = hasShape || !Object.keys(summary).length;
  for (const member of ROW_MEMBERS) {
    const rows = arrayLikeRows(record[member]);
    // Filled rows need a corridor summary and at least one matching row. Empty rows pass with such
    // a summary or with none: { rows: [] } is an empty report, but { summary: { total: 3 }, rows:
    // [] } is not. Filled rows without a summary are skipped here, yet the search can still reach
    // the list itself and accept it.
    if (!rows || !(rows.length ? hasShape && rows.some(rowLooksLikeCorridorAnomaly) : mayBeEmpty)) continue;
    return { summary, rows: rows.filter(isJsonRecord) };
  }
  return null;
}

export function tryNormalizeCorridorFromTopLevelArray(list: readonly unknown[]): CorridorAnomalyReport | null {
  // One matching row is enough; the other records in the list come along with it.
  if (looksLikePlainInvoiceListAfterUnwrap(list) || !list.some(rowLooksLikeCorridorAnomaly)) return null;
  return { summary: {}, rows: list.filter(isJsonRecord) };
}

export function readCorridorSummaryFromRecord(record: JsonRecord): JsonRecord {
  const report = firstPresentRecord(record, REPORT);
  return firstPresentRecord(record, SUMMARY) ?? (report && firstPresentRecord(report, SUMMARY)) ?? {};
}

export function summaryLooksLikeCorridorReport(summary: JsonRecord): boolean {
  // Presence decides, not the value, so an anomaly_count of 0 counts too.
  const has = (...names: readonly string[]) => names.every((name) => name in summary);
  return (
    has('routes_loaded') ||
    has('anomaly_count') ||
    has('min_samples', 'sparse_line_ratio') ||
    has('low_floor_tzs', 'high_ratio') ||
    String(summary.note ?? summary.Note)
      .toLowerCase()
      .includes('corridor')
  );
}
