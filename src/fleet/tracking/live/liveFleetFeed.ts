import { createStore, type StoreApi } from 'zustand/vanilla';

import { createLatestRequestGuard } from '@/core/actions/latestRequestGuard';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { parseApiError } from '@/core/http/errorSentences';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { buildListQuery } from '@/core/server-calls/listCalls';
import { getForegroundState, watchForegroundState } from '@/platform/appState';

import {
  customerFleetKeysFromTrackingRows,
  type FleetSearchHint,
  filterLiveVehiclesByMatchKeys,
  fleetSearchHintsFromTrackingRows,
  isCustomerUuid,
} from './fleetScope';
import { type LiveMapVehicle, readLiveMapFleet } from './liveMapVehicle';

export const LIVE_FLEET_POLL_MS = 22_000;
const TIMEOUT_MS = 60_000;
/** Routes are a lot of data and often only help the search, so they load with every tenth update of the positions. */
const POLLS_PER_ROUTES = 10;

/** Says which trucks the map may show. */
export interface LiveFleetScope {
  readonly token: string;
  readonly customerId: string;
  /** Shows only the trucks on the user's own open routes. */
  readonly assignedTrucksOnly: boolean;
}

export interface LiveFleetState {
  readonly loading: boolean;
  /** Why the latest positions couldn't be loaded. The last ones stay on the map. */
  readonly error: string;
  /** Null until the first positions have loaded. */
  readonly fleet: {
    /** All vehicles that the map may show. */
    readonly vehicles: readonly LiveMapVehicle[];
    /** How many vehicles the server has sent, including those that the map may not show. */
    readonly knownCount: number;
    readonly source: string;
    /** When these positions arrived. */
    readonly at: number;
  } | null;
  /** By compact plate, such as "t123abc". */
  readonly hints: ReadonlyMap<string, FleetSearchHint>;
}

export interface LiveFleetFeed {
  readonly store: StoreApi<LiveFleetState>;
  /** Loads the positions regularly. Returns a function that stops this. */
  start(): () => void;
  load(): Promise<void>;
}

const NO_POSITIONS = 'Couldn’t load truck positions. Check your connection and try again.';

/**
 * Loads the positions for one user or customer. Others get their own feed, so that no truck appears on the wrong map.
 */
export function createLiveFleetFeed({ token, customerId, assignedTrucksOnly }: LiveFleetScope): LiveFleetFeed {
  const customer = isCustomerUuid(customerId) ? customerId.trim() : '';
  const isScoped = assignedTrucksOnly || customer !== '';
  const store = createStore<LiveFleetState>(() => ({ loading: true, error: '', fleet: null, hints: new Map() }));
  const gate = createLatestRequestGuard();
  let underWay: AbortController | null = null;
  let polls = 0;

  async function load({ withRoutes = true } = {}): Promise<void> {
    const pass = gate.enter();
    underWay?.abort();
    const mine = new AbortController();
    underWay = mine;
    const read = (path: string) =>
      fetchAuthedResource(path, token, { timeoutMs: TIMEOUT_MS, priority: false, signal: mine.signal });
    store.setState({ loading: true });
    try {
      const payload = readLiveMapFleet(await read(`/tracking/vehicles/live?${buildListQuery({ names: 1, customer })}`));
      const routes = withRoutes || isScoped ? await readRoutes(read) : null;
      if (!pass.current) return;
      const { vehicles, source } = payload;
      const allowed = isScoped && routes ? allowedVehicles(vehicles, routes) : vehicles;
      store.setState({
        error: '',
        fleet: { vehicles: allowed, knownCount: vehicles.length, source, at: Date.now() },
        ...(routes && { hints: fleetSearchHintsFromTrackingRows(routes) }),
      });
    } catch (error) {
      if (pass.current) store.setState({ error: sentenceOf(error) });
    } finally {
      if (pass.current) {
        underWay = null;
        store.setState({ loading: false });
      }
    }
  }

  /** The open routes tell us whose trucks these are. For the whole fleet, they only help the search. */
  async function readRoutes(read: (path: string) => Promise<unknown>): Promise<readonly JsonRecord[] | null> {
    const query = buildListQuery({ filter: 'open_routes', customer: assignedTrucksOnly ? '' : customer });
    try {
      return normalizeApiListResponse(await read(`/reports/tracking?${query}`));
    } catch {
      if (isScoped) throw new HiddenFleet();
      return null;
    }
  }

  function sentenceOf(error: unknown): string {
    if (!(error instanceof HiddenFleet)) return parseApiError(error, NO_POSITIONS);
    return customer
      ? 'Couldn’t load this customer’s routes. The full fleet stays hidden.'
      : 'Couldn’t load your open routes. The full fleet stays hidden.';
  }

  function poll(): void {
    if (underWay || getForegroundState() === 'background') return;
    polls += 1;
    void load({ withRoutes: polls % POLLS_PER_ROUTES === 0 });
  }

  return {
    store,
    load,
    start() {
      void load();
      const timer = setInterval(poll, LIVE_FLEET_POLL_MS);
      const stopFollowing = watchForegroundState((state) => state === 'active' && poll());
      return () => {
        clearInterval(timer);
        stopFollowing();
        gate.close();
        underWay?.abort();
        underWay = null;
      };
    },
  };
}

class HiddenFleet extends Error {}

function allowedVehicles(
  vehicles: readonly LiveMapVehicle[],
  routes: readonly JsonRecord[],
): readonly LiveMapVehicle[] {
  return filterLiveVehiclesByMatchKeys(vehicles, customerFleetKeysFromTrackingRows(routes));
}
