import { hasSameEntries } from '@/core/json/hasSameEntries';
import type { ListViewport, OpenList, OpenListSetup } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { dialogSlice } from './dialogSlice';
import { createListLoader } from './listLoader';
import { createListStore } from './listStore';
import { createReferenceListReloader, loadReferenceLists } from './referenceLists';
import { createFallbackRowId, readOwnRowId } from './rowId';
import { createVisibleRowsReader } from './visibleRows';

const BURST_PAUSE_MS = 250;
const NO_IDS: ReadonlySet<string> = new Set();
const NO_ROWS: ReadonlyMap<string, Row> = new Map();
const NOWHERE: ListViewport = { scrollToTop: () => {}, scrollToRow: () => {} };

/** An open list, with the methods that only its screen uses. */
export interface OpenListController extends OpenList {
  /** Passes on new screen properties or another user. */
  open(opening: OpenListSetup): void;
  /** Starts loading, and the kinds' effects. Returns the function that stops both. */
  start(): () => void;
  /** Call this when the list comes to the front. */
  focus(): void;
  /** Call this when something covers the list. */
  blur(): void;
  show(viewport: ListViewport | null): void;
}

export function createOpenList(first: OpenListSetup): OpenListController {
  const store = createListStore(first);
  const timers = new Map<string, ReturnType<typeof setTimeout>>();
  let viewport = NOWHERE;
  let isOnView = true;
  let stopKinds: (() => void) | null = null;

  const list: OpenListController = {
    getSetup: store.opening,
    read: store.read,
    write: store.write,
    subscribe: store.subscribe,
    isVisible: () => isOnView,
    kinds: () => store.opening().kinds,
    rows: (stage) => visibleRows(stage),
    rowId: (row) => readOwnRowId(list.kinds(), row) || createFallbackRowId(row),
    putRows(rows, { areNew = false } = {}) {
      loader.change({ savedRows: new Map(rows.map((row) => [list.rowId(row), row])), deletedIds: NO_IDS, areNew });
    },
    removeRows: (rowIds) => loader.change({ savedRows: NO_ROWS, deletedIds: new Set(rowIds), areNew: false }),
    reload: () => loader.reload(),
    reloadSoon: () => list.runLater('reload', BURST_PAUSE_MS, () => void loader.reload()),
    loadMore: () => loader.loadMore(),
    runLater(key, ms, run) {
      clearTimeout(timers.get(key));
      timers.set(key, setTimeout(run, ms));
    },
    openDialog: (dialog) => store.write(dialogSlice, { dialog }),
    closeDialog: () => store.write(dialogSlice, { dialog: null }),
    viewport: { scrollToTop: () => viewport.scrollToTop(), scrollToRow: (index) => viewport.scrollToRow(index) },
    open(opening) {
      const before = store.opening();
      if (isSameOpening(before, opening)) return;
      const isAnother = before.flags !== opening.flags || !isSameSession(before, opening);
      const isRunning = stopKinds !== null;
      if (isAnother) stopKinds?.();
      store.open(opening);
      if (isAnother && isRunning) stopKinds = startKinds();
    },
    start() {
      stopKinds = startKinds();
      const stopLoading = loader.start();
      const stopReferences = references.start();
      return () => {
        stopLoading();
        stopReferences();
        stopKinds?.();
        stopKinds = null;
        for (const timer of timers.values()) clearTimeout(timer);
      };
    },
    focus() {
      isOnView = true;
      for (const kind of list.kinds()) kind.onFocus?.(list);
      loader.show(true);
      references.setVisible(true);
    },
    blur() {
      isOnView = false;
      loader.show(false);
      references.setVisible(false);
    },
    show(next) {
      viewport = next ?? NOWHERE;
    },
  };

  const visibleRows = createVisibleRowsReader(list);
  const loader = createListLoader(list);
  const references = createReferenceListReloader(list);

  function startKinds(): () => void {
    if (!store.opening().session.token) return () => {};
    const kinds = list.kinds();
    const references = kinds.flatMap((kind) => kind.references ?? []);
    void loadReferenceLists(list, references);
    const stops = kinds.map((kind) => kind.start?.(list));
    return () => {
      for (const stop of stops) stop?.();
    };
  }

  return list;
}

function isSameOpening(a: OpenListSetup, b: OpenListSetup): boolean {
  return hasSameEntries(a.props, b.props) && isSameSession(a, b) && hasSameEntries(a.session.roles, b.session.roles);
}

function isSameSession(a: OpenListSetup, b: OpenListSetup): boolean {
  return a.session.token === b.session.token && a.session.userId === b.session.userId;
}
