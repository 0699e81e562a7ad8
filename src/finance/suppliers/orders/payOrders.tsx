/*
 * Opens the payment window for the selected orders of one supplier and tidies up once they are
 * paid. It takes the orders from the shared selection, so callers must select first.
 */
import { showAlert } from '@/platform/dialogs';
import { pickAuthorisedSupplierName, readSupplierId } from '@/records/suppliers/supplierNames';
import type { ReloadHandler } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { loadSupplierOrders, selectedSupplierOrders, selectSupplierOrders } from './supplierOrders';

/**
 * The window's module is imported on demand and is not part of this module's static imports.
 */
const PayOrdersWindow = createLazyComponent(async () => (await import('./PayOrdersWindow')).PayOrdersWindow);

interface OrderPayment {
  readonly supplier: Row;
  /** Reloads what a payment changes besides the orders. */
  readonly reload: ReloadHandler;
}

export function openSupplierOrdersPay(list: OpenList, { supplier, reload }: OrderPayment): void {
  const supplierId = readSupplierId(supplier);
  // Read once on opening. The window keeps these orders even if the selection changes while it is
  // open.
  const orders = selectedSupplierOrders(list, supplierId);
  if (orders.length === 0) {
    void showAlert('No orders selected', 'Select one or more unpaid orders for this supplier first.');
    return;
  }
  // Runs after a payment, not on cancel. The selection is cleared so that paid orders are not
  // offered again, then the orders and the caller's other data are loaded without waiting for
  // either.
  const settle = () => {
    list.closeDialog();
    selectSupplierOrders(list, []);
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
