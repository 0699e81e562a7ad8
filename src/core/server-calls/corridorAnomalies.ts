/*
 * Loads the report on unusual corridor costs from whichever of three addresses answers with it.
 * The inner ask reads one address and either returns a normalized report or throws, and
 * fetchReportFromAnyAddress uses the exported error test to decide whether to try the next. If
 * invoice lists were the only wrong answers, the caller gets an empty report marked as a mismatch
 * instead of an error.
 */
import { fetchAuthedResource, type GetOptions } from '@/core/http/authedCalls';
import { isMissingRouteLikeError, stringifyErrorForMatch } from '@/core/http/errorTests';

import { type CorridorAnomalyReport, normalizeCorridorExpenseAnomalyResponse } from './corridorRecogniser';
import { buildInvoiceReportPath, fetchReportFromAnyAddress, UnexpectedReportError } from './reportAddresses';
import { looksLikePlainInvoiceListAfterUnwrap, splitApiPathAndQuery } from './reportRowReaders';

const INVOICE_LIST = "The server doesn't offer this report yet. Ask your administrator to update it.";
const UNEXPECTED_SHAPE = "Couldn't read the report on corridor costs. Tell your administrator.";

/** Returned if the server answers with its invoices, because it doesn't know this report. */
const MISMATCH: CorridorAnomalyReport = {
  summary: {
    anomaly_count: 0,
    routes_loaded: 0,
    corridor_api_mismatch: true,
    note: "The server doesn't offer this report yet. Ask your administrator to update it.",
  },
  rows: [],
};

export async function fetchCorridorExpenseAnomaliesReport(
  token: string,
  endpoint: string,
  options: GetOptions = {},
): Promise<CorridorAnomalyReport> {
  // Only the query of the endpoint is used; its path plays no part.
  const { query } = splitApiPathAndQuery(endpoint);
  const addresses = [
    `/reports/corridor-expense-anomalies${query}`,
    buildInvoiceReportPath(query, 'corridor_expense_anomalies'),
    buildInvoiceReportPath(query, 'corridor-expense-anomalies'),
  ] as const;
  // Collects the kinds of wrong answer from all addresses tried, because the error caught below is
  // just one of them.
  const otherAnswers = new Set<string>();

  async function ask(address: string): Promise<CorridorAnomalyReport> {
    const data = await fetchAuthedResource(address, token, options);
    // Checked before normalizing, since the normalizer searches deep and can take an empty list
    // for an empty report.
    const isInvoiceList = looksLikePlainInvoiceListAfterUnwrap(data);
    const report = isInvoiceList ? null : normalizeCorridorExpenseAnomalyResponse(data);
    if (report) return report;
    const answer = isInvoiceList ? INVOICE_LIST : UNEXPECTED_SHAPE;
    otherAnswers.add(answer);
    throw new UnexpectedReportError(answer);
  }

  try {
    return await fetchReportFromAnyAddress(addresses, ask, {
      shouldTryNext: shouldRetryCorridorDedicatedUrlAsInvoicesMode,
      signal: options.signal,
    });
  } catch (error) {
    // If even one address sent something unreadable, the error goes on: the server may know the
    // report in a form that can't be read here, and MISMATCH would hide that.
    if (error instanceof UnexpectedReportError && !otherAnswers.has(UNEXPECTED_SHAPE)) return MISMATCH;
    throw error;
  }
}

/** Some servers take the report's name for the id of a record, and answer that this record is missing. */
export function shouldRetryCorridorDedicatedUrlAsInvoicesMode(error: unknown): boolean {
  if (isMissingRouteLikeError(error)) return true;
  const text = stringifyErrorForMatch(error).toLowerCase();
  const says = (...words: readonly string[]) => words.every((word) => text.includes(word));
  // Without the report's name in the text, a 'not found' may concern something else and must not
  // lead on.
  if (!says('corridor-expense-anomalies') && !says('corridor_expense_anomalies')) return false;
  return (
    says('could not be found') ||
    says('no route found') ||
    says('resourcenotfoundexception') ||
    says('route', 'not found')
  );
}
