/*
 * Builds flat tables with a header row: the fields of a truck, and invoices and expenses that can
 * belong to several trips. Each invoice or expense is tied to its trip through an id, which is
 * looked up among labels made once from the list of trips. Names and amounts come from the readers
 * shared with the other tables.
 */
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { readExpenseDay } from '@/records/expenses/expense';
import type { ReportRow } from '@/reports/writers/reportModel';

import { expenseLineTitle, expenseSupplierName } from './expenseLines';
import { expensePostedByName, invoiceCustomerName, routeCorridorLabel } from './nameReaders';
import { currencyCell, type TruckExportContext, UNKNOWN_VALUE } from './reportTable';
import {
  buildTripNumberByIdMap,
  exportDateFromRow,
  pickAmount,
  tripIdFromExpense,
  tripIdFromInvoice,
  tripLabelFromMap,
} from './rowReaders';
import { isPlainValue, stringifyVal } from './truckTables';

type Rows = readonly JsonRecord[];

/**
 * No id is listed here, so an invoice without a number leaves the cell empty.
 */
const INVOICE_NUMBER = fieldList('invoice_number', 'invoiceNumber');
const INVOICE_DATE = fieldList('invoice_date', 'invoiceDate', 'created_at');
const PAYMENT_STATUS = fieldList('payment_status');
const STATUS = fieldList('status');
/** `owner` and `trailer` have rows of their own. */
const NESTED = ['owner', 'trailer', 'brand', 'registration_name_rel'];

/** All fields of a truck's record, one per row. */
export function truckInfoRows(truck: JsonRecord): readonly ReportRow[] {
  // Owner and trailer get a row here only if they are whole records. `brand` and
  // `registration_name_rel` get none.
  const nested = ['owner', 'trailer'].filter((name) => isJsonRecord(truck[name]));
  // `filter` gives a new array, so sorting it in place below leaves the truck as it is.
  const names = Object.keys(truck).filter((name) => !NESTED.includes(name) && isPlainValue(truck[name]));
  return [
    ['Uwanja', 'Thamani'],
    ...nested.map((name) => [`${name} (object)`, stringifyVal(truck[name])]),
    ...names.sort().map((name) => [name, stringifyVal(truck[name])]),
  ];
}

export function invoicesTableRows(invoices: Rows, trips: Rows = []): readonly ReportRow[] {
  // Without trips there are no labels to find, and the cell is left to `tripLabelFromMap`.
  const tripLabels = buildTripNumberByIdMap(trips);
  return [
    ['Trip #', 'Invoice #', 'Date', 'Customer', 'Route', 'Amount (TZS)', 'Payment', 'Status'],
    ...invoices.map((invoice) => [
      tripLabelFromMap(tripIdFromInvoice(invoice), tripLabels),
      firstFilledText(invoice, INVOICE_NUMBER),
      exportDateFromRow(invoice, INVOICE_DATE),
      invoiceCustomerName(invoice) || UNKNOWN_VALUE,
      routeCorridorLabel(invoice),
      currencyCell(pickAmount(invoice)),
      firstFilledText(invoice, PAYMENT_STATUS),
      firstFilledText(invoice, STATUS),
    ]),
  ];
}

/**
 * Without user names in the context, a poster known only by a UUID shows as unknown.
 */
export function routeExpensesTableRows(
  expenses: Rows,
  trips: Rows = [],
  context: TruckExportContext = {},
): readonly ReportRow[] {
  const tripLabels = buildTripNumberByIdMap(trips);
  return [
    ['Trip #', 'Expense', 'Date', 'Amount (TZS)', 'Supplier', 'Posted by', 'Status'],
    ...expenses.map((expense) => [
      tripLabelFromMap(tripIdFromExpense(expense), tripLabels),
      expenseLineTitle(expense),
      readExpenseDay(expense),
      currencyCell(pickAmount(expense)),
      expenseSupplierName(expense) || UNKNOWN_VALUE,
      expensePostedByName(expense, context),
      firstFilledText(expense, STATUS),
    ]),
  ];
}
