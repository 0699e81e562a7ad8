import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { showAlert } from '@/platform/dialogs';
import { readOrderNumber, readStockOrderId } from '@/records/orders/stockOrders';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import { sendForm } from '@/resource-list/forms/sendForm';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { isStockOrderLocked } from './openStockOrder';

export const deleteStockOrder: RowAction = async (list, order, reload) => {
  const id = readStockOrderId(order);
  if (!id || !list.getSetup().rights.canDelete) return;
  if (isStockOrderLocked(order)) {
    void showAlert('Cannot delete', 'Paid orders cannot be deleted.');
    return;
  }
  const question = `Delete order ${readOrderNumber(order)}? This cannot be undone.`;
  if (!(await confirmAction('Delete order', question, { confirmText: 'Delete', destructive: true }))) return;
  await sendForm(list, {
    reload,
    send: (token) => mutateAuthedResource('DELETE', apiPath`/stock-orders/${id}`, token),
    saved: () => list.removeRows([list.rowId(order)]),
    success: () => ['Success', 'Order deleted successfully.'],
    failure: ['Delete failed', 'Could not delete order.'],
  });
};
