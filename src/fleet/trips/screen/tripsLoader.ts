import { offlineTripsScreenHint } from '@/core/caches/savedDataBanner';
import { loadTripsScreenSnapshot, saveTripsScreenSnapshot } from '@/core/caches/screenSnapshots';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isLikelyOfflineError } from '@/core/http/replyDetection';
import { watchOutdatedAnswers } from '@/core/server-calls/autoReload';
import { waitUntilIdle } from '@/platform/appState';
import { parseLiveFleetPayload } from '@/records/gps/liveVehicle';

import {
  buildTripsScreenSnapshot,
  FORM_LIST_NAMES,
  FORM_LIST_PATHS,
  type FormListName,
  fetchFirstTrips,
  fetchFormLists,
  fetchFullTripsScreenPayload,
  type LoadedTripLists,
  tripsSnapshotHasData,
} from '../data/tripsPayload';
import type { TripsLoadMode } from './tripsScreenState';
import type { TripsStore } from './tripsStore';

const LIVE_TIMEOUT_MS = 45_000;
/** The lists for pickers rarely change, so they only reload after this time or after a change by this user. */
const FORM_LISTS_MS = 5 * 60_000;

export interface TripsLoader {
  /** Shows the lists that are saved on the device, then loads newer ones. */
  open(): Promise<void>;
  /** Never rejects. `loadError` in the screen's state says what went wrong. */
  load(mode: TripsLoadMode): Promise<void>;
  /** Loads lists for a form if the screen hasn't loaded them yet. Returns false if that fails. */
  readFormLists(names: readonly FormListName[]): Promise<boolean>;
  /** Notices when a write changes the lists for the forms. Returns a function that stops this. */
  follow(): () => void;
}

/** `onLoaded` runs after each load that succeeded. */
export function createTripsLoader(store: TripsStore, token: string, onLoaded: () => void): TripsLoader {
  let lastLoad = 0;
  /** The latest load that has delivered its trips. Answers to older loads are ignored from then on. */
  let delivered = 0;
  /** When each of the lists for the forms was last loaded. */
  const formListsReadAt = new Map<FormListName, number>();

  function isNeeded(list: FormListName): boolean {
    return Date.now() - (formListsReadAt.get(list) ?? 0) > FORM_LISTS_MS;
  }

  function take(load: number, { expensesComplete, invoicesComplete: _isLater, ...lists }: LoadedTripLists): void {
    if (load < delivered) return;
    if (lists.trips) delivered = load;
    for (const list of FORM_LIST_NAMES) if (lists[list]) formListsReadAt.set(list, Date.now());
    store.write((state) => ({
      lists: { ...state.lists, ...lists },
      // What an earlier load found out about expenses and invoices doesn't apply to the new trips.
      ...(lists.trips && { tripsComplete: true, loadError: null, loadPhase: 'loading', expensesComplete: false }),
      ...(expensesComplete !== undefined && { expensesComplete }),
    }));
  }

  async function load(mode: TripsLoadMode, withPositions = true): Promise<void> {
    lastLoad += 1;
    const mine = lastLoad;
    let invoicesComplete = false;
    // The user may be looking for something that a colleague has just added to one of these lists.
    if (mode === 'refresh') formListsReadAt.clear();
    store.write({
      loadPhase: 'loading',
      expensesComplete: false,
      ...((mode === 'refresh' || mode === 'changed') && { refreshing: true }),
      ...(mode !== 'silent' && { expensesInvoicesLoading: true }),
    });
    try {
      const report = (part: LoadedTripLists) => {
        if (part.invoicesComplete) invoicesComplete = true;
        take(mine, part);
      };
      await fetchFullTripsScreenPayload(token, report, isNeeded);
      if (mine < delivered) return;
      store.write({ loadPhase: invoicesComplete ? 'ready' : 'partial', loadError: null });
      onLoaded();
      if (withPositions) void readLiveVehicles();
      void keep(mine);
    } catch (error) {
      // If a newer load has started, it reports its own result.
      if (mine === lastLoad) await showFailure(error, mode);
    } finally {
      if (mine === lastLoad) store.write({ refreshing: false, expensesInvoicesLoading: false });
    }
  }

  async function keep(mine: number): Promise<void> {
    await waitUntilIdle();
    if (mine >= delivered && store.isOpen())
      await saveTripsScreenSnapshot(buildTripsScreenSnapshot(store.read().lists));
  }

  async function showFailure(error: unknown, mode: TripsLoadMode): Promise<void> {
    if (isLikelyOfflineError(error)) {
      const saved = await loadTripsScreenSnapshot();
      if (saved && tripsSnapshotHasData(saved.payload)) {
        store.write(({ lists }) => ({
          // The lists on screen are at least as new as the saved ones.
          lists: tripsSnapshotHasData(lists) ? lists : saved.payload,
          tripsComplete: true,
          loadPhase: 'cached',
          loadError: offlineTripsScreenHint(saved.savedAt),
        }));
        return;
      }
    }
    const isUnseen = mode === 'silent' && store.read().tripsComplete;
    store.write({
      loadPhase: 'error',
      ...(!isUnseen && { loadError: parseApiError(error, 'Failed to load trips.') }),
    });
  }

  async function readLiveVehicles(): Promise<void> {
    const options = { timeoutMs: LIVE_TIMEOUT_MS, priority: false };
    const answer = await fetchAuthedResource('/tracking/vehicles/live?names=1', token, options).catch(() => null);
    if (answer !== null) store.write({ liveVehicles: parseLiveFleetPayload(answer).vehicles });
  }

  return {
    load: (mode) => load(mode),
    follow: () =>
      watchOutdatedAnswers(
        () => Object.values(FORM_LIST_PATHS),
        (old) => {
          for (const list of FORM_LIST_NAMES) if (old.includes(FORM_LIST_PATHS[list])) formListsReadAt.delete(list);
        },
      ),
    async readFormLists(names) {
      const read = await fetchFormLists(token, names);
      store.write(({ lists }) => ({ lists: { ...lists, ...read } }));
      return names.every((name) => read[name]);
    },
    async open() {
      void readLiveVehicles();
      const saved = await loadTripsScreenSnapshot();
      if (!store.isOpen()) return;
      const isShown = saved !== null && tripsSnapshotHasData(saved.payload);
      if (isShown && !tripsSnapshotHasData(store.read().lists)) {
        store.write({ lists: saved.payload, tripsComplete: true });
      }
      if (!isShown) {
        const first = await fetchFirstTrips(token);
        if (!store.read().tripsComplete) store.write(({ lists }) => ({ lists: { ...lists, ...first } }));
      }
      await load(isShown ? 'silent' : 'initial', false);
    },
  };
}
