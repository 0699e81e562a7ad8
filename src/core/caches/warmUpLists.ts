import { pause } from '@/core/actions/abortableWait';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { fetchBalanceTransferList } from '@/core/server-calls/balanceTransferList';
import { fetchExpensesListPaged } from '@/core/server-calls/pagedLists';

import {
  loadModuleListCache,
  MODULE_LIST_CACHE_INSTANT_MAX_AGE_MS,
  type ModuleListCacheEntry,
  peekModuleListMemory,
  saveModuleListCache,
} from './listCaches';
import type { CommonList } from './listWarmup';

/** Other requests of the user can be sent in the meantime. */
const PAUSE_MS = 900;

const EXPENSES = '/expenses';
const TRANSFERS = '/balance-transfer';
/** Only the first page of these lists is loaded. */
const PAGED: ReadonlySet<string> = new Set([EXPENSES, TRANSFERS]);

export interface Warmup {
  readonly token: string;
  readonly userKey: string;
  /** True once the session has ended. Then nothing more is loaded or saved. */
  isOver(): boolean;
}

/** Loads these lists one after another, so that their screens open with rows. */
export async function warmUpLists(warmup: Warmup, lists: readonly CommonList[]): Promise<void> {
  for (const list of lists) {
    await fill(warmup, list, () => readList(warmup, list));
    await pause(PAUSE_MS);
  }
}

/** Loads and saves a list, unless the device has a recent copy. Empty lists aren't saved, and failures are ignored. */
async function fill(warmup: Warmup, endpoint: string, read: () => Promise<readonly JsonRecord[]>): Promise<void> {
  try {
    if (warmup.isOver() || (await hasYoungCopy(warmup, endpoint)) || warmup.isOver()) return;
    const rows = await read();
    if (!rows.length || warmup.isOver()) return;
    await saveModuleListCache(endpoint, rows, warmup.userKey, { partial: PAGED.has(endpoint) });
  } catch {
    // The list's screen will load it.
  }
}

async function hasYoungCopy({ userKey }: Warmup, endpoint: string): Promise<boolean> {
  if (isYoung(peekModuleListMemory(endpoint, userKey))) return true;
  // Each run of the app loads the transfers again.
  return endpoint !== TRANSFERS && isYoung(await loadModuleListCache(endpoint, userKey));
}

function isYoung(entry: ModuleListCacheEntry | null): boolean {
  return entry !== null && Date.now() - entry.savedAt < MODULE_LIST_CACHE_INSTANT_MAX_AGE_MS;
}

async function readList(warmup: Warmup, list: CommonList): Promise<readonly JsonRecord[]> {
  const { token } = warmup;
  if (list === EXPENSES) return readFirstExpenses(warmup);
  if (list === TRANSFERS) return (await fetchBalanceTransferList(token)).rows;
  return normalizeApiListResponse(await fetchAuthedResource(list, token));
}

/** The first page of expenses. Empty if the device already has as many rows. */
async function readFirstExpenses({ token, userKey }: Warmup): Promise<readonly JsonRecord[]> {
  const { rows } = await fetchExpensesListPaged(token, { maxPages: 1, priority: false });
  const kept = [peekModuleListMemory(EXPENSES, userKey), await loadModuleListCache(EXPENSES, userKey)];
  return kept.some((entry) => entry && entry.items.length >= rows.length) ? [] : rows;
}
