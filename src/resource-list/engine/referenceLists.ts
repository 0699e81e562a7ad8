import {
  loadModuleListCache,
  MODULE_LIST_CACHE_HARD_MAX_AGE_MS,
  type ModuleListCacheEntry,
  peekModuleListMemory,
  saveModuleListCache,
} from '@/core/caches/listCaches';
import { parseApiError } from '@/core/http/errorSentences';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import { createFollowedReads, type FollowedReads, onReadsOld } from '@/core/server-calls/followReads';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import {
  asker,
  REFERENCE_SOURCES,
  type ReferenceName,
  type ReferenceSource,
  referenceAddress,
} from './referenceSources';

/** A list that pickers, filters and labels read. A refresh that fails leaves its rows as they are. */
export interface ReferenceList {
  readonly rows: readonly Row[];
  /** There are more than the rows that came first. */
  readonly isPart: boolean;
  readonly status: 'idle' | 'loading' | 'ready' | 'failed';
  /** Why it could not be loaded, as a sentence. */
  readonly error: string | null;
}

type ReferenceLists = Readonly<Partial<Record<ReferenceName, ReferenceList>>>;

const IDLE: ReferenceList = { rows: [], isPart: false, status: 'idle', error: null };

/** Holds what was asked for; any other list is idle. */
const referenceSlice: ListSlice<{ readonly lists: ReferenceLists }> = {
  id: 'references',
  first: () => ({ lists: {} }),
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : { lists: {} }),
};

export function referenceList(list: OpenList, name: ReferenceName): ReferenceList {
  return list.read(referenceSlice).lists[name] ?? IDLE;
}

interface LoadOptions {
  /** Somebody waits for it: a form is open. */
  readonly priority?: boolean;
  /** Asks again for what this list already has. */
  readonly forced?: boolean;
}

/** What each open list is loading just now, for which user. */
const underWay = new WeakMap<OpenList, Map<string, Promise<void>>>();

/** What each open list has asked for, and whether a write has made it old since. */
const asked = new WeakMap<OpenList, Map<ReferenceName, boolean>>();

/**
 * Reads again the lists that grow old while this one is on view. Before it comes back, and for a form that needs one
 * of them, too.
 */
export function followReferences(list: OpenList): Pick<FollowedReads, 'show' | 'start'> {
  const names = new Map<ReferenceName, boolean>();
  asked.set(list, names);
  const addresses = () => [...names.keys()].map(referenceAddress);
  const mark = (old: readonly string[]) => {
    for (const name of names.keys()) if (old.includes(referenceAddress(name))) names.set(name, true);
  };
  const readAgain = () =>
    loadReferences(
      list,
      [...names].flatMap(([name, isOld]) => (isOld || referenceList(list, name).status === 'failed' ? [name] : [])),
    );
  const followed = createFollowedReads(addresses, () => void readAgain());
  return {
    show: followed.show,
    start() {
      const stops = [onReadsOld(addresses, mark), followed.start()];
      return () => {
        for (const stop of stops) stop();
      };
    },
  };
}

/**
 * Fills reference lists: at once with what the device has, then from the server. What is here isn't asked for
 * again, what has failed is. Ends when the lists are there, whoever has asked for them, and never fails.
 */
export async function loadReferences(
  list: OpenList,
  names: readonly ReferenceName[],
  options: LoadOptions = {},
): Promise<void> {
  const loads = underWay.get(list) ?? new Map<string, Promise<void>>();
  underWay.set(list, loads);
  await Promise.all(
    names.map((name) => {
      const key = `${name} ${list.opening().session.userKey}`;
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
  const { token, userKey } = list.opening().session;
  if (!token || (referenceList(list, name).status === 'ready' && !forced && !isOutdated(list, name))) return;
  asked.get(list)?.set(name, false);

  const epoch = currentAuthSessionEpoch();
  const isWanted = () => !authSessionWasReplaced(epoch) && list.opening().session.userKey === userKey;
  const put = (change: Partial<ReferenceList>) => {
    if (!isWanted()) return;
    list.write(referenceSlice, ({ lists }) => ({
      lists: { ...lists, [name]: { ...referenceList(list, name), ...change } },
    }));
  };

  const { savedAs, fetch, called }: ReferenceSource = REFERENCE_SOURCES[name];
  const inMemory = savedAs ? peekModuleListMemory(savedAs, userKey) : null;
  put({ status: 'loading', error: null, ...usableRows(inMemory) });
  if (savedAs && !inMemory) put(usableRows(await loadModuleListCache(savedAs, userKey)));
  try {
    const rows = await fetch(asker(token, priority), (first) => {
      const known = referenceList(list, name);
      if (known.isPart || known.rows.length === 0) put({ rows: first, isPart: true });
    });
    put({ rows, isPart: false, status: 'ready' });
    if (savedAs && rows.length > 0 && isWanted()) await saveModuleListCache(savedAs, rows, userKey);
  } catch (error) {
    put({ status: 'failed', error: parseApiError(error, `${called} could not be loaded.`) });
  }
}

function usableRows(saved: ModuleListCacheEntry | null): Partial<ReferenceList> {
  const isUsable = saved && saved.items.length > 0 && Date.now() - saved.savedAt <= MODULE_LIST_CACHE_HARD_MAX_AGE_MS;
  return isUsable ? { rows: saved.items } : {};
}
