/*
 * Works out the totals of one truck from its row, its trips and its indirect costs. Revenue and
 * direct expenses come from the same source, so that their difference is a real profit, while
 * indirect costs are chosen separately. A net profit from the server goes before the calculated
 * one, with one exception for trucks without totals.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { type FieldList, fieldList, firstPresent } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';

import { truckFinanceSnapshotFromListRow } from './truckFinance';

/** What one truck has earned and cost, in TZS. */
export interface TruckTotals {
  readonly tripInvoice: number;
  readonly routeExpense: number;
  /** Profit before indirect costs. */
  readonly tripLevelProfit: number;
  readonly totalIndirect: number;
  /**
   * Need not equal tripLevelProfit minus totalIndirect: with 80 and 30, a stored net of 7 stays 7.
   */
  readonly truckNetProfit: number;
}

type Rows = readonly JsonRecord[];

const TRIP_INVOICE = fieldList('total_trip_invoice', 'totalTripInvoice');
const TRIP_EXPENSES = fieldList('total_trip_expenses', 'totalTripExpenses');
const NET = fieldList('total_truck_net_profit', 'totalTruckNetProfit');

export function tripRevenue(trip: JsonRecord): number {
  return amountOrZero(firstPresent(trip, TRIP_INVOICE));
}

export function tripExpenses(trip: JsonRecord): number {
  return amountOrZero(firstPresent(trip, TRIP_EXPENSES));
}

/** The server's totals for a truck, or if it has none, those of its trips. */
export function computeTotalsLikeTruckDetailScreen(truck: JsonRecord, trips: Rows, indirectRows: Rows): TruckTotals {
  const finance = truckFinanceSnapshotFromListRow(truck);
  // The trips count only if both figures are 0 or missing. Revenue of 0 with expenses of 20 is
  // still the truck's own result, a loss of 20.
  const isOfTrips = !finance?.totalRevenue && !finance?.directExpenses && trips.length > 0;
  const tripInvoice = isOfTrips ? sumOf(trips, TRIP_INVOICE) : (finance?.totalRevenue ?? 0);
  const routeExpense = isOfTrips ? sumOf(trips, TRIP_EXPENSES) : (finance?.directExpenses ?? 0);
  const tripLevelProfit = tripInvoice - routeExpense;
  // Loaded rows win over the truck's figure, even if they add up to 0. The limit of 0 keeps a
  // negative figure of the truck from raising its net.
  const totalIndirect =
    indirectRows.length > 0 ? sumOf(indirectRows, AMOUNT) : Math.max(0, finance?.indirectExpenses ?? 0);
  // Read from the truck again, because finance.truckNet may be a calculated value and doesn't tell
  // which it is.
  const stored = firstPresent(truck, NET);
  const net = amountOrZero(stored);
  // Without totals for the truck, a net profit of 0 isn't a real figure either.
  const isStored = stored !== undefined && !(isOfTrips && net === 0);
  return {
    tripInvoice,
    routeExpense,
    tripLevelProfit,
    totalIndirect,
    truckNetProfit: isStored ? net : tripLevelProfit - totalIndirect,
  };
}

/**
 * May stand below its use, as it is read only when the function runs, after the module has loaded.
 */
const AMOUNT = fieldList('amount');

function sumOf(rows: Rows, fields: FieldList): number {
  return rows.reduce((sum, row) => sum + amountOrZero(firstPresent(row, fields)), 0);
}
