/*
 * Builds the tables that the truck's reports share: truck details, trips, money summary, diesel,
 * border, indirect expenses and transactions. The functions take plain records and return rows
 * with a header first, except that an empty transaction list gives a short message instead. They
 * keep no state, so callers may use them in any order and put their own headings around them.
 * Truck-wide money comes from `TruckReportTotals`, while the diesel and border tables are added up
 * from the expense lines they are given. The by-trip tables share one helper, which also handles
 * expenses without a trip.
 */
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { codeToWords } from '@/core/text/codeToWords';
import { readActiveFlag } from '@/records/activeFlag';
import { monthlyIndirectAmount, readMonthlyExpenseDate } from '@/records/expenses/monthly/monthlyExpenses';
import { isTechnicalPreviewColumn } from '@/records/previewColumns';
import { formatExportDateCell } from '@/reports/writers/exportDates';
import { printedFieldCell } from '@/reports/writers/recordSheet';
import { type ReportRow, reportCellText } from '@/reports/writers/reportModel';

import {
  aggregateBorderFromExpenses,
  aggregateDieselFromExpenses,
  type ExpenseLineTotals,
  type FuelTotals,
} from './expenseLines';
import { readBrandDisplay, readOwnerDisplayName, readTrailerDisplay, tripDriverName } from './nameReaders';
import { currencyCell, formatTzsDigits, NOT_APPLICABLE, NOT_RECORDED, UNKNOWN_VALUE } from './reportTable';
import {
  exportDateFromRow,
  groupRowsById,
  outstandingAmount,
  readReceivedAmount,
  readTripId,
  readTripLabel,
  sumAmounts,
  tripIdFromExpense,
  tripIdFromInvoice,
} from './rowReaders';

type Rows = readonly JsonRecord[];

/** A truck's revenue, costs and profit in TZS. Reports print these totals and never recalculate them from the lists. */
export interface TruckReportTotals {
  readonly tripInvoice: number;
  readonly routeExpense: number;
  /**
   * Printed as revenue minus route expenses, before indirect costs. `truckNetProfit` is the figure
   * after them.
   */
  readonly tripProfit: number;
  readonly totalIndirect: number;
  readonly truckNetProfit: number;
  readonly totalInvoiceList: number;
  /** The fields from here on are only set in an owner's full report. */
  readonly invoiceReceivedTzs?: number;
  readonly invoiceUnpaidTzs?: number;
  readonly paymentsReceivedOnPaymentDateTzs?: number;
  readonly invoicedOnInvoiceDateTzs?: number;
  readonly continuityInvoiceTotalTzs?: number;
  /**
   * Decides whether the two continuity rows are printed at all. A missing count is treated as 0,
   * which hides the amount as well.
   */
  readonly continuityInvoiceCount?: number;
}

export const PLATE_FIELDS = fieldList('registration_number', 'registrationNumber');
export const REGISTRATION_NAME_FIELDS = fieldList('registration_name', 'registrationName');
const OWNER_PHONE = fieldList('owner_phone_number', 'ownerPhone');
const STATUS = fieldList('status');

export const TRIP_STATUS_FIELDS = fieldList('trip_status', 'status');
export const START_DATE_FIELDS = fieldList('start_date', 'startDate');
/**
 * Fields that by themselves say a trip has ended. `end_date` isn't among them, because it can also
 * hold a plan; `tripEnds` decides which of the two it is.
 */
const ACTUAL_END = fieldList('completed_at', 'closed_at', 'actual_end_date');
const END_DATE = fieldList('end_date', 'endDate');
const PLANNED_END = fieldList('end_date', 'endDate', 'planned_end_date');

const INDIRECT_NAME = fieldList('expense_name', 'expenseName', 'name', 'description');
const INDIRECT_SUPPLIER = fieldList('supplier_name', 'supplierName', 'supplier.supplier_name', 'supplier.name');

/**
 * The scope shown when the truck record has no `financeScope` of its own.
 */
const ALL_DATES = 'All dates · TZS route invoices, route expenses, and monthly indirect';
/** Later transactions rarely have additional fields. */
const RECORDS_WITH_COLUMNS = 50;

/** Without `totals`, the totals in the truck's own record are used. */
export function truckInfoFriendlyRows(truck: JsonRecord, totals?: TruckReportTotals): readonly ReportRow[] {
  const fact = (fields: FieldList) => firstFilledText(truck, fields) || UNKNOWN_VALUE;
  // Only a missing total falls back to the truck record. A given total of 0 is printed as 0, even
  // if the record holds another amount.
  const total = (given: number | undefined, name: string) => currencyCell(given ?? amountOrZero(truck[name]));
  return [
    ['Field', 'Value'],
    ['Truck number', fact(PLATE_FIELDS)],
    ['Registration name', fact(REGISTRATION_NAME_FIELDS)],
    ['Brand', readBrandDisplay(truck) || UNKNOWN_VALUE],
    ['Owner', readOwnerDisplayName(truck) || UNKNOWN_VALUE],
    ['Owner phone', fact(OWNER_PHONE)],
    ['Trailer', readTrailerDisplay(truck) || UNKNOWN_VALUE],
    ['Status', truckActiveLabel(truck)],
    ['On trip now', isOnTrip(truck) ? 'Yes' : 'No'],
    ['Scope', fieldText(truck.financeScope) || ALL_DATES],
    ['Total invoices (TZS)', total(totals?.tripInvoice, 'total_truck_invoice')],
    ['Total route expenses (TZS)', total(totals?.routeExpense, 'total_truck_expenses')],
    ['Total indirect / monthly (TZS)', total(totals?.totalIndirect, 'total_truck_monthly_indirect')],
    ['Net profit (TZS)', total(totals?.truckNetProfit, 'total_truck_net_profit')],
  ];
}

function truckActiveLabel(truck: JsonRecord): string {
  const isActive = readActiveFlag(truck);
  // `null` means the flag gives no answer, which is different from inactive, so the status text of
  // the record is shown instead.
  if (isActive === null) return firstFilledText(truck, STATUS) || UNKNOWN_VALUE;
  return isActive ? 'Active' : 'Inactive';
}

function isOnTrip(truck: JsonRecord): boolean {
  // Once the field exists it decides alone: a count of 0 means "No", even if `isOnTrip` is true.
  // Records without the field are judged by `isOnTrip`, as `true` or as the text "1".
  if ('open_trip_count' in truck) return amountOrZero(truck.open_trip_count) > 0;
  return truck.isOnTrip === true || fieldText(truck.isOnTrip) === '1';
}

export function tripsTableRows(trips: Rows, invoices: Rows): readonly ReportRow[] {
  const invoicesByTrip = groupRowsById(invoices, tripIdFromInvoice);
  const header = [
    'Trip #',
    'Status',
    'Driver',
    'Start date',
    'End date (actual)',
    'Planned end (if any)',
    'Revenue (TZS)',
    'Received (TZS)',
    'Outstanding (TZS)',
    'Expenses (TZS)',
    'Profit (TZS)',
  ];
  const rows = trips.map((trip) => {
    const id = readTripId(trip);
    // A trip without an id gets an empty list. Looking up its empty id would give it all the
    // invoices that belong to no trip.
    const ofTrip = (id && invoicesByTrip.get(id)) || [];
    // Revenue and expenses come from the trip record, but received and outstanding amounts are
    // summed from the invoices in the list. The columns therefore don't have to add up when the
    // list holds only some of the trip's invoices. A trip total of 1000 with expenses of 400
    // prints a profit of 600, whatever the list contains.
    const revenue = amountOrZero(trip.total_trip_invoice);
    const expenses = amountOrZero(trip.total_trip_expenses);
    return [
      readTripLabel(trip),
      firstFilledText(trip, TRIP_STATUS_FIELDS),
      tripDriverName(trip),
      exportDateFromRow(trip, START_DATE_FIELDS),
      ...tripEnds(trip),
      currencyCell(revenue),
      currencyCell(sumAmounts(ofTrip, readReceivedAmount)),
      currencyCell(sumAmounts(ofTrip, outstandingAmount)),
      currencyCell(expenses),
      currencyCell(revenue - expenses),
    ];
  });
  return [header, ...rows];
}

/**
 * When a trip ended, and when it was planned to end. Finished trips often have only one end date, which then counts as
 * the actual one.
 */
function tripEnds(trip: JsonRecord): readonly [actual: string, planned: string] {
  // The status is compared in lower case, so "Closed" and "COMPLETED" count too.
  const isOver = ['closed', 'completed'].includes(firstFilledText(trip, TRIP_STATUS_FIELDS).toLowerCase());
  // A real end field wins whatever the status is. `end_date` stands in for it only when the trip
  // is over; for a trip under way it remains a plan.
  const actual = exportDateFromRow(trip, ACTUAL_END) || (isOver ? exportDateFromRow(trip, END_DATE) : '');
  const planned = exportDateFromRow(trip, PLANNED_END);
  // A plan equal to the actual end isn't repeated. A closed trip with only an `end_date` shows it
  // as actual, with the plan not applicable. An open trip with the same field shows the end as not
  // recorded and the date as planned. If `completed_at` and `end_date` differ, both are shown.
  return [actual || NOT_RECORDED, planned && planned !== actual ? planned : NOT_APPLICABLE];
}

export function summaryRows(totals: TruckReportTotals): readonly ReportRow[] {
  // Returns a list of one row or none, so that it can be spread into the table. Missing and
  // non-finite amounts leave no row, but 0 does get one, because a known zero is information.
  const known = (label: string, amount: number | undefined) =>
    amount !== undefined && Number.isFinite(amount) ? [[label, currencyCell(amount)]] : [];
  const continuity = totals.continuityInvoiceCount ?? 0;
  return [
    ['Item', 'Amount (TZS)'],
    ['Trip revenue (invoices)', currencyCell(totals.tripInvoice)],
    ...known('Invoiced (invoice date in period)', totals.invoicedOnInvoiceDateTzs),
    ...known('Payments received (payment date in period)', totals.paymentsReceivedOnPaymentDateTzs),
    ...known('Received (balance formula / paid on rows)', totals.invoiceReceivedTzs),
    ...known('Outstanding unpaid invoices', totals.invoiceUnpaidTzs),
    ...(continuity > 0
      ? [
          ['Trip-continuity invoices (out of period)', currencyCell(totals.continuityInvoiceTotalTzs ?? 0)],
          ['Continuity invoice count', String(continuity)],
        ]
      : []),
    ['Route expenses', currencyCell(totals.routeExpense)],
    ['Trip profit (revenue − expenses)', currencyCell(totals.tripProfit)],
    ['Indirect / monthly expenses', currencyCell(totals.totalIndirect)],
    ['Net profit (after indirect)', currencyCell(totals.truckNetProfit)],
  ];
}

/**
 * A quantity of zero, below zero or `NaN` is printed as "0".
 */
export function formatFuelLitres({ totalQty }: FuelTotals): string {
  return totalQty > 0 ? formatTzsDigits(totalQty) : '0';
}

export function dieselSummaryRows(expenses: Rows): readonly ReportRow[] {
  // The lines and the amount come from one pass over all the expenses given, with or without a
  // trip. The by-trip table below splits the same kind of totals up.
  const fuel = aggregateDieselFromExpenses(expenses);
  return [
    ['Item', 'Value'],
    ['Diesel / Fuel lines', String(fuel.lineCount)],
    ['Total diesel & fuel quantity (L)', formatFuelLitres(fuel)],
    ['Total diesel & fuel amount (TZS)', currencyCell(fuel.totalAmount)],
  ];
}

export function borderSummaryRows(expenses: Rows): readonly ReportRow[] {
  const border = aggregateBorderFromExpenses(expenses);
  return [
    ['Item', 'Value'],
    ['Border expense lines', String(border.lineCount)],
    ['Total border amount (TZS)', currencyCell(border.totalAmount)],
  ];
}

export function dieselByTripRows(trips: Rows, expenses: Rows): readonly ReportRow[] {
  return [
    ['Trip #', 'Diesel & fuel qty (L)', 'Diesel & fuel amount (TZS)', 'Lines'],
    ...totalsByTrip(trips, expenses, aggregateDieselFromExpenses, (fuel) => [
      formatFuelLitres(fuel),
      currencyCell(fuel.totalAmount),
      String(fuel.lineCount),
    ]),
  ];
}

export function borderByTripRows(trips: Rows, expenses: Rows): readonly ReportRow[] {
  return [
    ['Trip #', 'Border amount (TZS)', 'Lines'],
    ...totalsByTrip(trips, expenses, aggregateBorderFromExpenses, (border) => [
      currencyCell(border.totalAmount),
      String(border.lineCount),
    ]),
  ];
}

/** One row per trip, even if it has no such expenses, and one row for expenses without a trip. */
function totalsByTrip<Totals extends ExpenseLineTotals>(
  trips: Rows,
  expenses: Rows,
  aggregate: (expenses: Rows) => Totals,
  cellsOf: (totals: Totals) => ReportRow,
): readonly ReportRow[] {
  // Expenses without a trip are in the group with the empty id, which is read again below for the
  // "Unassigned" row.
  const byTrip = groupRowsById(expenses, tripIdFromExpense);
  // Trips without an id are left out here, or each of them would show the totals of the unassigned
  // expenses.
  const rows = trips
    .filter((trip) => readTripId(trip) !== '')
    .map((trip) => [readTripLabel(trip), ...cellsOf(aggregate(byTrip.get(readTripId(trip)) ?? []))]);
  const unassigned = aggregate(byTrip.get('') ?? []);
  // Depends on the number of matching lines, not on their amount, so unassigned lines that add up
  // to 0 still get their row.
  if (unassigned.lineCount > 0) rows.push(['Unassigned', ...cellsOf(unassigned)]);
  // With no trips and no unassigned lines, one row of zero totals is returned, so the table isn't
  // just a header. `unassigned` is certain to have no lines at this point.
  return rows.length > 0 ? rows : [[UNKNOWN_VALUE, ...cellsOf(unassigned)]];
}

export function indirectTableRows(expenses: Rows): readonly ReportRow[] {
  // The cells of a row must stay in the order of this header, as nothing else ties them together.
  return [
    ['Expense name', 'Date', 'Amount (TZS)', 'Status', 'Paid (TZS)', 'Unpaid (TZS)', 'Supplier'],
    ...expenses.map((expense) => [
      firstFilledText(expense, INDIRECT_NAME),
      formatExportDateCell(readMonthlyExpenseDate(expense)),
      currencyCell(monthlyIndirectAmount(expense)),
      firstFilledText(expense, STATUS),
      currencyCell(amountOrZero(expense.paid_amount)),
      currencyCell(amountOrZero(expense.unpaid_amount)),
      firstFilledText(expense, INDIRECT_SUPPLIER) || UNKNOWN_VALUE,
    ]),
  ];
}

/** Transactions have no fixed fields. The columns are the readable fields of the first transactions. */
export function transactionsTableRows(transactions: Rows): readonly ReportRow[] {
  // The one case without a proper header: a title row and a message, so the result has two rows
  // rather than none.
  if (transactions.length === 0) return [['Ujumbe'], ['Hakuna transactions kwa lori hili.']];
  // Technical columns and nested objects are left out. A name is taken if at least one of the
  // first 50 transactions has a plain value for it; a field that first appears in the 51st gets no
  // column.
  const fields = transactions
    .slice(0, RECORDS_WITH_COLUMNS)
    .flatMap((row) => Object.keys(row).filter((name) => !isTechnicalPreviewColumn(name) && isPlainValue(row[name])));
  // The set removes repeats and keeps the order in which names first appear, so the columns follow
  // the field order of the earliest transactions.
  const names = [...new Set(fields)];
  // With no readable field at all, each transaction is printed whole in a single column, so that
  // no transaction disappears from the report.
  if (names.length === 0) return [['record'], ...transactions.map((row) => [stringifyVal(row)])];
  // All transactions are printed, not only the ones the columns were taken from. A column may
  // still meet an object in some rows, which is why the value goes through `stringifyVal`.
  return [
    names.map(codeToWords),
    ...transactions.map((row) => names.map((name) => printedFieldCell(name, row[name], stringifyVal(row[name])))),
  ];
}

/**
 * `null`, missing values and arrays count as plain. Only other objects don't, as they have no
 * short form for a cell.
 */
export function isPlainValue(value: unknown): boolean {
  return typeof value !== 'object' || value === null || Array.isArray(value);
}

/**
 * Arrays and objects become JSON, so a list of 1 and 2 is printed as "[1,2]". `null` needs its own
 * check because its `typeof` is also "object".
 */
export function stringifyVal(value: unknown): string {
  return typeof value === 'object' && value !== null ? JSON.stringify(value) : reportCellText(value);
}
