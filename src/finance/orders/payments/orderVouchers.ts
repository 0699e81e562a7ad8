import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { showAlert, showChoiceDialog } from '@/platform/dialogs';
import { normalizeSingleEntityRecord } from '@/records/replyRows';
import { lazyCode } from '@/ui/lazy/lazyCode';

export const orderFiles = lazyCode(() => import('./orderFiles'));

const VOUCHER_FAILED = 'Could not export payment voucher.';

export async function fetchStockOrder(token: string, orderId: string): Promise<JsonRecord | null> {
  return normalizeSingleEntityRecord(
    await fetchAuthedResource(apiPath`/stock-orders/${orderId}`, token, { priority: true }),
  );
}

function distinctIds(orderIds: readonly string[]): readonly string[] {
  return [...new Set(orderIds.map((id) => id.trim()).filter(Boolean))];
}

/** One voucher for several paid orders, each with its latest payment. */
export async function exportPaidOrdersVoucherPdf(token: string, orderIds: readonly string[]): Promise<void> {
  const ids = distinctIds(orderIds);
  if (ids.length === 0) throw new Error('No paid orders to export.');
  await shareVoucher(
    token,
    ids.map((orderId) => ({ orderId, payment: null })),
  );
}

interface Voucher {
  readonly orderId: string;
  readonly payment: JsonRecord | null;
}

async function shareVoucher(token: string, paid: readonly Voucher[]): Promise<void> {
  const { paidOrderVoucherLine, buildPaidOrdersVoucher, shareReportPdf } = await orderFiles.load();
  const lines = [];
  for (const { orderId, payment } of paid) {
    const order = await fetchStockOrder(token, orderId);
    const line = order && paidOrderVoucherLine(order, orderId, payment);
    if (line) lines.push(line);
  }
  if (lines.length === 0) throw new Error('Paid orders could not be loaded for the voucher.');
  const { title, sections, fileBase } = buildPaidOrdersVoucher(lines);
  await shareReportPdf(title, sections, fileBase);
}

/** The voucher has the date and amount of this payment, not of the latest one. */
export async function exportOrderPaymentVoucherPdf(token: string, payment: JsonRecord): Promise<void> {
  const orderId = fieldText(payment.order_id);
  if (orderId) return shareVoucher(token, [{ orderId, payment }]);
  const { buildOrderPaymentOnlySections, safeExportFileBase, shareReportPdf } = await orderFiles.load();
  const fileBase = safeExportFileBase(`payment-voucher-${fieldText(payment.id) || 'export'}`);
  await shareReportPdf('Payment voucher', buildOrderPaymentOnlySections(payment), fileBase);
}

export async function exportOrderPaymentVouchersPdf(token: string, payments: readonly JsonRecord[]): Promise<void> {
  for (const payment of payments) await exportOrderPaymentVoucherPdf(token, payment);
}

async function tellFailure(work: Promise<void>): Promise<void> {
  try {
    await work;
  } catch (error) {
    await showAlert('Export failed', parseApiError(error, VOUCHER_FAILED));
  }
}

/** Tells the user what was paid, and offers a voucher. */
export async function offerPaidOrdersVoucherExport(
  token: string | null,
  orderIds: readonly string[],
  message: string,
): Promise<void> {
  const ids = distinctIds(orderIds);
  if (!token || ids.length === 0) return showAlert('Paid', message);
  const question = 'Export a payment voucher? It lists order number, order date, payment date, and the total paid.';
  const wantsVoucher = await showChoiceDialog('Paid', `${message}\n\n${question}`, [
    { label: 'Not now', value: false, tone: 'cancel' },
    { label: 'Export voucher', value: true },
  ]);
  if (wantsVoucher) await tellFailure(exportPaidOrdersVoucherPdf(token, ids));
}

/** Offers a voucher for each paid installment. */
export async function showPlanPaymentSuccessAlert(
  token: string | null,
  message: string,
  payments: readonly JsonRecord[],
): Promise<void> {
  const named = payments.filter(({ id, order_id }) => fieldText(id) && fieldText(order_id));
  if (!token || named.length === 0) return showAlert('Paid', message);
  const label = named.length > 1 ? `Export vouchers (${named.length})` : 'Export voucher PDF';
  const wantsVoucher = await showChoiceDialog('Paid', `${message}\n\nExport payment voucher PDF?`, [
    { label, value: true },
    { label: 'OK', value: false, tone: 'cancel' },
  ]);
  if (wantsVoucher) await tellFailure(exportOrderPaymentVouchersPdf(token, named));
}
