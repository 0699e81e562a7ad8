import type { JsonRecord } from '@/core/json/jsonRecord';
import { firstFilledText } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { readExpenseDay } from '@/records/expenses/expense';
import { monthlyIndirectAmount } from '@/records/expenses/monthly/monthlyExpenses';
import { ymdFromRowValue } from '@/records/rowDates';
import { formatExportGeneratedDate } from '@/reports/writers/exportDates';
import type { ReportRow } from '@/reports/writers/reportModel';

import { readCorridorName, UNNAMED_CORRIDOR_LABEL } from './nameReaders';
import { currencyCell, UNKNOWN_VALUE } from './reportTable';
import {
  buildTripNumberByIdMap,
  groupRowsById,
  readTripId,
  readTripLabel,
  routeIdFromRow,
  sumAmounts,
  tripIdFromExpense,
  tripIdFromInvoice,
  tripLabelFromMap,
  withTripIds,
} from './rowReaders';
import { TRIP_STATUS_FIELDS, type TruckReportTotals } from './truckTables';

type Rows = readonly JsonRecord[];

/** YYYY-MM-DD, both included. An empty day means no limit. */
interface PeriodDays {
  readonly fromYmd: string;
  readonly toYmd: string;
}

interface ReportedDays extends PeriodDays {
  readonly rangeLabel: string;
}

/** The period of a report, with the totals of each trip and route. */
export interface TruckReportPeriod extends ReportedDays {
  /** Tables with a header. A table without other rows is left out of the report. */
  readonly tripRollupRows: readonly ReportRow[];
  readonly routeRollupRows: readonly ReportRow[];
}

export interface TruckRecords {
  readonly trips: Rows;
  readonly invoices: Rows;
  /** Route expenses only. */
  readonly expenses: Rows;
  readonly indirectExpenses: Rows;
  readonly transactions: Rows;
}

export interface TruckDateRangeExportBundle extends Omit<TruckReportPeriod, keyof PeriodDays> {
  readonly filteredTrips: Rows;
  readonly filteredInvoices: Rows;
  readonly filteredExpenses: Rows;
  readonly filteredIndirect: Rows;
  readonly filteredTransactions: Rows;
  readonly totals: TruckReportTotals;
  /** Revenue and expenses of each trip in the period, by the trip's id. */
  readonly tripFigures: ReadonlyMap<string, TripFigures>;
}

export interface TripFigures {
  readonly revenue: number;
  readonly expenses: number;
}

/** The first of these fields that contains a date is the date of the record. */
const INVOICE_DAYS = ['invoice_date', 'invoiceDate', 'created_at'];
/** `month` may also be a number from 1 to 12, which says nothing about the year. The next field then counts. */
const INDIRECT_DAYS = ['expense_date', 'expenseDate', 'date', 'month', 'created_at'];
const TRANSACTION_DAYS = ['transaction_date', 'date', 'transfer_date', 'created_at'];
const TRIP_STARTS = ['start_date', 'startDate', 'trip_start', 'departure_date', 'started_at', 'created_at'];

const ROLLUP_COLUMNS = ['Revenue (TZS)', 'Expenses (TZS)', 'Profit (TZS)', 'Invoices', 'Expense lines'];

export function hasTruckExportDateRange(from: string, to: string): boolean {
  return from.trim() !== '' || to.trim() !== '';
}

function dayOf(row: JsonRecord, names: readonly string[]): string {
  for (const name of names) {
    const day = ymdFromRowValue(row[name]);
    if (day) return day;
  }
  return '';
}

function rangeLabelOf(from: string, to: string): string {
  if (from && to) return `${from} → ${to}`;
  if (from) return `From ${from}`;
  return to ? `Until ${to}` : 'All dates';
}

/** The records of a period and their totals. Records without a readable date are left out. */
export function buildTruckDateRangeExportBundle({
  fromYmd,
  toYmd,
  ...records
}: TruckRecords & PeriodDays): TruckDateRangeExportBundle {
  const { trips, invoices, expenses, indirectExpenses, transactions } = withTripIds(records);
  const [from, to] = [fromYmd.trim(), toYmd.trim()];
  const isInPeriod = (day: string) => day !== '' && day >= from && (to === '' || day <= to);
  const isIn = (days: readonly string[]) => (row: JsonRecord) => isInPeriod(dayOf(row, days));
  const isSpentIn = (row: JsonRecord) => isInPeriod(readExpenseDay(row));
  const startsIn = isIn(TRIP_STARTS);
  const filteredInvoices = invoices.filter(isIn(INVOICE_DAYS));
  const filteredIndirect = indirectExpenses.filter(isIn(INDIRECT_DAYS));

  const periodTrips = new Set([...trips.filter(startsIn).map(readTripId), ...filteredInvoices.map(tripIdFromInvoice)]);
  periodTrips.delete('');
  // A trip in the period keeps all its expenses, even those booked outside the period.
  const filteredExpenses = expenses.filter((row) => isSpentIn(row) || periodTrips.has(tripIdFromExpense(row)));
  const shownTrips = new Set([...periodTrips, ...filteredExpenses.map(tripIdFromExpense)]);
  const filteredTrips = trips.filter((trip) => readTripId(trip) !== '' && shownTrips.has(readTripId(trip)));

  const invoicesByTrip = groupRowsById(filteredInvoices, tripIdFromInvoice);
  const expensesByTrip = groupRowsById(filteredExpenses, tripIdFromExpense);
  const booked = sumAmounts(filteredExpenses);
  const costOf = (trip: JsonRecord): number => {
    const cost = sumAmounts(expensesByTrip.get(readTripId(trip)) ?? []);
    // If no expense lines are listed at all, the trip's own total is used.
    const hasOwnTotal = booked === 0 && cost === 0 && startsIn(trip);
    return hasOwnTotal ? Math.max(0, amountOrZero(trip.total_trip_expenses)) : cost;
  };

  const tripInvoice = sumAmounts(filteredInvoices);
  const routeExpense = booked || sumAmounts(filteredTrips, costOf);
  const totalIndirect = sumAmounts(filteredIndirect, monthlyIndirectAmount);
  const tripProfit = tripInvoice - routeExpense;
  return {
    rangeLabel: rangeLabelOf(from, to),
    filteredTrips,
    filteredInvoices,
    filteredExpenses,
    filteredIndirect,
    filteredTransactions: transactions.filter(isIn(TRANSACTION_DAYS)),
    totals: {
      tripInvoice,
      routeExpense,
      tripProfit,
      totalIndirect,
      truckNetProfit: tripProfit - totalIndirect,
      totalInvoiceList: tripInvoice,
    },
    tripFigures: new Map(
      filteredTrips.map((trip) => [
        readTripId(trip),
        { revenue: sumAmounts(invoicesByTrip.get(readTripId(trip)) ?? []), expenses: costOf(trip) },
      ]),
    ),
    tripRollupRows: [
      ['Trip #', 'Status', 'Start date', ...ROLLUP_COLUMNS],
      ...filteredTrips.map((trip) => [
        readTripLabel(trip),
        firstFilledText(trip, TRIP_STATUS_FIELDS),
        dayOf(trip, TRIP_STARTS) || UNKNOWN_VALUE,
        ...rollupCells(
          invoicesByTrip.get(readTripId(trip)) ?? [],
          expensesByTrip.get(readTripId(trip)) ?? [],
          costOf(trip),
        ),
      ]),
    ],
    routeRollupRows: routeRollupRows(filteredInvoices, filteredExpenses, trips),
  };
}

function rollupCells(invoices: Rows, expenses: Rows, cost = sumAmounts(expenses)): ReportRow {
  const revenue = sumAmounts(invoices);
  return [currencyCell(revenue), currencyCell(cost), currencyCell(revenue - cost), invoices.length, expenses.length];
}

function routeRollupRows(invoices: Rows, expenses: Rows, trips: Rows): readonly ReportRow[] {
  const tripLabels = buildTripNumberByIdMap(trips);
  const routes = [...groupRowsById([...invoices, ...expenses], routeIdFromRow)]
    .filter(([routeId]) => routeId !== '')
    .map(([routeId, lines]) => ({ routeId, lines, tripId: lines.map(tripIdFromInvoice).findLast(Boolean) ?? '' }))
    .sort((a, b) => compareIds(a.tripId, b.tripId) || compareIds(a.routeId, b.routeId));
  const isInvoice = new Set(invoices);
  return [
    ['Route', 'Trip #', ...ROLLUP_COLUMNS],
    ...routes.map(({ tripId, lines }) => [
      // Any line of the route may name the corridor. Expenses often don't.
      lines.map(readCorridorName).findLast(Boolean) ?? UNNAMED_CORRIDOR_LABEL,
      tripLabelFromMap(tripId, tripLabels),
      ...rollupCells(
        lines.filter((line) => isInvoice.has(line)),
        lines.filter((line) => !isInvoice.has(line)),
      ),
    ]),
  ];
}

/** Compares the characters of two ids, so that the order is the same on every device. */
export function compareIds(a: string, b: string): number {
  if (a === b) return 0;
  return a < b ? -1 : 1;
}

export function periodMetaRows({ fromYmd, toYmd, rangeLabel }: ReportedDays): readonly ReportRow[] {
  return [
    ['Field', 'Value'],
    ['Period from', fromYmd.trim() || UNKNOWN_VALUE],
    ['Period to', toYmd.trim() || UNKNOWN_VALUE],
    ['Period summary', rangeLabel],
    ['Generated', formatExportGeneratedDate()],
  ];
}
