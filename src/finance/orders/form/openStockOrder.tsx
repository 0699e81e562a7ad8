import { createLatestRequestGuard, type RequestPass } from '@/core/actions/latestRequestGuard';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText } from '@/core/json/jsonRecord';
import { showAlert } from '@/platform/dialogs';
import { readOrderPaidTzs, readStockOrderId } from '@/records/orders/stockOrders';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { OpenList } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';
import { loadReferenceLists } from '@/resource-list/engine/referenceLists';
import { openDatedForm } from '@/resource-list/forms/datedForms';
import { NEW_RECORD_ID } from '@/resource-list/forms/recordForms';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { fetchStockOrder } from '../payments/orderVouchers';
import { stockOrderForms } from './saveStockOrder';
import { buildStockOrderDraft, EDITABLE_ORDER_TYPES } from './stockOrderForm';

const StockOrderWindow = createLazyComponent(async () => (await import('./StockOrderWindow')).StockOrderWindow);

/** Ignores an order that arrives after its window was closed. */
const openings = createLatestRequestGuard();

function showWindow(list: OpenList, rowId: string): RequestPass {
  const names = ['suppliers', 'registrationNames', 'expenseTypes', 'trips', 'routes', 'trucks', 'customers'] as const;
  void loadReferenceLists(list, names, { priority: true });
  list.openDialog(<StockOrderWindow rowId={rowId} onGone={openings.close} />);
  return openings.enter();
}

/** Opens the form for a new order, with the unsent draft if there is one. */
export function openStockOrderCreate(list: OpenList): void {
  openDatedForm(stockOrderForms.getForm(list, NEW_RECORD_ID), 'date');
  showWindow(list, NEW_RECORD_ID);
}

/** An order can't be changed once any part of it is paid. */
export function isStockOrderLocked(order: Row): boolean {
  return fieldText(order.payment_status).toLowerCase() === 'paid' || readOrderPaidTzs(order) > 0;
}

export function canEditStockOrder(order: Row): boolean {
  return !isStockOrderLocked(order) && EDITABLE_ORDER_TYPES.includes(fieldText(order.order_type).toLowerCase());
}

/** Loads the order first, because the list has it without its items. */
export const openStockOrderEdit: RowAction = async (list, row) => {
  const { token } = list.getSetup().session;
  const id = readStockOrderId(row);
  if (!token || !id) return;
  const form = stockOrderForms.getForm(list, id);
  form.close();
  const window = showWindow(list, id);
  try {
    const order = await fetchStockOrder(token, id);
    if (!order) throw new Error('Invalid order response');
    if (window.current) form.open(buildStockOrderDraft(order));
  } catch (error) {
    if (!window.current) return;
    list.closeDialog();
    void showAlert('Imeshindwa', parseApiError(error, 'Could not load order for editing.'));
  }
};
