/*
 * Builds the tables of invoices, expenses and payments for a report on a truck's trips, and lists
 * expenses whose amounts disagree. Two table definitions pair each column title with a function
 * that reads the cell from a record; the exported functions run them over the records and put the
 * header on top, with a placeholder row if there are no records. Payments come from inside the
 * invoices and expenses, so the allocation table walks both lists and gives each payment a row.
 * Payments that failed to load are told apart from payments that were not recorded.
 */
import { fieldText, type JsonRecord, readRecords } from '@/core/json/jsonRecord';
import { looksLikeUuid } from '@/core/json/looksLikeUuid';
import { type FieldList, fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountOrZero, roundToCents } from '@/core/money/amounts';
import { readExpenseDay } from '@/records/expenses/expense';
import { readInvoiceCurrency } from '@/records/invoices/invoiceMoney';
import { numericCell } from '@/reports/writers/recordSheet';
import type { ReportCell, ReportRow } from '@/reports/writers/reportModel';

import {
  expenseCategoryLabel,
  expenseLineTitle,
  expenseSupplierName,
  expenseTypeLabel,
  readFuelDetails,
} from './expenseLines';
import { expensePostedByName, invoiceCustomerName, invoicePostedByName, routeCorridorLabel } from './nameReaders';
import {
  createReportTable,
  currencyCell,
  NOT_APPLICABLE,
  NOT_RECORDED,
  type TruckExportContext,
  UNKNOWN_VALUE,
} from './reportTable';
import {
  expensePayments,
  exportDateFromRow,
  outstandingAmount,
  paymentAmount,
  pickAmount,
  readDollarAmount,
  readInvoicePayments,
  readReceivedAmount,
  sumAmounts,
} from './rowReaders';

type Rows = readonly JsonRecord[];

const INVOICE_NUMBER = fieldList('invoice_number', 'invoiceNumber', 'id');
const INVOICE_DATE = fieldList('invoice_date', 'invoiceDate', 'created_at');
const INVOICE_TEXT = fieldList('description', 'notes');
const INVOICE_QUANTITY = fieldList('item_number', 'quantity');
const INVOICE_RATE = fieldList('unit_price', 'rate');
const INVOICE_STATUS = fieldList('display_status', 'payment_status', 'status');
const ITEM_TEXT = fieldList('description', 'item_name', 'name');
const ITEM_QUANTITY = fieldList('quantity', 'qty', 'item_number');
const ITEM_RATE = fieldList('unit_price', 'rate', 'item_price');
const CURRENCY = fieldList('original_currency', 'currency');
const EXCHANGE_RATE = fieldList('exchange_rate', 'fx_rate');
const POSTED_AT = fieldList('created_at', 'posted_at', 'updated_at');

const EXPENSE_ID = fieldList('id', 'expense_id', 'reference');
const ROUTE_NUMBER = fieldList('route_number', 'routeNumber');
const DIRECTION = fieldList('route_type', 'routeType', 'going_return');
const EXPENSE_TEXT = fieldList('description', 'narration', 'notes');
const EXPENSE_QUANTITY = fieldList('item_number', 'quantity', 'qty');
const UNIT = fieldList('unit', 'uom');
const UNIT_PRICE = fieldList('item_price', 'unit_price', 'rate');
const EXPENSE_CURRENCY = fieldList('original_currency', 'currency', 'expense_currency');
const EXPENSE_STATUS = fieldList('status', 'payment_status');

const PAYING_ACCOUNTS = fieldList('payment_account_names', 'payment_accounts');
const PAYMENT_ACCOUNT = fieldList('payment_account_name', 'account_name', 'bank_name');
const OWN_ACCOUNT = fieldList('account_name', 'bank_name');
const PAYMENT_REFERENCE = fieldList('reference', 'receipt_number', 'description', 'id');
const PAYMENT_DATE = fieldList('payment_date', 'paid_at', 'created_at');
/**
 * A payment's `currency` goes before its `original_currency`, the reverse of the order for
 * invoices and expenses.
 */
const PAYMENT_CURRENCY = fieldList('currency', 'original_currency');
/**
 * On an invoice the other party pays, so payer names come first; on an expense it receives the
 * money, so the next list starts with the payee.
 */
const INVOICE_PAYER = fieldList('payer_name', 'payee_name', 'customer_name', 'supplier_name');
const EXPENSE_PAYEE = fieldList('payee_name', 'payer_name', 'supplier_name');

/** A detail from the invoice's items, or else from the invoice itself. */
function itemFact(invoice: JsonRecord, ofItem: FieldList, ofInvoice: FieldList): string {
  // An `invoice_items` array is used even when it is empty; `items` counts only when there is no
  // such array.
  const items = readRecords(Array.isArray(invoice.invoice_items) ? invoice.invoice_items : invoice.items);
  // Each item gives one text, so two items with quantities 10 and 5 show "10; 5" and not 15.
  const facts = items.map((item) => firstFilledText(item, ofItem));
  return joinFilled(facts, '; ') || firstFilledText(invoice, ofInvoice) || NOT_RECORDED;
}

const invoiceTable = createReportTable({
  'Invoice # / ID': (invoice) => firstFilledText(invoice, INVOICE_NUMBER) || NOT_RECORDED,
  Date: (invoice) => exportDateFromRow(invoice, INVOICE_DATE) || NOT_RECORDED,
  Customer: (invoice) => invoiceCustomerName(invoice) || NOT_RECORDED,
  Route: routeCorridorLabel,
  'Items / description': (invoice) => itemFact(invoice, ITEM_TEXT, INVOICE_TEXT),
  Qty: (invoice) => itemFact(invoice, ITEM_QUANTITY, INVOICE_QUANTITY),
  Rate: (invoice) => itemFact(invoice, ITEM_RATE, INVOICE_RATE),
  'Original currency': invoiceCurrency,
  'Original amount': originalAmount,
  'Exchange rate': (invoice) => firstFilledText(invoice, EXCHANGE_RATE) || NOT_RECORDED,
  'Reporting amount (TZS)': (invoice) => currencyCell(pickAmount(invoice)),
  'Received payments': (invoice) => currencyCell(readReceivedAmount(invoice)),
  Outstanding: (invoice) => currencyCell(outstandingAmount(invoice)),
  Status: (invoice) => firstFilledText(invoice, INVOICE_STATUS) || NOT_RECORDED,
  'Posted / issued by': (invoice, context) => invoicePostedByName(invoice, context) || NOT_RECORDED,
  'Posted at': (invoice) => exportDateFromRow(invoice, POSTED_AT) || NOT_RECORDED,
});

const expenseTable = createReportTable({
  'Expense ID': (expense) => firstFilledText(expense, EXPENSE_ID) || UNKNOWN_VALUE,
  'Expense date': (expense) => readExpenseDay(expense) || UNKNOWN_VALUE,
  'Posted at': (expense) => exportDateFromRow(expense, POSTED_AT) || UNKNOWN_VALUE,
  'Route #': (expense) => firstFilledText(expense, ROUTE_NUMBER) || UNKNOWN_VALUE,
  'Going / Return': (expense) => firstFilledText(expense, DIRECTION) || UNKNOWN_VALUE,
  'Type / category': (expense) => expenseTypeLabel(expense) || expenseCategoryLabel(expense) || UNKNOWN_VALUE,
  Description: (expense) => firstFilledText(expense, EXPENSE_TEXT) || expenseLineTitle(expense),
  Qty: (expense) => firstFilledText(expense, EXPENSE_QUANTITY) || UNKNOWN_VALUE,
  Unit: (expense) => firstFilledText(expense, UNIT) || UNKNOWN_VALUE,
  'Unit price': (expense) => numericCell(firstFilledText(expense, UNIT_PRICE)) || UNKNOWN_VALUE,
  'Line total (TZS)': (expense) => currencyCell(pickAmount(expense)),
  'Original currency': (expense) => firstFilledText(expense, EXPENSE_CURRENCY) || 'TZS',
  'Exchange rate': (expense) => firstFilledText(expense, EXCHANGE_RATE) || UNKNOWN_VALUE,
  'Supplier / payee': (expense) => expenseSupplierName(expense) || UNKNOWN_VALUE,
  'Bank / payment account(s)': expenseBankAccountLabel,
  Paid: (expense) => currencyCell(paidAmount(expense)),
  // Read from the record and not worked out as total minus paid, so a mismatch in the source stays
  // visible.
  Unpaid: (expense) => currencyCell(amountOrZero(expense.unpaid_amount)),
  Status: (expense) => firstFilledText(expense, EXPENSE_STATUS) || (paidAmount(expense) > 0 ? 'paid' : UNKNOWN_VALUE),
  'Posted by': expensePostedByName,
  'Payment refs': expensePaymentRefsLabel,
});

/**
 * Upper case makes the later comparison with 'USD' work for "usd" too. No currency at all means
 * TZS.
 */
function currencyOf(row: JsonRecord, fields = CURRENCY): string {
  return firstFilledText(row, fields).toUpperCase() || 'TZS';
}

/** Only invoices without a type name their currency in another field. */
function invoiceCurrency(invoice: JsonRecord): string {
  return fieldText(invoice.invoice_type) ? readInvoiceCurrency(invoice).toUpperCase() : currencyOf(invoice);
}

function originalAmount(invoice: JsonRecord): ReportCell {
  const currency = invoiceCurrency(invoice);
  // An `original_amount` of 0 counts as missing, and a USD invoice then tries its dollar amount.
  // If that is 0 as well, the reporting amount is shown without passing the currency on, so that a
  // TZS figure isn't labelled as dollars.
  const amount = amountOrZero(invoice.original_amount) || (currency === 'USD' ? readDollarAmount(invoice) : 0);
  return amount === 0 ? currencyCell(pickAmount(invoice)) : currencyCell(amount, currency);
}

function paidAmount(expense: JsonRecord): number {
  // A paid amount of 0 falls through to the payments: two of 300 and 200 give 500.
  return amountOrZero(expense.paid_amount) || sumAmounts(expensePayments(expense), paymentAmount);
}

export function expenseBankAccountLabel(expense: JsonRecord): string {
  const payments = expensePayments(expense);
  const accounts = payments.map((payment) => firstFilledText(payment, PAYMENT_ACCOUNT));
  const named =
    firstFilledText(expense, PAYING_ACCOUNTS) || joinFilled(accounts, '; ') || firstFilledText(expense, OWN_ACCOUNT);
  // Money paid with no payment behind it is a gap in the records. If payments exist but no account
  // is named, or if nothing was paid, the account is unknown.
  return named || (payments.length === 0 && paidAmount(expense) > 0 ? NOT_RECORDED : UNKNOWN_VALUE);
}

/**
 * Such as "450,000 CRDB TZS R-17 | 50,000 Petty cash". For a paid expense without payments, says why there are none.
 */
export function expensePaymentRefsLabel(expense: JsonRecord): string {
  // The fixed locale keeps the commas in "450,000" whatever the language of the device. The
  // reference is checked for UUIDs because the last field in its list is the id.
  const payments = expensePayments(expense).map((payment) =>
    joinFilled(
      [
        paymentAmount(payment).toLocaleString('en-US'),
        firstFilledText(payment, PAYMENT_ACCOUNT),
        firstFilledText(payment, PAYMENT_REFERENCE, looksLikeUuid),
      ],
      ' ',
    ),
  );
  if (payments.length > 0) return payments.join(' | ');
  return paidAmount(expense) > 0 ? missingPayments(expense) : UNKNOWN_VALUE;
}

/** Distinguishes payments that couldn't be loaded from payments that nobody has recorded. */
function missingPayments(row: JsonRecord): string {
  return row._payments_status === 'failed_fetch' ? 'Failed to fetch' : NOT_RECORDED;
}

/** Prepares long lists line by line, so that the app still responds to taps. */
export function* prepareMoneyTables(
  invoices: Rows,
  expenses: Rows,
  context: TruckExportContext,
): Generator<void, void> {
  // Nothing runs until the caller asks for the first step, and each `yield` hands control back
  // after one record. The rows are not handed out here; the functions below ask `rowsOf` for
  // theirs again.
  for (const invoice of invoices) {
    invoiceTable.rowsOf([invoice], context);
    yield;
  }
  for (const expense of expenses) {
    expenseTable.rowsOf([expense], context);
    // The fuel facts are kept per object, so this helps only if the totals later get the same
    // expense objects and not copies.
    readFuelDetails(expense);
    yield;
  }
}

export function invoicesTableRowsForSingleTrip(invoices: Rows, context: TruckExportContext = {}): readonly ReportRow[] {
  const rows = invoiceTable.rowsOf(invoices, context);
  // The placeholder is made from the header, so it keeps the right number of cells when a column
  // is added.
  const none = invoiceTable.header.map((_, column) => (column === 0 ? 'Invoice not issued' : NOT_RECORDED));
  return [invoiceTable.header, ...(rows.length > 0 ? rows : [none])];
}

export function routeExpensesTableRowsForSingleTrip(
  expenses: Rows,
  context: TruckExportContext = {},
): readonly ReportRow[] {
  const rows = expenseTable.rowsOf(expenses, context);
  // The text finds its column by title, so renaming 'Description' in the table means changing it
  // here as well.
  const none = expenseTable.header.map((title) => (title === 'Description' ? 'No expense lines' : NOT_RECORDED));
  return [expenseTable.header, ...(rows.length > 0 ? rows : [none])];
}

/**
 * This order binds the rows that are written as plain arrays: the placeholder below and both kinds
 * of row in `allocationRows` have ten cells in the same order.
 */
const ALLOCATION_COLUMNS: ReportRow = [
  'Payment date',
  'Reference',
  'Pays invoice/expense',
  'Payer / recipient',
  'Bank / cash account',
  'Currency',
  'Amount',
  'Allocation',
  'Recorded by',
  'Timestamp',
];
const NO_ALLOCATIONS: ReportRow = [
  NOT_APPLICABLE,
  UNKNOWN_VALUE,
  'No payment allocations on this route/trip',
  NOT_APPLICABLE,
  NOT_APPLICABLE,
  'TZS',
  '0',
  '0',
  NOT_APPLICABLE,
  NOT_APPLICABLE,
];

/** All payments, each with the invoice or expense that it pays. */
export function paymentAllocationTableRows(
  invoices: Rows,
  expenses: Rows,
  context: TruckExportContext = {},
): readonly ReportRow[] {
  // Invoices come before expenses. Only expenses set `partyOfSum`, so an invoice with nothing but
  // a paid total shows the text for missing payments where the customer would stand.
  const rows = [
    ...invoices.flatMap((invoice) =>
      allocationRows(invoice, context, {
        payments: readInvoicePayments(invoice),
        target: `Invoice ${firstFilledText(invoice, INVOICE_NUMBER) || UNKNOWN_VALUE}`,
        payer: INVOICE_PAYER,
        party: invoiceCustomerName(invoice),
      }),
    ),
    ...expenses.flatMap((expense) =>
      allocationRows(expense, context, {
        payments: expensePayments(expense),
        target: `Expense ${firstFilledText(expense, EXPENSE_ID) || UNKNOWN_VALUE}`,
        payer: EXPENSE_PAYEE,
        party: expenseSupplierName(expense),
        partyOfSum: expenseSupplierName(expense) || NOT_RECORDED,
      }),
    ),
  ];
  return [ALLOCATION_COLUMNS, ...(rows.length > 0 ? rows : [NO_ALLOCATIONS])];
}

interface Allocations {
  readonly payments: Rows;
  readonly target: string;
  readonly payer: FieldList;
  /** Name of the payer or recipient, in case the payment doesn't have one. */
  readonly party: string;
  /** Replaces `party` if only the total of the payments is known. */
  readonly partyOfSum?: string;
}

function allocationRows(row: JsonRecord, context: TruckExportContext, of: Allocations): readonly ReportRow[] {
  const { payments, target, payer, party } = of;
  const paid = amountOrZero(row.paid_amount);
  if (payments.length === 0) {
    if (paid <= 0) return [];
    const missing = missingPayments(row);
    // Only a failed load gets the advice to retry, because another export can't find payments that
    // were not recorded.
    const advice = missing === NOT_RECORDED ? missing : `${missing} — Retry export`;
    const sum = currencyCell(paid);
    // One row stands for all the payments, so the paid total appears under both 'Amount' and
    // 'Allocation'.
    return [[missing, missing, target, of.partyOfSum ?? missing, missing, 'TZS', sum, sum, missing, advice]];
  }
  return payments.map((payment) => {
    const currency = currencyOf(payment, PAYMENT_CURRENCY);
    // With `??` an `allocated_amount` of 0 stays 0, while null moves on to `amount_paid` and then
    // to `amount`. The party of the whole record steps in only if the payment names nobody.
    return [
      exportDateFromRow(payment, PAYMENT_DATE) || UNKNOWN_VALUE,
      firstFilledText(payment, PAYMENT_REFERENCE, looksLikeUuid) || UNKNOWN_VALUE,
      target,
      firstFilledText(payment, payer) || party || UNKNOWN_VALUE,
      firstFilledText(payment, PAYMENT_ACCOUNT) || UNKNOWN_VALUE,
      currency,
      currencyCell(paymentAmount(payment), currency),
      currencyCell(amountOrZero(payment.allocated_amount ?? payment.amount_paid ?? payment.amount), currency),
      expensePostedByName(payment, context),
      exportDateFromRow(payment, POSTED_AT) || UNKNOWN_VALUE,
    ];
  });
}

/** Expenses whose total isn't paid plus unpaid. The report only lists them and changes nothing in the books. */
export function expenseSourceExceptionRows(expenses: Rows): readonly ReportRow[] {
  // The rows have three cells and no header. Expenses that add up drop out through the empty
  // array.
  return expenses.flatMap((expense) => {
    const mismatch = mismatchOf(expense);
    const id = firstFilledText(expense, EXPENSE_ID) || NOT_RECORDED;
    return mismatch ? [['EXCEPTION', id, `Source mismatch: ${mismatch}. Ledger not changed.`]] : [];
  });
}

function mismatchOf(expense: JsonRecord): string {
  const total = pickAmount(expense);
  // Only `paid_amount` counts here, without the sum of payments that `paidAmount` falls back on,
  // so the check compares the record's own figures.
  const paid = amountOrZero(expense.paid_amount);
  const unpaid = amountOrZero(expense.unpaid_amount);
  // A difference of up to 1 is accepted: a total of 1000 passes with 400 + 599.5 but is reported
  // with 400 + 500. Records without a total, or with neither a paid nor an unpaid amount, can't be
  // compared and are skipped.
  if (total <= 0 || paid + unpaid <= 0 || Math.abs(total - paid - unpaid) <= 1) return '';
  return paid === 0
    ? `total ${total} vs unpaid ${unpaid} (paid ${paid}); delta ${roundToCents(unpaid - total)}`
    : `total ${total} ≠ paid ${paid} + unpaid ${unpaid}`;
}
