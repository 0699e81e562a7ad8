import { createStore } from 'zustand/vanilla';

import { offlineDashboardHint } from '@/core/caches/savedDataBanner';
import { isSessionRefreshInFlight, isSessionRefreshWaitTimedOut } from '@/core/http/apiClient';
import { parseApiError } from '@/core/http/errorSentences';
import { isLikelyOfflineError } from '@/core/http/replyDetection';
import { authSessionWasReplaced, createSessionReplacedError, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { type AutoReload, createAutoReload, watchOutdatedAnswers } from '@/core/server-calls/autoReload';
import { dashboardAuthRecoveryMessage, isExpiredAuthError } from '@/core/session/sessionTexts';

import {
  DASHBOARD_REQUEST_PATHS,
  fetchDashboardScreenDataFast,
  fetchDashboardScreenDataRestDeferred,
} from './dashboardRequests';
import { createDashboardSnapshotStore } from './dashboardSnapshotStore';
import type { DashboardLoadState, MergedDashboardState } from './dashboardState';
import {
  type DashboardAnswers,
  type DashboardRequest,
  EMPTY_MERGED_DASHBOARD,
  mergeDashboardAnswers,
} from './mergedDashboardData';
import { createDashboardRequestTracker } from './requestTracker';

/** Reloaded whenever the user returns to the home screen, because colleagues change this data too. */
const SHORT_LIVED: ReadonlySet<DashboardRequest> = new Set([
  'stats',
  'summary',
  'ceoSummary',
  'routesWithoutInvoice',
  'liveVehicles',
]);

/** "asked" reloads everything. The others load only what is missing or out of date. */
type LoadReason = 'start' | 'asked' | 'old' | 'opened';

interface LoadSeat {
  readonly token: string | null;
  readonly role: string;
}

/** Belongs to one session. When that ends, it shows, saves and sends nothing more. */
export interface DashboardLoader {
  read(): DashboardLoadState;
  subscribe(listener: () => void): () => void;
  /** Shows the data saved on the device, then loads it from the server. Returns the function that stops this. */
  start(): () => void;
  /** Loads these lists and keeps them up to date. Call the returned function when they are no longer on screen. */
  need(reads: readonly DashboardRequest[]): () => void;
  /** Reloads data that is out of date while the home screen is visible. */
  readonly followed: AutoReload;
  /** Never throws. If something fails, `message` says so. */
  reload(): Promise<void>;
}

export function createDashboardLoader({ token, role }: LoadSeat): DashboardLoader {
  const session = currentAuthSessionEpoch();
  const store = createStore<MergedDashboardState>(() => ({
    data: EMPTY_MERGED_DASHBOARD,
    loading: token !== null,
    refreshing: false,
    isReading: false,
    message: '',
  }));
  const book = createDashboardRequestTracker();
  const isOver = () => !isOpen || authSessionWasReplaced(session);
  const saved = createDashboardSnapshotStore(store, isOver);
  let isOpening = false;
  let isOpen = false;
  /** Number of the latest load, except for those that only add the lists of a section that was just opened. */
  let lastLoad = 0;

  const followed = createAutoReload(
    () => book.needed().map((read) => DASHBOARD_REQUEST_PATHS[read]),
    () => void load('old'),
  );

  async function runReads(mine: number, readToken: string, reason: LoadReason): Promise<void> {
    let misses = 0;
    const run = {
      token: readToken,
      role,
      begins(read: DashboardRequest) {
        const isAsked = reason === 'asked' || (reason === 'old' && SHORT_LIVED.has(read)) || book.isDue(read);
        const begins = isAsked && book.needed().includes(read);
        if (begins) book.begin(read, mine);
        return begins;
      },
      check() {
        if (isOver()) throw createSessionReplacedError();
      },
      take(answers: DashboardAnswers) {
        const newest = book.newestOf(answers, mine);
        if (isOver() || Object.keys(newest).length === 0) return;
        store.setState(({ data }) => ({ data: mergeDashboardAnswers(data, newest) }));
      },
      miss() {
        misses += 1;
      },
    };
    await fetchDashboardScreenDataFast(run);
    run.check();
    store.setState({ loading: false });
    await saved.listsShown();
    await fetchDashboardScreenDataRestDeferred(run);
    run.check();
    if (misses > 0 && (mine === lastLoad || reason === 'opened')) {
      store.setState({ message: 'Some checks did not refresh.' });
    } else if (mine === lastLoad) store.setState({ message: '' });
    void saved.renew();
  }

  function showFailure(error: unknown): void {
    if (isExpiredAuthError(error)) {
      const refresh = { refreshTimedOut: isSessionRefreshWaitTimedOut(), showingSavedCounts: true };
      store.setState({ message: dashboardAuthRecoveryMessage(isSessionRefreshInFlight(), refresh) ?? '' });
    } else if (isLikelyOfflineError(error) && saved.savedAt() > 0) {
      // The data on screen is at least as new as the saved copy. Only live positions are out of date within minutes.
      store.setState(({ data }) => ({
        data: { ...data, liveVehicles: [] },
        message: offlineDashboardHint(saved.savedAt()),
      }));
    } else {
      store.setState({ message: parseApiError(error, 'Failed to load dashboard.') });
    }
  }

  async function load(reason: LoadReason): Promise<void> {
    if (token === null || isOver()) return;
    const mine = book.startRun();
    store.setState({ isReading: true, ...(reason === 'asked' && { refreshing: true }) });
    if (reason !== 'opened') {
      lastLoad = mine;
      followed.markLoadStarted();
    }
    try {
      if (reason === 'start') await saved.showFigures();
      await runReads(mine, token, reason);
    } catch (error) {
      if (!isOver() && (mine === lastLoad || reason === 'opened')) showFailure(error);
    } finally {
      book.endRun(mine);
      if (!isOver()) store.setState({ isReading: book.isReading() });
      if (!isOver() && mine === lastLoad) store.setState({ loading: false, refreshing: false });
    }
  }

  function need(reads: readonly DashboardRequest[]): () => void {
    const end = book.need(reads);
    saved.showLists();
    if (reads.some(book.isDue)) void readOpened();
    return end;
  }

  async function readOpened(): Promise<void> {
    if (isOpening) return;
    isOpening = true;
    // Several sections may open at the same time.
    await Promise.resolve();
    isOpening = false;
    // If the last load failed, retry the figures too.
    await load(store.getState().message ? 'old' : 'opened');
  }

  return {
    read: store.getState,
    subscribe: (listener) => store.subscribe(listener),
    start() {
      isOpen = true;
      const stopMarking = watchOutdatedAnswers(() => Object.values(DASHBOARD_REQUEST_PATHS), book.markOld);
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
