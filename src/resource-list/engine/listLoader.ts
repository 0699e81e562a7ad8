import { createLatestGate, type GatePass } from '@/core/actions/latestGate';
import { createFollowedReads } from '@/core/server-calls/followReads';
import { onConnected } from '@/platform/connection';
import type { OpenList } from '@/resource-list/contract/openList';

import { createAnsweredRows } from './answeredRows';
import { changeKeptList } from './listSnapshots';
import { ask, isSameList, isSameTarget, type ListTarget, listTarget, preparedRows } from './listTarget';
import { createLoadedRows } from './loadedRows';
import { createLoadFailures } from './loadFailures';
import { askAsFar, loadNextPage } from './nextPages';
import { startPatience } from './patience';
import { type RecordChange, withChange, withMissedChanges } from './recordChanges';
import { createSavedRows } from './savedRows';

/** After so long without a sign of the server, a reload stops looking busy. It goes on all the same. */
const PATIENCE_MS = 18_000;
const SETTLE_MS = 400;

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
 * With its parts, the one writer of the load state. Each load holds a pass; an answer, page or saved list whose pass is void
 * belongs to another list, filter, search or user than the one on screen, and changes nothing.
 */
export function createListLoader(list: OpenList): ListLoader {
  const gate = createLatestGate();
  let target: ListTarget | null = null;
  let pass: GatePass = gate.enter();
  let settling: ReturnType<typeof setTimeout> | undefined;

  const followed = createFollowedReads(
    () => (target ? [target.requestPath] : []),
    () => void (target && load(target, 'old')),
  );
  const loaded = createLoadedRows(list);
  const { state, write } = loaded;
  const saved = createSavedRows(loaded);
  const failures = createLoadFailures(loaded, saved);
  const answered = createAnsweredRows(loaded);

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
    const before = target;
    target = next;
    if (!next) {
      if (before) begin();
    } else if (before && isSameList(before, next)) {
      refine(next);
    } else {
      begin();
      if (!props.deferListLoad) void load(next, 'opened');
    }
  }

  /** Another list, or none. */
  function begin(): void {
    gate.close();
    clearTimeout(settling);
    loaded.begin();
  }

  /** The same list, searched or filtered by something else. */
  function refine(wanted: ListTarget): void {
    gate.close();
    clearTimeout(settling);
    // What this device can filter itself is done at once, and also without a network. That it knows no
    // match is no answer yet, so the list counts as asked from here on.
    write({
      rows: preparedRows(wanted, state().rows),
      loading: state().loading ?? 'reload',
      hasMore: false,
      moreError: null,
      paging: null,
    });
    settling = setTimeout(() => void load(wanted, 'asked'), wanted.source.settleMs ?? SETTLE_MS);
  }

  async function load(wanted: ListTarget, reason: LoadReason): Promise<void> {
    const { token } = wanted;
    if (!token || wanted.isBlocked) return loaded.clear();
    const mine = gate.enter();
    pass = mine;
    if (reason === 'opened') await saved.showUntilAnswered(wanted, mine);
    if (!mine.current) return;
    followed.begin();
    write({ loading: state().rows.length > 0 || loaded.hasAnswer() ? 'reload' : 'first' });

    const changesSince = loaded.hearChanges();
    const forced = reason !== 'opened';
    const patience = forced ? startPatience(PATIENCE_MS, () => mine.current && failures.stopLookingBusy()) : null;
    try {
      const call = { token, forced, offset: 0, onProgress: answered.progressOf(wanted, mine, patience) };
      const answer = await (reason === 'old' ? askAsFar(loaded, wanted, call) : ask(wanted, call));
      if (mine.current) answered.show(wanted, withMissedChanges(answer, changesSince(), list.rowId), mine);
    } catch (error) {
      if (mine.current) await failures.show(wanted, error, mine, forced);
    } finally {
      patience?.end();
      if (mine.current) write({ loading: null });
    }
  }

  /** The device has found a network again: what failed without one is asked for by itself. */
  function tryAgain(): void {
    if (target && state().loadError !== null && state().loading === null) void load(target, 'asked');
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
    async loadMore() {
      if (target) await loadNextPage(loaded, target, pass);
    },
    show: followed.show,
    change(made) {
      loaded.change(made);
      if (target) void changeKeptList(target, (kept) => withChange(kept, made, list.rowId, made.areNew));
    },
  };
}
