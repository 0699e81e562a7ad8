import { pickAuthorisedSupplierName, readSupplierId } from '@/records/suppliers/supplierNames';
import type { OpenList } from '@/resource-list/contract/openList';
import { closeRowDetails } from '@/resource-list/engine/rowDetails';
import { viewSlice } from '@/resource-list/engine/viewSlice';

import { dropSupplierFocus, isSearchFor } from './supplierFocus';
import { supplierSlice } from './supplierSlice';

/** Empty if no supplier is chosen, or if its name may not be shown. */
export function focusedSupplierName(list: OpenList): string {
  const { focusedSupplierId, focusedSupplierName: known } = list.read(supplierSlice);
  if (known || !focusedSupplierId) return known;
  return pickAuthorisedSupplierName(list.rows('loaded').find((row) => readSupplierId(row) === focusedSupplierId));
}

/** Shows all suppliers again. */
export function leaveFocusedSupplier(list: OpenList): void {
  closeRowDetails(list, list.read(supplierSlice).focusedSupplierId);
  dropSupplierFocus(list);
  list.write(viewSlice, { query: '' });
}

/** When the user clears the search or types another name, the list shows all suppliers again. */
export function leaveSupplierOnOtherSearch(list: OpenList): () => void {
  let searched = list.read(viewSlice).query;
  return list.subscribe(() => {
    const { query } = list.read(viewSlice);
    if (query === searched) return;
    searched = query;
    if (list.read(supplierSlice).focusedSupplierId && !isSearchFor(focusedSupplierName(list), query)) {
      dropSupplierFocus(list);
    }
  });
}
