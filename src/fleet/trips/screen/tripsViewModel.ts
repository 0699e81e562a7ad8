import { fetchAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { type AutoReload, createAutoReload } from '@/core/server-calls/autoReload';

import { createFleetExpensesLoader } from '../expense-review/fleetExpensesLoader';
import { buildTripFilterQuery, INITIAL_TRIP_FILTERS, type TripFilters } from '../finding/tripFilters';
import { fetchTripsForTruckSearch, mergeTripRowsById } from '../finding/tripSearch';
import { toggleExpanded } from '../records/lifecycle';
import { readTripStableId } from '../records/recordIdentity';
import { createTripDetailsLoader, type TripDetailsLoader } from './tripDetailsLoader';
import { createTripsLoader, type TripsLoader } from './tripsLoader';
import { createTripsSelectors, type TripsSelectors } from './tripsSelectors';
import { createTripsStore, type TripsStore } from './tripsStore';

const SEARCH_PAUSE_MS = 400;
const SUMMARY_TIMEOUT_MS = 30_000;
const READS = ['/trips', '/routes', '/invoices', '/expenses'];

export interface TripsViewModel extends Pick<TripsStore, 'read' | 'write' | 'subscribe' | 'runAction'> {
  readonly token: string;
  readonly derived: TripsSelectors;
  /** Starts loading. Returns a function that stops it. */
  start(): () => void;
  readonly load: TripsLoader['load'];
  readonly followed: AutoReload;
  /** Loads the company's expenses once. After a failure, it can be called again. */
  readFleetExpenses(): Promise<void>;
  readonly readFormLists: TripsLoader['readFormLists'];
  readonly readTripAnew: TripDetailsLoader['readAnew'];
  readonly showWritten: TripDetailsLoader['showWritten'];
  /**
   * Call this right after a change to a trip, its routes, expenses or invoices. It reloads them and never rejects,
   * because the change itself is already saved.
   */
  tripChanged(trip: JsonRecord): Promise<void>;
  filter(change: Partial<TripFilters>): void;
  toggleTrip(trip: JsonRecord): void;
  /** Opens these trips and closes all others. */
  openOnly(trips: readonly JsonRecord[]): void;
  toggleRoute(routeId: string): void;
  openRoute(routeId: string): void;
  /** Opens a trip and scrolls to it. If the trip isn't in the list yet, this happens as soon as it has loaded. */
  openTrip(tripId: string): void;
}

export function createTripsViewModel(token: string): TripsViewModel {
  const store = createTripsStore();
  const derived = createTripsSelectors();
  const details = createTripDetailsLoader(store, token);
  const fleetExpenses = createFleetExpensesLoader(store, token);
  const openTrips = () => {
    const { lists, truckSearchTrips, expandedTrips } = store.read();
    return mergeTripRowsById(lists.trips, truckSearchTrips).filter((trip) => expandedTrips.has(readTripStableId(trip)));
  };
  const loading = createTripsLoader(store, token, () => {
    const unbilledRoutes = derived.missingInvoiceRoutes(store.read());
    if (unbilledRoutes) store.write({ unbilledRoutes });
    void details.renew(openTrips());
    // The trip isn't in the list. Searching for its id shows the user what is missing.
    if (wantedTripId) viewModel.filter({ searchText: wantedTripId });
  });
  /** The trip that should be opened, but isn't in the list yet. */
  let wantedTripId = '';
  let summing: AbortController | undefined;
  let searching: ReturnType<typeof setTimeout> | undefined;

  /** Loads the server's totals for the current filters. */
  async function sumUp(): Promise<void> {
    summing?.abort();
    const mine = new AbortController();
    summing = mine;
    const options = { timeoutMs: SUMMARY_TIMEOUT_MS, priority: false, signal: mine.signal };
    const path = `/trips/finance-summary?${buildTripFilterQuery(store.read().filters)}`;
    const answer = await fetchAuthedResource(path, token, options).catch(() => null);
    if (summing === mine && isJsonRecord(answer)) store.write({ financeSummary: answer });
  }

  /** Loads all trips of the truck that the user searches for, because the list may lack its older trips. */
  function searchTrucks(searchText: string): void {
    clearTimeout(searching);
    const wanted = searchText.trim();
    if (wanted.length < 2) {
      if (store.read().truckSearchTrips.length > 0) store.write({ truckSearchTrips: [] });
      return;
    }
    searching = setTimeout(async () => {
      const trips = await fetchTripsForTruckSearch(token, store.read().lists.trucks, wanted);
      const { filters, truckSearchTrips } = store.read();
      const isNone = trips.length + truckSearchTrips.length === 0;
      if (isNone || filters.searchText.trim() !== wanted) return;
      store.write({ truckSearchTrips: trips });
      // The last load has deleted the details of trips that weren't in its list.
      for (const trip of openTrips()) {
        if (!store.read().tripDetails.has(readTripStableId(trip))) void details.read(trip);
      }
    }, SEARCH_PAUSE_MS);
  }

  function showWantedTrip(): void {
    const trip = wantedTripId && store.read().lists.trips.find((each) => readTripStableId(each) === wantedTripId);
    if (!trip) return;
    const tripId = wantedTripId;
    // The filters may hide the trip, so we clear them.
    viewModel.filter({ ...INITIAL_TRIP_FILTERS, statusFilter: 'all', sortOrder: store.read().filters.sortOrder });
    store.write(({ expandedTrips }) => ({
      expandedTrips: new Set(expandedTrips).add(tripId),
      pendingScrollTripId: tripId,
    }));
    void details.read(trip);
  }

  const viewModel: TripsViewModel = {
    token,
    derived,
    read: store.read,
    write: store.write,
    subscribe: store.subscribe,
    runAction: store.runAction,
    followed: createAutoReload(
      () => READS,
      () => void viewModel.load('silent'),
    ),
    async load(mode) {
      viewModel.followed.markLoadStarted();
      void sumUp();
      await loading.load(mode);
    },
    readFleetExpenses: fleetExpenses.read,
    readFormLists: loading.readFormLists,
    readTripAnew: details.readAnew,
    showWritten: details.showWritten,
    async tripChanged(trip) {
      await Promise.all([details.readAnew(trip), viewModel.load('changed')]);
    },
    start() {
      store.open();
      const stops = [store.subscribe(showWantedTrip), loading.follow()];
      void loading.open();
      void sumUp();
      return () => {
        store.close();
        fleetExpenses.close();
        for (const stop of stops) stop();
        summing?.abort();
        clearTimeout(searching);
      };
    },
    filter(change) {
      wantedTripId = '';
      const filters = { ...store.read().filters, ...change };
      store.write({ filters, financeSummary: null });
      if (change.searchText !== undefined) searchTrucks(change.searchText);
      void sumUp();
    },
    toggleTrip(trip) {
      const id = readTripStableId(trip);
      const expandedTrips = toggleExpanded(store.read().expandedTrips, id);
      const isOpen = expandedTrips.has(id);
      store.write({ expandedTrips, ...(isOpen && { pendingScrollTripId: id }) });
      if (isOpen) void details.read(trip);
    },
    openOnly(trips) {
      const isNone = trips.length === 0;
      store.write({
        expandedTrips: new Set(trips.map(readTripStableId).filter(Boolean)),
        ...(isNone && { expandedRoutes: new Set<string>() }),
      });
      for (const trip of trips) void details.read(trip);
    },
    toggleRoute: (routeId) =>
      store.write(({ expandedRoutes }) => ({ expandedRoutes: toggleExpanded(expandedRoutes, routeId) })),
    openRoute: (routeId) =>
      store.write(({ expandedRoutes }) => ({
        expandedRoutes: new Set(expandedRoutes).add(routeId),
        pendingRevealId: routeId,
      })),
    openTrip(tripId) {
      wantedTripId = tripId;
      showWantedTrip();
      if (wantedTripId && store.read().loadPhase !== 'loading') void viewModel.load('silent');
    },
  };
  return viewModel;
}

/** The trips on screen: the first ones, and as many more as are needed to show all opened trips. */
export function getVisibleTrips({ read, derived }: Pick<TripsViewModel, 'read' | 'derived'>): readonly JsonRecord[] {
  const state = read();
  const { trips } = derived.found(state);
  const lastOpen = trips.findLastIndex((trip) => state.expandedTrips.has(readTripStableId(trip)));
  return trips.slice(0, Math.max(state.visibleTripCount, lastOpen + 1));
}
