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
import { fetchDashboardScreenDataFast, fetchDashboardScreenDataRestDeferred, READ_ADDRESSES } from './dashboardReads';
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

/** What shows while every part of the home screen is closed. */
const FIGURES: readonly DashboardRead[] = ['stats', 'assetValues', 'ceoSummary', 'summary', 'documentCounts'];
/** Read again whenever somebody comes back to the home screen: colleagues write too. */
const SHORT_LIVED: ReadonlySet<DashboardRead> = new Set([
  'stats',
  'summary',
  'ceoSummary',
  'routesWithoutInvoice',
  'liveVehicles',
]);

/** Only who asks for it gets everything anew: the others read what is missing, or may be another since a write. */
type LoadReason = 'start' | 'asked' | 'old' | 'opened';

export interface DashboardLoadState {
  readonly data: DashboardData;
  /** There is nothing to show yet. */
  readonly loading: boolean;
  readonly refreshing: boolean;
  /** A list that is missing may still come. */
  readonly isReading: boolean;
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
  /** Has these lists read, and kept fresh, until the part that shows them calls what it gets back. */
  need(reads: readonly DashboardRead[]): () => void;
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
    isReading: false,
    message: '',
  }));
  const needs = new Set([FIGURES]);
  /** The newest run that has brought each answer: older ones don't replace it. */
  const broughtBy = new Map<string, number>();
  /** The newest run that is still reading it. */
  const readBy = new Map<string, number>();
  /** The last run whose answer to each read may lack what was written since. */
  const outdatedRun = new Map<string, number>();
  let savedLists: Promise<void> | undefined;
  let isOpening = false;
  let isOpen = false;
  let lastRun = 0;
  /** The last run that reads more than the lists of a part: it tells what becomes of the figures. */
  let lastLoad = 0;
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
    // Those that nobody has opened lie on the device as they were.
    if (savedLists && !isOver()) await saveDashboardLists(lists);
  }

  const neededReads = () => [...needs].flat();
  const isDue = (read: DashboardRead) =>
    Math.max(broughtBy.get(read) ?? 0, readBy.get(read) ?? 0) <= (outdatedRun.get(read) ?? 0);

  const followed = createFollowedReads(
    () => neededReads().map((read) => READ_ADDRESSES[read]),
    () => void load('old'),
  );

  function markOld(addresses: readonly string[]): void {
    for (const [read, address] of Object.entries(READ_ADDRESSES)) {
      if (addresses.includes(address)) outdatedRun.set(read, lastRun);
    }
  }

  async function runReads(mine: number, readToken: string, reason: LoadReason): Promise<void> {
    let misses = 0;
    const run = {
      token: readToken,
      role,
      begins(read: DashboardRead) {
        const isAsked = reason === 'asked' || (reason === 'old' && SHORT_LIVED.has(read)) || isDue(read);
        const begins = isAsked && neededReads().includes(read);
        if (begins) readBy.set(read, mine);
        return begins;
      },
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
    await savedLists;
    await fetchDashboardScreenDataRestDeferred(run);
    run.check();
    if (misses > 0 && (mine === lastLoad || reason === 'opened')) {
      store.setState({ message: 'Some checks did not refresh.' });
    } else if (mine === lastLoad) store.setState({ message: '' });
    void keep();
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
    lastRun += 1;
    const mine = lastRun;
    store.setState({ isReading: true, ...(reason === 'asked' && { refreshing: true }) });
    if (reason !== 'opened') {
      lastLoad = mine;
      followed.begin();
    }
    try {
      if (reason === 'start') await showSavedFigures();
      await runReads(mine, token, reason);
    } catch (error) {
      if (!isOver() && (mine === lastLoad || reason === 'opened')) showFailure(error);
    } finally {
      for (const [read, run] of readBy) if (run === mine) readBy.delete(read);
      if (!isOver()) store.setState({ isReading: readBy.size > 0 });
      if (!isOver() && mine === lastLoad) store.setState({ loading: false, refreshing: false });
    }
  }

  function need(reads: readonly DashboardRead[]): () => void {
    needs.add(reads);
    savedLists ??= showSavedLists();
    if (reads.some(isDue)) void readOpened();
    return () => needs.delete(reads);
  }

  async function readOpened(): Promise<void> {
    if (isOpening) return;
    isOpening = true;
    // Several parts may open together.
    await Promise.resolve();
    isOpening = false;
    // After a failure the figures are tried again, too.
    await load(store.getState().message ? 'old' : 'opened');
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
      };
    },
    need,
    followed,
    reload: () => load('asked'),
  };
}
