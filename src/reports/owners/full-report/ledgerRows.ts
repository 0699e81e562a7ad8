/*
 * Reads amounts, payments and nested lists from ledger rows whose field names vary, and joins rows
 * that arrive by two ways. Trips are first flattened into invoices and expenses, which can then be
 * merged by id with the separately listed ones. The sums for paid and unpaid money build on the
 * same readers, so a new field name only has to be added to the lists at the top. Rows are copied,
 * not changed in place.
 */
import { normalizeApiListResponse } from '@/core/http/envelope';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';

/** Invoices and expenses from the server, with fields that the report adds, such as `_payments_status`. */
export type Rows = readonly JsonRecord[];

export type PaymentsField = 'invoice_payments' | 'expense_payments';

/**
 * Row ids are looked up in this order, both here when merging and by the loader when it drops
 * repeated rows.
 */
export const LEDGER_ROW_ID_FIELDS = fieldList('id', 'invoice_id', 'expense_id');
const TRIP_ID = fieldList('id', 'trip_id');
const ROUTE_ID = fieldList('id', 'route_id');
const TOTAL = fieldList('total_amount', 'amount', 'invoice_amount_tzs');
const PAID_AMOUNT = fieldList('paid_amount');
const UNPAID_AMOUNT = fieldList('unpaid_amount');
const ALLOCATED = fieldList('amount_paid', 'amount');
const ROUTES = fieldList('trip_routes', 'routes');
const ROUTE_INVOICES = fieldList('invoices', 'route_invoice');
const ROUTE_EXPENSES = fieldList('expenses', 'route_expenses');
const ITEMS = fieldList('invoice_items', 'items');
const PAYMENTS: Readonly<Record<PaymentsField, FieldList>> = {
  invoice_payments: fieldList('invoice_payments', 'payments'),
  expense_payments: fieldList('expense_payments', 'payments'),
};

/** The first number found in the fields. Null if none of them has one. */
export function readFirstNumber(row: JsonRecord, fields: FieldList): number | null {
  // Fields are tried one at a time, because a lookup over the whole list could stop at a value
  // that isn't a number and miss a usable one after it.
  for (const field of fields) {
    const number = amountOrNull(firstPresent(row, [field]));
    if (number !== null) return number;
  }
  return null;
}

export function readNestedRows(row: JsonRecord, fields: FieldList): Rows {
  return normalizeApiListResponse(firstPresent(row, fields));
}

export function readRowPayments(row: JsonRecord, field: PaymentsField): Rows {
  return readNestedRows(row, PAYMENTS[field]);
}

/**
 * Null means that no amount is recorded, which callers must tell from a recorded 0 before they
 * fall back to the payments.
 */
export function readRowPaidAmount(row: JsonRecord): number | null {
  return readFirstNumber(row, PAID_AMOUNT);
}

export function readInvoiceTotal(invoice: JsonRecord): number {
  return readFirstNumber(invoice, TOTAL) ?? 0;
}

export function allocatedAmount(payment: JsonRecord): number {
  return readFirstNumber(payment, ALLOCATED) ?? 0;
}

export function sumPayments(payments: Rows): number {
  return payments.reduce((sum, payment) => sum + allocatedAmount(payment), 0);
}

/** The amount received is the sum of an invoice's payments. `paid_amount` only counts if that sum is 0. */
export function sumInvoicePaidUnpaid(invoices: Rows): { readonly received: number; readonly unpaid: number } {
  let [received, unpaid] = [0, 0];
  for (const invoice of invoices) {
    // Payments of 30 beside a `paid_amount` of 50 count as 30; without payments the invoice counts
    // as 50.
    const paid = sumPayments(readRowPayments(invoice, 'invoice_payments')) || (readRowPaidAmount(invoice) ?? 0);
    received += paid;
    // A recorded unpaid amount wins, even if it doesn't fit the payments. Otherwise it is the
    // total less what was paid, and an overpaid invoice, say 120 on 100, owes 0 rather than -20.
    unpaid += readFirstNumber(invoice, UNPAID_AMOUNT) ?? Math.max(0, readInvoiceTotal(invoice) - paid);
  }
  return { received, unpaid };
}

export function ownerCustomerReceivedTzs(invoicedTzs: number, unpaidTzs: number): number {
  return Math.max(0, invoicedTzs - unpaidTzs);
}

/** Merges a truck's own list with the rows embedded in its trips. If a row is in both, the embedded values win. */
export function mergeByIdPreferEmbed(listed: Rows, embedded: Rows): Rows {
  // The map keeps the place of the first row with an id, so listed rows come first and embedded
  // ones only add ids that weren't listed. Within the same list, a later listed row replaces an
  // earlier one.
  const byId = new Map<string, JsonRecord>();
  for (const row of listed) {
    const id = firstFilledText(row, LEDGER_ROW_ID_FIELDS);
    if (id) byId.set(id, row);
  }
  for (const row of embedded) {
    const id = firstFilledText(row, LEDGER_ROW_ID_FIELDS);
    if (id) byId.set(id, merged(byId.get(id) ?? {}, row));
  }
  // Rows without an id can't be matched with each other, so they are all kept, at the end.
  const withoutId = [...listed, ...embedded].filter((row) => !firstFilledText(row, LEDGER_ROW_ID_FIELDS));
  return [...byId.values(), ...withoutId];
}

/**
 * A plain spread would let an embedded null erase a listed name, and would leave embedded
 * `payments` hidden behind a listed `invoice_payments`. These fields are therefore resolved first
 * and written last, under the name that the readers try first.
 */
function merged(listed: JsonRecord, embedded: JsonRecord): JsonRecord {
  const known: Record<string, unknown> = {
    invoice_items: firstPresent(embedded, ITEMS) ?? firstPresent(listed, ITEMS),
    added_by_name: embedded.added_by_name ?? listed.added_by_name,
    posted_by_name: embedded.posted_by_name ?? listed.posted_by_name,
  };
  for (const [field, places] of Object.entries(PAYMENTS)) {
    known[field] = firstPresent(embedded, places) ?? firstPresent(listed, places);
  }
  // Fields found in neither row are dropped, so that the merged row doesn't gain keys with
  // undefined values.
  const present = Object.entries(known).filter(([, value]) => value !== undefined);
  return { ...listed, ...embedded, ...Object.fromEntries(present) };
}

/** The invoices and expenses embedded in the routes of the trips, each with the ids of its trip and route. */
export function flattenEmbedInvoicesExpenses(trips: Rows): { readonly invoices: Rows; readonly expenses: Rows } {
  // Each route is paired with its trip, since the rows inside a route may lack both ids. Ids that
  // a row already has are kept.
  const routes = trips.flatMap((trip) => readNestedRows(trip, ROUTES).map((route) => ({ route, trip })));
  const carried = (fields: FieldList) =>
    routes.flatMap(({ route, trip }) =>
      readNestedRows(route, fields).map((row) => ({
        ...row,
        trip_id: row.trip_id ?? firstFilledText(trip, TRIP_ID),
        route_id: row.route_id ?? firstFilledText(route, ROUTE_ID),
      })),
    );
  return { invoices: carried(ROUTE_INVOICES), expenses: carried(ROUTE_EXPENSES) };
}
