import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { isUnknownAddressError } from '@/core/http/errorTests';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import { loadTruckIndirectExpenses, loadTruckRouteExpenses } from '@/records/trucks/truckExpenses';
import { createTruckPatchCleanup } from '@/records/trucks/truckListPatches';
import type { TruckData, TruckList } from './truckData';
import { readTruckDataPlate } from './truckFacts';
import type { TruckLoad } from './truckLoadTracker';
import { mergeTripRowsWithRoutePayload, withPreviousRoutes } from './truckTripRows';

type Rows = readonly JsonRecord[];

/** Loads one truck from the server. `file` returns what has been loaded of it so far. */
export function createTruckLoader(token: string, truckId: string, file: () => TruckData, load: TruckLoad) {
  const trips = apiPath`/trips/trucks/${truckId}`;
  const ask = async (path: string, priority = false) =>
    normalizeApiListResponse(await fetchAuthedResource(path, token, { priority }));

  async function readList(name: TruckList, rows: () => Promise<Rows>): Promise<void> {
    try {
      load.takeList(name, await rows());
    } catch (error) {
      load.missList(name, error);
    }
  }

  return {
    /** Loads the truck and its lists, with trips that lack their routes. Returns false if these trips failed. */
    async readAll(): Promise<boolean> {
      const record = readTruckRecord(token, truckId).then(
        load.takeTruck,
        (error: unknown) => void load.failures.push(error),
      );
      // Older servers find a truck's expenses only by its plate.
      const plate = async () => {
        if (!readTruckDataPlate(file())) await record;
        return readTruckDataPlate(file());
      };
      const shortTrips = ask(`${trips}?include_routes=false`, true).then(
        (rows) => {
          load.takeList('trips', withPreviousRoutes(rows, file().trips ?? []));
          return true;
        },
        () => false,
      );
      const [hasTrips] = await Promise.all([
        shortTrips,
        record,
        readList('invoices', () => ask(apiPath`/invoices/trucks/${truckId}`)),
        readList('expenses', async () => loadTruckRouteExpenses(token, truckId, await plate())),
        readList('indirectExpenses', async () => loadTruckIndirectExpenses(token, truckId, await plate())),
        readList('transactions', () => ask(apiPath`/transactions/trucks/${truckId}`)),
      ]);
      return hasTrips;
    },

    /**
     * Loads the trips with their routes, which takes longest. If the first list of trips failed, this one replaces it.
     */
    async readTripsWithRoutes(hasShort: boolean): Promise<void> {
      try {
        const full = await ask(trips);
        const shown = file().trips;
        load.takeList('trips', hasShort && shown ? mergeTripRowsWithRoutePayload(shown, full) : full);
      } catch (error) {
        load.missList('trips', error);
        throw error;
      }
    },
  };
}

/** Null if an older server can't load a single truck. */
async function readTruckRecord(token: string, truckId: string): Promise<JsonRecord | null> {
  const loaded = createTruckPatchCleanup();
  try {
    const reply = await fetchAuthedResource(apiPath`/trucks/${truckId}`, token, { priority: true });
    const truck = normalizeSingleEntityRecord(reply);
    if (truck) loaded([truck]);
    return truck;
  } catch (error) {
    if (isUnknownAddressError(error)) return null;
    throw error;
  }
}
