import { createLatestGate, type GatePass } from '@/core/actions/latestGate';
import { runInSlices } from '@/core/actions/runInSlices';
import type { ModuleListCacheEntry } from '@/core/caches/listCaches';
import { failedWithStatus } from '@/core/http/errorTests';
import { sameEntries } from '@/core/json/sameEntries';
import { createFollowedReads } from '@/core/server-calls/followReads';
import { afterInteractions } from '@/platform/appState';
import { onConnected } from '@/platform/connection';
import type { ListAnswer, ListPaging, ListRequest } from '@/resource-list/contract/listSource';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { fetchPlainList } from './listRequests';
import {
  changeKeptList,
  firstRowsOnDevice,
  forgetList,
  keepList,
  savedListInMemory,
  savedListOnDevice,
} from './listSnapshots';
import { isSameFilters, isSameList, isSameTarget, type ListTarget, listTarget } from './listTarget';
import { cutListMessage, failureMessage, isPassingFailure, RELOAD_TAKES_LONG, savedRowsMessage } from './loadMessages';
import { type LoadState, loadSlice, NOTHING_LOADED } from './loadSlice';
import { type Patience, startPatience } from './patience';
import { growthBy, type RecordChange, withChange } from './recordChanges';
import { ownRowId } from './rowId';
import { prepareSearch } from './searchStage';

/** After so long without a sign of the server, a reload stops looking busy. It goes on all the same. */
const PATIENCE_MS = 18_000;
const PROGRESS_PAUSE_MS = 1_500;
const SETTLE_MS = 400;
/** Of a list that has grown old on screen, so many pages are read again at once. */
const MOST_PAGES = 5;

const NO_FIRST_ROWS = { rows: [], savedAt: null, loading: 'first' } as const;

/** `opened`: what the device has comes first. `asked`: by the user. `old`: what is on screen may have changed. */
type LoadReason = 'opened' | 'asked' | 'old';

export interface ListLoader {
  /** Follows what the list shall show, and asks whenever that changes. Gives back how to end it. */
  start(): () => void;
  reload(): Promise<void>;
  loadMore(): Promise<void>;
  /** Whether the user sees the list: a hidden one reads again only when it comes back. */
  show(isOnView: boolean): void;
  /** Changes single records: on screen, on the device, and in what loads that are under way will bring. */
  change(change: RecordChange): void;
}

/**
 * The one writer of the load state. Each load holds a pass; an answer, page or saved list whose pass is void
 * belongs to another list, filter, search or user than the one on screen, and changes nothing.
 */
export function createListLoader(list: OpenList): ListLoader {
  const gate = createLatestGate();
  let target: ListTarget | null = null;
  let pass: GatePass = gate.enter();
  let settling: ReturnType<typeof setTimeout> | undefined;
  /** The server has answered for this list: from then on, older rows are no way back. */
  let hasAnswer = false;
  /** Made since the server was asked for the rows that it has not sent yet. */
  let changes: readonly RecordChange[] = [];

  const followed = createFollowedReads(
    () => (target ? [target.requestPath] : []),
    () => void (target && load(target, 'old')),
  );
  const state = () => list.read(loadSlice);
  const write = (change: Partial<LoadState>) => list.write(loadSlice, change);

  function follow(): void {
    const { props } = list.opening();
    const managed = props.financialExportManagedLoad;
    if (managed) {
      gate.close();
      target = null;
      write({ rows: managed.rows, loading: managed.loading ? 'first' : null, loadError: managed.error });
      return;
    }
    const next = listTarget(list);
    if (target && next && isSameTarget(target, next)) return;
    if (!next) {
      if (target) begin();
      target = null;
      return;
    }
    const isRefined = target !== null && isSameList(target, next);
    target = next;
    if (isRefined) {
      gate.close();
      clearTimeout(settling);
      // What this device can filter itself is done at once, and also without a network. That it knows no
      // match is no answer yet, so the list counts as asked from here on.
      write({
        rows: prepare(next, state().rows),
        loading: state().loading ?? 'reload',
        hasMore: false,
        moreError: null,
        paging: null,
      });
      settling = setTimeout(() => void load(next, 'asked'), next.source.settleMs ?? SETTLE_MS);
      return;
    }
    begin();
    if (!props.deferListLoad) void load(next, 'opened');
  }

  /** Another list: nothing of the one before stays on screen or comes back to it. */
  function begin(): void {
    gate.close();
    clearTimeout(settling);
    hasAnswer = false;
    changes = [];
    const isDeferred = list.opening().props.deferListLoad;
    write({ ...NOTHING_LOADED, answers: state().answers, loading: isDeferred ? null : 'first' });
  }

  async function load(wanted: ListTarget, reason: LoadReason): Promise<void> {
    const { token } = wanted;
    if (!token || wanted.isBlocked) return write({ ...NOTHING_LOADED, answers: state().answers });
    const mine = gate.enter();
    pass = mine;
    if (reason === 'opened') await showSaved(wanted, mine);
    if (!mine.current) return;
    followed.begin();
    write({ loading: state().rows.length > 0 || hasAnswer ? 'reload' : 'first' });

    const changesBefore = changes.length;
    const forced = reason !== 'opened';
    const patience = forced ? startPatience(PATIENCE_MS, () => mine.current && stopLookingBusy()) : null;
    try {
      const request = { token, forced, offset: 0, onProgress: progressOf(wanted, mine, patience) };
      const answer = await (reason === 'old' ? askAsFar(wanted, request) : ask(wanted, request));
      if (mine.current) showAnswer(wanted, withChanges(answer, changes.slice(changesBefore)), mine);
    } catch (error) {
      if (mine.current) await showFailure(wanted, error, mine, forced);
    } finally {
      patience?.end();
      if (mine.current) write({ loading: null });
    }
  }

  /** Also the next pages that the user had on screen, who would lose the place without them. */
  async function askAsFar(wanted: ListTarget, request: ListCall): Promise<ListAnswer> {
    const { loadedCount } = state();
    let answer = await ask(wanted, request);
    for (let page = 1; page < MOST_PAGES && answer.extent === 'page' && answer.rows.length < loadedCount; page += 1) {
      const { rows, paging } = answer;
      const next = await ask(wanted, { ...request, offset: rows.length, onProgress: () => {} });
      const ids = new Set(rows.map(list.rowId));
      const added = next.rows.filter((row) => !ids.has(list.rowId(row)));
      answer = { ...next, rows: [...rows, ...added], paging: next.paging ?? paging };
    }
    return answer;
  }

  /** Shows what the device has, until the server has answered. */
  async function showSaved(wanted: ListTarget, mine: GatePass): Promise<void> {
    const inMemory = savedListInMemory(wanted);
    if (!inMemory) await showFirstRows(wanted, mine);
    const saved = inMemory ?? (await savedListOnDevice(wanted));
    if (!mine.current) return;
    if (!saved) {
      // Another tab may have removed the list since: its first rows would pass for all of them.
      if (state().loading === 'rest') write(NO_FIRST_ROWS);
      return;
    }
    showSavedRows(wanted, saved);
    write({ loading: 'reload' });
    await afterInteractions();
  }

  /** Nobody waits for thousands of kept rows to see the first ones. */
  async function showFirstRows(wanted: ListTarget, mine: GatePass): Promise<void> {
    const first = await firstRowsOnDevice(wanted);
    if (!first || !mine.current) return;
    write({ rows: prepare(wanted, first.items), savedAt: first.savedAt, loading: 'rest' });
    // In a list that sorts or filters them, others would come between.
    if (sameEntries(list.rows('visible'), state().rows)) await afterInteractions();
    else write(NO_FIRST_ROWS);
  }

  function showSavedRows(wanted: ListTarget, { items, savedAt }: ModuleListCacheEntry): void {
    // Somebody may have changed one of the first rows before the others were there.
    const rows = changes.reduce((made, change) => withChange(made, change, list.rowId), prepare(wanted, items));
    write({ rows, savedAt, answered: {}, loadError: null });
    readyForSearch();
  }

  /** An answer that the server began before some records changed, as it would be now. */
  function withChanges(answer: ListAnswer, missed: readonly RecordChange[]): ListAnswer {
    return missed.reduce(
      ({ rows, paging, ...rest }, change) => ({
        ...rest,
        rows: withChange(rows, change, list.rowId),
        paging: pagingAfter(paging, growthBy(rows, change, list.rowId)),
      }),
      answer,
    );
  }

  function showAnswer(wanted: ListTarget, { rows, extent, paging = null }: ListAnswer, mine: GatePass): void {
    const fresh = prepare(wanted, rows);
    const shown = extent === 'cut' ? withRowsOnScreen(wanted, fresh) : fresh;
    hasAnswer = true;
    changes = [];
    write({
      rows: shown,
      loading: null,
      loadError: extent === 'cut' ? cutListMessage(list.opening().props.title) : null,
      savedAt: extent === 'cut' ? state().savedAt : null,
      loadedCount: rows.length,
      hasMore: extent === 'page',
      moreError: null,
      pageStarts: [],
      paging,
      answered: wanted.filters,
      answers: state().answers + 1,
    });
    void keepList(wanted, shown, extent === 'whole');
    void complete(wanted, mine, extent === 'whole');
    readyForSearch();
  }

  async function complete(wanted: ListTarget, mine: GatePass, isWhole: boolean): Promise<void> {
    const { token, source } = wanted;
    if (!token || !source.complete) return;
    const fill = await source.complete(state().rows, token).catch(() => null);
    if (!fill || !mine.current) return;
    const rows = fill(state().rows);
    write({ rows });
    void keepList(wanted, rows, isWhole);
  }

  /** While the rest of the list is arriving, its old rows stay on screen below the new ones. */
  function withRowsOnScreen({ filters }: ListTarget, fresh: readonly Row[]): readonly Row[] {
    const { rows, answered } = state();
    if (rows.length === 0 || !isSameFilters(answered, filters)) return fresh;
    const arrived = new Set(fresh.map(list.rowId));
    // Of a row without an id nobody can say whether it has come again.
    const kinds = list.kinds();
    return [...fresh, ...rows.filter((row) => ownRowId(kinds, row) !== '' && !arrived.has(list.rowId(row)))];
  }

  function progressOf(wanted: ListTarget, mine: GatePass, patience: Patience | null): ListRequest['onProgress'] {
    let shownAt = 0;
    return (rows) => {
      if (!mine.current) throw new Error('Nobody waits for this list any more.');
      if (rows.length === 0) return;
      patience?.renew();
      write({ loadedCount: rows.length, loading: 'rest' });
      if (Date.now() - shownAt < PROGRESS_PAUSE_MS) return;
      shownAt = Date.now();
      const isFirstSight = state().rows.length === 0;
      write({ rows: withRowsOnScreen(wanted, prepare(wanted, rows)), loadError: null });
      // On a slow line, many leave before the rest is here.
      if (isFirstSight) void keepList(wanted, state().rows, false);
    };
  }

  async function showFailure(wanted: ListTarget, error: unknown, mine: GatePass, forced: boolean): Promise<void> {
    const message = failureMessage(error, list.opening().props.title);
    if (failedWithStatus(error, 403)) {
      write({ ...NOTHING_LOADED, answers: state().answers, loadError: message });
      await forgetList(wanted);
      return;
    }
    const isPassing = isPassingFailure(error, message);
    if (isPassing && !hasAnswer && state().rows.length === 0) {
      // Better old rows than none, as long as they say how old they are.
      const saved = await savedListOnDevice(wanted, Number.POSITIVE_INFINITY);
      if (!mine.current) return;
      if (saved) showSavedRows(wanted, saved);
    }
    const { savedAt } = state();
    const notice = isPassing && savedAt !== null ? savedRowsMessage(error, message, savedAt) : message;
    // Whoever asked for a reload always hears that it has failed.
    write({ loadError: notice ?? (forced ? message : null) });
  }

  function stopLookingBusy(): void {
    const { loading, loadError } = state();
    write({ loading: loading === 'first' ? loading : null, loadError: loadError ?? RELOAD_TAKES_LONG });
  }

  async function loadMore(): Promise<void> {
    const wanted = target;
    const { hasMore, loading, loadedCount, answers } = state();
    if (!wanted?.token || !hasMore || loading) return;
    const mine = pass;
    // A reload that had seemed lost may still bring another first page.
    const isWanted = () => mine.current && state().answers === answers;
    write({ loading: 'more', moreError: null });
    const changesBefore = changes.length;
    try {
      const request = { token: wanted.token, forced: true, offset: loadedCount, onProgress: () => {} };
      const { rows, extent, paging } = await ask(wanted, request);
      if (!isWanted()) return;
      if (state().loadedCount !== loadedCount) {
        // A record was deleted meanwhile: the rows behind it have moved up, and one would be missed.
        write({ loading: null });
        return await loadMore();
      }
      const { rows: held, paging: known } = state();
      const ids = new Set(held.map(list.rowId));
      const current = changes
        .slice(changesBefore)
        .reduce((all, change) => withChange(all, change, list.rowId, false), rows);
      const added = prepare(wanted, current).filter((row) => !ids.has(list.rowId(row)));
      const [first] = added;
      write({
        rows: [...held, ...added],
        pageStarts: first ? [...state().pageStarts, list.rowId(first)] : state().pageStarts,
        loadedCount: loadedCount + rows.length,
        hasMore: extent === 'page',
        paging: paging ?? known,
      });
      void keepList(wanted, state().rows, extent === 'whole');
    } catch (error) {
      if (isWanted()) write({ moreError: failureMessage(error, list.opening().props.title) });
    } finally {
      if (isWanted()) write({ loading: null });
    }
  }

  function change(made: RecordChange): void {
    const { rows, loadedCount, paging } = state();
    const growth = growthBy(rows, made, list.rowId);
    changes = [...changes, made];
    write({
      rows: withChange(rows, made, list.rowId),
      // The next page begins after the rows that the server still has of those it gave.
      loadedCount: Math.max(0, loadedCount + Math.min(0, growth)),
      paging: pagingAfter(paging, growth),
    });
    if (target) void changeKeptList(target, (kept) => withChange(kept, made, list.rowId, made.areNew));
  }

  /** The device has found a network again: what failed without one is asked for by itself. */
  function tryAgain(): void {
    if (target && state().loadError !== null && state().loading === null) void load(target, 'asked');
  }

  function readyForSearch(): void {
    void afterInteractions().then(() => runInSlices(prepareSearch(list.rows('sorted'))));
  }

  return {
    start() {
      follow();
      const stops = [list.subscribe(follow), onConnected(tryAgain), followed.start()];
      return () => {
        for (const stop of stops) stop();
        gate.close();
        clearTimeout(settling);
        target = null;
      };
    },
    async reload() {
      clearTimeout(settling);
      list.opening().props.financialExportManagedLoad?.onReload?.();
      if (target) await load(target, 'asked');
    },
    loadMore,
    show: followed.show,
    change,
  };
}

/** The server's sums hold for its own rows only: after a change they wait for its next answer. */
function pagingAfter<P extends ListPaging | null | undefined>(paging: P, growth: number): P | ListPaging {
  return paging && growth !== 0 ? { matched: Math.max(0, paging.matched + growth), totals: {} } : paging;
}

type ListCall = Omit<ListRequest, 'path' | 'filters'>;

function ask({ source, requestPath, filters }: ListTarget, request: ListCall): Promise<ListAnswer> {
  const whole = { ...request, path: requestPath, filters };
  return source.fetch?.(whole) ?? fetchPlainList(whole, source.timeoutMs);
}

function prepare({ source, filters }: ListTarget, rows: readonly Row[]): readonly Row[] {
  return source.prepare?.(rows, filters) ?? rows;
}
