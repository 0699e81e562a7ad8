/*
 * Switches a supplier's panel to a tab and starts what that tab needs. The tab is stored first, so
 * the view changes at once while the extra payments reload in the background. A supplier without
 * an id is ignored, because panel state is kept by id.
 */
import { pickAuthorisedSupplierName, readSupplierId } from '@/records/suppliers/supplierNames';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { loadAllSupplierExpenses } from '../ledger/supplierLedger';
import { changeSupplierPanel, type SupplierTab } from '../ledger/supplierPanelSlice';
import { focusSupplierFromCatalogue } from '../list/supplierFocus';

export function openSupplierTab(list: OpenList, supplier: Row, tab: SupplierTab): void {
  const supplierId = readSupplierId(supplier);
  if (!supplierId) return;
  changeSupplierPanel(list, supplierId, { tab });
  // Payments may have been recorded on another screen since the last load.
  if (tab === 'extra') void loadAllSupplierExpenses(list, supplierId, { forced: true });
  // The plans also need this supplier as the list's focused one.
  if (tab === 'plans') {
    focusSupplierFromCatalogue(
      list,
      { id: supplierId, name: pickAuthorisedSupplierName(supplier), subtitle: '', raw: supplier },
      tab,
    );
  }
}
