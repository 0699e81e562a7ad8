import { createStore } from 'zustand/vanilla';

import { offlineDashboardHint } from '@/core/caches/savedDataBanner';
import {
  loadDashboardCache,
  loadDashboardLists,
  saveDashboardCache,
  saveDashboardLists,
} from '@/core/caches/screenSnapshots';
import { isSessionRefreshInFlight, isSessionRefreshWaitTimedOut } from '@/core/http/apiClient';
import { parseApiError } from '@/core/http/errorSentences';
import { isLikelyOfflineError } from '@/core/http/replyDetection';
import { authSessionWasReplaced, currentAuthSessionEpoch, sessionReplaced } from '@/core/http/sessionEpoch';
import { createFollowedReads, type FollowedReads, onReadsOld } from '@/core/server-calls/followReads';
import { dashboardAuthRecoveryMessage, isExpiredAuthError } from '@/core/session/sessionTexts';

import type { DashboardData } from './dashboardData';
import {
  fetchDashboardLiveFleet,
  fetchDashboardScreenDataFast,
  fetchDashboardScreenDataRestDeferred,
  READ_ADDRESSES,
} from './dashboardReads';
import {
  type DashboardAnswers,
  type DashboardRead,
  type KnownDashboard,
  NOTHING_KNOWN,
  restoredFigures,
  storedDashboard,
  withAnswers,
  withStoredLists,
} from './knownDashboard';

const BEFORE_LIVE_MS = 4_000;
/** Read again whenever somebody comes back to the home screen: colleagues write too. */
const FIGURES: ReadonlySet<DashboardRead> = new Set(['stats', 'summary', 'ceoSummary', 'routesWithoutInvoice']);

/** `old`: only the figures and what a write may have changed. */
type LoadReason = 'start' | 'asked' | 'old';

export interface DashboardLoadState {
  readonly data: DashboardData;
  /** There is nothing to show yet. */
  readonly loading: boolean;
  readonly refreshing: boolean;
  /** What the user should know of the last load; empty when it brought everything. */
  readonly message: string;
}

interface LoadSeat {
  readonly token: string | null;
  readonly role: string;
}

/** Belongs to one session: once that has ended, it shows, stores and sends nothing more. */
export interface DashboardLoad {
  read(): DashboardLoadState;
  subscribe(listener: () => void): () => void;
  /** Shows what the device has kept, and asks for newer answers. Returns the function that ends it. */
  start(): () => void;
  /** What has grown old is read again while the home screen is on view. */
  readonly followed: FollowedReads;
  /** Never fails: what went wrong is the message. */
  reload(): Promise<void>;
}

export function createDashboardLoad({ token, role }: LoadSeat): DashboardLoad {
  const session = currentAuthSessionEpoch();
  const store = createStore<DashboardLoadState & { readonly data: KnownDashboard }>(() => ({
    data: NOTHING_KNOWN,
    loading: token !== null,
    refreshing: false,
    message: '',
  }));
  /** The newest run that has brought each answer: older ones don't replace it. */
  const broughtBy = new Map<string, number>();
  /** The last run whose answer to each read may lack what was written since. */
  const outdatedRun = new Map<string, number>();
  const timers = new Set<ReturnType<typeof setTimeout>>();
  let isOpen = false;
  let lastRun = 0;
  let savedAt = 0;

  const isOver = () => !isOpen || authSessionWasReplaced(session);

  function isNewest(read: string, run: number): boolean {
    if (run < (broughtBy.get(read) ?? 0)) return false;
    broughtBy.set(read, run);
    return true;
  }

  function take(run: number, answers: DashboardAnswers): void {
    const newest = Object.entries(answers).filter(([read]) => isNewest(read, run));
    if (isOver() || newest.length === 0) return;
    store.setState(({ data }) => ({ data: withAnswers(data, Object.fromEntries(newest)) }));
  }

  async function showSavedFigures(): Promise<void> {
    const saved = await loadDashboardCache();
    if (!saved || isOver()) return;
    ({ savedAt } = saved);
    store.setState({ data: restoredFigures(saved.payload), loading: false });
  }

  async function showSavedLists(): Promise<void> {
    const lists = savedAt > 0 ? await loadDashboardLists() : null;
    if (lists && !isOver()) store.setState(({ data }) => ({ data: withStoredLists(data, lists) }));
  }

  async function keep(): Promise<void> {
    savedAt = Date.now();
    const { figures, lists } = storedDashboard(store.getState().data);
    await saveDashboardCache(figures);
    if (!isOver()) await saveDashboardLists(lists);
  }

  const isOutdated = (read: DashboardRead) => (broughtBy.get(read) ?? 0) <= (outdatedRun.get(read) ?? -1);

  const followed = createFollowedReads(
    () => Object.values(READ_ADDRESSES),
    () => void load('old'),
  );

  function markOld(addresses: readonly string[]): void {
    for (const [read, address] of Object.entries(READ_ADDRESSES)) {
      if (addresses.includes(address)) outdatedRun.set(read, lastRun);
    }
  }

  async function runReads(mine: number, readToken: string, reason: LoadReason): Promise<void> {
    const savedLists = reason === 'start' ? showSavedLists() : null;
    let misses = 0;
    const run = {
      token: readToken,
      role,
      wants: (read: DashboardRead) => reason !== 'old' || FIGURES.has(read) || isOutdated(read),
      check() {
        if (isOver()) throw sessionReplaced();
      },
      take: (answers: DashboardAnswers) => take(mine, answers),
      miss() {
        misses += 1;
      },
    };
    await fetchDashboardScreenDataFast(run);
    run.check();
    store.setState({ loading: false });
    readLiveFleetLater(mine, readToken);
    await savedLists;
    await fetchDashboardScreenDataRestDeferred(run);
    run.check();
    if (mine === lastRun) store.setState({ message: misses ? 'Some checks did not refresh.' : '' });
    void keep();
  }

  function readLiveFleetLater(mine: number, readToken: string): void {
    const timer = setTimeout(async () => {
      timers.delete(timer);
      const liveVehicles = isOver() ? null : await fetchDashboardLiveFleet(readToken);
      if (!liveVehicles || isOver() || !isNewest('live vehicles', mine)) return;
      store.setState(({ data }) => ({ data: { ...data, liveVehicles } }));
    }, BEFORE_LIVE_MS);
    timers.add(timer);
  }

  function showFailure(error: unknown): void {
    if (isExpiredAuthError(error)) {
      const refresh = { refreshTimedOut: isSessionRefreshWaitTimedOut(), showingSavedCounts: true };
      store.setState({ message: dashboardAuthRecoveryMessage(isSessionRefreshInFlight(), refresh) ?? '' });
    } else if (isLikelyOfflineError(error) && savedAt > 0) {
      // What is on screen is at least as new as the stored copy; only positions grow old within minutes.
      store.setState(({ data }) => ({
        data: { ...data, liveVehicles: [] },
        message: offlineDashboardHint(savedAt),
      }));
    } else {
      store.setState({ message: parseApiError(error, 'Failed to load dashboard.') });
    }
  }

  async function load(reason: LoadReason): Promise<void> {
    if (token === null || isOver()) return;
    followed.begin();
    lastRun += 1;
    const mine = lastRun;
    if (reason === 'asked') store.setState({ refreshing: true });
    try {
      if (reason === 'start') await showSavedFigures();
      await runReads(mine, token, reason);
    } catch (error) {
      if (!isOver() && mine === lastRun) showFailure(error);
    } finally {
      if (!isOver() && mine === lastRun) store.setState({ loading: false, refreshing: false });
    }
  }

  return {
    read: store.getState,
    subscribe: (listener) => store.subscribe(listener),
    start() {
      isOpen = true;
      const stopMarking = onReadsOld(() => Object.values(READ_ADDRESSES), markOld);
      void load('start');
      return () => {
        isOpen = false;
        stopMarking();
        for (const timer of timers) clearTimeout(timer);
        timers.clear();
      };
    },
    followed,
    reload: () => load('asked'),
  };
}
