/*
 * Loads a truck owner's report over HTTP and joins its parts into one root. Three requests start
 * together: the report itself, a financial supplement and the unpaid invoices. A failure of the
 * first rejects the load, while the other two turn their failures into null, so that the report
 * can still be shown without them. The report's answer is normalized before the merge takes in the
 * other two. The owner's trucks come from a separate call with its own, shorter time limit.
 */
import { apiPath } from '@/core/http/apiPath';
import { ApiRequestError } from '@/core/http/apiRequestError';
import { fetchAuthedResource, type GetOptions } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { buildListQuery } from '@/core/server-calls/listCalls';
import { log } from '@/platform/log';

import { mergeTruckOwnerDetailWithFinancialSupplement } from './financialSupplement';
import type { TruckOwnerReportRoot } from './ownerReportRoot';
import type { OwnerUnpaidInvoice } from './ownerUnpaidInvoices';
import { asInvoiceRows } from './reportFields';
import { normalizeTruckOwnerDetailPayload } from './reportPayload';
import type { OwnerQueryDates } from './truckOwnerPeriod';

export interface OwnerReport {
  readonly root: TruckOwnerReportRoot;
  /** True if we don't know the unpaid invoices: their list failed to load, and the report has none. */
  readonly lacksInvoices: boolean;
}

/** The user is waiting for the report, so it doesn't queue behind lists. */
const PATIENT: GetOptions = { timeoutMs: 120_000, priority: true };
/**
 * A tenth of the time that the report gets, as long as the caller passes no other limit.
 */
const TRUCKS_MS = 12_000;
/**
 * The names under which a report may bring its own invoices, either as a list or as a record with
 * the list in `data`.
 */
const INVOICE_LISTS = ['owner_unpaid_invoices', 'unpaid_invoices', 'unpaidInvoices', 'invoices'];

/**
 * Without a query, the path stays as it is, with no question mark at its end.
 */
function inDays(path: string, { from, to }: OwnerQueryDates): string {
  const query = buildListQuery({ from, to });
  return query ? `${path}?${query}` : path;
}

/** Returns null if a request fails. A cancelled request still throws, which ends the loading of the report. */
async function unlessFailed<Value>(reading: Promise<Value>): Promise<Value | null> {
  try {
    // The `await` is needed: if the promise were returned as it is, its rejection would bypass the
    // `catch`.
    return await reading;
  } catch (error) {
    if (error instanceof ApiRequestError && error.code === 'ERR_CANCELED') throw error;
    return null;
  }
}

export async function fetchPersonalRevenuesFinancialForOwner(
  ownerId: string,
  token: string,
  days: OwnerQueryDates,
  options: GetOptions = {},
): Promise<JsonRecord | null> {
  const address = inDays(apiPath`/personal-revenues/financial/${ownerId}`, days);
  // The caller's options come last, so they can replace the timeout and the priority.
  const answer = await unlessFailed(fetchAuthedResource(address, token, { ...PATIENT, ...options }));
  return isJsonRecord(answer) ? answer : null;
}

/** Null if unknown. Servers that find no invoices answer with 404. */
export async function fetchUnpaidInvoicesForOwner(
  ownerId: string,
  token: string,
  days: OwnerQueryDates,
  options: GetOptions = {},
): Promise<readonly OwnerUnpaidInvoice[] | null> {
  const address = inDays(apiPath`/invoices/owners/unpaid/${ownerId}`, days);
  // The second handler sees only failures of the request, not errors thrown by `asInvoiceRows`;
  // `unlessFailed` turns those into null. An empty list means that there are no invoices, null
  // that we don't know.
  const reading = fetchAuthedResource(address, token, { ...PATIENT, ...options }).then(asInvoiceRows, (error) => {
    if (error instanceof ApiRequestError && error.status === 404) return [];
    throw error;
  });
  return unlessFailed(reading);
}

/** Null if the server has no report on this owner. */
export async function fetchOwnerReport(
  ownerId: string,
  token: string,
  dates: OwnerQueryDates,
  options: GetOptions = {},
): Promise<OwnerReport | null> {
  const [answer, supplement, unpaid] = await Promise.all([
    fetchAuthedResource(inDays(apiPath`/reports/truck-owners/${ownerId}`, dates), token, { ...PATIENT, ...options }),
    fetchPersonalRevenuesFinancialForOwner(ownerId, token, dates, options),
    fetchUnpaidInvoicesForOwner(ownerId, token, dates, options),
  ]);
  // If the answer is an array, only its first entry is used.
  const detail = normalizeTruckOwnerDetailPayload(Array.isArray(answer) ? answer[0] : answer);
  // This has to come before the merge, where the supplement could put figures into an empty
  // report.
  if (Object.keys(detail).length === 0) return null;
  const root = mergeTruckOwnerDetailWithFinancialSupplement(detail, supplement, unpaid);
  logTruckOwnerFinancialKeys('owner report', detail);
  // An empty list is still an answer. If the invoice request fails but the report has `invoices: {
  // data: [] }`, nothing is lacking.
  return { root, lacksInvoices: unpaid === null && !bringsInvoices(detail) };
}

function bringsInvoices(report: JsonRecord): boolean {
  return INVOICE_LISTS.some((name) => {
    const value = report[name];
    return Array.isArray(isJsonRecord(value) ? value.data : value);
  });
}

export async function fetchOwnerTrucksForReport(
  ownerId: string,
  token: string,
  timeoutMs = TRUCKS_MS,
): Promise<readonly JsonRecord[]> {
  const address = apiPath`/trucks/owner/all/${ownerId}`;
  // An id that isn't a UUID gets an empty list without a request. A failed request rejects here,
  // unlike those for the supplement and the invoices.
  return looksLikeUuid(ownerId)
    ? normalizeApiListResponse(await fetchAuthedResource(address, token, { timeoutMs, priority: true }))
    : [];
}

const LOGGED = [
  'income',
  'direct_expenses',
  'indirect_expenses',
  'net_profit',
  'owner_amount',
  'truck_owner_amount',
  'company_amount',
];

/** Logs which figures a report has, but never the amounts. */
export function logTruckOwnerFinancialKeys(label: string, root: JsonRecord): void {
  // A figure of 0 counts as present, null and undefined don't: `{ income: 0, net_profit: null }`
  // logs only `income`.
  const there = LOGGED.filter((name) => (root[name] ?? null) !== null);
  log.warn(`[Report] ${label}: ${there.join(', ') || 'no figures'}`);
}
