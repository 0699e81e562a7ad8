/*
 * Creates an installment plan for each selected order, with one request per order. The input is
 * checked and reviewed by the user, then the orders are refreshed so that the terms rest on
 * current debt. Failures are collected by order id while the loop runs on, and a reload afterwards
 * settles the unconfirmed ones by looking for an active plan. What is left in the failures decides
 * which orders stay selected, whether the form is reset and what the user is told, so that
 * settling has to come before all three.
 */
import { parseApiError } from '@/core/http/errorSentences';
import { closeSubmission, submitOnce } from '@/core/http/submissionMemory';
import type { UnconfirmedSubmission } from '@/core/http/unconfirmedSubmission';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { showAlert, showChoiceDialog } from '@/platform/dialogs';
import { readStockOrderId } from '@/records/orders/stockOrders';
import { formatPlanDate } from '@/records/planDate';
import {
  createOrderPlanDraft,
  getPlannedOrderIds,
  getShownForm,
  getShownSelection,
  getStillPayableSelection,
} from './orderPlansState';
import type { OrderPlansViewModel } from './orderPlansViewModel';
import { calculateOrderInstallmentTerms, type InstallmentTerms, parseInstallmentTerms } from './orderSelection';
import {
  type OrderPlansPanelOptions,
  PLANS_NOT_RELOADED_MESSAGE,
  type PlanActionFailure,
  readPlanActionFailure,
  reloadAfterPlanAction,
  runPlanAction,
} from './runPlanAction';

/**
 * Shown if the orders can't be refreshed, and also when a failure brings no sentence of its own.
 */
const FAILED = 'Could not create payment plan.';
const ANOTHER_PLAN = 'This order already has a plan with other terms. To use the new terms, cancel that plan first.';

/** Orders whose plan wasn't saved stay selected. */
export async function createPlan(viewModel: OrderPlansViewModel, host: OrderPlansPanelOptions): Promise<void> {
  await runPlanAction(viewModel, async ({ token, supplierId }) => {
    if (!supplierId) return showAlert('Choose supplier', 'Select a supplier first.');
    const state = viewModel.store.getState();
    // Form and selection are read once, before the dialog and the refresh, so what gets saved is
    // what the user had entered when pressing.
    const form = getShownForm(state);
    const selection = getShownSelection(state);
    const typed = parseInstallmentTerms(form);
    const ids = [...selection.keys()];
    if (ids.length === 0) return showAlert('Select order', 'Tap Select for plan on an unpaid order above.');
    // The typed amount is required only for a single order. The negated comparison also catches
    // NaN, which `typed.amount <= 0` would let through.
    if (ids.length === 1 && !(typed.amount > 0)) {
      return showAlert('Invalid amount', 'Installment amount must be a positive whole number.');
    }
    // 1 and 360 are accepted, 0 and 361 are not, and NaN fails as well.
    if (!(typed.count >= 1 && typed.count <= 360)) {
      return showAlert('Invalid count', 'Number of installments must be between 1 and 360.');
    }
    if (!(await isReviewed(viewModel, host.supplierName || supplierId))) return;
    try {
      await viewModel.refreshOrders(ids);
    } catch (error) {
      return showAlert('Failed', parseApiError(error, FAILED));
    }

    // Built from the state after the refresh and not from `state`, which still holds the older
    // orders.
    const orders = new Map(viewModel.store.getState().orders.map((order) => [readStockOrderId(order), order]));
    const terms = new Map<string, InstallmentTerms>();
    const failures = new Map<string, PlanActionFailure>();
    const unanswered = new Map<string, UnconfirmedSubmission>();
    const firstDate = form.firstDate.trim();
    for (const id of ids) {
      // An order that isn't among the loaded ones is replaced by a minimal record with its
      // selected amount as the unpaid amount.
      const order = orders.get(id) ?? { unpaid_amount: selection.get(id) };
      const plan = calculateOrderInstallmentTerms(order, selection, typed);
      // Kept for later: the terms are compared with an unconfirmed plan and used again in the
      // closing message.
      terms.set(id, plan);
      const body = {
        order_id: id,
        installment_amount: plan.amount,
        installment_count: plan.count,
        start_date: firstDate,
      };
      const outcome = await submitOnce(token, { path: '/order-payment-plans', content: body, form: `plan of ${id}` });
      // The fallback text starts with the first 8 characters of the id, so that the user can tell
      // the orders apart in a list of failures.
      const failure = readPlanActionFailure(outcome, `Order ${id.slice(0, 8)}…`);
      if (failure) failures.set(id, failure);
      // The order is now in both maps. It stays a failure unless the reloaded plans show that its
      // plan was saved.
      if (outcome.status === 'unknown') unanswered.set(id, outcome.unconfirmed);
      // `readPlanActionFailure` returns null for this status, so without this line the order would
      // count as saved with the new terms.
      if (outcome.status === 'booked before') failures.set(id, { isUnclear: false, sentence: ANOTHER_PLAN });
    }

    // An unclear failure in the list marks the data as doubtful before the reload, which blocks
    // further writes until it has worked.
    await reloadAfterPlanAction(viewModel, [...failures.values()]);
    // The reloaded plans show whether an unconfirmed one was saved.
    const { plans } = viewModel.store.getState();
    // Without an active plan for the order, the submission stays open and the failure remains.
    // With one, the question is answered and the submission is closed, whichever terms the plan
    // has.
    for (const [id, open] of unanswered) {
      const plan = plans.find(({ orderId, status }) => orderId === id && status === 'active');
      if (!plan) continue;
      await closeSubmission(open.key);
      const { amount, count } = terms.get(id) ?? typed;
      // All three must match. If 50,000 × 3 was sent and the active plan says 50,000 × 4, it is
      // another plan and the order remains a failure.
      const isThis = plan.installment === amount && plan.count === count && plan.nextPaymentDate === firstDate;
      if (isThis) failures.delete(id);
      else failures.set(id, { isUnclear: false, sentence: ANOTHER_PLAN });
    }
    // Must follow the loop above, which can still take orders out of `failures` or change their
    // sentence.
    const saved = ids.filter((id) => !failures.has(id));
    // Failed orders stay selected only if they can still be planned. The form keeps its input
    // after any failure, because spreading `false` adds no property.
    viewModel.store.setState((state) => ({
      selection: new Map([...getStillPayableSelection(state)].filter(([id]) => failures.has(id))),
      ...(failures.size === 0 && { form: createOrderPlanDraft() }),
    }));
    if (saved.length > 0) host.onPosted?.();
    await tellOutcome(
      viewModel,
      saved.map((id) => terms.get(id) ?? typed),
      [...failures.values()],
      firstDate,
    );
  });
}

async function isReviewed(viewModel: OrderPlansViewModel, supplier: string): Promise<boolean> {
  const state = viewModel.store.getState();
  const selection = getShownSelection(state);
  const ids = [...selection.keys()];
  const planned = getPlannedOrderIds(state);
  // Only a warning: orders with an active plan are counted here but neither removed nor blocked,
  // and the user can still save.
  const twice = ids.filter((id) => planned.has(id)).length;
  const proposed = [...selection.values()].reduce((sum, amount) => sum + amount, 0);
  const lines = [
    `Supplier: ${supplier}`,
    `Registration: ${state.registration.text.trim() || 'All names'}`,
    `Records: ${ids.length}`,
    'Currency: TZS (USD kept separate)',
    `Proposed to schedule: ${formatMoneyWhole(proposed)}`,
    twice > 0
      ? `Warning: ${twice} already on another active plan — skipped or blocked by server.`
      : 'No selected record is already on an active plan.',
    'Age-bucket and Select all only select records. Confirming here creates the plan.',
  ];
  return showChoiceDialog('Review payment plan', lines.join('\n'), [
    { label: 'Cancel', value: false, tone: 'cancel' },
    { label: 'Save plan', value: true },
  ]);
}

async function tellOutcome(
  viewModel: OrderPlansViewModel,
  saved: readonly InstallmentTerms[],
  failures: readonly PlanActionFailure[],
  firstDate: string,
): Promise<void> {
  const unread = viewModel.store.getState().unread.size > 0 ? `\n${PLANS_NOT_RELOADED_MESSAGE}` : '';
  const [first] = failures;
  // If nothing was saved, only the first failure is told, and its kind decides the title.
  if (first && saved.length === 0) {
    return showAlert(first.isUnclear ? 'Not confirmed' : 'Failed', (first.sentence || FAILED) + unread);
  }
  if (first) {
    // At most three sentences keep the dialog short, while the line above them gives the full
    // number of failures.
    const sentences = failures.slice(0, 3).map(({ sentence }) => sentence);
    const failed = failures.some(({ isUnclear }) => isUnclear) ? 'failed or unconfirmed' : 'failed';
    const counts = `${saved.length} plan(s) saved. ${failures.length} ${failed}:`;
    return showAlert('Partially saved', [counts, ...sentences].join('\n') + unread);
  }
  const day = formatPlanDate(firstDate);
  const [only] = saved;
  if (only && saved.length === 1) {
    const terms = `${formatMoneyWhole(only.amount)} × ${only.count}`;
    return showAlert('Payment plan saved', `${terms} — first payment ${day}.`);
  }
  // Adds up amount times count for each plan: 50,000 × 3 and 20,000 × 5 make 250,000.
  const total = saved.reduce((sum, { amount, count }) => sum + amount * count, 0);
  return showAlert(
    'Payment plan saved',
    `${saved.length} plans saved — ${formatMoneyWhole(total)} in all, first ${day}.`,
  );
}
