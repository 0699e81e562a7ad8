import { useEffect, useState } from 'react';

import { pause } from '@/core/actions/abortableWait';
import { parseApiError } from '@/core/http/errorSentences';
import {
  normalizeSupplierSearchQuery,
  type SupplierCatalogHit,
  searchSupplierCatalog,
  supplierSearchReady,
} from '@/records/suppliers/supplierCatalog';

export type SupplierCatalogStatus = 'idle' | 'searching' | 'ready' | 'empty' | 'error';

interface CatalogSearch {
  readonly hits: readonly SupplierCatalogHit[];
  readonly status: SupplierCatalogStatus;
  /** An error message for the user. */
  readonly error: string;
}

const IDLE: CatalogSearch = { hits: [], status: 'idle', error: '' };

/** The search starts once the text hasn't changed for this long. */
const STILL_MS = 140;

/** Searches suppliers on the server while the user types. Old results stay until the new ones arrive. */
export function useSupplierCatalogSearch(token: string | null | undefined, text: string, enabled = true) {
  const query = normalizeSupplierSearchQuery(text);
  const [search, setSearch] = useState(IDLE);
  const [attempt, setAttempt] = useState(0);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each new attempt searches again for the same text
  useEffect(() => {
    if (!enabled || !token || !supplierSearchReady(query)) {
      setSearch(IDLE);
      return;
    }
    const dropped = new AbortController();
    setSearch(({ hits }) => ({ hits, status: 'searching', error: '' }));
    searchWhenStill(token, query, dropped.signal).then((result) => !dropped.signal.aborted && setSearch(result));
    return () => dropped.abort();
  }, [token, query, enabled, attempt]);

  return { ...search, query, retry: () => setAttempt((last) => last + 1) };
}

async function searchWhenStill(token: string, query: string, dropped: AbortSignal): Promise<CatalogSearch> {
  await pause(STILL_MS, dropped);
  if (dropped.aborted) return IDLE;
  try {
    const hits = await searchSupplierCatalog(token, query, dropped);
    return { hits, status: hits.length > 0 ? 'ready' : 'empty', error: '' };
  } catch (error) {
    return { hits: [], status: 'error', error: parseApiError(error, 'Could not load — Retry') };
  }
}

export function supplierCatalogStatusCopy(status: SupplierCatalogStatus): string {
  switch (status) {
    case 'searching':
      return 'Loading suppliers…';
    case 'empty':
      return 'No matches — try another name.';
    case 'error':
      return 'Could not load suppliers.';
    default:
      return '';
  }
}
