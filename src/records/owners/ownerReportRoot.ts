/*
 * Brings a report whose totals may have various names into one fixed shape, and finds the truck
 * rows in it. Each total is looked up in a list of possible names, and the unpaid invoices are
 * collected from the same root. Fields that aren't totals are carried over unchanged.
 */
import { type JsonRecord, readRecords } from '@/core/json/jsonRecord';

import { collectOwnerUnpaidInvoicesFromPayload, type OwnerUnpaidInvoice } from './ownerUnpaidInvoices';
import { pickNumber } from './reportFields';

/** The server's report on a truck owner, with each total in a fixed field. All amounts are in shillings. */
export interface TruckOwnerReportRoot extends JsonRecord {
  readonly income: number;
  readonly direct_expenses: number;
  readonly indirect_expenses: number;
  readonly personal_expenses: number;
  readonly personal_revenue: number;
  readonly personal_revenues: number;
  readonly net_profit: number;
  readonly profit: number;
  readonly owner_unpaid_invoices: readonly OwnerUnpaidInvoice[];
}

const INCOME = ['income', 'total_income', 'trucks_revenue', 'total_trucks_revenue', 'total_revenue'];
const DIRECT = ['direct_expenses', 'directExpenses', 'total_direct_expenses', 'truck_direct_expenses'];
const INDIRECT = ['indirect_expenses', 'indirectExpenses', 'total_indirect_expenses', 'truck_indirect_expenses'];
const SPENT = ['personal_expenses', 'personalExpenses', 'total_personal_expenses'];
const EARNED = ['personal_revenue', 'personal_revenues', 'revenue', 'total_personal_revenues'];
const PROFIT = ['net_profit', 'profit', 'netProfit', 'total_profit', 'gross_profit', 'net_income', 'truck_profit'];

/**
 * `buildTruckOwnerPerTruckSummaries` reads these names too, so a new name for a truck's totals
 * belongs in both places.
 */
const ROLLUPS = [
  'total_truck_invoice',
  'totalTruckInvoice',
  'total_truck_expenses',
  'totalTruckExpenses',
  'total_truck_net_profit',
  'totalTruckNetProfit',
];

export function recalculateTruckOwnerFinanceRoot(root: JsonRecord): TruckOwnerReportRoot {
  const income = pickNumber(root, INCOME);
  const direct = pickNumber(root, DIRECT);
  const indirect = pickNumber(root, INDIRECT);
  const earned = pickNumber(root, EARNED);
  // The difference goes along as the value to use without a stated profit: 1000 − 300 − 200 gives
  // 500. Personal revenue and expenses have no part in it.
  const profit = pickNumber(root, PROFIT, income - direct - indirect);
  // The root is spread first, so that the fixed fields replace fields of the same name. The
  // aliases stay in the result.
  return {
    ...root,
    income,
    direct_expenses: direct,
    indirect_expenses: indirect,
    personal_expenses: pickNumber(root, SPENT),
    personal_revenue: earned,
    personal_revenues: earned,
    net_profit: profit,
    profit,
    owner_unpaid_invoices: collectOwnerUnpaidInvoicesFromPayload(root),
  };
}

export function extractOwnerTrucksFromRoot(root: JsonRecord): readonly JsonRecord[] {
  // `owner_trucks` is read only if `trucks` has no records, so the two lists are never mixed.
  const trucks = readRecords(root.trucks);
  return trucks.length > 0 ? trucks : readRecords(root.owner_trucks);
}

/** True if the rows already have the income and the costs of each truck. */
export function ownerTruckRowsHaveFinancialRollups(trucks: readonly JsonRecord[]): boolean {
  // One of the names in one row is enough. `in` checks that the field exists, so a total of null
  // or 0 counts as well. No rows give false.
  return trucks.some((truck) => ROLLUPS.some((name) => name in truck));
}
