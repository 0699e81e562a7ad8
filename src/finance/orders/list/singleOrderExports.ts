import { parseApiError } from '@/core/http/errorSentences';
import { fieldText } from '@/core/json/jsonRecord';
import { fieldList, firstPresentText } from '@/core/json/recordFields';
import { showAlert } from '@/platform/dialogs';
import { readStockOrderId } from '@/records/orders/stockOrders';
import type { ReportSection } from '@/reports/writers/reportModel';
import type { RowAction } from '@/resource-list/contract/cardHeader';
import type { ListSlice } from '@/resource-list/contract/openList';
import type { Row } from '@/resource-list/contract/row';

import { exportOrderPaymentVoucherPdf, fetchStockOrder, orderFiles } from '../payments/orderVouchers';

/** Row id, or empty if nothing is being exported. */
export const singleOrderExportSlice: ListSlice<{ readonly preparing: string }> = {
  id: 'orderFiles',
  createInitialState: () => ({ preparing: '' }),
};

/** Only one export runs at a time. */
function fileAction(
  fallback: string,
  make: (token: string, row: Row) => Promise<void>,
  refusal: (row: Row) => string | null = () => null,
): RowAction {
  return async (list, row) => {
    const { token } = list.getSetup().session;
    const refused = refusal(row);
    if (refused) {
      void showAlert('Export', refused);
      return;
    }
    if (!token) {
      void showAlert('Export', 'Not signed in.');
      return;
    }
    if (list.read(singleOrderExportSlice).preparing) return;
    list.write(singleOrderExportSlice, { preparing: list.rowId(row) });
    try {
      await make(token, row);
    } catch (error) {
      void showAlert('Export failed', parseApiError(error, fallback));
    } finally {
      list.write(singleOrderExportSlice, { preparing: '' });
    }
  };
}

const ORDER_FAILED = 'Could not export this order.';
const PAYMENT_FAILED = 'Could not export this payment.';

const withoutId = (order: Row) => (readStockOrderId(order) ? null : 'Missing order id.');

/** The orders in the list don't have their items. */
export async function fetchOrderWithItems(token: string, row: Row): Promise<Row> {
  const order = await fetchStockOrder(token, readStockOrderId(row));
  if (!order) throw new Error('Invalid order response');
  return order;
}

export const exportSingleStockOrderPdf = fileAction(
  ORDER_FAILED,
  async (token, row) => {
    const order = await fetchOrderWithItems(token, row);
    await (await orderFiles.load()).sharePurchaseOrderPdf(order, 'supplier');
  },
  withoutId,
);

export const exportInternalStockOrderPdf = fileAction(
  ORDER_FAILED,
  async (token, row) => {
    const order = await fetchOrderWithItems(token, row);
    await (await orderFiles.load()).sharePurchaseOrderPdf(order, 'internal');
  },
  withoutId,
);

export const exportSingleStockOrderExcel = fileAction(
  ORDER_FAILED,
  async (token, row) => {
    const order = await fetchOrderWithItems(token, row);
    const { buildSingleStockOrderSections } = await orderFiles.load();
    const number = fieldText(order.order_number) || readStockOrderId(order);
    await shareSheets(buildSingleStockOrderSections(order), `order-${number}`);
  },
  withoutId,
);

async function shareSheets(sections: readonly ReportSection[], fileBase: string): Promise<void> {
  const { safeExportFileBase, shareReportXlsx } = await orderFiles.load();
  const sheets = sections.map(({ heading, rows }) => ({ name: heading, rows }));
  await shareReportXlsx(sheets, safeExportFileBase(fileBase));
}

/** The payment's own data, and its order if it names one. */
async function paymentSections(token: string, payment: Row): Promise<readonly ReportSection[]> {
  const { buildOrderPaymentOnlySections, buildOrderPaymentWithOrderSections } = await orderFiles.load();
  const orderId = fieldText(payment.order_id);
  if (!orderId) return buildOrderPaymentOnlySections(payment);
  const order = await fetchStockOrder(token, orderId);
  if (!order) throw new Error('Related order not found');
  return buildOrderPaymentWithOrderSections(payment, order);
}

const PAYMENT_NAME = fieldList('payment_date', 'id');
const paymentFileBase = (payment: Row) => `payment-${fieldText(payment.id) || 'export'}`;

export const exportSingleOrderPaymentPdf = fileAction(PAYMENT_FAILED, async (token, payment) => {
  const { safeExportFileBase, shareReportPdf } = await orderFiles.load();
  const title = `Order payment — ${firstPresentText(payment, PAYMENT_NAME)}`;
  await shareReportPdf(title, await paymentSections(token, payment), safeExportFileBase(paymentFileBase(payment)));
});

export const exportSingleOrderPaymentExcel = fileAction(PAYMENT_FAILED, async (token, payment) =>
  shareSheets(await paymentSections(token, payment), paymentFileBase(payment)),
);

export const exportOrderPaymentVoucher = fileAction('Could not export payment voucher.', exportOrderPaymentVoucherPdf);
