/*
 * Groups payments by the id of their parent, attaches them to ledger rows and keeps a status on
 * each row that later steps read back. The order matters: rows get their payments and first status
 * from the index, then failed ids are marked, and failures are counted last. The given rows are
 * never changed, since a new status goes onto a copy.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, firstFilledText } from '@/core/json/recordFields';

import { LEDGER_ROW_ID_FIELDS, type PaymentsField, type Rows, readRowPaidAmount, readRowPayments } from './ledgerRows';

/** Payments by the id of their invoice or expense. */
export type PaymentIndex = ReadonlyMap<string, Rows>;

/**
 * What we know about a row's payments. "empty": the row is paid, but nobody has recorded its payments. "failed_fetch":
 * the payments couldn't be loaded.
 */
export type PaymentsStatus = 'ok' | 'not_applicable' | 'empty' | 'failed_fetch';

export function indexPaymentsByParentId(payments: Rows, parentId: FieldList): PaymentIndex {
  const index = new Map<string, JsonRecord[]>();
  for (const payment of payments) {
    // A payment without a parent id is left out, because empty text never gets a list. Payments of
    // one parent keep their order.
    const id = firstFilledText(payment, parentId);
    const known = index.get(id);
    if (known) known.push(payment);
    else if (id) index.set(id, [payment]);
  }
  return index;
}

export function withPaymentsStatus(row: JsonRecord, status: PaymentsStatus): JsonRecord {
  return { ...row, _payments_status: status };
}

export function hasPaidAmount(row: JsonRecord): boolean {
  // A missing amount counts as zero, so neither it nor a negative amount makes a row paid.
  return (readRowPaidAmount(row) ?? 0) > 0;
}

/** Gives each row its own payments, or else those from the index, which `filled` counts. */
export function applyPaymentIndexToRows(
  rows: Rows,
  index: PaymentIndex,
  field: PaymentsField,
): { readonly rows: Rows; readonly filled: number } {
  let filled = 0;
  const attached = rows.map((row) => {
    const own = readRowPayments(row, field);
    const payments = own.length > 0 ? own : (index.get(firstFilledText(row, LEDGER_ROW_ID_FIELDS)) ?? []);
    // Without payments, a row with 500 paid becomes empty, and one with 0 paid becomes
    // not_applicable.
    if (payments.length === 0) return withPaymentsStatus(row, hasPaidAmount(row) ? 'empty' : 'not_applicable');
    if (own.length === 0) filled += 1;
    return withPaymentsStatus({ ...row, [field]: payments }, 'ok');
  });
  return { rows: attached, filled };
}

export function markPaymentsFetchFailed(rows: Rows, failedIds: ReadonlySet<string>): Rows {
  return rows.map((row) => {
    // A row that has payments keeps its status even if its id is among the failed ones.
    const isFailed = failedIds.has(firstFilledText(row, LEDGER_ROW_ID_FIELDS)) && !hasPayments(row);
    return isFailed ? withPaymentsStatus(row, 'failed_fetch') : row;
  });
}

export function countFailedPaymentFetches(rows: Rows): number {
  return rows.filter((row) => row._payments_status === 'failed_fetch').length;
}

export function countMissingPaymentDetails(rows: Rows): number {
  // Looks at the payments and not at the status, so it counts both empty and failed_fetch rows,
  // and also works on rows without a status.
  return rows.filter((row) => hasPaidAmount(row) && !hasPayments(row)).length;
}

function hasPayments(row: JsonRecord): boolean {
  // Only null or a missing field leads to expense_payments. An empty invoice_payments list still
  // marks the row as an invoice.
  const field = (row.invoice_payments ?? null) === null ? 'expense_payments' : 'invoice_payments';
  return readRowPayments(row, field).length > 0;
}
