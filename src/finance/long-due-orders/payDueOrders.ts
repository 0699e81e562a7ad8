import { formatOutcomeMessage } from '@/core/http/formatOutcomeMessage';
import { closeSubmission, submitOnce } from '@/core/http/submissionMemory';
import type { UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import type { JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { showAlert } from '@/platform/dialogs';
import {
  MAX_ORDERS_PER_PAYMENT,
  type OrderPaymentResult,
  orderPayments,
  readOrderPaymentResult,
} from '@/records/orders/orderPayments';
import {
  isUnpaidOrder,
  NO_REGISTRATION_NAME,
  readOrderRegistrationName,
  readOrderUnpaidTzs,
  readStockOrderId,
  sortSupplierOrdersOldestFirst,
} from '@/records/orders/stockOrders';
import { confirmAction } from '@/ui/dialogs/confirmAction';

import { offerPaidOrdersVoucherExport } from '../orders/payments/orderVouchers';
import { sumUnpaid, supplierIdOf, supplierNameOf } from './longDueOrders';
import { canPay, getUnpaidOrderIds, type LongDueViewModel } from './longDueViewModel';

/** The orders of one request: all of one supplier, oldest first. */
interface Chunk {
  readonly supplier: string;
  readonly orders: readonly JsonRecord[];
}

/** Without a `reply`, only the reloaded list shows what was paid. */
interface Outcome extends Chunk {
  readonly reply: OrderPaymentResult | null;
  /** Why the server refused the payment, or null. */
  readonly refusal: string | null;
  /** Set if the payment is unconfirmed. */
  readonly open: UnconfirmedSubmission | null;
}

/** Pays one supplier after the other, from each supplier's funds. */
export async function payDueOrders(viewModel: LongDueViewModel, orders: readonly JsonRecord[]): Promise<void> {
  const { store, token } = viewModel;
  if (!token || orders.length === 0 || !canPay(store.getState())) return;
  store.setState({ isPaying: true });
  try {
    const open = orders.filter((order) => isUnpaidOrder(order) && readStockOrderId(order));
    const payable = open.filter(supplierIdOf);
    if (open.length === 0) return await showAlert('Nothing to pay', 'These orders are already paid.');
    if (payable.length === 0) return await showAlert('Nothing to pay', 'Selected orders have no supplier.');
    const isSure = await confirmAction('Pay orders', question(payable, open.length - payable.length), {
      confirmText: 'Pay',
      pays: true,
    });
    if (!isSure) return;

    viewModel.expectPayment();
    const outcomes: Outcome[] = [];
    for (const chunk of chunksOf(payable)) outcomes.push(await pay(token, chunk));
    store.setState({ selection: new Set() });
    // Call this again, because lists requested during the payments may not show them all.
    viewModel.expectPayment();
    await viewModel.load();
    await tellOutcome(viewModel, token, outcomes);
  } finally {
    store.setState({ isPaying: false });
  }
}

function question(orders: readonly JsonRecord[], leftOut: number): string {
  const names = new Set(orders.map((order) => readOrderRegistrationName(order) || NO_REGISTRATION_NAME));
  const [name] = names;
  return joinFilled(
    [
      names.size === 1 ? `Registration name: ${name}` : `${names.size} registration names`,
      `${orders.length} order(s) · ${formatMoneyWhole(sumUnpaid(orders))}.`,
      leftOut > 0 && `${leftOut} order(s) without a supplier are left out.`,
      'Oldest orders are paid first when a supplier balance is not enough. Direct and indirect orders also mark the linked expense paid.',
    ],
    '\n',
  );
}

function chunksOf(orders: readonly JsonRecord[]): readonly Chunk[] {
  const bySupplier = new Map<string, JsonRecord[]>();
  for (const order of orders) {
    const own = bySupplier.get(supplierIdOf(order));
    if (own) own.push(order);
    else bySupplier.set(supplierIdOf(order), [order]);
  }
  return [...bySupplier.values()].flatMap((own) => {
    const [first = {}] = own;
    const sorted = sortSupplierOrdersOldestFirst(own);
    return Array.from({ length: Math.ceil(own.length / MAX_ORDERS_PER_PAYMENT) }, (_, index) => ({
      supplier: supplierNameOf(first),
      orders: sorted.slice(index * MAX_ORDERS_PER_PAYMENT, (index + 1) * MAX_ORDERS_PER_PAYMENT),
    }));
  });
}

async function pay(token: string, chunk: Chunk): Promise<Outcome> {
  const { supplier, orders } = chunk;
  const ids = orders.map(readStockOrderId);
  const title = `${supplier} · ${orders.length} order(s) · ${formatMoneyWhole(sumUnpaid(orders))}`;
  const outcome = await submitOnce(token, orderPayments(ids, title));
  switch (outcome.status) {
    case 'booked':
    case 'booked before':
      return { ...chunk, reply: readOrderPaymentResult(outcome.answer, ids), refusal: null, open: null };
    case 'unknown':
      return { ...chunk, reply: null, refusal: null, open: outcome.unconfirmed };
    default:
      return { ...chunk, reply: null, refusal: formatOutcomeMessage(outcome, 'Payment failed.')[1], open: null };
  }
}

async function tellOutcome({ store }: LongDueViewModel, token: string, outcomes: readonly Outcome[]): Promise<void> {
  const state = store.getState();
  // Without a new list, nobody knows which unconfirmed payments were recorded.
  const stillUnpaid = state.isOutdated ? null : getUnpaidOrderIds(state);
  const paidOf = ({ reply, refusal, orders }: Outcome): readonly JsonRecord[] => {
    if (refusal !== null) return [];
    const named = reply?.ids;
    if (named) return orders.filter((order) => named.includes(readStockOrderId(order)));
    return stillUnpaid ? orders.filter((order) => !stillUnpaid.has(readStockOrderId(order))) : [];
  };
  // If some of these orders are paid by now, the payment is done. If none is, the server may still be working on it.
  const ended = outcomes.filter((outcome) => outcome.open && paidOf(outcome).length > 0);
  for (const { open } of ended) if (open) await closeSubmission(open.key);
  const lines = outcomes.map((outcome) =>
    resultLine(outcome, paidOf(outcome), stillUnpaid !== null && (!outcome.open || ended.includes(outcome))),
  );
  if (!stillUnpaid) lines.push("Couldn't reload the orders. Press Refresh before you pay again.");
  const message = lines.join('\n');
  const paid = outcomes.flatMap(paidOf).map(readStockOrderId);
  await (paid.length > 0 ? offerPaidOrdersVoucherExport(token, paid, message) : showAlert('Pay orders', message));
}

function resultLine(
  { supplier, reply, refusal, orders }: Outcome,
  paid: readonly JsonRecord[],
  isKnown: boolean,
): string {
  if (refusal !== null) return `${supplier}: ${refusal}`;
  const told = reply?.ids ? reply : null;
  if (!told && !isKnown) return `${supplier}: we don't know whether ${orders.length} order(s) were paid`;
  const { count, total, skipped } = told ?? {
    count: paid.length,
    total: paid.reduce((sum, order) => sum + readOrderUnpaidTzs(order), 0),
    skipped: orders.length - paid.length,
  };
  return joinFilled(
    [`${supplier}: paid ${count} · ${formatMoneyWhole(total)}`, skipped > 0 && `skipped ${skipped}`],
    ' · ',
  );
}
