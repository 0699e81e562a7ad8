import { isFilled } from '@/core/http/envelope';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstPresent } from '@/core/json/recordFields';

const INVOICE_MARKS = fieldList('invoice_number', 'invoice_no', 'invoice_id', 'invoiceId');
const ROW_KIND = fieldList('row_kind', 'rowKind');
const ANOMALY_MARKS = fieldList(
  'severity',
  'corridor_key',
  'corridorKey',
  'reason_code',
  'reasonCode',
  'peer_route_count',
  'peerRouteCount',
  'ratio_vs_median',
  'ratioVsMedian',
  'peer_median_tzs',
  'peerMedianTzs',
  'expense_tzs_route',
  'expenseTzsRoute',
);

/** The rows of a list. Some servers send the list as an object whose values are the rows. */
export function arrayLikeRows(value: unknown): readonly unknown[] | null {
  if (Array.isArray(value)) return value;
  if (!isJsonRecord(value)) return null;
  const rows = Object.values(value);
  return rows.every(isJsonRecord) ? rows : null;
}

/** The content of an envelope, under any of its names. Null if the envelope is empty. */
export function pickNestedPayloadField({ data, payload, result }: JsonRecord): unknown {
  return [data, payload, result].find(isFilled) ?? null;
}

export function splitApiPathAndQuery(endpoint: string): { readonly path: string; readonly query: string } {
  const [, path = '', query = ''] = /^([^?]*)(.*)$/s.exec(endpoint.trim()) ?? [];
  return { path: path.trim(), query };
}

export function rowLooksLikeInvoiceReportRow(row: unknown): row is JsonRecord {
  return isJsonRecord(row) && firstPresent(row, INVOICE_MARKS) !== undefined;
}

export function rowLooksLikeCorridorAnomaly(row: unknown): row is JsonRecord {
  if (!isJsonRecord(row)) return false;
  return (
    String(firstPresent(row, ROW_KIND)).toLowerCase() === 'anomaly' || firstPresent(row, ANOMALY_MARKS) !== undefined
  );
}

/** Recognises a list of invoices, which old servers return for every report. */
export function looksLikePlainInvoiceListAfterUnwrap(data: unknown): boolean {
  if (!Array.isArray(data)) return false;
  const [first] = data;
  return rowLooksLikeInvoiceReportRow(first) && !rowLooksLikeCorridorAnomaly(first);
}
