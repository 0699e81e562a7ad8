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

const ENDPOINT_PAUSE_MS = 280;
const BATCH_PAUSE_MS = 900;

const BATCHES = [
  ['/trucks', '/suppliers'],
  ['/trucks/owners/all', '/bank-accounts'],
  ['/tracking', '/customers', '/expense-types'],
] as const;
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

/** Loads the lists that most screens need, so that these open with rows. */
export async function warmUpLists(warmup: Warmup): Promise<void> {
  for (const batch of BATCHES) {
    for (const endpoint of batch) {
      await fill(warmup, endpoint, () => readList(warmup, endpoint));
      await pause(ENDPOINT_PAUSE_MS);
    }
    await pause(BATCH_PAUSE_MS);
  }
  await fill(warmup, EXPENSES, () => readFirstExpenses(warmup));
  await fill(warmup, TRANSFERS, async () => (await fetchBalanceTransferList(warmup.token)).rows);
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

async function readList({ token }: Warmup, endpoint: string): Promise<readonly JsonRecord[]> {
  return normalizeApiListResponse(await fetchAuthedResource(endpoint, token));
}

/** The first page of expenses. Empty if the device already has as many rows. */
async function readFirstExpenses({ token, userKey }: Warmup): Promise<readonly JsonRecord[]> {
  const { rows } = await fetchExpensesListPaged(token, { maxPages: 1, priority: false });
  const kept = [peekModuleListMemory(EXPENSES, userKey), await loadModuleListCache(EXPENSES, userKey)];
  return kept.some((entry) => entry && entry.items.length >= rows.length) ? [] : rows;
}
