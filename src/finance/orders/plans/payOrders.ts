import type { OpenSubmission } from '@/core/http/openSubmission';
import { closeSubmission, submitOnce } from '@/core/http/submissionMemory';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { askChoice, showAlert } from '@/platform/dialogs';
import { MOST_ORDERS_AT_ONCE, orderPayments, type PaidOrders, readPaidOrders } from '@/records/orders/orderPayments';
import { isSupplierOrderPayable, readOrderSupplierId, readStockOrderId } from '@/records/orders/stockOrders';

import { offerPaidOrdersVoucherExport } from '../payments/orderVouchers';
import { clearSelection } from './chooseOrders';
import type { OrderPlansViewModel } from './orderPlansViewModel';
import { selectionSums } from './orderSelection';
import { keepOpenOrders, type PlansFocus } from './plansState';
import {
  type FailedWrite,
  failedOutcome,
  failedWrite,
  NOT_READ_AGAIN,
  type PlansHost,
  reloadAfterWrite,
  whilePosting,
} from './postingPlans';

/** Pays the selected orders. The server decides how much each of them gets. */
export async function paySelectedOrdersNow(viewModel: OrderPlansViewModel, host: PlansHost): Promise<void> {
  await whilePosting(viewModel, async (focus) => {
    const ids = [...viewModel.store.getState().selection.keys()];
    if (ids.length === 0) return showAlert('Select orders', 'Select unpaid orders, then pay.');
    if (!(await assertOrdersMatchFocusedSupplier(viewModel, host, ids))) return;
    if (!(await isConfirmed(viewModel, host, ids))) return;
    try {
      const { unpaid } = await viewModel.refreshOrders(ids);
      if (unpaid <= 0) {
        clearSelection(viewModel);
        await viewModel.reload();
        const settled = 'These orders are no longer outstanding. No payment was posted.';
        return showAlert('Already settled', settled);
      }
    } catch (error) {
      return showAlert('Failed', failedWrite(error, 'Could not pay the selected orders.').sentence);
    }
    await payInChunks(viewModel, host, focus, ids);
  });
}

/** A supplier's funds must not pay another supplier's orders. */
async function assertOrdersMatchFocusedSupplier(
  viewModel: OrderPlansViewModel,
  { supplierName }: PlansHost,
  ids: readonly string[],
): Promise<boolean> {
  const supplierId = viewModel.focus()?.supplierId;
  if (!supplierId) {
    await showAlert('Choose supplier', 'Select a supplier before paying. Payment was not posted.');
    return false;
  }
  const suppliers = new Map(
    viewModel.store
      .getState()
      .orders.filter(isSupplierOrderPayable)
      .map((order) => [readStockOrderId(order), readOrderSupplierId(order)]),
  );
  if (ids.every((id) => [supplierId, ''].includes(suppliers.get(id) ?? 'not loaded'))) return true;
  const blocked = `Selected order(s) do not belong to the focused supplier (${supplierName || supplierId}). Payment was blocked.`;
  await showAlert('Supplier mismatch', blocked);
  return false;
}

/** Asks the user to confirm what the orders owe right now. */
async function isConfirmed(
  viewModel: OrderPlansViewModel,
  { supplierName }: PlansHost,
  ids: readonly string[],
): Promise<boolean> {
  const { orders, selection, funds: shownFunds } = viewModel.store.getState();
  const before = selectionSums(orders, selection).outstanding;
  // If the orders can't be reloaded, ask with the amounts on screen.
  const now = await viewModel.refreshOrders(ids).catch(() => ({ unpaid: before, funds: shownFunds }));
  if (now.unpaid <= 0) {
    clearSelection(viewModel);
    await viewModel.reload();
    const settled =
      'Selected orders no longer have outstanding debt (they may have been paid after this preview). Proposed payment is now TZS 0. Review and build a new plan — retrying will not create a second payment.';
    await showAlert('Balances changed', settled);
    return false;
  }
  if (now.unpaid !== before) {
    const change = `Outstanding on the selected orders changed from ${formatMoneyWhole(before)} to ${formatMoneyWhole(now.unpaid)} after the preview. Review the revised amounts, then confirm again. Retrying never posts a duplicate payment.`;
    const goesOn = await askChoice('Balances changed', change, [
      { label: 'Review', value: false, tone: 'cancel' },
      { label: 'Continue with revised total', value: true, tone: 'pays' },
    ]);
    if (!goesOn) {
      await viewModel.reload();
      viewModel.store.setState((state) => ({ selection: keepOpenOrders(state) }));
      return false;
    }
  }
  const label = supplierName.trim() || 'this supplier';
  const available = now.funds === null ? '' : ` (available ${formatMoneyWhole(now.funds)})`;
  const question = [
    `Pay ${ids.length} order(s) · ${formatMoneyWhole(now.unpaid)} from ${label} balance${available}?\n`,
    'Oldest orders are paid first if the balance is short. Linked expenses are marked paid. This posts once — retry will not create a second payment for the same order.',
  ];
  return askChoice('Pay selected orders', question.join('\n'), [
    { label: 'Cancel', value: false, tone: 'cancel' },
    { label: 'Pay', value: true, tone: 'pays' },
  ]);
}

/** If the server doesn't name the paid orders, the first ones count, because the oldest are paid first. */
type NamedOrders = PaidOrders & { readonly ids: readonly string[] };

async function payInChunks(
  viewModel: OrderPlansViewModel,
  host: PlansHost,
  { token }: PlansFocus,
  ids: readonly string[],
): Promise<void> {
  let paid: NamedOrders = { count: 0, skipped: 0, total: 0, ids: [] };
  for (let sent = 0; sent < ids.length; sent += MOST_ORDERS_AT_ONCE) {
    const chunk = ids.slice(sent, sent + MOST_ORDERS_AT_ONCE);
    const title = `${host.supplierName.trim() || 'Supplier'} · ${chunk.length} order(s)`;
    const outcome = await submitOnce(token, orderPayments(chunk, title));
    const failure = failedOutcome(outcome, 'Could not pay the selected orders.');
    if (failure) {
      await reloadAfterWrite(viewModel, [failure]);
      viewModel.store.setState((state) => ({ selection: keepOpenOrders(state) }));
      if (outcome.status === 'unknown') await closePaid(viewModel, outcome.open, chunk);
      if (paid.count > 0 || failure.isUnclear) host.onPosted?.();
      return showAlert(...failureText(viewModel, paid, failure, ids.slice(sent), chunk));
    }
    const { ids: named, ...reply } = readPaidOrders('answer' in outcome ? outcome.answer : null, chunk);
    paid = added(paid, { ...reply, ids: named ?? chunk.slice(0, reply.count) });
  }
  clearSelection(viewModel);
  await viewModel.reload();
  host.onPosted?.();
  if (paid.count === 0) {
    return showAlert(
      'Not paid',
      `${paid.skipped || ids.length} order(s) were not paid — supplier balance was not enough.`,
    );
  }
  const rest =
    paid.skipped > 0
      ? ` ${paid.skipped} newer order(s) were not paid — supplier balance was not enough.`
      : ' Linked expenses are marked paid.';
  await offerPaidOrdersVoucherExport(token, paid.ids, paidText(paid) + rest);
}

/**
 * Closes an unconfirmed payment if some of its orders are paid by now. If none is, the server may still be working on
 * it.
 */
async function closePaid(
  { store }: OrderPlansViewModel,
  open: OpenSubmission,
  chunk: readonly string[],
): Promise<void> {
  const { unread, selection } = store.getState();
  if (unread.size === 0 && chunk.some((id) => !selection.has(id))) await closeSubmission(open.key);
}

function added(a: NamedOrders, b: NamedOrders): NamedOrders {
  return {
    count: a.count + b.count,
    skipped: a.skipped + b.skipped,
    total: a.total + b.total,
    ids: [...a.ids, ...b.ids],
  };
}

function paidText({ count, total }: PaidOrders): string {
  return `Paid ${count} order(s) · ${formatMoneyWhole(total)}.`;
}

/** Tells the user what was paid, what is unconfirmed and what was never sent. */
function failureText(
  viewModel: OrderPlansViewModel,
  paid: PaidOrders,
  { isUnclear, sentence }: FailedWrite,
  left: readonly string[],
  chunk: readonly string[],
): readonly [title: string, message: string] {
  const before = paid.count > 0 ? `${paidText(paid)} ` : '';
  if (!isUnclear) return ['Failed', `${before}${sentence}${before && ` ${left.length} order(s) were not paid.`}`];
  const { unread, selection } = viewModel.store.getState();
  const unsent = left.length - chunk.length;
  const notSent = unsent > 0 ? ` ${unsent} more were not sent.` : '';
  const unknown = `We don't know whether the payment of ${chunk.length} order(s) was recorded.${notSent}`;
  const open = chunk.filter((id) => selection.has(id)).length;
  const known = `${open} of these ${chunk.length} orders are still unpaid and stay selected.`;
  return ['Not confirmed', `${before}${unknown} ${unread.size > 0 ? NOT_READ_AGAIN : known}`];
}
