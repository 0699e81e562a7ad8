import {
  loadModuleListCache,
  MODULE_LIST_CACHE_HARD_MAX_AGE_MS,
  type ModuleListCacheEntry,
  peekModuleListMemory,
  saveModuleListCache,
} from '@/core/caches/listCaches';
import { parseApiError } from '@/core/http/errorSentences';
import { authSessionWasReplaced, currentAuthSessionEpoch } from '@/core/http/sessionEpoch';
import type { ListSlice, OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { asker, REFERENCE_SOURCES, type ReferenceName } from './referenceSources';

/** A list that pickers, filters and labels read. A refresh that fails leaves its rows as they are. */
export interface ReferenceList {
  readonly rows: readonly Row[];
  readonly status: 'idle' | 'loading' | 'ready' | 'failed';
  /** Why it could not be loaded, as a sentence. */
  readonly error: string | null;
}

type ReferenceLists = Readonly<Record<ReferenceName, ReferenceList>>;

const IDLE: ReferenceList = { rows: [], status: 'idle', error: null };
const NOTHING: ReferenceLists = {
  suppliers: IDLE,
  bankAccounts: IDLE,
  registrationNames: IDLE,
  expenseTypes: IDLE,
  trucks: IDLE,
  truckOwners: IDLE,
  trips: IDLE,
  routes: IDLE,
};

export const referenceSlice: ListSlice<ReferenceLists> = {
  id: 'references',
  first: () => NOTHING,
  follow: (_state, now, before) => (now.session.userKey === before.session.userKey ? {} : NOTHING),
};

interface LoadOptions {
  /** Somebody waits for it: a form is open. */
  readonly priority?: boolean;
  /** Asks again for what this list already has. */
  readonly forced?: boolean;
}

/**
 * Fills reference lists: at once with what the device has, then from the server. What is here or on its way is
 * not asked for again, what has failed is. Never fails.
 */
export async function loadReferences(
  list: OpenList,
  names: readonly ReferenceName[],
  options: LoadOptions = {},
): Promise<void> {
  await Promise.all(names.map((name) => loadReference(list, name, options)));
}

async function loadReference(list: OpenList, name: ReferenceName, { priority = false, forced }: LoadOptions) {
  const { token, userKey } = list.opening().session;
  const { status } = list.read(referenceSlice)[name];
  if (!token || status === 'loading' || (status === 'ready' && !forced)) return;

  const epoch = currentAuthSessionEpoch();
  const isWanted = () => !authSessionWasReplaced(epoch) && list.opening().session.userKey === userKey;
  const put = (change: Partial<ReferenceList>) => {
    if (isWanted()) list.write(referenceSlice, (lists) => ({ [name]: { ...lists[name], ...change } }));
  };

  const { savedAs, fetch } = REFERENCE_SOURCES[name];
  const inMemory = savedAs ? peekModuleListMemory(savedAs, userKey) : null;
  put({ status: 'loading', error: null, ...usableRows(inMemory) });
  if (savedAs && !inMemory) put(usableRows(await loadModuleListCache(savedAs, userKey)));
  try {
    const rows = await fetch(asker(token, priority), (first) => put({ rows: first }));
    put({ rows, status: 'ready' });
    if (savedAs && rows.length > 0 && isWanted()) await saveModuleListCache(savedAs, rows, userKey);
  } catch (error) {
    put({ status: 'failed', error: parseApiError(error, FAILURES[name]) });
  }
}

function usableRows(saved: ModuleListCacheEntry | null): Partial<ReferenceList> {
  const isUsable = saved && saved.items.length > 0 && Date.now() - saved.savedAt <= MODULE_LIST_CACHE_HARD_MAX_AGE_MS;
  return isUsable ? { rows: saved.items } : {};
}

const FAILURES: Readonly<Record<ReferenceName, string>> = {
  suppliers: 'Suppliers could not be loaded.',
  bankAccounts: 'Bank accounts could not be loaded.',
  registrationNames: 'Registration names could not be loaded.',
  expenseTypes: 'Expense types could not be loaded.',
  trucks: 'Trucks could not be loaded.',
  truckOwners: 'Truck owners could not be loaded.',
  trips: 'Trips could not be loaded.',
  routes: 'Routes could not be loaded.',
};
