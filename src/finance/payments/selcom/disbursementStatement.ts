import { fieldText, isJsonRecord, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { readIsoDay } from '@/core/time/readIsoDay';
import { getBuildSetting } from '@/platform/buildConfig';

import { moneyTzs } from './fundingRules';

export interface SelcomStatementQuery {
  readonly from: string;
  readonly to: string;
  readonly status: string;
  readonly recipient: string;
  readonly reference: string;
  readonly type: string;
}

export interface SelcomStatementRow {
  readonly id: string;
  readonly date: string;
  /** One of opening_reclass, deposit, payout, fee, reversal. */
  readonly type: string;
  readonly status: string;
  readonly direction: string;
  /** In shillings. */
  readonly amount: string;
  readonly recipient: string;
  readonly reference: string;
  readonly description: string;
}

export interface SelcomStatement {
  readonly totals: StatementTotals;
  readonly rows: readonly SelcomStatementRow[];
  /** Day on which the account's opening balance was booked. Null if we don't know of such a booking. */
  readonly openingReclassOn: string | null;
}

/** Amounts as texts, in shillings. */
interface StatementTotals {
  readonly opening: string;
  readonly receipts: string;
  readonly payments: string;
  readonly closing: string;
  readonly books: string;
}

const UNKNOWN: StatementTotals = { opening: '—', receipts: '—', payments: '—', closing: '—', books: '—' };

/** Starts with the period from the build settings, or else with the last 30 days. */
export function createInitialStatementQuery(): SelcomStatementQuery {
  const today = businessDay();
  return {
    from: getBuildSetting('selcomStatementFrom') || addCalendarDays(today, -30),
    to: getBuildSetting('selcomStatementTo') || today,
    status: '',
    recipient: '',
    reference: '',
    type: '',
  };
}

/** Days are sent exactly as typed. The server checks them. */
export function buildStatementQueryString(query: SelcomStatementQuery): string {
  const { from, to, status, recipient, reference } = query;
  // Users type "opening reclass", but the server's types have underscores.
  const type = query.type.trim().replace(/\s+/g, '_');
  const parameters = Object.entries({ from, to, status, recipient, reference, type }).map(
    ([name, text]) => [name, name === 'from' || name === 'to' ? text : text.trim()] as const,
  );
  return new URLSearchParams(Object.fromEntries(parameters.filter(([, text]) => text !== ''))).toString();
}

export function readSelcomStatement(reply: unknown): SelcomStatement {
  const statement = isJsonRecord(reply) ? reply : {};
  const reclass = isJsonRecord(statement.openingReclass) ? statement.openingReclass : {};
  return {
    totals: {
      opening: moneyTzs(statement.opening_balance),
      receipts: moneyTzs(statement.receipts),
      payments: moneyTzs(statement.payments),
      closing: moneyTzs(statement.closing_balance),
      books: moneyTzs(statement.stored_balance),
    },
    rows: readRecords(statement.rows).map(readStatementRow),
    openingReclassOn: reclass.posted === true ? fieldText(reclass.dated) : null,
  };
}

function readStatementRow(row: JsonRecord): SelcomStatementRow {
  return {
    id: fieldText(row.id),
    date: readIsoDay(row.date),
    type: fieldText(row.transaction_type),
    status: fieldText(row.status),
    direction: fieldText(row.direction),
    amount: moneyTzs(row.amount),
    recipient: fieldText(row.recipient),
    reference: fieldText(row.reference),
    description: fieldText(row.description),
  };
}

/** Shows dashes until the statement has loaded. */
export function formatStatementTotals(statement: SelcomStatement | undefined): string {
  const { opening, receipts, payments, closing, books } = statement?.totals ?? UNKNOWN;
  return `Opening ${opening} · deposits/credits ${receipts} · payouts/debits ${payments} · closing ${closing} · books ${books}`;
}

export function openingReclassMessage(statement: SelcomStatement | undefined): string {
  const on = statement?.openingReclassOn ?? null;
  if (on === null) return 'Opening reclass is recorded in history when present.';
  return `Opening reclass is posted${on && ` (${on})`}.`;
}
