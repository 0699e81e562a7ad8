import { createStore, type StoreApi } from 'zustand/vanilla';

import { loadSavedRecord, saveRecord } from '@/core/caches/savedRecord';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { lacksAddress } from '@/core/http/errorTests';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { isSameData } from '@/core/json/isSameData';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { onReadsOld } from '@/core/server-calls/followReads';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import { loadTruckIndirectExpenses, loadTruckRouteExpenses } from '@/records/trucks/truckExpenses';

import { beginTruckLoad, onTruckListPatch } from '@/records/trucks/truckListPatches';
import { plateOfFile } from './truckFacts';
import { EMPTY_TRUCK_FILE, snapshotOf, TRUCK_LISTS, type TruckFile, type TruckList, withStored } from './truckFile';
import { hasOwnRoutes, keepKnownRoutes, mergeTripRowsWithRoutePayload } from './truckTripRows';

type Rows = readonly JsonRecord[];

/** "full" closes the money of all trips; "silent" is for what nobody has asked for. */
export type TruckLoadMode = 'full' | 'pull' | 'silent';

interface TrucksState {
  readonly files: ReadonlyMap<string, TruckFile>;
  /** Of the whole company, for trips that don't bring their own. */
  readonly routes: Rows | null;
  /** Grows with each change of a truck: the rows of the truck lists may be older. */
  readonly changes: number;
}

/** What is known of the trucks that were opened. It belongs to the session, and goes with it. */
export interface TrucksDesk {
  readonly token: string;
  readonly store: StoreApi<TrucksState>;
  /** Shows what the device has of a truck, and asks for what is newer. */
  open(truckId: string, summary?: JsonRecord): Promise<void>;
  /** True when the server has answered everything. A read that failed keeps what was known. */
  load(truckId: string, mode: TruckLoadMode): Promise<boolean>;
  showTripMoney(truckId: string, tripKey: string, isOpen: boolean): void;
}

const FAILED = 'Imeshindwa kupakia data ya lori.';
/** Opening a truck asks for it while the workspace comes up, which then needs no second answer. */
const JUST_READ_MS = 10_000;
/** Of the trucks opened earlier, the device has its copies. */
const MOST_FILES = 30;
/** What is read of a truck. */
export const TRUCK_READS = ['/trucks', '/trips', '/invoices', '/expenses', '/monthly-expenses', '/transactions'];

export function createTrucksDesk(token: string, userId: string): TrucksDesk & { close(): void } {
  const store = createStore<TrucksState>(() => ({ files: new Map(), routes: null, changes: 0 }));
  const readAt = new Map<string, number>();
  /** The load that has brought each list of each truck last: older answers change nothing from then on. */
  const delivered = new Map<string, number>();
  let lastLoad = 0;
  /** The newest load of each truck, and the last one that may lack what was written since. */
  const begun = new Map<string, number>();
  let lastOutdated = 0;
  /** When the routes of the company were asked for; 0 once they may be others. */
  let routesAskedAt = 0;
  /** What the device has of a truck is read before anything takes its place. */
  const restored = new Map<string, Promise<void>>();
  let isOpen = true;
  const stopFollowing = onTruckListPatch(() => store.setState(({ changes }) => ({ changes: changes + 1 })));
  const stopHearing = onReadsOld(
    () => TRUCK_READS,
    () => {
      lastOutdated = lastLoad;
      routesAskedAt = 0;
      store.setState(({ files }) => ({
        files: new Map([...files].map(([id, file]) => [id, { ...file, current: [] }])),
      }));
    },
  );

  const fileOf = (truckId: string) => store.getState().files.get(truckId) ?? EMPTY_TRUCK_FILE;
  const storeKey = (truckId: string) => `@ceo_harbo_truck_detail_v2:${userId}:${truckId}`;

  function change(truckId: string, next: (file: TruckFile) => Partial<TruckFile>): void {
    const file = store.getState().files.get(truckId);
    if (!isOpen || !file) return;
    store.setState(({ files }) => ({ files: new Map(files).set(truckId, { ...file, ...next(file) }) }));
  }

  async function keep(truckId: string): Promise<void> {
    await restored.get(truckId);
    const file = store.getState().files.get(truckId);
    if (isOpen && userId && file) await saveRecord(storeKey(truckId), Date.now(), { ...snapshotOf(file) });
  }

  async function restore(truckId: string): Promise<void> {
    const stored = await loadSavedRecord(storeKey(truckId));
    if (stored) change(truckId, (file) => withStored(file, stored));
  }

  async function load(truckId: string, mode: TruckLoadMode): Promise<boolean> {
    lastLoad += 1;
    const mine = lastLoad;
    begun.set(truckId, mine);
    const failures: unknown[] = [];
    const isAsked = mode !== 'silent';
    change(truckId, ({ loads, routeLoads }) => ({
      loads: loads + 1,
      routeLoads: routeLoads + 1,
      ...(isAsked && { refreshing: true, loadError: null }),
      ...(mode === 'full' && { tripFinanceOpenByKey: {} }),
    }));

    const isNewest = (part: TruckList | 'truck') => (delivered.get(`${part} ${truckId}`) ?? 0) <= mine;
    const takeList = (name: TruckList, rows: Rows) => {
      if (!isNewest(name)) return;
      delivered.set(`${name} ${truckId}`, mine);
      change(truckId, ({ current, ...file }) => ({
        // The same list keeps all that was worked out of it.
        [name]: isSameData(file[name], rows) ? file[name] : rows,
        current: mine <= lastOutdated || current.includes(name) ? current : [...current, name],
      }));
    };
    const missList = (name: TruckList, error: unknown) => {
      failures.push(error);
      if (isNewest(name)) change(truckId, ({ current }) => ({ current: current.filter((known) => known !== name) }));
    };
    const readList = async (name: TruckList, ask: () => Promise<Rows>) => {
      try {
        takeList(name, await ask());
      } catch (error) {
        missList(name, error);
      }
    };
    const ask = async (path: string, priority = false) =>
      normalizeApiListResponse(await fetchAuthedResource(path, token, { priority }));

    const record = readTruckRecord(token, truckId).then(
      (truck) => {
        if (truck && isNewest('truck')) {
          delivered.set(`truck ${truckId}`, mine);
          change(truckId, (file) => ({ truck: isSameData(file.truck, truck) ? file.truck : truck }));
        }
      },
      (error: unknown) => void failures.push(error),
    );
    // Older servers find expenses by the plate only.
    const plate = async () => {
      if (!plateOfFile(fileOf(truckId))) await record;
      return plateOfFile(fileOf(truckId));
    };
    const trips = apiPath`/trips/trucks/${truckId}`;
    const fastTrips = ask(`${trips}?include_routes=false`, true).then(
      (rows) => {
        takeList('trips', keepKnownRoutes(rows, fileOf(truckId).trips ?? []));
        return true;
      },
      () => false,
    );
    const [hasTrips] = await Promise.all([
      fastTrips,
      record,
      readList('invoices', () => ask(apiPath`/invoices/trucks/${truckId}`)),
      readList('expenses', async () => loadTruckRouteExpenses(token, truckId, await plate())),
      readList('indirectExpenses', async () => loadTruckIndirectExpenses(token, truckId, await plate())),
      readList('transactions', () => ask(apiPath`/transactions/trucks/${truckId}`)),
    ]);

    /** The long list comes last. Where the short one failed, it serves for both. */
    const withRoutes = async () => {
      try {
        const full = await ask(trips);
        const shown = fileOf(truckId).trips;
        takeList('trips', hasTrips && shown ? mergeTripRowsWithRoutePayload(shown, full) : full);
      } catch (error) {
        missList('trips', error);
        // Those of the short list stay, but may lack their routes and what these have cost.
        const lacksRoutes = fileOf(truckId).trips?.some((trip) => !hasOwnRoutes(trip));
        if (isAsked || lacksRoutes) change(truckId, () => ({ loadError: parseApiError(error, FAILED) }));
      }
      await readMissingRoutes(truckId, isAsked);
    };
    const routes = withRoutes().finally(() => {
      change(truckId, ({ routeLoads }) => ({ routeLoads: routeLoads - 1 }));
      void keep(truckId);
    });
    if (!hasTrips) await routes;

    const [failure] = failures;
    const isUnknown = TRUCK_LISTS.some((name) => fileOf(truckId)[name] === null);
    const isTold = failures.length > 0 && (isAsked || isUnknown);
    readAt.set(truckId, Date.now());
    change(truckId, ({ loads }) => ({
      loads: loads - 1,
      ...(loads === 1 && { refreshing: false }),
      ...(isTold && { loadError: parseApiError(failure, FAILED) }),
      ...(failures.length === 0 && { loadError: null }),
    }));
    await routes;
    return failures.length === 0 && isOpen;
  }

  /** The list of all routes is long: it is read only for trips that came without theirs. */
  async function readMissingRoutes(truckId: string, isAsked: boolean): Promise<void> {
    const isMissing = fileOf(truckId).trips?.some((trip) => !hasOwnRoutes(trip));
    if (!isMissing || (!isAsked && Date.now() - routesAskedAt < JUST_READ_MS)) return;
    routesAskedAt = Date.now();
    const routes = await fetchAuthedResource('/routes', token).then(normalizeApiListResponse, () => null);
    if (!routes) routesAskedAt = 0;
    else if (isOpen) store.setState({ routes });
  }

  return {
    token,
    store,
    load,
    async open(truckId, summary) {
      const isKnown = store.getState().files.has(truckId);
      // The truck opened last stands last.
      store.setState(({ files }) => {
        const file = files.get(truckId) ?? EMPTY_TRUCK_FILE;
        const others = [...files].filter(([id]) => id !== truckId).slice(1 - MOST_FILES);
        return { files: new Map([...others, [truckId, summary ? { ...file, summary } : file]]) };
      });
      const isBeingRead = fileOf(truckId).loads > 0 || Date.now() - (readAt.get(truckId) ?? 0) < JUST_READ_MS;
      const isUpToDate = isBeingRead && (begun.get(truckId) ?? 0) > lastOutdated;
      if (!isKnown && userId) restored.set(truckId, restore(truckId));
      await Promise.all([restored.get(truckId), isKnown && isUpToDate ? null : load(truckId, 'silent')]);
    },
    showTripMoney(truckId, tripKey, isShown) {
      change(truckId, ({ tripFinanceOpenByKey }) => ({
        tripFinanceOpenByKey: { ...tripFinanceOpenByKey, [tripKey]: isShown },
      }));
    },
    close() {
      isOpen = false;
      stopFollowing();
      stopHearing();
    },
  };
}

/** Null where an older server only knows the whole list. */
async function readTruckRecord(token: string, truckId: string): Promise<JsonRecord | null> {
  const loaded = beginTruckLoad();
  try {
    const reply = await fetchAuthedResource(apiPath`/trucks/${truckId}`, token, { priority: true });
    const truck = normalizeSingleEntityRecord(reply);
    if (truck) loaded([truck]);
    return truck;
  } catch (error) {
    if (lacksAddress(error)) return null;
    throw error;
  }
}

let current: { readonly session: number; readonly desk: ReturnType<typeof createTrucksDesk> } | null = null;

/** The one desk of the session: lists ask for a truck on the press that opens it, before the workspace is there. */
export function trucksDesk(token: string, userId: string): TrucksDesk {
  if (!current || authSessionWasReplaced(current.session) || current.desk.token !== token) {
    current?.desk.close();
    current = { session: currentAuthSessionEpoch(), desk: createTrucksDesk(token, userId.trim()) };
  }
  return current.desk;
}

/** Asks for a truck that is about to be opened. */
export function prefetchTruckDetailForOpen(token: string, userId: string, truckId: string, summary: JsonRecord): void {
  void trucksDesk(token, userId).open(truckId, summary);
}
