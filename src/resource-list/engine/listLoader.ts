import { createLatestRequestGuard, type RequestPass } from '@/core/actions/latestRequestGuard';
import { createAutoReload } from '@/core/server-calls/autoReload';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { updateCachedList } from './cachedLists';
import { createCachedRowsHandler } from './cachedRowsHandler';
import { startIdleTimeout } from './idleTimeout';
import { createListResponseHandler } from './listResponseHandler';
import {
  buildListTarget,
  fetchListResponse,
  isSameList,
  isSameTarget,
  type ListTarget,
  prepareLoadedRows,
} from './listTarget';
import { createLoadedRowsStore } from './loadedRowsStore';
import { createLoadFailureHandler } from './loadFailureHandler';
import { loadNextPage, reloadPages } from './nextPages';
import { applyMissedChanges, applyRecordChange, type RecordChange } from './recordChanges';

/** If a reload gets no data for this long, its spinner stops. The reload itself continues. */
const IDLE_TIMEOUT_MS = 18_000;
const SETTLE_MS = 400;

/**
 * `opened`: first load, which shows cached rows first. `asked`: fresh rows are needed. `old`: a write may have changed
 * the rows.
 */
type LoadReason = 'opened' | 'asked' | 'old';

export interface ListLoader {
  /** Loads the list now, and again whenever its path, filters or user change. Returns the function that stops it. */
  start(): () => void;
  reload(): Promise<void>;
  loadMore(): Promise<void>;
  /** Tells the loader whether the user sees the list. A hidden list reloads only when it comes back. */
  show(isOnView: boolean): void;
  /** Changes single records on screen, in the cache, and in the answers of running loads. */
  change(change: RecordChange): void;
}

/**
 * Loads the list. Only the loader and its parts write the load state. Each load holds a pass, which expires when the
 * list, its filters or the user change. Answers that arrive under an expired pass are ignored.
 */
export function createListLoader(list: OpenList): ListLoader {
  const gate = createLatestRequestGuard();
  let target: ListTarget | null = null;
  let pass: RequestPass = gate.enter();
  let settling: ReturnType<typeof setTimeout> | undefined;

  const followed = createAutoReload(
    () => (target ? [target.requestPath] : []),
    () => void (target && load(target, 'old')),
  );
  const loaded = createLoadedRowsStore(list);
  const { state, write } = loaded;
  const cached = createCachedRowsHandler(loaded);
  const failures = createLoadFailureHandler(loaded, cached);
  const answered = createListResponseHandler(loaded);

  function follow(): void {
    const { props } = list.getSetup();
    const managed = props.financialExportManagedLoad;
    if (managed) {
      gate.close();
      target = null;
      write({ rows: managed.rows, loading: managed.loading ? 'first' : null, loadError: managed.error });
      return;
    }
    const next = buildListTarget(list);
    if (target && next && isSameTarget(target, next)) return;
    const before = target;
    target = next;
    if (!next) {
      if (before) resetList();
    } else if (before && isSameList(before, next)) {
      refine(next);
    } else {
      resetList();
      if (!props.deferListLoad) void load(next, 'opened');
    }
  }

  function resetList(): void {
    gate.close();
    clearTimeout(settling);
    loaded.reset();
  }

  /** For the same list with another search or filter. */
  function refine(wanted: ListTarget): void {
    gate.close();
    clearTimeout(settling);
    // Filter the rows we have at once, which also works offline. Finding none isn't a result yet, so the list counts as
    // loading until the server answers.
    write({
      rows: prepareLoadedRows(wanted, state().rows),
      loading: state().loading ?? 'reload',
      hasMore: false,
      nextPageError: null,
      paging: null,
    });
    settling = setTimeout(() => void load(wanted, 'asked'), wanted.source.filterDelayMs ?? SETTLE_MS);
  }

  async function load(wanted: ListTarget, reason: LoadReason): Promise<void> {
    const { token } = wanted;
    if (!token || wanted.isBlocked) return loaded.clear();
    const mine = gate.enter();
    pass = mine;
    if (reason === 'opened') await cached.showUntilAnswered(wanted, mine);
    if (!mine.current) return;
    followed.markLoadStarted();
    write({ loading: state().rows.length > 0 || loaded.hasAnswer() ? 'reload' : 'first' });

    const changesSince = loaded.trackChanges();
    const forced = reason !== 'opened';
    const idleTimeout = forced ? startIdleTimeout(IDLE_TIMEOUT_MS, () => mine.current && failures.stopSpinner()) : null;
    const showProgress = answered.progressHandler(wanted, mine, idleTimeout);
    const onProgress = (rows: readonly Row[]) =>
      showProgress(changesSince().reduce((made, change) => applyRecordChange(made, change, list.rowId, false), rows));
    try {
      const call = { token, needsFreshData: forced, offset: 0, onProgress };
      const answer = await (reason === 'old' ? reloadPages(loaded, wanted, call) : fetchListResponse(wanted, call));
      if (mine.current) answered.show(wanted, applyMissedChanges(answer, changesSince(), list.rowId), mine);
    } catch (error) {
      if (mine.current) await failures.show(wanted, error, mine, forced);
    } finally {
      idleTimeout?.end();
      if (mine.current) write({ loading: null });
    }
  }

  return {
    start() {
      follow();
      const stops = [list.subscribe(follow), followed.start()];
      return () => {
        for (const stop of stops) stop();
        gate.close();
        clearTimeout(settling);
        target = null;
      };
    },
    async reload() {
      clearTimeout(settling);
      list.getSetup().props.financialExportManagedLoad?.onReload?.();
      if (target) await load(target, 'asked');
    },
    async loadMore() {
      if (target) await loadNextPage(loaded, target, pass);
    },
    show: followed.setVisible,
    change(made) {
      loaded.change(made);
      if (target) void updateCachedList(target, (kept) => applyRecordChange(kept, made, list.rowId, made.areNew));
    },
  };
}
