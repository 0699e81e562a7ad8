import { fieldText } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { formatMoney } from '@/core/money/moneyText';
import { fetchOrderPaymentsList } from '@/core/server-calls/orderPayments';
import { readOrderUnpaidTzs } from '@/records/orders/stockOrders';
import { readFirstDualAmount } from '@/records/rowAmounts';
import type { CardAction } from '@/resource-list/contract/cardHeader';
import type { ListSource } from '@/resource-list/contract/listSource';
import type { OpenList } from '@/resource-list/contract/openList';
import type { RecordAmountReaders, RecordKind } from '@/resource-list/contract/recordKind';
import type { Row } from '@/resource-list/contract/row';
import { readReplyRows } from '@/resource-list/engine/listRequests';
import { useListState, useOpenList } from '@/resource-list/engine/useOpenList';
import { withQueryParameter } from '@/resource-list/engine/withQueryParameter';
import { CreateButton } from '@/resource-list/forms/CreateButton';
import { assignRowCurrency } from '@/resource-list/labels/recordAmountReaders';
import { createLazyComponent } from '@/ui/lazy/createLazyComponent';

import { deleteStockOrder } from '../form/deleteStockOrder';
import {
  canEditStockOrder,
  isStockOrderLocked,
  openStockOrderCreate,
  openStockOrderEdit,
} from '../form/openStockOrder';
import { orderExports, orderPaymentExports } from './orderExports';
import {
  exportInternalStockOrderPdf,
  exportOrderPaymentVoucher,
  exportSingleOrderPaymentExcel,
  exportSingleOrderPaymentPdf,
  exportSingleStockOrderExcel,
  exportSingleStockOrderPdf,
  singleOrderExportSlice,
} from './singleOrderExports';

const OrderDetails = createLazyComponent(async () => (await import('./OrderDetails')).OrderDetails);
const OrderPaymentDetails = createLazyComponent(
  async () => (await import('./OrderPaymentDetails')).OrderPaymentDetails,
);

const orderSource: ListSource = {
  // Loads the orders without their items, which only an opened order needs.
  requestPath: (path) => withQueryParameter(path, 'summary', '1'),
  timeoutMs: 120_000,
};

/** Orders can't be created or changed in the report of orders. */
function mayOrder(list: OpenList): boolean {
  const { flags, rights } = list.getSetup();
  return flags.path === '/stock-orders' && rights.canMutate;
}

function NewOrderButton() {
  const list = useOpenList();
  if (!useListState(mayOrder)) return null;
  return (
    <CreateButton
      label="+ Agizo jipya"
      accessibilityLabel="Unda agizo jipya la stock"
      onPress={() => openStockOrderCreate(list)}
    />
  );
}

/** All export buttons are disabled while a file is being created. */
function fileActions(list: OpenList, actions: readonly Pick<CardAction, 'name' | 'run' | 'label'>[]) {
  const disabled = list.read(singleOrderExportSlice).preparing !== '';
  return actions.map((action) => ({ ...action, disabled, keepsCardState: true }));
}

function unpaidOf(order: Row): number {
  return Math.max(0, amountOrNull(order.unpaid_amount) ?? readOrderUnpaidTzs(order));
}

const orderMoney: RecordAmountReaders = {
  readAmount(order) {
    const total = readFirstDualAmount(order, 'total_order_price', 'total_amount', 'amount');
    return total && assignRowCurrency(order, total);
  },
  unpaid: (order) => assignRowCurrency(order, { tzs: unpaidOf(order), usd: 0 }),
};

export const orderKind: RecordKind = {
  source: () => orderSource,
  money: orderMoney,
  exports: orderExports,
  header: { createForm: NewOrderButton },
  create(list) {
    if (mayOrder(list)) openStockOrderCreate(list);
  },
  card: {
    details: OrderDetails,
    buttons: 3,
    header(order, list) {
      // An order belongs to a registration name, not to a truck.
      const name = fieldText(order.registration_name);
      const { canEdit, canDelete } = list.getSetup().rights;
      const mayEdit = mayOrder(list) && canEdit && canEditStockOrder(order);
      const mayDelete = mayOrder(list) && canDelete && !isStockOrderLocked(order);
      const total = amountOrNull(order.total_order_price);
      const unpaid = unpaidOf(order);
      return {
        ...(total !== null && { amountAfterPrimary: formatMoney(total) }),
        amountNote: unpaid > 0 ? `Unpaid: ${formatMoney(unpaid)}` : '',
        ...(name && { meta: `Registration name: ${name}` }),
        actions: [
          ...(mayEdit ? [{ name: 'edit', run: openStockOrderEdit, label: 'Edit', keepsCardState: true }] : []),
          ...(mayDelete
            ? [{ name: 'delete', run: deleteStockOrder, label: 'Delete', destroys: true, keepsCardState: true }]
            : []),
        ],
        moreActions: fileActions(list, [
          { name: 'pdf', run: exportSingleStockOrderPdf, label: 'PDF (supplier)' },
          { name: 'internal', run: exportInternalStockOrderPdf, label: 'PDF (internal)' },
          { name: 'excel', run: exportSingleStockOrderExcel, label: 'Excel (this order)' },
        ]),
      };
    },
  },
};

const paymentSource: ListSource = {
  fetch: async ({ token, path }) => ({
    rows: readReplyRows(path, await fetchOrderPaymentsList(token)),
    extent: 'whole',
  }),
};

export const orderPaymentKind: RecordKind = {
  source: () => paymentSource,
  money: {
    readAmount(payment) {
      const paid = readFirstDualAmount(payment, 'amount_paid');
      return paid && assignRowCurrency(payment, paid);
    },
  },
  exports: orderPaymentExports,
  card: {
    details: OrderPaymentDetails,
    buttons: 1,
    header: (_payment, list) => ({
      moreActions: fileActions(list, [
        { name: 'voucher', run: exportOrderPaymentVoucher, label: 'Voucher' },
        { name: 'pdf', run: exportSingleOrderPaymentPdf, label: 'PDF (this payment)' },
        { name: 'excel', run: exportSingleOrderPaymentExcel, label: 'Excel (this payment)' },
      ]),
    }),
  },
};
