import type { JsonRecord } from '@/core/json/jsonRecord';
import { fieldList, firstFilledText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import type { ReportRow } from '@/reports/writers/reportModel';

import { aggregateBorderFromExpenses, aggregateDieselFromExpenses } from './expenseLines';
import {
  expenseSourceExceptionRows,
  invoicesTableRowsForSingleTrip,
  paymentAllocationTableRows,
  routeExpensesTableRowsForSingleTrip,
} from './moneyTables';
import { tripDriverName } from './nameReaders';
import {
  BLANK_REPORT_ROW,
  currencyCell,
  NOT_APPLICABLE,
  NOT_RECORDED,
  section,
  type TruckExportContext,
  UNKNOWN_VALUE,
} from './reportTable';
import {
  exportDateFromRow,
  groupRowsById,
  readRouteRecordId,
  routeIdFromRow,
  sumAmounts,
  tripRoutesFromTripRow,
} from './rowReaders';
import { formatFuelLitres, START_DATE_FIELDS, TRIP_STATUS_FIELDS } from './truckTables';

type Rows = readonly JsonRecord[];

const TRIP_NUMBER = fieldList('trip_number', 'tripNumber');
const TRIP_END = fieldList('end_date', 'endDate', 'completed_at', 'closed_at');

const ROUTE_NUMBER = fieldList('route_number', 'routeNumber');
const ROUTE_START = fieldList('initial_location', 'route_from', 'from');
const ROUTE_END = fieldList('final_location', 'route_to', 'to');
const DIRECTION = fieldList('route_type', 'routeType', 'going_return');
const CUSTOMER = fieldList('customer_name', 'customerName');
const TRAILER = fieldList('trailer_registration_number', 'trailer_number');
const ROUTE_STATUS = fieldList('status');
const ACTUAL_END = fieldList('completed_at', 'actual_end_date', 'closed_at');
const PLANNED_END = fieldList('end_date', 'planned_end_date');

export function buildSingleTripExcelSheetRows(
  trip: JsonRecord,
  invoices: Rows,
  expenses: Rows,
  context: TruckExportContext,
): readonly ReportRow[] {
  const [revenue, spent] = [sumAmounts(invoices), sumAmounts(expenses)];
  const fuel = aggregateDieselFromExpenses(expenses);
  const border = aggregateBorderFromExpenses(expenses);
  return [
    ['=== Trip summary ==='],
    ['Field', 'Value'],
    ['Trip number', firstFilledText(trip, TRIP_NUMBER) || UNKNOWN_VALUE],
    ['Driver', tripDriverName(trip) || UNKNOWN_VALUE],
    ['Start date', exportDateFromRow(trip, START_DATE_FIELDS)],
    ['End date', exportDateFromRow(trip, TRIP_END)],
    ['Status', firstFilledText(trip, TRIP_STATUS_FIELDS) || UNKNOWN_VALUE],
    ['Revenue (invoices)', currencyCell(revenue)],
    ['Route expenses', currencyCell(spent)],
    ['Trip profit', currencyCell(revenue - spent)],
    ['Total diesel & fuel used (L)', formatFuelLitres(fuel)],
    ['Total diesel & fuel amount (TZS)', currencyCell(fuel.totalAmount)],
    ['Diesel / Fuel lines', String(fuel.lineCount)],
    ['Total border amount (TZS)', currencyCell(border.totalAmount)],
    ['Border expense lines', String(border.lineCount)],
    ['Invoice count', String(invoices.length)],
    ['Expense line count', String(expenses.length)],
    ...section('Invoices (this trip)', invoicesTableRowsForSingleTrip(invoices, context)),
    ...section('Route expenses (this trip)', routeExpensesTableRowsForSingleTrip(expenses, context)),
  ];
}

/** Invoices and expenses that belong to no trip. */
export function buildBilaSafariSheetRows(
  invoices: Rows,
  expenses: Rows,
  context: TruckExportContext,
): readonly ReportRow[] {
  return [
    ['Lines not linked to a trip'],
    ...section('Invoices (unassigned)', invoicesTableRowsForSingleTrip(invoices, context)),
    ...section('Expenses (unassigned)', routeExpensesTableRowsForSingleTrip(expenses, context)),
  ];
}

/** A summary of one trip, followed by each of its routes with invoices, expenses and payments. */
export function buildTripSheetOwnerRouteDetail(
  trip: JsonRecord,
  invoices: Rows,
  expenses: Rows,
  context: TruckExportContext,
): readonly ReportRow[] {
  const exceptions = expenseSourceExceptionRows(expenses);
  const routes = tripRoutesFromTripRow(trip);
  const [invoicesByRoute, expensesByRoute] = [invoices, expenses].map((lines) => groupRowsById(lines, routeIdFromRow));
  return [
    ...buildSingleTripExcelSheetRows(trip, invoices, expenses, context),
    ...(exceptions.length > 0
      ? section('Source exceptions (read-only)', [['Severity', 'Expense ID', 'Detail'], ...exceptions])
      : []),
    ...routes.flatMap((route, place) => {
      const id = readRouteRecordId(route);
      const linesOf = (lines: typeof invoicesByRoute) => (id && lines?.get(id)) || [];
      return routeRows(route, place + 1, linesOf(invoicesByRoute), linesOf(expensesByRoute), context);
    }),
    ...(routes.length === 0
      ? section('Routes', [[NOT_RECORDED, 'No routes on this trip'], ...routeMoneyRows(invoices, expenses, context)])
      : []),
  ];
}

function routeRows(
  route: JsonRecord,
  number: number,
  invoices: Rows,
  expenses: Rows,
  context: TruckExportContext,
): readonly ReportRow[] {
  const [from, to] = [ROUTE_START, ROUTE_END].map((fields) => firstFilledText(route, fields) || UNKNOWN_VALUE);
  const revenue = amountOrZero(route.total_route_invoice) || sumAmounts(invoices);
  const spent = amountOrZero(route.total_route_expenses) || sumAmounts(expenses);
  return [
    BLANK_REPORT_ROW,
    [`=== Route ${number} ===`, `${from} → ${to}`],
    ['Route number', firstFilledText(route, ROUTE_NUMBER) || number],
    ['Going / Return', firstFilledText(route, DIRECTION) || NOT_RECORDED],
    ['Customer', firstFilledText(route, CUSTOMER) || NOT_RECORDED],
    ['Driver', tripDriverName(route) || NOT_RECORDED],
    ['Trailer', firstFilledText(route, TRAILER) || NOT_RECORDED],
    ['Start (actual/planned)', exportDateFromRow(route, START_DATE_FIELDS) || NOT_RECORDED],
    ...routeEndRows(route),
    ['Status', firstFilledText(route, ROUTE_STATUS) || NOT_RECORDED],
    ...routeMoneyRows(invoices, expenses, context),
    ['Route subtotal revenue', currencyCell(revenue)],
    ['Route subtotal expenses', currencyCell(spent)],
    ['Route profit (TZS)', currencyCell(revenue - spent)],
  ];
}

function routeEndRows(route: JsonRecord): readonly ReportRow[] {
  const planned = exportDateFromRow(route, PLANNED_END);
  const isClosed = firstFilledText(route, ROUTE_STATUS).toLowerCase() === 'closed';
  const actual = exportDateFromRow(route, ACTUAL_END) || (isClosed ? planned : '');
  const isAnother = planned !== '' && planned !== actual;
  return [
    ['End actual', actual || NOT_RECORDED],
    ['End planned', isAnother ? planned : actual ? NOT_APPLICABLE : NOT_RECORDED],
  ];
}

function routeMoneyRows(invoices: Rows, expenses: Rows, context: TruckExportContext): readonly ReportRow[] {
  return [
    ['--- Invoices ---'],
    ...invoicesTableRowsForSingleTrip(invoices, context),
    ['--- Expenses ---'],
    ...routeExpensesTableRowsForSingleTrip(expenses, context),
    ['--- Payments / allocations ---'],
    ...paymentAllocationTableRows(invoices, expenses, context),
  ];
}
