/*
 * Pays the selected stock orders from the supplier's balance, in requests of limited size sent one
 * after another. Before any money moves, the orders are matched against the focused supplier, the
 * user confirms the current debt, and the debt is loaded once more. The ids are fixed at the start
 * and passed through all steps, while the view model's state may change under them. The first
 * failed request ends the run, and its message separates what was paid, what is uncertain and what
 * was never sent.
 */
import { closeSubmission, submitOnce } from '@/core/http/submissionMemory';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { showAlert, showChoiceDialog } from '@/platform/dialogs';
import {
  MAX_ORDERS_PER_PAYMENT,
  type OrderPaymentResult,
  orderPayments,
  readOrderPaymentResult,
} from '@/records/orders/orderPayments';
import { isSupplierOrderPayable, readOrderSupplierId, readStockOrderId } from '@/records/orders/stockOrders';

import { offerPaidOrdersVoucherExport } from '../payments/orderVouchers';
import { getShownSelection, getStillPayableSelection, type OrderPlansFilters } from './orderPlansState';
import type { OrderPlansViewModel } from './orderPlansViewModel';
import { calculateSelectionTotals } from './orderSelection';
import {
  buildPlanActionFailure,
  type OrderPlansPanelOptions,
  PLANS_NOT_RELOADED_MESSAGE,
  type PlanActionFailure,
  readPlanActionFailure,
  reloadAfterPlanAction,
  runPlanAction,
} from './runPlanAction';
import { clearOrderSelection } from './selectOrdersToPay';
import { fetchOrdersById } from './supplierOrderLoader';

/** Pays the selected orders. The server decides how much each of them gets. */
export async function paySelectedOrdersNow(
  viewModel: OrderPlansViewModel,
  host: OrderPlansPanelOptions,
): Promise<void> {
  await runPlanAction(viewModel, async (focus) => {
    // A copy of the ids, so later reloads can't change which orders are paid. Their order decides
    // which request each one goes into.
    const ids = [...getShownSelection(viewModel.store.getState()).keys()];
    if (ids.length === 0) return showAlert('Select orders', 'Select unpaid orders, then pay.');
    if (!(await assertOrdersMatchFocusedSupplier(viewModel, host, ids))) return;
    if (!(await isConfirmed(viewModel, host, ids))) return;
    try {
      // The dialog may have been open for a while, so the debt is loaded again. Unlike the load
      // before the question, a failure here stops the payment.
      const { unpaid } = await viewModel.refreshOrders(ids);
      if (unpaid <= 0) {
        clearOrderSelection(viewModel);
        await viewModel.reload();
        const settled = 'These orders are no longer outstanding. No payment was posted.';
        return showAlert('Already settled', settled);
      }
    } catch (error) {
      // Nothing has been submitted at this point, so it is enough to show the sentence, whether or
      // not the failure is unclear.
      return showAlert('Failed', buildPlanActionFailure(error, 'Could not pay the selected orders.').sentence);
    }
    await payInChunks(viewModel, host, focus, ids);
  });
}

/** A supplier's funds must not pay another supplier's orders. */
async function assertOrdersMatchFocusedSupplier(
  viewModel: OrderPlansViewModel,
  { supplierName }: OrderPlansPanelOptions,
  ids: readonly string[],
): Promise<boolean> {
  const supplierId = viewModel.focus()?.supplierId;
  if (!supplierId) {
    await showAlert('Choose supplier', 'Select a supplier before paying. Payment was not posted.');
    return false;
  }
  // Holds only loaded orders that can still be paid. Any other id has no entry and fails the check
  // below.
  const suppliers = new Map(
    viewModel.store
      .getState()
      .orders.filter(isSupplierOrderPayable)
      .map((order) => [readStockOrderId(order), readOrderSupplierId(order)]),
  );
  // With focus on S1, an order of S1 passes and so does one whose supplier id is empty. An order
  // of S2 or one without an entry blocks the whole payment, not just itself.
  if (ids.every((id) => [supplierId, ''].includes(suppliers.get(id) ?? 'not loaded'))) return true;
  const blocked = `Selected order(s) do not belong to the focused supplier (${supplierName || supplierId}). Payment was blocked.`;
  await showAlert('Supplier mismatch', blocked);
  return false;
}

/** Asks the user to confirm what the orders owe right now. */
async function isConfirmed(
  viewModel: OrderPlansViewModel,
  { supplierName }: OrderPlansPanelOptions,
  ids: readonly string[],
): Promise<boolean> {
  const state = viewModel.store.getState();
  // Must be worked out before the refresh, since it is the amount the user has seen so far.
  const before = calculateSelectionTotals(state.orders, getShownSelection(state)).outstanding;
  // If the orders can't be reloaded, ask with the amounts on screen.
  const now = await viewModel.refreshOrders(ids).catch(() => ({ unpaid: before, funds: state.funds }));
  // Nothing left to pay ends the action here, and the old selection is dropped so that it can't be
  // confirmed again.
  if (now.unpaid <= 0) {
    clearOrderSelection(viewModel);
    await viewModel.reload();
    const settled =
      'Selected orders no longer have outstanding debt (they may have been paid after this preview). Proposed payment is now TZS 0. Review and build a new plan — retrying will not create a second payment.';
    await showAlert('Balances changed', settled);
    return false;
  }
  // A lower debt counts as a change just like a higher one. Going from 900,000 to 600,000 brings
  // up this dialog, and whoever continues still has to answer the final question.
  if (now.unpaid !== before) {
    const change = `Outstanding on the selected orders changed from ${formatMoneyWhole(before)} to ${formatMoneyWhole(now.unpaid)} after the preview. Review the revised amounts, then confirm again. Retrying never posts a duplicate payment.`;
    const goesOn = await showChoiceDialog('Balances changed', change, [
      { label: 'Review', value: false, tone: 'cancel' },
      { label: 'Continue with revised total', value: true, tone: 'pays' },
    ]);
    if (!goesOn) {
      await viewModel.reload();
      // Runs after the reload because it filters by the reloaded orders and plans. Orders that can
      // still be paid remain selected.
      viewModel.store.setState((state) => ({ selection: getStillPayableSelection(state) }));
      return false;
    }
  }
  const label = supplierName.trim() || 'this supplier';
  // Null means that the funds are unknown, so the amount is left out. A balance of 0 is still
  // shown.
  const available = now.funds === null ? '' : ` (available ${formatMoneyWhole(now.funds)})`;
  const question = [
    `Pay ${ids.length} order(s) · ${formatMoneyWhole(now.unpaid)} from ${label} balance${available}?\n`,
    'Oldest orders are paid first if the balance is short. Linked expenses are marked paid. This posts once — retry will not create a second payment for the same order.',
  ];
  return showChoiceDialog('Pay selected orders', question.join('\n'), [
    { label: 'Cancel', value: false, tone: 'cancel' },
    { label: 'Pay', value: true, tone: 'pays' },
  ]);
}

/** If the server doesn't name the paid orders, the first ones count, because the oldest are paid first. */
type NamedOrders = OrderPaymentResult & { readonly ids: readonly string[] };

async function payInChunks(
  viewModel: OrderPlansViewModel,
  host: OrderPlansPanelOptions,
  focus: OrderPlansFilters,
  ids: readonly string[],
): Promise<void> {
  const { token } = focus;
  let paid: NamedOrders = { count: 0, skipped: 0, total: 0, ids: [] };
  // If the limit were 50, 120 orders would go out as 50, 50 and 20. Each request waits for the
  // answer to the one before. Orders skipped for lack of funds don't stop the loop, only a failure
  // does.
  for (let sent = 0; sent < ids.length; sent += MAX_ORDERS_PER_PAYMENT) {
    const chunk = ids.slice(sent, sent + MAX_ORDERS_PER_PAYMENT);
    const title = `${host.supplierName.trim() || 'Supplier'} · ${chunk.length} order(s)`;
    const outcome = await submitOnce(token, orderPayments(chunk, title));
    const failure = readPlanActionFailure(outcome, 'Could not pay the selected orders.');
    if (failure) {
      // The reload comes first, since the selection is then reduced to what the new data still
      // shows as payable.
      await reloadAfterPlanAction(viewModel, [failure]);
      viewModel.store.setState((state) => ({ selection: getStillPayableSelection(state) }));
      // Counting matters only if the outcome is unclear. After a refusal, null is passed on and
      // `failureText` doesn't use it.
      const open = failure.isUnclear ? await countUnpaidOrders(focus, chunk) : null;
      // If none of the orders is paid, the server may still be working on the payment.
      if (outcome.status === 'unknown' && open !== null && open < chunk.length) {
        // If 14 of 20 orders are still open, some were paid, so the request did arrive and a later
        // payment must count as a new one.
        await closeSubmission(outcome.unconfirmed.key);
      }
      if (paid.count > 0 || failure.isUnclear) host.onPosted?.();
      // `sent` hasn't moved past the failed request yet, so the slice includes its orders as well
      // as the unsent ones.
      return showAlert(...failureText(paid, failure, ids.slice(sent), chunk, open));
    }
    const { ids: named, ...reply } = readOrderPaymentResult('answer' in outcome ? outcome.answer : null, chunk);
    // Without names from the server, a request for 5 orders with a count of 3 is taken to have
    // paid the first three ids.
    paid = added(paid, { ...reply, ids: named ?? chunk.slice(0, reply.count) });
  }
  clearOrderSelection(viewModel);
  await viewModel.reload();
  host.onPosted?.();
  // Requests can succeed without paying a single order, so an answer alone isn't reported as a
  // payment.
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

/** Loads these orders, because the panel may show others by now. Null if that failed. */
async function countUnpaidOrders(focus: OrderPlansFilters, ids: readonly string[]): Promise<number | null> {
  const orders = await fetchOrdersById(focus, ids).catch(() => null);
  // Zero and null must stay apart: 0 means that none of the orders is unpaid, null that nobody
  // knows.
  return orders?.filter(isSupplierOrderPayable).length ?? null;
}

/**
 * Builds a new total and leaves both arguments as they are. The ids stay in the order in which the
 * requests were sent.
 */
function added(a: NamedOrders, b: NamedOrders): NamedOrders {
  return {
    count: a.count + b.count,
    skipped: a.skipped + b.skipped,
    total: a.total + b.total,
    ids: [...a.ids, ...b.ids],
  };
}

function paidText({ count, total }: OrderPaymentResult): string {
  return `Paid ${count} order(s) · ${formatMoneyWhole(total)}.`;
}

/** Tells the user what was paid, what is unconfirmed and what was never sent. */
function failureText(
  paid: OrderPaymentResult,
  { isUnclear, sentence }: PlanActionFailure,
  left: readonly string[],
  chunk: readonly string[],
  open: number | null,
): readonly [title: string, message: string] {
  // Empty if nothing was paid, which also drops the count of unpaid orders from the refusal text
  // below.
  const before = paid.count > 0 ? `${paidText(paid)} ` : '';
  if (!isUnclear) return ['Failed', `${before}${sentence}${before && ` ${left.length} order(s) were not paid.`}`];
  // With 120 orders in requests of 50 and an unclear second one, `left` has 70 and `chunk` 50, so
  // 20 were never sent.
  const unsent = left.length - chunk.length;
  const notSent = unsent > 0 ? ` ${unsent} more were not sent.` : '';
  const unknown = `We don't know whether the payment of ${chunk.length} order(s) was recorded.${notSent}`;
  const known = `${open} of these ${chunk.length} orders are still unpaid.`;
  return ['Not confirmed', `${before}${unknown} ${open === null ? PLANS_NOT_RELOADED_MESSAGE : known}`];
}
