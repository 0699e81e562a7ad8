/*
 * Turns the bundle of a truck's period into lines of text for the screen. Invoices and expenses
 * are matched to trips by trip id, and those without an id go to a list of their own. The same
 * helpers format a line in both places, so an invoice reads alike with or without a trip. Totals
 * are in TZS only, while amounts in dollars still show as lines.
 */
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText, joinFilled } from '@/core/json/recordFields';
import { amountOrNull } from '@/core/money/amounts';
import { readInvoiceDate, readInvoiceNumber, readInvoiceParty } from '@/records/invoices/invoiceParties';
import { formatAmount } from '@/records/owners/ownerReportLabels';
import { tripIdFromExpense, tripIdFromInvoice } from '@/reports/trucks/rowReaders';
import type { TruckDateRangeExportBundle } from '@/reports/trucks/truckPeriod';
import { indirectTableRows } from '@/reports/trucks/truckTables';
import { reportCellText } from '@/reports/writers/reportModel';

type Rows = readonly JsonRecord[];

/** An income or expense, as two lines of text. */
export interface MoneyLine {
  readonly title: string;
  readonly details: string;
}

export interface TripMoneyDetails {
  readonly key: string;
  readonly title: string;
  readonly summary: string;
  readonly invoices: readonly MoneyLine[];
  readonly expenses: readonly MoneyLine[];
}

/**
 * In this and the lists below, the order matters: the first filled field wins. The key has to
 * equal the trip id read from invoices and expenses, so trip_id comes before the trip's number.
 */
const TRIP_KEY = fieldList('trip_id', 'id', 'trip_number', 'tripNumber');
const TRIP_NUMBER = fieldList('trip_number', 'tripNumber');
const TRIP_STATUS = fieldList('trip_status', 'status');
const TRIP_START = fieldList('trip_start_date', 'start_date', 'created_at');
const ROUTE = fieldList('route_number', 'route_from', 'initial_location');
const INVOICE_STATUS = fieldList('status', 'payment_status');
const EXPENSE_DATE = fieldList('expense_date', 'expenseDate', 'created_at');
const TYPE = fieldList('type_name', 'name', 'description');
const EXPENSE_TYPE = fieldList('expense_type_name', 'type_name', 'expense_name', 'description');
const SUPPLIER = fieldList('supplier_name', 'account_name');

/**
 * The amount means nothing without isDollars. Check it before adding amounts up.
 */
interface Money {
  readonly amount: number;
  readonly isDollars: boolean;
}

/** Some invoices have only a USD amount. It must not be added to a total in TZS. */
function invoiceMoney(invoice: JsonRecord): Money {
  const amount = amountOrNull(invoice.total_amount);
  const dollars = amountOrNull(invoice.total_amount_usd);
  // Dollars count only if the TZS amount is missing or 0. Null with 500 USD gives 500 USD, 1000
  // with 0 USD gives 1000 TZS, and an invoice with both amounts filled counts in TZS. With
  // neither, the result is 0 TZS.
  return !amount && dollars ? { amount: dollars, isDollars: true } : { amount: amount ?? 0, isDollars: false };
}

function expenseAmount(expense: JsonRecord): number {
  // Only a missing total falls through to the next field. A total read as 0 stands, even if the
  // other amount is filled.
  return amountOrNull(expense.total_amount) ?? amountOrNull(expense.amount) ?? 0;
}

function invoiceLine(invoice: JsonRecord): MoneyLine {
  const { amount, isDollars } = invoiceMoney(invoice);
  // The order is fixed, and an empty fact becomes a dash instead of being dropped, so each fact
  // keeps its place in the line.
  const facts = [
    readInvoiceDate(invoice).slice(0, 10),
    readInvoiceParty(invoice),
    textOf(invoice, ROUTE),
    textOf(invoice, INVOICE_STATUS),
  ];
  return {
    title: `${readInvoiceNumber(invoice) || '—'} · ${formatAmount(amount)} ${isDollars ? 'USD' : 'TZS'}`,
    details: facts.map((fact) => fact || '—').join(' · '),
  };
}

function expenseLine(expense: JsonRecord): MoneyLine {
  const { expense_type: named } = expense;
  // The type may come as a nested record, whose name is preferred. If it is something else, such
  // as a bare id, or has no name, the expense's own fields are tried.
  const type = (isJsonRecord(named) && firstFilledText(named, TYPE)) || firstFilledText(expense, EXPENSE_TYPE);
  return {
    title: `${type || 'Expense'} · ${formatAmount(expenseAmount(expense))} TZS`,
    details: [dayOf(expense, EXPENSE_DATE), textOf(expense, SUPPLIER), fieldText(expense.status) || '—'].join(' · '),
  };
}

function textOf(row: JsonRecord, fields: ReturnType<typeof fieldList>): string {
  return firstFilledText(row, fields) || '—';
}

function dayOf(row: JsonRecord, fields: ReturnType<typeof fieldList>): string {
  // Keeps the day of a timestamp: "2026-03-05T08:30:00Z" becomes "2026-03-05". The dash for a
  // missing date is shorter than ten characters and stays as it is.
  return textOf(row, fields).slice(0, 10);
}

/** All trips of the period, each with its income and costs. */
export function buildTripMoneyDetails({
  filteredTrips,
  filteredInvoices,
  filteredExpenses,
}: TruckDateRangeExportBundle): readonly TripMoneyDetails[] {
  return filteredTrips.map((trip) => {
    const key = firstFilledText(trip, TRIP_KEY);
    const invoices = filteredInvoices.filter((invoice) => tripIdFromInvoice(invoice) === key);
    const expenses = filteredExpenses.filter((expense) => tripIdFromExpense(expense) === key);
    // Dollar invoices add 0 here but stay in the list below. With 1000 TZS and 500 USD, the
    // revenue is 1000.
    const revenue = sumOf(invoices, (invoice) => {
      const { amount, isDollars } = invoiceMoney(invoice);
      return isDollars ? 0 : amount;
    });
    const cost = sumOf(expenses, expenseAmount);
    // The title falls back from the trip's number to the first eight characters of the key, then
    // to a dash. The profit is negative if the expenses exceed the revenue.
    return {
      key,
      title: `Trip ${firstFilledText(trip, TRIP_NUMBER) || key.slice(0, 8) || '—'}`,
      summary: `${textOf(trip, TRIP_STATUS)} · Start ${dayOf(trip, TRIP_START)} · Revenue ${formatAmount(revenue)} · Expenses ${formatAmount(cost)} · Profit ${formatAmount(revenue - cost)}`,
      invoices: invoices.map(invoiceLine),
      expenses: expenses.map(expenseLine),
    };
  });
}

/**
 * Gives 0 for no rows, so a trip without invoices shows a revenue of zero.
 */
function sumOf(rows: Rows, amountOf: (row: JsonRecord) => number): number {
  return rows.reduce((sum, row) => sum + amountOf(row), 0);
}

/** Invoices and expenses that belong to no trip. */
export function buildUnassignedMoneyLines(bundle: TruckDateRangeExportBundle): readonly MoneyLine[] {
  const invoices = bundle.filteredInvoices.filter((invoice) => !tripIdFromInvoice(invoice)).map(invoiceLine);
  const expenses = bundle.filteredExpenses.filter((expense) => !tripIdFromExpense(expense)).map(expenseLine);
  // An invoice's title begins with its number alone, which wouldn't tell what it is in a mixed
  // list. An expense already begins with its type or the word "Expense".
  return [...invoices.map((line) => ({ ...line, title: `Invoice ${line.title}` })), ...expenses];
}

export function buildIndirectExpenseLines({ filteredIndirect }: TruckDateRangeExportBundle): readonly MoneyLine[] {
  // Skips the first row of the table and reads the others by position as name, date and amount. A
  // change to the column order of that table has to be repeated here.
  const [, ...rows] = indirectTableRows(filteredIndirect);
  return rows.map(([name, date, amount]) => ({
    title: joinFilled([reportCellText(name), reportCellText(amount) || '—'], ' · '),
    details: `Date: ${reportCellText(date) || '—'}`,
  }));
}
