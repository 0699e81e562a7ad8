/*
 * Fills invoice and expense rows with their payments and gives each row a status that says how
 * well those payments are known. A row's own payments come first, then the preloaded index, and
 * only paid rows that still have none lead to requests. Both kinds of rows go through the same
 * steps in attach and differ in the lookup passed to it: one request per invoice, or for expenses
 * grouped requests followed by single ones. The first index pass must come before the lookup,
 * because it decides which ids to ask for.
 */
import { apiPath } from '@/core/http/apiPath';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';

import type { LedgerLoader } from './ledgerLoader';
import { LEDGER_ROW_ID_FIELDS, type PaymentsField, type Rows, readNestedRows, readRowPayments } from './ledgerRows';
import {
  applyPaymentIndexToRows,
  countFailedPaymentFetches,
  hasPaidAmount,
  indexPaymentsByParentId,
  markPaymentsFetchFailed,
  type PaymentIndex,
  withPaymentsStatus,
} from './paymentIndex';

/** All payments of invoices, or all of expenses. */
export interface IndexedPayments {
  readonly index: PaymentIndex;
  /**
   * If false, attach gives paid rows without an id or payments the status failed_fetch instead of
   * empty.
   */
  readonly isRead: boolean;
}

export interface OwnerReportPayments {
  readonly invoices: IndexedPayments;
  readonly expenses: IndexedPayments;
}

interface LookedUp {
  readonly found: PaymentIndex;
  /**
   * Ids whose payments couldn't be loaded. An id that was answered with an empty list belongs in
   * found or in neither, but not here.
   */
  readonly failed: ReadonlySet<string>;
}

export const PAYMENT_EXPENSE_ID_FIELDS = fieldList('expense_id', 'expenseId');
const INVOICE_PAYMENTS = fieldList('transaction', 'transactions', 'invoice_payments', 'payments');
/**
 * With 100 expenses this makes three group requests, of 40, 40 and 20 ids.
 */
const IDS_IN_ONE_REQUEST = 40;
/**
 * Single requests run in batches of this size, and a batch starts only when the whole one before
 * it has been answered.
 */
const AT_ONCE = 12;

/** Adds their payments to invoices and expenses. Payments missing from the lists are loaded separately. */
export async function hydrateLedgerPayments(
  reads: LedgerLoader,
  ledger: { readonly invoices: Rows; readonly expenses: Rows },
  lists: OwnerReportPayments,
): Promise<{ readonly invoices: Rows; readonly expenses: Rows; readonly failures: number }> {
  // Invoices are finished before expenses start, so their batches don't add up to more requests at
  // the same time.
  const invoices = await attach(ledger.invoices, lists.invoices, 'invoice_payments', (ids) =>
    lookUpEach(ids, (id) => paymentsOfInvoice(reads, id)),
  );
  const expenses = await attach(ledger.expenses, lists.expenses, 'expense_payments', (ids) =>
    lookUpExpenses(reads, ids),
  );
  return { invoices, expenses, failures: countFailedPaymentFetches([...invoices, ...expenses]) };
}

async function attach(
  rows: Rows,
  { index, isRead }: IndexedPayments,
  field: PaymentsField,
  lookUp: (ids: readonly string[]) => Promise<LookedUp>,
): Promise<Rows> {
  const attached = applyPaymentIndexToRows(rows, index, field).rows;
  // A paid amount above zero without payments is the sign that details are missing. Unpaid rows
  // cost no request.
  const missing = attached.filter((row) => hasPaidAmount(row) && readRowPayments(row, field).length === 0);
  // An id shared by several rows is asked for once, and the empty text of rows without an id is
  // dropped. If only such rows are missing payments, the lookup gets an empty list and sends
  // nothing, but the rows still reach the last step.
  const ids = [...new Set(missing.map((row) => firstFilledText(row, LEDGER_ROW_ID_FIELDS)))].filter(Boolean);
  if (missing.length === 0) return attached;
  const { found, failed } = await lookUp(ids);
  // Failures must be marked after the second index pass, because that pass sets every status again
  // and would turn failed_fetch back into empty.
  const known = markPaymentsFetchFailed(applyPaymentIndexToRows(attached, found, field).rows, failed);
  // Rows without an id can't be looked up. If the list failed to load, their payments are unknown, not missing.
  return isRead ? known : known.map((row) => (isUnknown(row) ? withPaymentsStatus(row, 'failed_fetch') : row));
}

function isUnknown(row: JsonRecord): boolean {
  return row._payments_status === 'empty' && firstFilledText(row, LEDGER_ROW_ID_FIELDS) === '';
}

async function paymentsOfInvoice(reads: LedgerLoader, id: string): Promise<Rows | null> {
  const { data } = await reads.object(apiPath`/invoices/${id}`);
  return data && readNestedRows(data, INVOICE_PAYMENTS);
}

/** Asks for groups of expenses first, then for each one without a result, because some servers don't support groups. */
async function lookUpExpenses(reads: LedgerLoader, ids: readonly string[]): Promise<LookedUp> {
  // Ids stored from a group have at least one payment, since the index holds no empty lists.
  const found = new Map<string, Rows>();
  const failedInGroup = new Set<string>();
  for (const group of groupsOf(ids, IDS_IN_ONE_REQUEST)) {
    // Each id is encoded by itself, so a comma inside an id becomes %2C and only the commas
    // between ids separate them.
    const { ok, rows } = await reads.rows(`/expense-payments?expense_ids=${group.map(encodeURIComponent).join(',')}`);
    const index = indexPaymentsByParentId(rows, PAYMENT_EXPENSE_ID_FIELDS);
    for (const id of group) {
      const payments = index.get(id);
      if (payments) found.set(id, payments);
      else if (!ok) failedInGroup.add(id);
    }
  }
  const alone = await lookUpEach(
    ids.filter((id) => !found.has(id)),
    async (id) => {
      const { ok, rows } = await reads.rows(apiPath`/expense-payments/expense/${id}`);
      return ok ? rows : null;
    },
  );
  // An id whose single request succeeded without rows is in found with an empty list, which leaves
  // its row at empty.
  return {
    found: new Map([...found, ...alone.found]),
    // If the group request succeeded, there are no payments, even if the single request failed.
    failed: new Set([...alone.failed].filter((id) => failedInGroup.has(id))),
  };
}

async function lookUpEach(
  ids: readonly string[],
  paymentsFor: (id: string) => Promise<Rows | null>,
): Promise<LookedUp> {
  const found = new Map<string, Rows>();
  const failed = new Set<string>();
  for (const group of groupsOf(ids, AT_ONCE)) {
    // Answers keep the order of the group, so the place of an answer identifies its id. A rejected
    // promise would end the whole lookup, so failures are expected as null.
    const answers = await Promise.all(group.map(paymentsFor));
    for (const [place, id] of group.entries()) {
      // An empty list is truthy and counts as an answer. Only null marks the id as failed.
      const payments = answers[place];
      if (payments) found.set(id, payments);
      else failed.add(id);
    }
  }
  return { found, failed };
}

function groupsOf<Item>(items: readonly Item[], size: number): readonly (readonly Item[])[] {
  // With 30 items and a size of 12, the length is 3 and the slices hold 12, 12 and 6 items. No
  // items give no groups.
  return Array.from({ length: Math.ceil(items.length / size) }, (_, group) =>
    items.slice(group * size, (group + 1) * size),
  );
}
