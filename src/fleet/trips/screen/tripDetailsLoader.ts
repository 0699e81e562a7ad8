import { createLatestRequestGuard, type LatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { failed, LOADING, ready } from '@/core/actions/loaded';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { errorText } from '@/core/text/errorText';

import { groupFinanceRows } from '../data/groupedFinanceRows';
import {
  fetchTripRoutes,
  fetchTruckFinances,
  fetchWorkspacePack,
  type TruckFinances,
} from '../data/tripDetailRequests';
import { readTripStableId, readTripTruckId } from '../records/recordIdentity';
import type { LoadedTripDetails } from './tripsScreenState';
import type { TripsStore } from './tripsStore';

type Rows = readonly JsonRecord[];

const NOTHING_READ: LoadedTripDetails = { isLoading: false, hasFailed: false, routes: [], workspacePack: null };

/** Loads what opened trips show: their routes, the server's summary, and all expenses and invoices of their trucks. */
export interface TripDetailsLoader {
  /** Does nothing if the trip is already loading. */
  read(trip: JsonRecord): Promise<void>;
  /** Reloads a trip after a change. Answers to earlier requests are ignored. */
  readAnew(trip: JsonRecord): Promise<void>;
  /** Shows a saved change at once, until the truck's expenses and invoices have reloaded. */
  showWritten(trip: JsonRecord, list: keyof TruckFinances, change: (rows: Rows) => Rows): void;
  /**
   * Called after the lists have loaded. Deletes the details of closed trips, and reloads those of open trips one by
   * one.
   */
  renew(openTrips: readonly JsonRecord[]): Promise<void>;
}

export function createTripDetailsLoader(store: TripsStore, token: string): TripDetailsLoader {
  const gates = new Map<string, LatestRequestGuard>();
  const gateOf = (key: string) => {
    const gate = gates.get(key) ?? createLatestRequestGuard();
    gates.set(key, gate);
    return gate;
  };
  const renewals = createLatestRequestGuard();
  /** For several open trips of one truck, its expenses and invoices load only once. */
  const trucksInReading = new Set<string>();

  const detailOf = (tripId: string) => store.read().tripDetails.get(tripId) ?? NOTHING_READ;
  const write = (tripId: string, change: Partial<LoadedTripDetails>) =>
    store.write(({ tripDetails }) => ({
      tripDetails: new Map(tripDetails).set(tripId, { ...detailOf(tripId), ...change }),
    }));

  async function readTrip(trip: JsonRecord): Promise<void> {
    const tripId = readTripStableId(trip);
    const pass = gateOf(`trip ${tripId}`).enter();
    write(tripId, { isLoading: true, hasFailed: false });
    const reading = fetchWorkspacePack(token, tripId).then((workspacePack) => {
      if (pass.current) write(tripId, workspacePack ? { workspacePack } : { hasFailed: true });
    });
    const routes = await fetchTripRoutes(token, trip);
    if (pass.current) write(tripId, { isLoading: false, ...(routes ? { routes } : { hasFailed: true }) });
    await reading;
  }

  async function readMoney(truckId: string): Promise<void> {
    const pass = gateOf(`truck ${truckId}`).enter();
    trucksInReading.add(truckId);
    const before = () => store.read().truckMoney.get(truckId) ?? LOADING;
    const result = await fetchTruckFinances(token, truckId).then(ready, (error) =>
      failed(before(), errorText(error, "Couldn't load the expenses and invoices.")),
    );
    if (!pass.current) return;
    trucksInReading.delete(truckId);
    store.write(({ truckMoney }) => ({ truckMoney: new Map(truckMoney).set(truckId, result) }));
  }

  async function readAnew(trip: JsonRecord): Promise<void> {
    await Promise.all([readTrip(trip), readMoney(readTripTruckId(trip))]);
  }

  return {
    readAnew,
    async read(trip) {
      const [tripId, truckId] = [readTripStableId(trip), readTripTruckId(trip)];
      if (!tripId || detailOf(tripId).isLoading) return;
      await Promise.all([readTrip(trip), trucksInReading.has(truckId) || readMoney(truckId)]);
    },
    showWritten(trip, list, change) {
      const truckId = readTripTruckId(trip);
      const money = store.read().truckMoney.get(truckId);
      if (!money?.value) return;
      const value = { ...money.value, [list]: groupFinanceRows(change(money.value[list].rows)) };
      store.write(({ truckMoney }) => ({ truckMoney: new Map(truckMoney).set(truckId, { ...money, value }) }));
    },
    async renew(openTrips) {
      const pass = renewals.enter();
      const tripIds = new Set(openTrips.map(readTripStableId));
      const truckIds = new Set(openTrips.map(readTripTruckId));
      const isWanted = () => pass.current && store.isOpen();
      store.write(({ tripDetails, truckMoney }) => ({
        tripDetails: new Map([...tripDetails].filter(([id]) => tripIds.has(id))),
        truckMoney: new Map([...truckMoney].filter(([id]) => truckIds.has(id))),
      }));
      for (const trip of openTrips) {
        if (isWanted() && store.read().expandedTrips.has(readTripStableId(trip))) await readTrip(trip);
      }
      for (const truckId of truckIds) if (isWanted()) await readMoney(truckId);
    },
  };
}
