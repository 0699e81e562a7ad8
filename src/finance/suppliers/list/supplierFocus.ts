import { clearSupplierFocus, loadSupplierFocus, saveSupplierFocus } from '@/core/caches/supplierFocus';
import type { SupplierCatalogHit } from '@/records/suppliers/supplierCatalog';
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { OpenList } from '@/resource-list/contract/openList';
import { openRowDetails, scrollToRowId } from '@/resource-list/engine/rowDetails';
import { viewSlice } from '@/resource-list/engine/viewSlice';

import { changePanel, type SupplierTab } from '../ledger/supplierPanelSlice';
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
  if (name) list.write(viewSlice, { query: name });
  openRowDetails(list, id);
  scrollToRowId(list, id);
  void saveSupplierFocus(list.opening().session.userKey, { supplierId: id, supplierName: name, tab });
}

export function dropSupplierFocus(list: OpenList): void {
  list.write(supplierSlice, { focusedSupplierId: '', focusedSupplierName: '' });
  void clearSupplierFocus(list.opening().session.userKey);
}

/** Call this for a deleted supplier, so that the list doesn't open with it again. */
export function forgetSupplier(list: OpenList, supplierId: string): void {
  if (list.read(supplierSlice).focusedSupplierId !== supplierId) return;
  dropSupplierFocus(list);
  list.write(viewSlice, { query: '' });
}

/** True if one of the two texts contains the other. */
export function isSearchFor(supplierName: string, query: string): boolean {
  const [text, name] = [query.trim().toLowerCase(), supplierName.trim().toLowerCase()];
  return text !== '' && (name === '' || name.includes(text) || text.includes(name));
}

/** Chooses the last supplier again, unless the list was opened to find another record. */
export async function restoreSupplierFocus(list: OpenList): Promise<void> {
  const { props, session } = list.opening();
  const isFree = () =>
    !list.read(supplierSlice).focusedSupplierId && list.opening().session.userKey === session.userKey;
  if (props.focusId?.trim() || !isFree()) return;
  const stored = await loadSupplierFocus(session.userKey);
  if (!stored || !isFree()) return;
  const { supplierId, supplierName = '', tab } = stored;
  const { query: searched } = list.read(viewSlice);
  if (searched.trim() && !isSearchFor(supplierName, searched)) return;
  list.write(supplierSlice, { focusedSupplierId: supplierId, focusedSupplierName: supplierName });
  if (!searched.trim()) list.write(viewSlice, { query: supplierName });
  if (tab === 'plans') changePanel(list, supplierId, { tab });
  openRowDetails(list, supplierId);
}
