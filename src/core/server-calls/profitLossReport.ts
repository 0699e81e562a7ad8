/*
 * Asks the server's addresses in turn for the report and returns the first answer that can be read
 * as one. Each address has its own retries while the server is busy, and each body passes from a
 * check for refusals through the recogniser to the invoices and the loosest reader. An
 * UnexpectedReportError sends the search to the next address, as a missing route does, while other
 * errors end it. The summary gets its snake case names at the end.
 */
import { api } from '@/core/http/apiClient';
import { ensureJsonLikeResponse, readLaravelEnvelopeFailureMessage, unwrapLaravelApiData } from '@/core/http/envelope';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { buildAuthorizationHeader } from '@/core/session/accessToken';

import { buildPlRowsFromInvoiceList, tryEnrichFallbackPlRowsWithExpenseTotals } from './profitLossFallback';
import { findFullestReport, type ProfitLossByRegistrationReport } from './profitLossReaders';
import {
  lastResortPlPayloadFromHttpBody,
  mergeSummaryAliases,
  tryNormalizeProfitLossByRegistrationPayload,
} from './profitLossRecogniser';
import { buildInvoiceReportPath, fetchReportFromAnyAddress, UnexpectedReportError } from './reportAddresses';
import { looksLikePlainInvoiceListAfterUnwrap, pickNestedPayloadField, splitApiPathAndQuery } from './reportRowReaders';
import { retryWhileBusy } from './retryWhileBusy';

/**
 * Applies to each request by itself, so repeats and further addresses get the full three minutes
 * again.
 */
const TIMEOUT_MS = 180_000;
const MODE = 'pl_by_registration';
const PATHS = [
  '/reports/pl-by-registration',
  '/reports/profit-loss-by-registration',
  '/reports/sales-by-registration',
] as const;

const NO_REPORT = "The server doesn't offer this report yet. Ask your administrator to update it.";

/** Loads the report "Sales / P&L by registration" from the first of the server's addresses that has it. */
export async function fetchProfitLossByRegistrationReport(
  token: string,
  endpoint: string,
  { timeoutMs = TIMEOUT_MS }: { readonly timeoutMs?: number } = {},
): Promise<ProfitLossByRegistrationReport> {
  const { path, query } = splitApiPathAndQuery(endpoint);
  const asked = path.replace(/\/+$/, '');
  const isKnown = !asked || PATHS.some((known) => known === asked.toLowerCase());
  // A known address gives only its filters, and the search starts at the top of PATHS:
  // /reports/sales-by-registration/?from=x first asks /reports/pl-by-registration?from=x. An
  // unknown one is asked before all of them.
  const [first, ...others] = isKnown ? PATHS : ([asked, ...PATHS] as const);
  const addresses = [
    `${first}${query}`,
    ...others.map((other) => `${other}${query}`),
    buildInvoiceReportPath(query, MODE),
  ] as const;
  // Gives a busy address up to four calls of fetchPlTryNormalize, with pauses of 900, 1800 and
  // 2700 ms between them.
  const ask = (address: string) => retryWhileBusy(() => fetchPlTryNormalize(token, address, query, timeoutMs));
  return mergeSummaryAliases(await fetchReportFromAnyAddress(addresses, ask));
}

async function fetchPlTryNormalize(
  token: string,
  address: string,
  query: string,
  timeoutMs: number,
): Promise<ProfitLossByRegistrationReport> {
  const reply = await api.get(address, { headers: buildAuthorizationHeader(token), timeoutMs });
  const body = ensureJsonLikeResponse(reply);
  // A refusal can look like a report without rows.
  const refusal = readLaravelEnvelopeFailureMessage(body);
  if (refusal) throw new UnexpectedReportError(refusal);

  const report = findFullestReport(reportsIn(body));
  if (report?.rows.length) return report;
  // Check for invoices first, because an empty list next to them can look like a report.
  const invoices = unwrapLaravelApiData(body);
  if (Array.isArray(invoices) && looksLikePlainInvoiceListAfterUnwrap(invoices)) {
    const rows = buildPlRowsFromInvoiceList(invoices);
    return {
      summary: { note: 'Calculated from the invoices.' },
      customers_due: [],
      rows: await tryEnrichFallbackPlRowsWithExpenseTotals(token, query, rows),
    };
  }
  // A report without rows counts only now, when there are no invoices to build rows from.
  const found = report ?? lastResortPlPayloadFromHttpBody(body);
  if (!found) throw new UnexpectedReportError(NO_REPORT);
  return found;
}

/**
 * Tries the whole reply, and then its nested fields, because a report with a `result` field looks like another
 * envelope.
 */
function* reportsIn(body: unknown): Generator<ProfitLossByRegistrationReport | null> {
  yield tryNormalizeProfitLossByRegistrationPayload(body);
  const payload = isJsonRecord(body) ? pickNestedPayloadField(body) : null;
  yield tryNormalizeProfitLossByRegistrationPayload(payload);
  if (isJsonRecord(payload)) yield tryNormalizeProfitLossByRegistrationPayload(pickNestedPayloadField(payload));
}
