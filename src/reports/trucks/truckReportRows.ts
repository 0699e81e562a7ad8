/*
 * Builds the rows of a truck's long report, from the truck's totals down to single invoices and
 * expenses. The generator first settles which trip a record belongs to, then groups invoices and
 * expenses by trip id and writes a block for each trip that has an id. Records grouped under the
 * empty id come last, in tables of their own. Truck-wide money figures are taken from `totals`,
 * while a trip's figures are summed from its own records. The generator yields between expenses
 * and between trips, so its driver can spread a long report over several steps.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { readExpenseDay } from '@/records/expenses/expense';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import type { ReportCell, ReportRow } from '@/reports/writers/reportModel';

import {
  aggregateBorderFromExpenses,
  aggregateDieselFromExpenses,
  expenseCategoryLabel,
  expenseLineTitle,
  expenseSupplierName,
  expenseTypeLabel,
  readFuelDetails,
} from './expenseLines';
import { expensePostedByName, invoiceCustomerName, routeCorridorLabel, tripDriverName } from './nameReaders';
import {
  BLANK_REPORT_ROW,
  createReportTable,
  currencyCell,
  formatTzsDigits,
  type TruckExportContext,
  UNKNOWN_VALUE,
} from './reportTable';
import {
  exportDateFromRow,
  groupRowsById,
  pickAmount,
  readDollarAmount,
  readTripId,
  readTripLabel,
  routeIdFromRow,
  sumAmounts,
  tripIdFromExpense,
  tripIdFromInvoice,
  withTripIds,
} from './rowReaders';
import { compareIds, hasTruckExportDateRange, type TruckReportPeriod } from './truckPeriod';
import {
  borderByTripRows,
  borderSummaryRows,
  dieselByTripRows,
  dieselSummaryRows,
  formatFuelLitres,
  indirectTableRows,
  PLATE_FIELDS,
  START_DATE_FIELDS,
  summaryRows,
  TRIP_STATUS_FIELDS,
} from './truckTables';
import type { TruckReport } from './truckWorkbook';

type Rows = readonly JsonRecord[];

const TRAILER_OR_NAME = fieldList(
  'trailer_registration_number',
  'trailerRegistrationNumber',
  'registration_name',
  'registrationName',
);
const TRIP_END = fieldList('end_date', 'endDate', 'completed_at', 'closed_at');
const INVOICE_NUMBER = fieldList('invoice_number', 'invoiceNumber');
const INVOICE_DATE = fieldList('invoice_date', 'invoiceDate', 'created_at');
/**
 * The same two fields as `INVOICE_STATUS`, in reverse order. An invoice with `payment_status`
 * "paid" and `status` "sent" shows "paid" in a trip's invoice table, but "sent" in the table of
 * invoices without a trip.
 */
const PAYMENT_STATUS = fieldList('payment_status', 'status');
const INVOICE_STATUS = fieldList('status', 'payment_status');
/**
 * The fields of the nested route come first. The invoice's own `status` is the last resort, so
 * this column can show an invoice status when nothing is known about the route.
 */
const ROUTE_STATUS = fieldList('route.status', 'route.trip_status', 'route.route_status', 'route_status', 'status');
const EXPENSE_STATUS = fieldList('status');

/**
 * Printed next to a zero total when the expense list is empty, so that a reader can tell "no lines
 * were included" from "the lines add up to zero".
 */
const NO_EXPENSES =
  'TZS 0 kwa sababu hakuna mistari ya gharama za route zilizojumuishwa (orodha tupu au zimeondolewa na kichujio cha tarehe). Gharama za kitambo cha mwezi ziko katika sehemu ya Indirect.';
/**
 * Column heads for the rows made by `figure` and `count`. Both return three cells to match, so a
 * change to the columns here has to be made in both.
 */
const FIGURES: ReportRow = ['Maelezo', 'Thamani / idadi', 'Nambari (TZS)'];
const ROUTE_INVOICE_COLUMNS = [
  'Route #',
  'Route / corridor',
  'Route status',
  'Invoice #',
  'Customer',
  'Invoice amount (TZS)',
  'Invoice amount (USD)',
  'Invoice status',
];

const dollars = new Intl.NumberFormat('en-US', { style: 'currency', currency: 'USD' });

/**
 * Zero gives an empty cell, because most of the money here is in TZS and "$0.00" would look like a
 * real dollar amount. An amount of 1234.5 becomes "$1,234.50".
 */
function invoiceUsdAmountString(invoice: JsonRecord): string {
  const amount = readDollarAmount(invoice);
  return amount === 0 ? '' : dollars.format(amount);
}

/**
 * The column order here is also the order `tripExpenseRows` counts on: its placeholder text goes
 * into the third column, which is the expense item.
 */
const tripExpenseTable = createReportTable({
  'Expense type': (expense) => expenseTypeLabel(expense) || UNKNOWN_VALUE,
  'Expense category': (expense) => expenseCategoryLabel(expense) || UNKNOWN_VALUE,
  'Expense item': expenseLineTitle,
  Supplier: (expense) => expenseSupplierName(expense) || UNKNOWN_VALUE,
  'Posted by': expensePostedByName,
  'Item number': (expense) => formatTzsDigits(amountOrZero(expense.item_number)),
  'Item price (TZS)': (expense) => currencyCell(amountOrZero(expense.item_price)),
  'Total (TZS)': (expense) => currencyCell(pickAmount(expense)),
  'Paid (TZS)': (expense) => currencyCell(amountOrZero(expense.paid_amount)),
  'Unpaid (TZS)': (expense) => currencyCell(amountOrZero(expense.unpaid_amount)),
  Status: (expense) => firstFilledText(expense, EXPENSE_STATUS),
  'Expense date': (expense) => readExpenseDay(expense),
});

const unassignedInvoiceTable = createReportTable({
  'Invoice #': (invoice) => firstFilledText(invoice, INVOICE_NUMBER) || UNKNOWN_VALUE,
  'Route / corridor': routeCorridorLabel,
  Customer: (invoice) => invoiceCustomerName(invoice) || UNKNOWN_VALUE,
  Date: (invoice) => exportDateFromRow(invoice, INVOICE_DATE),
  'Amount (TZS)': (invoice) => currencyCell(pickAmount(invoice)),
  Status: (invoice) => firstFilledText(invoice, INVOICE_STATUS),
});

const unassignedExpenseTable = createReportTable({
  'Expense type': (expense) => expenseTypeLabel(expense) || UNKNOWN_VALUE,
  'Expense category': (expense) => expenseCategoryLabel(expense) || UNKNOWN_VALUE,
  'Expense name': expenseLineTitle,
  Supplier: (expense) => expenseSupplierName(expense) || UNKNOWN_VALUE,
  'Posted by': expensePostedByName,
  Date: (expense) => readExpenseDay(expense),
  'Amount (TZS)': (expense) => currencyCell(pickAmount(expense)),
  Status: (expense) => firstFilledText(expense, EXPENSE_STATUS),
});

/**
 * The whole report of a truck as one long table with headings: totals, each trip, and records without a trip. Run it
 * with `runInSlices`.
 */
export function* buildTripReportStyleMasterRows(records: TruckReport): Generator<void, readonly ReportRow[]> {
  // This has to come before the grouping below, which files records by trip id. Use `report` from
  // here on, as `records` is the input before that step.
  const report = withTripIds(records);
  const { trips, invoices, expenses, indirectExpenses, totals, exportContext } = report;
  // Goes through the expenses one per step, ahead of the summary sections below, which run over
  // the whole list several times without a yield in between.
  for (const expense of expenses) {
    readFuelDetails(expense);
    yield;
  }
  const rows: ReportRow[] = [
    ...totalsRows(report),
    BLANK_REPORT_ROW,
    ...truckRows(report),
    BLANK_REPORT_ROW,
    ...headed('Financial summary', summaryRows(totals)),
    ...headed('Diesel / fuel summary', dieselSummaryRows(expenses)),
    ...headed('Border summary', borderSummaryRows(expenses)),
    ...headed('Diesel by trip', dieselByTripRows(trips, expenses)),
    ...headed('Border by trip', borderByTripRows(trips, expenses)),
    BLANK_REPORT_ROW,
  ];
  if (indirectExpenses.length > 0) {
    rows.push(...headed('Indirect / monthly (truck)', indirectTableRows(indirectExpenses)), BLANK_REPORT_ROW);
  }
  // Grouped once for the whole report, so that the loop looks up a trip's records instead of
  // searching both lists again for each trip.
  const invoicesByTrip = groupRowsById(invoices, tripIdFromInvoice);
  const expensesByTrip = groupRowsById(expenses, tripIdFromExpense);
  for (const trip of trips) {
    const id = readTripId(trip);
    // A trip without an id is skipped. Its empty id would otherwise fetch the group of records
    // without a trip, which would then appear both here and in the tables at the end.
    if (id) rows.push(...tripRows(report, trip, invoicesByTrip.get(id) ?? [], expensesByTrip.get(id) ?? []));
    yield;
  }
  // The empty string is the group of records for which no trip id was found.
  const [unbilled, unassigned] = [invoicesByTrip.get('') ?? [], expensesByTrip.get('') ?? []];
  const parts = [
    ['Invoices (bila trip / route)', unassignedInvoiceTable, unbilled],
    ['Expenses (bila trip)', unassignedExpenseTable, unassigned],
  ] as const;
  for (const [title, table, lines] of parts) {
    // An empty table is left out together with its heading and its blank row.
    if (lines.length > 0)
      rows.push(...headed(title, [table.header, ...table.rowsOf(lines, exportContext)]), BLANK_REPORT_ROW);
  }
  return rows;
}

/**
 * A heading is a row with a single cell, marked by "===" on both sides. The caller adds the blank
 * row after a block where one is wanted.
 */
function headed(title: string, rows: readonly ReportRow[]): readonly ReportRow[] {
  return [[`=== ${title} ===`], ...rows];
}

/** A row with the amount as money, and as a plain number beside it. */
function figure(label: string, amount: number): ReportRow {
  return [label, currencyCell(amount), formatTzsDigits(amount)];
}

/**
 * For values that aren't money. The third cell stays empty because its column is reserved for
 * plain TZS numbers.
 */
function count(label: string, value: ReportCell): ReportRow {
  return [label, value, ''];
}

/**
 * A period object alone isn't enough: its two ends must also count as a date range. As a type
 * guard it lets callers read the period's fields without another null check.
 */
function isLimited(period: TruckReport['reportPeriod']): period is TruckReportPeriod {
  return period !== null && hasTruckExportDateRange(period.fromYmd, period.toYmd);
}

function totalsRows(report: TruckReport): readonly ReportRow[] {
  // The money totals are printed as given in `totals`. Only the diesel and border figures are
  // worked out here, from the route expenses.
  const { trips, invoices, expenses, indirectExpenses, totals, reportPeriod } = report;
  const fuel = aggregateDieselFromExpenses(expenses);
  const border = aggregateBorderFromExpenses(expenses);
  // Trips are counted only if they have an id, which is the same test that decides whether a trip
  // gets its own block. The count therefore matches the number of trip blocks further down.
  return headed('Jumla ya ripoti (juu)', [
    FIGURES,
    ...(isLimited(reportPeriod) ? [count('Kipindi cha ripoti', reportPeriod.rangeLabel)] : []),
    count('Safari (idadi)', trips.filter((trip) => readTripId(trip) !== '').length),
    count('Invoices (idadi)', invoices.length),
    count('Gharama za route — mistari (idadi)', expenses.length),
    ...(expenses.length === 0 ? [count('Gharama za route (maelezo)', NO_EXPENSES)] : []),
    count('Indirect / monthly — mistari (idadi)', indirectExpenses.length),
    figure('Mapato jumla (TZS)', totals.tripInvoice),
    figure('Gharama za route jumla (TZS)', totals.routeExpense),
    figure('Faida ya safari (TZS)', totals.tripProfit),
    figure('Indirect jumla (TZS)', totals.totalIndirect),
    figure('Faida kamili (TZS)', totals.truckNetProfit),
    count('Diesel jumla — idadi (L)', formatFuelLitres(fuel)),
    figure('Diesel jumla — kiasi (TZS)', fuel.totalAmount),
    count('Border jumla — mistari (idadi)', border.lineCount),
    figure('Border jumla — kiasi (TZS)', border.totalAmount),
  ]);
}

function truckRows({ displayTruck, totals, reportPeriod }: TruckReport): readonly ReportRow[] {
  // Seven cells, like the table it is added to, with an empty one at the end to fill the row.
  // Without a date range this is `false` and no row is added.
  const period = isLimited(reportPeriod) && [
    'Kipindi: From',
    reportPeriod.fromYmd.trim() || UNKNOWN_VALUE,
    'Kipindi: To',
    reportPeriod.toYmd.trim() || UNKNOWN_VALUE,
    'Kipindi (muhtasari)',
    reportPeriod.rangeLabel,
    '',
  ];
  return headed('Truck information', [
    [
      'Truck registration',
      'Trailer / jina la usajili',
      'Mapato safari (TZS)',
      'Gharama route (TZS)',
      'Indirect (TZS)',
      'Faida kamili (TZS)',
      'Tarehe ya ripoti',
    ],
    [
      firstFilledText(displayTruck, PLATE_FIELDS) || UNKNOWN_VALUE,
      firstFilledText(displayTruck, TRAILER_OR_NAME) || UNKNOWN_VALUE,
      currencyCell(totals.tripInvoice),
      currencyCell(totals.routeExpense),
      currencyCell(totals.totalIndirect),
      currencyCell(totals.truckNetProfit),
      formatExportGeneratedDate(),
    ],
    ...(period ? [period] : []),
  ]);
}

function tripRows(report: TruckReport, trip: JsonRecord, invoices: Rows, expenses: Rows): readonly ReportRow[] {
  // Revenue and cost are the sums of exactly the records passed in, not totals stored on the trip.
  // Invoices of 500 and 300 with expenses of 200 give a revenue of 800, a cost of 200 and a profit
  // of 600. A trip that costs more than it earns gets a negative profit.
  const [revenue, cost] = [sumAmounts(invoices), sumAmounts(expenses)];
  const fuel = aggregateDieselFromExpenses(expenses);
  const border = aggregateBorderFromExpenses(expenses);
  return [
    [`=== Safari / Trip ${readTripLabel(trip)} ===`],
    ...headed('Trip information', [
      ['Trip Number', 'Truck registration', 'Driver', 'Start date', 'End date', 'Status'],
      [
        readTripLabel(trip),
        firstFilledText(report.displayTruck, PLATE_FIELDS) || UNKNOWN_VALUE,
        tripDriverName(trip),
        exportDateFromRow(trip, START_DATE_FIELDS),
        exportDateFromRow(trip, TRIP_END),
        firstFilledText(trip, TRIP_STATUS_FIELDS),
      ],
    ]),
    BLANK_REPORT_ROW,
    ...headed('Muhtasari wa safari hii', [
      FIGURES,
      figure('Mapato (invoices)', revenue),
      figure('Gharama za route', cost),
      figure('Faida ya safari', revenue - cost),
      count('Diesel iliyotumika (L)', formatFuelLitres(fuel)),
      figure('Diesel — kiasi (TZS)', fuel.totalAmount),
      count('Border — mistari (idadi)', border.lineCount),
      figure('Border — kiasi (TZS)', border.totalAmount),
      count('Idadi invoice', invoices.length),
      count('Idadi gharama', expenses.length),
      count('Idadi route (kutoka invoices)', countRoutes(invoices)),
    ]),
    BLANK_REPORT_ROW,
    ...headed('Routes na invoices', [ROUTE_INVOICE_COLUMNS, ...routeInvoiceRows(invoices)]),
    BLANK_REPORT_ROW,
    ...headed('Expenses', [tripExpenseTable.header, ...tripExpenseRows(expenses, report.exportContext)]),
    BLANK_REPORT_ROW,
  ];
}

/** Invoices without a route together count as one route. */
function countRoutes(invoices: Rows): number {
  // Empty ids are removed before counting. Three invoices with routes 4, 4 and 9 give 2, three
  // invoices without any route give 1, and an empty list gives 0.
  const routeIds = new Set(invoices.map(routeIdFromRow).filter(Boolean));
  return routeIds.size || Math.min(1, invoices.length);
}

/** Sorted by route. Invoices without a route come last. */
function routeInvoiceRows(invoices: Rows): readonly ReportRow[] {
  // The placeholder has eight cells, one for each entry in `ROUTE_INVOICE_COLUMNS`.
  if (invoices.length === 0) {
    return [[UNKNOWN_VALUE, '(Hakuna invoice zilizounganishwa na safari hii.)', '', '', '', '', '', '']];
  }
  // Sorts a copy, because `sort` changes its array and this one belongs to the caller.
  const inOrder = [...invoices].sort((a, b) => {
    const [routeA, routeB] = [routeIdFromRow(a), routeIdFromRow(b)];
    // If just one invoice has a route, it goes first. If neither has one, the date decides. Only
    // when both have a route are the ids compared, with the date to break a tie.
    if (routeA === '' || routeB === '') return routeA === routeB ? compareDates(a, b) : routeA ? -1 : 1;
    return compareIds(routeA, routeB) || compareDates(a, b);
  });
  // Routes are numbered from 1 in sorted order, and invoices of one route share a number. Route
  // ids 4, 4, 9 and none become 1, 1, 2 and 3, so the invoices without a route share the last
  // number.
  const routeIds = [...new Set(inOrder.map(routeIdFromRow))];
  return inOrder.map((invoice) => [
    routeIds.indexOf(routeIdFromRow(invoice)) + 1,
    routeCorridorLabel(invoice),
    firstFilledText(invoice, ROUTE_STATUS) || UNKNOWN_VALUE,
    firstFilledText(invoice, INVOICE_NUMBER) || UNKNOWN_VALUE,
    invoiceCustomerName(invoice) || UNKNOWN_VALUE,
    currencyCell(pickAmount(invoice)),
    invoiceUsdAmountString(invoice),
    firstFilledText(invoice, PAYMENT_STATUS) || UNKNOWN_VALUE,
  ]);
}

function tripExpenseRows(expenses: Rows, context: TruckExportContext): readonly ReportRow[] {
  if (expenses.length === 0) {
    const none = '(Hakuna gharama za route zilizounganishwa na safari hii.)';
    // Built from the header, so the row keeps the right width when columns are added. The message
    // sits in the third column, with unknown marks in the two before it and empty cells after it.
    return [tripExpenseTable.header.map((_, column) => (column < 2 ? UNKNOWN_VALUE : column === 2 ? none : ''))];
  }
  // Ordered by expense day. The copy keeps the caller's list in its own order.
  return tripExpenseTable.rowsOf(
    [...expenses].sort((a, b) => compareIds(readExpenseDay(a), readExpenseDay(b))),
    context,
  );
}

function compareDates(a: JsonRecord, b: JsonRecord): number {
  // Compares the date fields as stored, not the formatted text that is printed. An invoice without
  // a date is compared as an empty text.
  return compareIds(firstFilledText(a, INVOICE_DATE), firstFilledText(b, INVOICE_DATE));
}
