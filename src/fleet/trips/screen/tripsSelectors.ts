import { isReady, LOADING, type Loaded, ready } from '@/core/actions/loaded';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { memoizeLast } from '@/core/json/memoizeLast';
import {
  countActiveGoReturnRoutes,
  filterGoReturnRoutesMissingInvoice,
} from '@/records/invoices/route-invoices/routeInvoiceIndex';

import { isOperationalQaRecord } from '@/records/testRecords';

import { groupFinanceRows, lookupRouteExpenses } from '../data/groupedFinanceRows';
import type { TruckFinances } from '../data/tripDetailRequests';
import {
  buildRoutesByTripIdMap,
  buildTrackingByTripIdMap,
  lookupRoutesForTrip,
  mergeTripScreenRouteRows,
  NO_ROWS,
  type RowsById,
} from '../data/tripRoutes';
import { findComparableRoutes, type RouteExpenseSample } from '../expense-review/expenseReview';
import { type FoundTrips, filterTrips, type TripFilters } from '../finding/tripFilters';
import { buildTripCustomerSearchHaystackByTripId } from '../finding/tripSearch';
import {
  buildCustomerDisplayIndex,
  type FilteredTripsSummary,
  type NamesById,
  summarizeFilteredTrips,
} from '../finding/tripSummaries';
import { readTripStableId, readTripTruckId } from '../records/recordIdentity';
import type { LoadedTripDetails, TripsScreenState } from './tripsScreenState';

type Rows = readonly JsonRecord[];

const NO_NAMES: ReadonlyMap<string, string> = new Map();

/** Values that are calculated from the loaded lists, and only calculated again when these lists change. */
export interface TripsSelectors {
  found(state: TripsScreenState): FoundTrips;
  summary(state: TripsScreenState): FilteredTripsSummary;
  customerNames(state: TripsScreenState): NamesById;
  routesOf(state: TripsScreenState, trip: JsonRecord): Rows;
  trackingOf(state: TripsScreenState, trip: JsonRecord): Rows;
  /** Ready only if all expenses and invoices of the trip have loaded. */
  moneyOf(state: TripsScreenState, trip: JsonRecord): Loaded<TruckFinances>;
  /** True if the trip or its truck is a test record. */
  isTestTrip(state: TripsScreenState, trip: JsonRecord): boolean;
  /** The completed routes with all their expenses; null until all expenses of the company have loaded. */
  comparableRoutes(state: TripsScreenState): readonly RouteExpenseSample[] | null;
  /** Active going and return routes, which all need an invoice. */
  requiredInvoiceCount(state: TripsScreenState): number;
  /** Active routes without a required invoice; null until all invoices have loaded. */
  missingInvoiceRoutes(state: TripsScreenState): Rows | null;
}

export function createTripsSelectors(): TripsSelectors {
  const routesByTrip = memoizeLast(buildRoutesByTripIdMap);
  const trackingByTrip = memoizeLast(buildTrackingByTripIdMap);
  const displayIndex = memoizeLast(buildCustomerDisplayIndex);
  const haystacks = memoizeLast(buildTripCustomerSearchHaystackByTripId);
  const foundTrips = memoizeLast(
    (filters: TripFilters, trips: Rows, trucks: Rows, truckSearchTrips: Rows, names: ReadonlyMap<string, string>) =>
      filterTrips(filters, { trips, trucks, truckSearchTrips, customerHaystacks: names }),
  );
  const summary = memoizeLast(summarizeFilteredTrips);
  const requiredCount = memoizeLast(countActiveGoReturnRoutes);
  const detailRoutes = memoizeLast(
    (of: ReadonlyMap<string, LoadedTripDetails>): RowsById => new Map([...of].map(([id, { routes }]) => [id, routes])),
  );
  const testTrucks = memoizeLast(
    (trucks: Rows) => new Set(trucks.filter(isOperationalQaRecord).map(({ id }) => fieldText(id))),
  );
  const wholeLists = memoizeLast((expenses: Rows, invoices: Rows) =>
    ready({ expenses: groupFinanceRows(expenses), invoices: groupFinanceRows(invoices) }),
  );
  const missing = memoizeLast((routes: Rows, details: RowsById, byTrip: RowsById, invoices: Rows) =>
    filterGoReturnRoutesMissingInvoice(mergeTripScreenRouteRows(routes, details, byTrip), { invoices }),
  );

  const comparable = memoizeLast((routes: Rows, expenses: Rows) => {
    const money = groupFinanceRows(expenses);
    return findComparableRoutes(routes.map((route) => ({ route, expenses: lookupRouteExpenses(money, route) })));
  });

  const byTrip = ({ lists }: TripsScreenState) => routesByTrip(lists.routes, lists.trips);
  const details = ({ tripDetails }: TripsScreenState) => detailRoutes(tripDetails);
  const customerNames = ({ lists }: TripsScreenState) => displayIndex(lists.customers);
  const found = (state: TripsScreenState) => {
    const { filters, lists, truckSearchTrips } = state;
    // Only a search needs the customers of all routes. Otherwise they would delay the first cards.
    const names = filters.searchText.trim() ? haystacks(byTrip(state), customerNames(state)) : NO_NAMES;
    return foundTrips(filters, lists.trips, lists.trucks, truckSearchTrips, names);
  };

  return {
    customerNames,
    found,
    summary: (state) => summary(found(state).trips, byTrip(state), details(state)),
    routesOf: (state, trip) => lookupRoutesForTrip(trip, readTripStableId(trip), byTrip(state), details(state)),
    trackingOf: ({ lists }, trip) => trackingByTrip(lists.trips, lists.tracking).get(readTripStableId(trip)) ?? NO_ROWS,
    moneyOf({ lists, loadPhase, expensesComplete, truckMoney }, trip) {
      const ofTruck = truckMoney.get(readTripTruckId(trip)) ?? LOADING;
      const hasAll = loadPhase === 'ready' && expensesComplete;
      return hasAll && !isReady(ofTruck) ? wholeLists(lists.expenses, lists.invoices) : ofTruck;
    },
    isTestTrip: ({ lists }, trip) =>
      isOperationalQaRecord(trip) || testTrucks(lists.trucks).has(fieldText(trip.truck_id)),
    comparableRoutes: ({ lists, fleetExpenses }) =>
      fleetExpenses?.value ? comparable(lists.routes, fleetExpenses.value) : null,
    requiredInvoiceCount: ({ lists }) => requiredCount(lists.routes),
    missingInvoiceRoutes: (state) =>
      state.loadPhase === 'ready'
        ? missing(state.lists.routes, details(state), byTrip(state), state.lists.invoices)
        : null,
  };
}
