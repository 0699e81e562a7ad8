import {
  loadModuleListCache,
  MODULE_LIST_CACHE_HARD_MAX_AGE_MS,
  type ModuleListCacheEntry,
  peekModuleListMemory,
  saveModuleListCache,
} from '@/core/caches/listCaches';
import { parseApiError } from '@/core/http/errorSentences';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { type AutoReload, createAutoReload, watchOutdatedAnswers } from '@/core/server-calls/autoReload';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import {
  createRowFetcher,
  REFERENCE_SOURCES,
  type ReferenceName,
  type ReferenceSource,
  referenceListPath,
} from './referenceSources';

/** A list that pickers, filters and labels use. If reloading fails, the old rows stay. */
export interface ReferenceList {
  readonly rows: readonly Row[];
  /** `rows` is only the first part of the list. */
  readonly isPart: boolean;
  readonly status: 'idle' | 'loading' | 'ready' | 'failed';
  /** Why loading failed, as a sentence for the user. */
  readonly error: string | null;
}

type ReferenceLists = Readonly<Partial<Record<ReferenceName, ReferenceList>>>;

const IDLE: ReferenceList = { rows: [], isPart: false, status: 'idle', error: null };

/** Contains only lists that were requested. All others are idle. */
const referenceSlice: ListSlice<{ readonly lists: ReferenceLists }> = {
  id: 'references',
  createInitialState: () => ({ lists: {} }),
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : { lists: {} }),
};

export function readReferenceList(list: OpenList, name: ReferenceName): ReferenceList {
  return list.read(referenceSlice).lists[name] ?? IDLE;
}

interface LoadOptions {
  /** The user is waiting for it, for example in an open form. */
  readonly priority?: boolean;
  /** Loads the list again even if it is already here. */
  readonly forced?: boolean;
}

/** Running loads of each open list, by reference name and user. */
const underWay = new WeakMap<OpenList, Map<string, Promise<void>>>();

/** The references that each open list has requested. True if a write has made one outdated since. */
const asked = new WeakMap<OpenList, Map<ReferenceName, boolean>>();

/**
 * Reloads references that a write has made outdated, as soon as this list is on screen. A form that needs one earlier
 * gets it from `loadReferenceLists`.
 */
export function createReferenceListReloader(list: OpenList): Pick<AutoReload, 'setVisible' | 'start'> {
  const names = new Map<ReferenceName, boolean>();
  asked.set(list, names);
  const addresses = () => [...names.keys()].map(referenceListPath);
  const mark = (old: readonly string[]) => {
    for (const name of names.keys()) if (old.includes(referenceListPath(name))) names.set(name, true);
  };
  const reload = () =>
    loadReferenceLists(
      list,
      [...names].flatMap(([name, isOld]) => (isOld || readReferenceList(list, name).status === 'failed' ? [name] : [])),
    );
  const followed = createAutoReload(addresses, () => void reload());
  return {
    setVisible: followed.setVisible,
    start() {
      const stops = [watchOutdatedAnswers(addresses, mark), followed.start()];
      return () => {
        for (const stop of stops) stop();
      };
    },
  };
}

/**
 * Loads reference lists: first from the cache, then from the server. Skips lists that are up to date, and retries
 * failed ones. Resolves when all of them have loaded or failed. Never throws.
 */
export async function loadReferenceLists(
  list: OpenList,
  names: readonly ReferenceName[],
  options: LoadOptions = {},
): Promise<void> {
  const loads = underWay.get(list) ?? new Map<string, Promise<void>>();
  underWay.set(list, loads);
  await Promise.all(
    names.map((name) => {
      const key = `${name} ${list.getSetup().session.userKey}`;
      const running = loads.get(key);
      if (running && !options.forced && !isOutdated(list, name)) return running;
      const start = () => loadReference(list, name, options);
      const load = running?.then(start) ?? start();
      loads.set(key, load);
      return load.finally(() => loads.get(key) === load && loads.delete(key));
    }),
  );
}

function isOutdated(list: OpenList, name: ReferenceName): boolean {
  return asked.get(list)?.get(name) === true;
}

async function loadReference(list: OpenList, name: ReferenceName, { priority = false, forced }: LoadOptions) {
  const { token, userKey } = list.getSetup().session;
  if (!token || (readReferenceList(list, name).status === 'ready' && !forced && !isOutdated(list, name))) return;
  asked.get(list)?.set(name, false);

  const epoch = currentAuthSessionEpoch();
  const isWanted = () => !authSessionWasReplaced(epoch) && list.getSetup().session.userKey === userKey;
  const put = (change: Partial<ReferenceList>) => {
    if (!isWanted()) return;
    list.write(referenceSlice, ({ lists }) => ({
      lists: { ...lists, [name]: { ...readReferenceList(list, name), ...change } },
    }));
  };

  const { cacheKey, fetch, label }: ReferenceSource = REFERENCE_SOURCES[name];
  const inMemory = cacheKey ? peekModuleListMemory(cacheKey, userKey) : null;
  put({ status: 'loading', error: null, ...usableRows(inMemory) });
  if (cacheKey && !inMemory) put(usableRows(await loadModuleListCache(cacheKey, userKey)));
  try {
    const rows = await fetch(createRowFetcher(token, priority), (first) => {
      const known = readReferenceList(list, name);
      if (known.isPart || known.rows.length === 0) put({ rows: first, isPart: true });
    });
    put({ rows, isPart: false, status: 'ready' });
    if (cacheKey && rows.length > 0 && isWanted()) await saveModuleListCache(cacheKey, rows, userKey);
  } catch (error) {
    put({ status: 'failed', error: parseApiError(error, `Couldn't load ${label}.`) });
  }
}

function usableRows(saved: ModuleListCacheEntry | null): Partial<ReferenceList> {
  const isUsable = saved && saved.items.length > 0 && Date.now() - saved.savedAt <= MODULE_LIST_CACHE_HARD_MAX_AGE_MS;
  return isUsable ? { rows: saved.items } : {};
}
