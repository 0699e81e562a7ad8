import type { JsonRecord } from '@/core/json/jsonRecord';
import { memoizeByObject } from '@/core/json/memoizeByObject';
import { memoizeLast } from '@/core/json/memoizeLast';
import { fieldList, firstFilledText, firstPresent } from '@/core/json/recordFields';
import { amountOrZero } from '@/core/money/amounts';
import { groupFinanceRows } from '@/fleet/trips/data/groupedFinanceRows';
import { buildRoutesByTripIdMap } from '@/fleet/trips/data/tripRoutes';
import { truckPlateLabel } from '@/records/trucks/plates';
import { truckFinanceSnapshotFromListRow } from '@/records/trucks/truckFinance';
import { computeTotalsLikeTruckDetailScreen } from '@/records/trucks/truckTotals';
import { sumAmounts } from '@/reports/trucks/rowReaders';
import {
  buildTruckDateRangeExportBundle,
  hasTruckExportDateRange,
  type TruckDateRangeExportBundle,
} from '@/reports/trucks/truckPeriod';
import type { TruckReportTotals } from '@/reports/trucks/truckTables';
import { TRUCK_LISTS, type TruckData, type TruckList } from './truckData';
import { mergeTruckRecords } from './truckFacts';

type Rows = readonly JsonRecord[];
type Lists = Readonly<Record<TruckList, Rows>>;

/** Both as YYYY-MM-DD. Empty means no limit. */
export interface ReportDateRange {
  readonly from: string;
  readonly to: string;
}

export interface TruckView {
  readonly truckId: string;
  readonly file: TruckData;
  readonly truck: JsonRecord;
  readonly plate: string;
  /**
   * Only the rows of the applied period, if there is one. A list that hasn't loaded is empty here, and null in `file`.
   */
  readonly lists: Lists;
  readonly period: TruckDateRangeExportBundle | null;
  /** Null until enough has loaded to work them out. */
  readonly totals: TruckReportTotals | null;
  /** All routes of the company, for trips that come without their own. */
  readonly routesByTrip: ReturnType<typeof buildRoutesByTripIdMap>;
}

export interface TruckViewInput {
  readonly truckId: string;
  readonly file: TruckData;
  readonly routes: Rows | null;
  /** Increases with each change of a truck, so that the workspace shows the change at once. */
  readonly changes: number;
  readonly applied: ReportDateRange;
}

const NONE: Rows = [];
const USD = ['total_amount_usd', 'amount_usd'];
const INDIRECT = fieldList('total_truck_monthly_indirect', 'totalTruckMonthlyIndirect');
const TRIP_STATUS = fieldList('trip_status', 'status');
const UNDER_WAY = ['open', 'active', 'initiated'];

export const getGroupedFinanceRows = memoizeByObject(groupFinanceRows);

/** Works out each part again only if its data has changed. */
export function createTruckViewBuilder(): (input: TruckViewInput) => TruckView {
  const truckOf = memoizeLast(
    (truckId: string, summary: JsonRecord | null, truck: JsonRecord | null, _changes: number) =>
      mergeTruckRecords(truckId, { summary, truck }),
  );
  const listsOf = memoizeLast((...lists: readonly (Rows | null)[]): Lists => {
    const [trips, invoices, expenses, indirectExpenses, transactions] = lists.map((rows) => rows ?? NONE);
    return {
      trips: trips ?? NONE,
      invoices: invoices ?? NONE,
      expenses: expenses ?? NONE,
      indirectExpenses: indirectExpenses ?? NONE,
      transactions: transactions ?? NONE,
    };
  });
  const periodOf = memoizeLast((lists: Lists, fromYmd: string, toYmd: string) =>
    hasTruckExportDateRange(fromYmd, toYmd) ? buildTruckDateRangeExportBundle({ ...lists, fromYmd, toYmd }) : null,
  );
  const shownOf = memoizeLast((lists: Lists, period: TruckDateRangeExportBundle | null) =>
    period
      ? {
          trips: period.filteredTrips,
          invoices: period.filteredInvoices,
          expenses: period.filteredExpenses,
          indirectExpenses: period.filteredIndirect,
          transactions: period.filteredTransactions,
        }
      : lists,
  );
  const totalsOf = memoizeLast(totalsOfAll);
  const byTrip = memoizeLast(buildRoutesByTripIdMap);

  return ({ truckId, file, routes, changes, applied }) => {
    const truck = truckOf(truckId, file.summary, file.truck, changes);
    const lists = listsOf(...TRUCK_LISTS.map((name) => file[name]));
    const period = periodOf(lists, applied.from, applied.to);
    const isWhole = TRUCK_LISTS.every((name) => file[name] !== null);
    return {
      truckId,
      file,
      truck,
      plate: truckPlateLabel(truck),
      lists: shownOf(lists, period),
      period,
      totals: period
        ? isWhole
          ? period.totals
          : null
        : totalsOf(truck, file.trips, file.indirectExpenses, lists.invoices),
      routesByTrip: byTrip(routes ?? NONE, lists.trips),
    };
  };
}

function totalsOfAll(truck: JsonRecord, trips: Rows | null, indirect: Rows | null, invoices: Rows) {
  const finance = truckFinanceSnapshotFromListRow(truck);
  const knowsTrips = trips !== null || Boolean(finance?.totalRevenue || finance?.directExpenses);
  const knowsIndirect = indirect !== null || firstPresent(truck, INDIRECT) !== undefined;
  if (!knowsTrips || !knowsIndirect) return null;
  const { tripLevelProfit, ...totals } = computeTotalsLikeTruckDetailScreen(truck, trips ?? NONE, indirect ?? NONE);
  return { ...totals, tripProfit: tripLevelProfit, totalInvoiceList: sumAmounts(invoices) };
}

/** The stored amounts in dollars. They are never added to amounts in shillings. */
export const sumStoredUsd = memoizeByObject((rows: Rows) => {
  const amounts = rows.map((row) => USD.map((name) => amountOrZero(row[name])).find((amount) => amount !== 0) ?? 0);
  return { total: amounts.filter((amount) => amount > 0).reduce((sum, amount) => sum + amount, 0) };
});

/** An open trip may still bring revenue or expenses. */
export function isProfitProvisional({ truck, lists }: TruckView): boolean {
  return (
    amountOrZero(truck.open_trip_count) > 0 ||
    lists.trips.some((trip) => UNDER_WAY.includes(firstFilledText(trip, TRIP_STATUS).toLowerCase()))
  );
}
