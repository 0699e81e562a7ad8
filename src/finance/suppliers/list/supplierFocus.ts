import { clearSupplierFocus, loadSupplierFocus, saveSupplierFocus } from '@/core/caches/supplierFocus';
import type { SupplierCatalogHit } from '@/records/suppliers/supplierCatalog';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { OpenList } from '@/resource-list/contract/openList';
import { openRowDetails, scrollToRowId } from '@/resource-list/engine/rowDetails';
import { viewStateSlice } from '@/resource-list/engine/viewStateSlice';

import { changeSupplierPanel, type SupplierTab } from '../ledger/supplierPanelSlice';
import { supplierSlice } from './supplierSlice';

/** Shows only this supplier, and saves the choice for the next time the list or the app opens. */
export function focusSupplierFromCatalogue(
  list: OpenList,
  { id, name, raw }: SupplierCatalogHit,
  tab?: SupplierTab,
): void {
  const isListed = list.rows('loaded').some((row) => readSupplierId(row) === id);
  if (!isListed) list.putRows([raw]);
  list.write(supplierSlice, { focusedSupplierId: id, focusedSupplierName: name });
  if (name) list.write(viewStateSlice, { query: name });
  openRowDetails(list, id);
  scrollToRowId(list, id);
  void saveSupplierFocus(list.getSetup().session.userKey, { supplierId: id, supplierName: name, tab });
}

export function resetSupplierFocus(list: OpenList): void {
  list.write(supplierSlice, { focusedSupplierId: '', focusedSupplierName: '' });
  void clearSupplierFocus(list.getSetup().session.userKey);
}

/** Call this for a deleted supplier, so that the list doesn't open with it again. */
export function unfocusDeletedSupplier(list: OpenList, supplierId: string): void {
  if (list.read(supplierSlice).focusedSupplierId !== supplierId) return;
  resetSupplierFocus(list);
  list.write(viewStateSlice, { query: '' });
}

/** True if one of the two texts contains the other. */
export function isSearchForSupplier(supplierName: string, query: string): boolean {
  const [text, name] = [query.trim().toLowerCase(), supplierName.trim().toLowerCase()];
  return text !== '' && (name === '' || name.includes(text) || text.includes(name));
}

/** Chooses the last supplier again, unless the list was opened to find another record. */
export async function restoreSupplierFocus(list: OpenList): Promise<void> {
  const { props, session } = list.getSetup();
  const isFree = () =>
    !list.read(supplierSlice).focusedSupplierId && list.getSetup().session.userKey === session.userKey;
  if (props.focusId?.trim() || !isFree()) return;
  const stored = await loadSupplierFocus(session.userKey);
  if (!stored || !isFree()) return;
  const { supplierId, supplierName = '', tab } = stored;
  const { query: searched } = list.read(viewStateSlice);
  if (searched.trim() && !isSearchForSupplier(supplierName, searched)) return;
  list.write(supplierSlice, { focusedSupplierId: supplierId, focusedSupplierName: supplierName });
  if (!searched.trim()) list.write(viewStateSlice, { query: supplierName });
  if (tab === 'plans') changeSupplierPanel(list, supplierId, { tab });
  openRowDetails(list, supplierId);
}
