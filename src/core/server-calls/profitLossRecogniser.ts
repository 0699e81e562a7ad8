/*
 * Reads a profit and loss report out of a reply whose wrapping and field names vary from server to
 * server. The attempts run lazily from strict readers to loose ones, peel nested envelopes on the
 * way and include a bounded search through the members of what is left. The parse functions then
 * add missing snake case names to the summary and put an empty report in place of null, so a
 * caller who must tell the two apart needs the try function.
 */
import {
  looksLikeLaravelHttpEnvelope,
  readEnvelopeDataField,
  stripLaravelSuccessEnvelopeChain,
  tryParseJsonString,
  unwrapLaravelApiDataChain,
} from '@/core/http/envelope';
import { isJsonRecord, readRecords } from '@/core/json/jsonRecord';

import {
  coerceProfitLossByRegistrationPayload,
  coerceProfitLossLenient,
  EMPTY_PROFIT_LOSS_REPORT,
  findFullestReport,
  isProfitLossRow,
  looseProfitLossFromRecord,
  type ProfitLossByRegistrationReport,
  plPayloadBruteFromAnyObject,
  profitLossRowsOnlyArray,
  readReportSummary,
  tryPlPayloadFromLaravelDataProperty,
} from './profitLossReaders';
import { pickNestedPayloadField } from './reportRowReaders';

/**
 * Null means that no reader knew the reply. A report without rows is still a find, for example
 * when it only lists customers who owe money.
 */
type Found = ProfitLossByRegistrationReport | null;

/**
 * These limits bound the work on deeply nested replies. Depth and level count from 0 and the limit
 * itself is included: level 10 is searched, level 11 is not.
 */
const MAX_DEPTH = 12;
const MAX_PEELS = 10;
const MAX_VISITS = 160;
const MAX_WALK_LEVEL = 10;
const MAX_WALKED_LIST = 400;

/** Totals that some servers name in camel case. */
const SUMMARY_FIELDS = [
  'trip_count',
  'route_count',
  'trucks_matching_registration',
  'trips_for_matched_trucks_any_date',
  'customer_due_lines',
  'invoice_total_tzs',
  'invoice_total_usd',
  'expense_total_tzs',
  'expense_total_usd',
  'profit_tzs',
  'profit_usd',
  'unpaid_balance_tzs',
  'unpaid_balance_usd',
].map((name) => [name, name.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase())] as const);

/** Finds the report in a server's reply, however it is wrapped. */
export function tryNormalizeProfitLossByRegistrationPayload(value: unknown): Found {
  return findFullestReport(attempts(value, 0));
}

/** Tries the readers from the strictest to the loosest. A reader runs only if those before it have found no rows. */
function* attempts(value: unknown, depth: number): Generator<Found> {
  if (depth > MAX_DEPTH) return;
  yield tryPlPayloadFromLaravelDataProperty(value);
  const content = stripLaravelSuccessEnvelopeChain(value);
  yield tryPlPayloadFromLaravelDataProperty(content);
  if (Array.isArray(content)) {
    // A list with a single record may be an envelope in a list, so it is opened before the list
    // itself is tried as rows.
    if (content.length === 1 && isJsonRecord(content[0])) yield* attempts(content[0], depth + 1);
    yield profitLossRowsOnlyArray(content);
  }
  if (isJsonRecord(content)) {
    if (isJsonRecord(content.attributes)) yield coerceProfitLossByRegistrationPayload(content.attributes);
    yield coerceProfitLossByRegistrationPayload(content);
    yield coerceProfitLossLenient(content);
  }
  for (const level of unwrapLaravelApiDataChain(content)) {
    yield profitLossRowsOnlyArray(level);
    const payload = peelProfitLossEnvelope(level);
    yield profitLossRowsOnlyArray(payload);
    yield deepFindProfitLossByRegistrationPayload(payload);
    if (isJsonRecord(payload)) yield looseProfitLossFromRecord(payload);
  }
}

/**
 * Follows data, payload or result inwards and parses JSON texts on the way: { payload: { result:
 * [row] } } ends at [row]. When the parsed field is null or undefined, payload stays the same
 * record, met already holds it and the loop ends.
 */
function peelProfitLossEnvelope(value: unknown): unknown {
  const met = new Set<unknown>();
  let payload = tryParseJsonString(value);
  while (isJsonRecord(payload) && !met.has(payload) && met.size < MAX_PEELS) {
    met.add(payload);
    payload = tryParseJsonString(pickNestedPayloadField(payload)) ?? payload;
  }
  return payload;
}

/** Searches the whole reply, but stops after a limited number of steps. */
function deepFindProfitLossByRegistrationPayload(value: unknown): Found {
  // Shared by all branches of the walk, so a wide reply uses up the same 160 steps as a deep one.
  let visits = 0;

  function walk(node: unknown, level: number): Found {
    if (visits >= MAX_VISITS || level > MAX_WALK_LEVEL) return null;
    if (Array.isArray(node)) {
      const report = profitLossRowsOnlyArray(node);
      // A longer list that holds no rows ends this branch. Only a list of one is opened.
      if (report || node.length !== 1) return report;
      visits += 1;
      return walk(node[0], level + 1);
    }
    if (!isJsonRecord(node)) return null;
    visits += 1;
    const report = coerceProfitLossByRegistrationPayload(node) ?? coerceProfitLossLenient(node);
    if (report) return report;
    for (const member of Object.values(node)) {
      // A member list of 400 is still read, one of 401 is skipped without a look at its rows.
      const found = Array.isArray(member) && member.length > MAX_WALKED_LIST ? null : walk(member, level + 1);
      if (found) return found;
    }
    return null;
  }

  return walk(value, 0);
}

/** The last attempt to find a report in a reply. Accepts nearly any record. */
export function lastResortPlPayloadFromHttpBody(body: unknown): Found {
  if (!isJsonRecord(body)) return null;
  const data = readEnvelopeDataField(body);
  const inner = isJsonRecord(data) ? tryParseJsonString(readEnvelopeDataField(data)) : null;
  const candidates = [body, tryParseJsonString(data), inner];
  return findFullestReport(candidates.filter(isJsonRecord).map(plPayloadBruteFromAnyObject));
}

export function mergeSummaryAliases(report: ProfitLossByRegistrationReport): ProfitLossByRegistrationReport {
  const summary: Record<string, unknown> = { ...report.summary };
  for (const [name, alias] of SUMMARY_FIELDS) {
    // A snake case name that is present wins over its alias, even if its value is null.
    if (!(name in summary) && alias in summary) summary[name] = summary[alias];
  }
  return { ...report, summary };
}

export function parseProfitLossByRegistrationPayload(value: unknown): ProfitLossByRegistrationReport {
  return mergeSummaryAliases(tryNormalizeProfitLossByRegistrationPayload(value) ?? EMPTY_PROFIT_LOSS_REPORT);
}

/**
 * Reads a loaded report for a screen. If the usual readers find no rows, takes the valid ones from the reply's own
 * list.
 */
export function parseProfitLossByRegistrationPayloadForUi(value: unknown): ProfitLossByRegistrationReport {
  const report = parseProfitLossByRegistrationPayload(value);
  if (report.rows.length || !isJsonRecord(value) || looksLikeLaravelHttpEnvelope(value)) return report;
  // Each row is judged by itself, so an odd one costs only itself. Rows counts only if rows is
  // null or missing; an empty rows list hides it.
  const rows = readRecords(tryParseJsonString(value.rows ?? value.Rows)).filter(isProfitLossRow);
  if (!rows.length) return report;
  const summary = tryParseJsonString(readReportSummary(value));
  // Keeps the summary and customers that the usual readers did find, and fills only empty ones
  // from the reply.
  return mergeSummaryAliases({
    summary: Object.keys(report.summary).length || !isJsonRecord(summary) ? report.summary : summary,
    customers_due: report.customers_due.length
      ? report.customers_due
      : readRecords(tryParseJsonString(value.customers_due ?? value.customersDue)),
    rows,
  });
}
