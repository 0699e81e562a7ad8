import type { StoreApi } from 'zustand/vanilla';

import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { watchOutdatedAnswers } from '@/core/server-calls/autoReload';
import { watchTruckListPatches } from '@/records/trucks/truckListPatches';

import { TRUCK_LISTS } from './truckData';
import { createTruckDataStore, type TrucksState } from './truckDataStore';
import { createTruckLoader } from './truckLoader';
import { createTruckLoadTracker } from './truckLoadTracker';
import { hasEmbeddedRoutes } from './truckTripRows';

/** "full" also closes the invoices and expenses of all trips. "silent" is for loads that the user hasn't asked for. */
export type TruckLoadMode = 'full' | 'pull' | 'silent';

/** The data of the trucks that were opened in this session. */
export interface TrucksViewModel {
  readonly token: string;
  readonly store: StoreApi<TrucksState>;
  /** Shows what the device has stored of a truck, and loads newer data. */
  open(truckId: string, summary?: JsonRecord): Promise<void>;
  /** Returns true if everything has loaded. Lists that failed keep their old data. */
  load(truckId: string, mode: TruckLoadMode): Promise<boolean>;
  showTripMoney(truckId: string, tripKey: string, isOpen: boolean): void;
}

const FAILED = 'Imeshindwa kupakia data ya lori.';
/** A truck starts loading before its workspace opens. Within this time, the workspace doesn't load it again. */
const JUST_READ_MS = 10_000;
/** The endpoints that a truck's data comes from. */
export const TRUCK_DATA_PATHS = ['/trucks', '/trips', '/invoices', '/expenses', '/monthly-expenses', '/transactions'];

export function createTrucksViewModel(token: string, userId: string): TrucksViewModel & { close(): void } {
  const files = createTruckDataStore(userId);
  const { store, fileOf, change } = files;
  const loads = createTruckLoadTracker(files);
  const readAt = new Map<string, number>();
  /** When the company's routes were last requested. 0 if they may have changed since then. */
  let routesAskedAt = 0;
  const stopFollowing = watchTruckListPatches(() => store.setState(({ changes }) => ({ changes: changes + 1 })));
  const stopHearing = watchOutdatedAnswers(
    () => TRUCK_DATA_PATHS,
    () => {
      loads.outdate();
      routesAskedAt = 0;
      store.setState((state) => ({
        dataByTruckId: new Map([...state.dataByTruckId].map(([id, file]) => [id, { ...file, current: [] }])),
      }));
    },
  );

  const lacksRoutes = (truckId: string) => fileOf(truckId).trips?.some((trip) => !hasEmbeddedRoutes(trip)) ?? false;

  /** The list of all routes is long. It only loads if some trips came without their routes. */
  async function readMissingRoutes(truckId: string, isAsked: boolean): Promise<void> {
    if (!lacksRoutes(truckId) || (!isAsked && Date.now() - routesAskedAt < JUST_READ_MS)) return;
    routesAskedAt = Date.now();
    const routes = await fetchAuthedResource('/routes', token).then(normalizeApiListResponse, () => null);
    if (!routes) routesAskedAt = 0;
    else if (files.isOpen()) store.setState({ routes });
  }

  async function load(truckId: string, mode: TruckLoadMode): Promise<boolean> {
    const mine = loads.begin(truckId);
    const { failures } = mine;
    const reader = createTruckLoader(token, truckId, () => fileOf(truckId), mine);
    const isAsked = mode !== 'silent';
    change(truckId, (file) => ({
      loads: file.loads + 1,
      routeLoads: file.routeLoads + 1,
      ...(isAsked && { refreshing: true, loadError: null }),
      ...(mode === 'full' && { tripFinanceOpenByKey: {} }),
    }));

    const hasTrips = await reader.readAll();
    const readRoutes = async () => {
      await reader.readTripsWithRoutes(hasTrips).catch((error: unknown) => {
        // The trips remain, but may lack their routes and expenses.
        if (isAsked || lacksRoutes(truckId)) change(truckId, () => ({ loadError: parseApiError(error, FAILED) }));
      });
      await readMissingRoutes(truckId, isAsked);
    };
    const routes = readRoutes().finally(() => {
      change(truckId, ({ routeLoads }) => ({ routeLoads: routeLoads - 1 }));
      void files.keep(truckId);
    });
    if (!hasTrips) await routes;

    const [failure] = failures;
    const isUnknown = TRUCK_LISTS.some((name) => fileOf(truckId)[name] === null);
    const isTold = failures.length > 0 && (isAsked || isUnknown);
    readAt.set(truckId, Date.now());
    change(truckId, (file) => ({
      loads: file.loads - 1,
      ...(file.loads === 1 && { refreshing: false }),
      ...(isTold && { loadError: parseApiError(failure, FAILED) }),
      ...(failures.length === 0 && { loadError: null }),
    }));
    await routes;
    return failures.length === 0 && files.isOpen();
  }

  return {
    token,
    store,
    load,
    async open(truckId, summary) {
      const isKnown = files.open(truckId, summary);
      const isBeingRead = fileOf(truckId).loads > 0 || Date.now() - (readAt.get(truckId) ?? 0) < JUST_READ_MS;
      const isUpToDate = isKnown && isBeingRead && loads.isUpToDate(truckId);
      await Promise.all([files.restored(truckId), isUpToDate ? null : load(truckId, 'silent')]);
    },
    showTripMoney(truckId, tripKey, isShown) {
      change(truckId, ({ tripFinanceOpenByKey }) => ({
        tripFinanceOpenByKey: { ...tripFinanceOpenByKey, [tripKey]: isShown },
      }));
    },
    close() {
      files.close();
      stopFollowing();
      stopHearing();
    },
  };
}

let current: { readonly session: number; readonly viewModel: ReturnType<typeof createTrucksViewModel> } | null = null;

/**
 * The whole session uses one view model, because the list of trucks starts loading a truck before its workspace exists.
 */
export function getTrucksViewModel(token: string, userId: string): TrucksViewModel {
  if (!current || authSessionWasReplaced(current.session) || current.viewModel.token !== token) {
    current?.viewModel.close();
    current = { session: currentAuthSessionEpoch(), viewModel: createTrucksViewModel(token, userId.trim()) };
  }
  return current.viewModel;
}

export function prefetchTruckDetailForOpen(token: string, userId: string, truckId: string, summary: JsonRecord): void {
  void getTrucksViewModel(token, userId).open(truckId, summary);
}
