import { showAlert } from '@/platform/dialogs';
import { pickAuthorisedSupplierName, readSupplierId } from '@/records/suppliers/supplierNames';
import type { Reload } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { lazyPart } from '@/ui/lazy/lazyPart';

import { loadSupplierOrders, selectedOrders, selectOrders } from './supplierOrders';

const PayOrdersWindow = lazyPart(async () => (await import('./PayOrdersWindow')).PayOrdersWindow);

interface OrderPayment {
  readonly supplier: Row;
  /** Reloads what a payment changes besides the orders. */
  readonly reload: Reload;
}

export function openSupplierOrdersPay(list: OpenList, { supplier, reload }: OrderPayment): void {
  const supplierId = readSupplierId(supplier);
  const orders = selectedOrders(list, supplierId);
  if (orders.length === 0) {
    void showAlert('No orders selected', 'Select one or more unpaid orders for this supplier first.');
    return;
  }
  const settle = () => {
    list.closeDialog();
    selectOrders(list, []);
    void loadSupplierOrders(list, supplierId, 'first');
    void reload();
  };
  list.openDialog(
    <PayOrdersWindow
      supplierId={supplierId}
      payee={pickAuthorisedSupplierName(supplier) || 'Supplier'}
      orders={orders}
      onSettled={settle}
    />,
  );
}
