/*
 * Connects the supplier panel and the bottom bars to the suppliers list. The workspace gives the
 * panel a reload for the supplier's own data, while the bars take no supplier and work from list
 * state.
 */
import { readSupplierId } from '@/records/suppliers/supplierNames';
import type { RowViewProps } from '@/resource-list/contract/recordKind';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { loadSupplierDetail } from '../details/supplierDetail';
import { isSuppliersListExact } from '../list/supplierSlice';
import { FixBar } from '../overpaid/FixBar';
import { PayBar } from '../payments/PayBar';

const SupplierPanel = createLazyComponent(async () => (await import('./SupplierPanel')).SupplierPanel);

/** Only the main list of suppliers has this panel. */
export function SupplierWorkspace({ row }: RowViewProps) {
  const list = useOpenList();
  const isDirectory = useListState((open) => isSuppliersListExact(open.getSetup().flags));
  const reload = async () => {
    // Not awaited: the list refreshes in its own time, and the returned promise waits only for the
    // forced load of this supplier's detail.
    list.reloadSoon();
    await loadSupplierDetail(list, readSupplierId(row), true);
  };
  return isDirectory && <SupplierPanel supplier={row} reload={reload} />;
}

/** Buttons for the selected expenses of all suppliers. */
export function SupplierBars() {
  return (
    <>
      <FixBar />
      <PayBar />
    </>
  );
}
