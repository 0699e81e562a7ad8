import { pickAuthorisedSupplierName, readSupplierId } from '@/records/suppliers/supplierNames';
import type { OpenList } from '@/resource-list/contract/openList';
import { closeRowDetails } from '@/resource-list/engine/rowDetails';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';

import { isSearchForSupplier, resetSupplierFocus } from './supplierFocus';
import { supplierSlice } from './supplierSlice';

/** Empty if no supplier is chosen, or if its name may not be shown. */
export function focusedSupplierName(list: OpenList): string {
  const { focusedSupplierId, focusedSupplierName: known } = list.read(supplierSlice);
  if (known || !focusedSupplierId) return known;
  return pickAuthorisedSupplierName(list.rows('loaded').find((row) => readSupplierId(row) === focusedSupplierId));
}

/** Shows all suppliers again. */
export function showAllSuppliers(list: OpenList): void {
  closeRowDetails(list, list.read(supplierSlice).focusedSupplierId);
  resetSupplierFocus(list);
  list.write(viewStateSlice, { query: '' });
}

/** When the user clears the search or types another name, the list shows all suppliers again. */
export function watchSupplierSearch(list: OpenList): () => void {
  let searched = list.read(viewStateSlice).query;
  return list.subscribe(() => {
    const { query } = list.read(viewStateSlice);
    if (query === searched) return;
    searched = query;
    if (list.read(supplierSlice).focusedSupplierId && !isSearchForSupplier(focusedSupplierName(list), query)) {
      resetSupplierFocus(list);
    }
  });
}
