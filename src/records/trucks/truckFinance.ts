/*
 * Turns the finance fields of a truck's row into revenue, costs and profits. The exported function
 * first checks that the row has such fields at all, and only then asks for the snapshot, which is
 * memoized by row object. So treat rows as immutable: a changed truck needs a new object to get
 * new figures.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { fieldList, firstPresent } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';

/** What a truck has earned and cost, in TZS. */
export interface TruckFinanceSnapshot {
  readonly totalRevenue: number;
  readonly directExpenses: number;
  readonly indirectExpenses: number;
  readonly totalExpenses: number;
  /** Revenue minus direct expenses only. */
  readonly tripProfit: number;
  /**
   * The server's net if the row has one, even if it differs from the other figures here. Otherwise
   * revenue minus all expenses: 500 - (200 + 30) = 270.
   */
  readonly truckNet: number;
}

const REVENUE = fieldList('total_truck_invoice', 'totalTruckInvoice');
const DIRECT = fieldList('total_truck_expenses', 'totalTruckExpenses');
const INDIRECT = fieldList('total_truck_monthly_indirect', 'totalTruckMonthlyIndirect');
const NET = fieldList('total_truck_net_profit', 'totalTruckNetProfit');
/**
 * Flattens the lists and the paths in them, as Object.hasOwn needs plain names.
 */
const ALL = [REVENUE, DIRECT, INDIRECT, NET].flat(2);

/** Null if the truck was listed without its figures. They are unknown then, not 0. */
export function truckFinanceSnapshotFromListRow(truck: JsonRecord): TruckFinanceSnapshot | null {
  // One field is enough. The others then count as 0.
  return ALL.some((name) => Object.hasOwn(truck, name)) ? snapshotOf(truck) : null;
}

const snapshotOf = memoizeByObject((truck: JsonRecord): TruckFinanceSnapshot => {
  const totalRevenue = amountOrZero(firstPresent(truck, REVENUE));
  const directExpenses = amountOrZero(firstPresent(truck, DIRECT));
  const indirectExpenses = amountOrZero(firstPresent(truck, INDIRECT));
  const totalExpenses = directExpenses + indirectExpenses;
  // Kept apart from amountOrZero, so that a missing net is calculated while a net of 0 stays 0.
  const net = firstPresent(truck, NET);
  return {
    totalRevenue,
    directExpenses,
    indirectExpenses,
    totalExpenses,
    tripProfit: totalRevenue - directExpenses,
    truckNet: net === undefined ? totalRevenue - totalExpenses : amountOrZero(net),
  };
});
