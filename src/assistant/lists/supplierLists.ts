import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';

import { fetchAssistantListCached, findEmptyCachedLists, loadList, type Rows } from './listCache';

const LONGEST_SEARCH = 40;
const SEARCHES = 'suppliers:q:';

/** Searches for suppliers by name. Returns all suppliers if none is found. */
export async function loadSuppliersForAssistant(token: string, hint = ''): Promise<Rows> {
  const search = hint.trim();
  // If the search for "crdb" has found nobody, we needn't search for "kutoka crdb" (from crdb).
  const isInVain = findEmptyCachedLists(token, SEARCHES).some((other) => search.toLowerCase().includes(other));
  if (search.length >= 2 && !isInVain) {
    const path = `/suppliers?q=${encodeURIComponent(search)}&limit=40`;
    const found = await fetchAssistantListCached(token, SEARCHES + search.toLowerCase(), loadList(token, path));
    if (found.length > 0) return found;
  }
  return fetchAssistantListCached(token, 'suppliers', loadList(token, '/suppliers'));
}

/** Returns the first name that is long enough to search for. */
export function supplierSearchHintFromLabel(...names: readonly (string | undefined)[]): string {
  const name = names.map((each) => each?.trim() ?? '').find((each) => each.length >= 2);
  return name?.slice(0, LONGEST_SEARCH) ?? '';
}

/** What we know about the two suppliers of a transfer. */
export interface SupplierTransferSides {
  readonly fromSupplierId?: string;
  readonly fromSupplierLabel?: string;
  readonly toSupplierId?: string;
  readonly toSupplierLabel?: string;
}

export function balanceTransferSupplierSearchHints(draft: SupplierTransferSides): readonly string[] {
  const hints = [
    draft.fromSupplierId ? '' : supplierSearchHintFromLabel(draft.fromSupplierLabel),
    draft.toSupplierId ? '' : supplierSearchHintFromLabel(draft.toSupplierLabel),
  ];
  return [...new Set(hints)].filter(Boolean);
}

/** Loads the suppliers that may be meant on either side of a transfer, without duplicates. */
export async function loadSuppliersForBalanceTransfer(token: string, draft: SupplierTransferSides): Promise<Rows> {
  const found = new Map<string, JsonRecord>();
  for (const hint of balanceTransferSupplierSearchHints(draft)) {
    for (const supplier of await loadSuppliersForAssistant(token, hint)) {
      const id = fieldText(supplier.id);
      if (id) found.set(id, supplier);
    }
  }
  return found.size > 0 ? [...found.values()] : loadSuppliersForAssistant(token);
}
