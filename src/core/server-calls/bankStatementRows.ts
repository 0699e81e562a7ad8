import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedObjectQuiet, fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { hasErrorStatus } from '@/core/http/errorTests';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { fieldList, firstPresent, firstPresentText, nestedRecord } from '@/core/json/recordFields';
import { readIsoDay } from '@/core/time/readIsoDay';

import { buildListQuery, dedupeRows } from './listCalls';

/** Days as YYYY-MM-DD, both included. A missing or empty day means no limit. */
export interface StatementPeriod {
  readonly from?: string;
  readonly to?: string;
}

interface KeptSummary {
  readonly session: number;
  /** The period, as the query of the request. */
  readonly period: string;
  readonly statement: JsonRecord;
}

const TOTALS = fieldList('opening_balance', 'receipts', 'payments', 'closing_balance');
const LINE_ID = fieldList('id', 'uuid');
const LINE_DATE = fieldList('date', 'created_at');
const LINKS = [
  'invoice_id',
  'trip_id',
  'route_id',
  'truck_id',
  'expense_id',
  'salary_payment_id',
  'mileage_request_id',
];

/** The last statement of each account, if it had totals. */
const summaries = new Map<string, KeptSummary>();

/**
 * Loads the lines of a bank or cash account. Tries the newest address first, and then those that older servers know.
 */
export async function fetchBankAccountStatementRows(
  token: string,
  accountId: string,
  { from, to }: StatementPeriod = {},
): Promise<readonly JsonRecord[]> {
  const session = currentAuthSessionEpoch();
  const period = buildListQuery({ from, to });
  const query = period && `?${period}`;
  const account = apiPath`/bank-accounts/${accountId}`;

  const statement = await fetchAuthedObjectQuiet(`${account}/statement${query}`, token);
  const rows = statement && statementRowsFromPayload(statement);
  if (!authSessionWasReplaced(session)) {
    // Totals of an earlier answer wouldn't match new lines that came without totals.
    if (rows && firstPresent(statement, TOTALS) !== undefined) summaries.set(accountId, { session, period, statement });
    else summaries.delete(accountId);
  }
  if (rows) return rows;

  try {
    return transactionRows(await fetchAuthedResource(`${account}/transactions${query}`, token));
  } catch (error) {
    if (!hasErrorStatus(error, 404, 405)) throw error;
  }
  const detail = await fetchAuthedResource(account, token);
  return filterBankStatementRowsByDateRange(extractBankAccountTransactionsFromDetail(detail), from, to);
}

/**
 * The last loaded statement of the account, with its totals. Null if it had no totals, or if it belongs to another
 * session or another period.
 */
export function peekBankStatementSummary(accountId: string, period?: StatementPeriod): JsonRecord | null {
  const kept = summaries.get(accountId);
  if (kept?.session !== currentAuthSessionEpoch()) return null;
  return !period || kept.period === buildListQuery({ from: period.from, to: period.to }) ? kept.statement : null;
}

/** The rows of a statement, with the field names that older servers use. */
export function statementRowsFromPayload({ rows }: JsonRecord): readonly JsonRecord[] | null {
  return Array.isArray(rows) ? rows.filter(isJsonRecord).map(statementLine) : null;
}

function statementLine(row: JsonRecord): JsonRecord {
  const { direction, recipient, reference } = row;
  const links = nestedRecord(row, 'links') ?? {};
  const added = {
    transaction_type: direction,
    type: direction,
    reference_display: fieldText(recipient) ? recipient : reference,
    customer_name: recipient,
    ...Object.fromEntries(LINKS.map((name) => [name, links[name]])),
  };
  // Fields that are missing in the statement must not erase the row's own values.
  return { ...row, ...Object.fromEntries(Object.entries(added).filter(([, value]) => value !== undefined)) };
}

function transactionRows(answer: unknown): readonly JsonRecord[] {
  // Look for groups first, because the general reader would take one of the groups for the whole list.
  const rows = coalesceBankAccountTransactionRows(answer);
  if (rows.length) return rows;
  const inner = isJsonRecord(answer) ? coalesceBankAccountTransactionRows(answer.data) : [];
  return inner.length ? inner : normalizeApiListResponse(answer);
}

/** Reads lines from one list, or from groups for money in, money out and transfers. Each line is returned only once. */
export function coalesceBankAccountTransactionRows(value: unknown): readonly JsonRecord[] {
  if (Array.isArray(value)) return value.filter(isJsonRecord);
  if (!isJsonRecord(value)) return [];
  const { all, inFlow, outFlow, transfers } = value;
  const whole = readRecords(all);
  const lines = whole.length ? whole : dedupeRows([inFlow, outFlow, transfers].flatMap(readRecords), lineKey);
  const received = new Set(readRecords(inFlow).map(lineKey));
  const paidOut = new Set(readRecords(outFlow).map(lineKey));
  // For some lines, only the group shows that the money left the account.
  return lines.map((line) =>
    paidOut.has(lineKey(line)) && !received.has(lineKey(line))
      ? { ...line, direction: line.direction ?? 'debit' }
      : line,
  );
}

function lineKey(line: JsonRecord): string {
  return firstPresentText(line, LINE_ID) || fieldText(line.reference) || JSON.stringify(line);
}

/** The oldest servers send the lines inside the account's record. */
export function extractBankAccountTransactionsFromDetail(detail: unknown): readonly JsonRecord[] {
  if (!isJsonRecord(detail)) return [];
  const rows = coalesceBankAccountTransactionRows(detail.transactions);
  return rows.length ? rows : coalesceBankAccountTransactionRows(nestedRecord(detail, 'data')?.transactions);
}

/** Lines without a readable date stay, because they may belong to any period. */
export function filterBankStatementRowsByDateRange(
  lines: readonly JsonRecord[],
  from = '',
  to = '',
): readonly JsonRecord[] {
  const [first, last] = [from.trim(), to.trim()];
  if (!first && !last) return lines;
  return lines.filter((line) => {
    const day = readIsoDay(firstPresent(line, LINE_DATE));
    return !day || ((!first || day >= first) && (!last || day <= last));
  });
}
