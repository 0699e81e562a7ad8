/*
 * Pays installments of order payment plans one at a time, as a selected batch, or in one server
 * run for a supplier, and also cancels plans and keeps the set of plans ticked for payment. Each
 * paying or cancelling path runs inside `runPlanAction`, which lets one write through at a time,
 * and asks the user before it sends anything. The outcome is turned into a failure or null, the
 * view model is reloaded, and only then is the user told. An unconfirmed payment takes a longer
 * way: the paid counts from before the request are compared with the reloaded ones, so the reload
 * has to come first.
 */
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { formatOutcomeMessage } from '@/core/http/formatOutcomeMessage';
import { closeSubmission, type SubmissionOutcome, submitOnce } from '@/core/http/submissionMemory';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { businessDay } from '@/core/time/businessTime';
import { showAlert, showChoiceDialog } from '@/platform/dialogs';

import { type OrderPayment, readOrderPlanPayResponse, readOrderPlanRunDuePayments } from '../payments/orderPayment';
import { showPlanPaymentSuccessAlert } from '../payments/orderVouchers';
import { type OrderPaymentPlan, payableInstallmentAmount, planIsDue } from './orderPlan';
import { selectedDuePlans } from './orderPlansState';
import type { OrderPlansViewModel } from './orderPlansViewModel';
import {
  buildPlanActionFailure,
  type OrderPlansPanelOptions,
  PLANS_NOT_RELOADED_MESSAGE,
  type PlanActionFailure,
  readPlanActionFailure,
  reloadAfterPlanAction,
  runPlanAction,
} from './runPlanAction';

/**
 * Two minutes, for the run that pays all due installments of a supplier in a single request. The
 * single payments pass no timeout of their own.
 */
const RUN_TIMEOUT_MS = 120_000;

/**
 * Resolves to the `value` of the pressed button, so callers go on only when it is true.
 */
function ask(title: string, question: string, yes: string): Promise<boolean> {
  return showChoiceDialog(title, question, [
    { label: 'Cancel', value: false, tone: 'cancel' },
    { label: yes, value: true, tone: 'pays' },
  ]);
}

/** Pays the next installment, even if it isn't due yet. */
function payNow(token: string, { id, orderId, orderNumber }: OrderPaymentPlan): Promise<SubmissionOutcome> {
  // The request carries the plan's id but no amount, so the sum shown in the dialog is information
  // for the user and not an instruction to the server.
  return submitOnce(token, {
    path: apiPath`/order-payment-plans/${id}/pay-now`,
    content: { allow_early: true },
    title: `Installment of order #${orderNumber || '—'}`,
    records: [`stock-order:${orderId}`],
  });
}

/** If the reloaded plans include the unconfirmed installments, the next ones are new payments and not retries. */
async function closeCounted(
  viewModel: OrderPlansViewModel,
  outcome: SubmissionOutcome,
  sent: readonly OrderPaymentPlan[],
): Promise<void> {
  // Read at call time, so callers must have reloaded first. With anything left in `unread`, the
  // counts on hand may be old and prove nothing.
  const { plans, unread } = viewModel.store.getState();
  if (outcome.status !== 'unknown' || unread.size > 0) return;
  const paidCounts = new Map(plans.map(({ id, paidCount }) => [id, paidCount]));
  // Each sent plan must have moved before the submission is closed. If a plan was sent with 2 paid
  // and now shows 3, it has moved. If it still shows 2, the payment may yet arrive and the
  // submission stays open. A plan missing from the reloaded list yields undefined, which also
  // counts as moved.
  if (sent.every(({ id, paidCount }) => paidCounts.get(id) !== paidCount))
    await closeSubmission(outcome.unconfirmed.key);
}

export async function payPlanInstallment(
  viewModel: OrderPlansViewModel,
  host: OrderPlansPanelOptions,
  plan: OrderPaymentPlan,
): Promise<void> {
  if (!plan.id) return;
  // `plan` stays the object from before the payment, which is what makes the later comparison of
  // paid counts possible.
  await runPlanAction(viewModel, async ({ token }) => {
    const label = host.supplierName.trim() || plan.supplierName || 'supplier';
    const amount = formatMoneyWhole(payableInstallmentAmount(plan));
    const question = `Pay ${amount} for order #${plan.orderNumber || '—'} from ${label} balance?`;
    if (!(await ask('Pay installment', question, 'Pay'))) return;
    const outcome = await payNow(token, plan);
    const failure = readPlanActionFailure(outcome, 'Could not pay installment.');
    if (failure) {
      // This callback runs only for an unconfirmed payment whose reload succeeded. A plain refusal
      // ends in `tellFailure` without it.
      return tellFailure(viewModel, host, failure, async () => {
        await closeCounted(viewModel, outcome, [plan]);
        return unknownInstallment(viewModel, plan);
      });
    }
    await viewModel.reload();
    host.onPosted?.();
    const payments = paymentsOf([outcome]);
    const told = 'Installment paid. Linked expense updated automatically.';
    return showPlanPaymentSuccessAlert(token, told + countedOnce([outcome]), payments);
  });
}

function paymentsOf(outcomes: readonly SubmissionOutcome[]): readonly OrderPayment[] {
  // Outcomes without an answer, or with one that can't be read as payments, add nothing to the
  // list instead of ending it.
  return outcomes.flatMap((outcome) => ('answer' in outcome && readOrderPlanPayResponse(outcome.answer)) || []);
}

/** Says that a repeated payment was recorded only once. */
function countedOnce(outcomes: readonly SubmissionOutcome[]): string {
  // Only the first repeat is mentioned, even if several payments were repeats. The text starts
  // with a space because callers append it to a finished sentence.
  const repeat = outcomes.find((outcome) => outcome.status === 'booked' && outcome.isRepeat);
  return repeat ? ` ${formatOutcomeMessage(repeat, '')[1]}` : '';
}

/** Pays the selected installments. Stops after an unconfirmed payment, and the rest stays selected. */
export async function paySelectedPlanInstallments(
  viewModel: OrderPlansViewModel,
  host: OrderPlansPanelOptions,
): Promise<void> {
  await runPlanAction(viewModel, async ({ token }) => {
    // Ticked plans that are no longer due drop out here, so the number in the question can be
    // lower than the number of ticks.
    const chosen = selectedDuePlans(viewModel.store.getState(), businessDay());
    if (chosen.length === 0) {
      return showAlert('Nothing selected', 'Tap Select for pay on one or more due plans below.');
    }
    const question = `Pay ${chosen.length} selected installment(s) from supplier balance?`;
    if (!(await ask('Pay selected installments', question, 'Pay selected'))) return;

    const paid: SubmissionOutcome[] = [];
    const failures: PlanActionFailure[] = [];
    // Counts attempts, not successes, and goes up before the request. It therefore also marks
    // where the unsent plans begin in `chosen`.
    let sent = 0;
    let unknown: { readonly plan: OrderPaymentPlan; readonly outcome: SubmissionOutcome } | undefined;
    for (const plan of chosen) {
      sent += 1;
      const outcome = await payNow(token, plan);
      const failure = readPlanActionFailure(outcome, plan.id.slice(0, 8));
      if (failure) failures.push(failure);
      else paid.push(outcome);
      // A clear refusal concerns one plan, so the loop goes on to the next. An unclear outcome
      // ends it, because nothing else may be sent until the plans are reloaded.
      if (!failure?.isUnclear) continue;
      unknown = { plan, outcome };
      break;
    }
    // With 5 chosen plans and an unclear third, `sent` is 3 and plans 4 and 5 stay ticked. Refused
    // plans lose their tick like paid ones.
    viewModel.store.setState({ planIdsToPay: new Set(chosen.slice(sent).map(({ id }) => id)) });
    await reloadAfterPlanAction(viewModel, failures);
    // An unconfirmed payment may have gone through, so the surrounding screen is told about it
    // too.
    if (paid.length > 0 || unknown) host.onPosted?.();

    if (unknown) {
      // Has to follow the reload above, which supplies the counts it compares.
      await closeCounted(viewModel, unknown.outcome, [unknown.plan]);
      const rest = sent < chosen.length ? ` ${chosen.length - sent} more were not sent and stay selected.` : '';
      const told = unknownInstallment(viewModel, unknown.plan);
      return showAlert('Not confirmed', `Paid ${paid.length} installment(s). ${told}${rest}`);
    }
    const [first] = failures;
    // Reached with no payment made only if each attempt was refused, so the first refusal speaks
    // for all of them.
    if (paid.length === 0) return showAlert('Failed', first?.sentence || 'Could not pay selected installments.');
    const outcome = first
      ? `Paid ${paid.length}. Failed: ${failures.length}. Linked expenses updated where paid.`
      : `Paid ${paid.length} installment(s). Linked expenses updated.`;
    return showPlanPaymentSuccessAlert(token, outcome + countedOnce(paid), paymentsOf(paid));
  });
}

export async function payAllDueForSupplier(
  viewModel: OrderPlansViewModel,
  host: OrderPlansPanelOptions,
): Promise<void> {
  await runPlanAction(viewModel, async ({ token, supplierId }) => {
    if (!supplierId) return;
    const label = host.supplierName.trim() || 'this supplier';
    if (!(await ask('Pay due installments', `Pay all due installments for ${label}?`, 'Pay all due'))) return;
    // Taken before the request, as the state to compare with afterwards. The server gets only the
    // supplier's id and finds the due installments itself.
    const due = viewModel.store.getState().plans.filter((plan) => planIsDue(plan, businessDay()));
    const outcome = await submitOnce(token, {
      path: '/order-payment-plans/run-due',
      content: { supplier_id: supplierId },
      title: `Due installments of ${label}`,
      records: due.map(({ orderId }) => `stock-order:${orderId}` as const),
      timeoutMs: RUN_TIMEOUT_MS,
    });
    const failure = readPlanActionFailure(outcome, 'Could not pay due installments.');
    if (failure) {
      return tellFailure(viewModel, host, failure, async () => {
        // One request covers several plans, so it is closed only if the paid count of each of them
        // has changed.
        await closeCounted(viewModel, outcome, due);
        return "We don't know which due installments were paid. The plans below are up to date: check them before you pay again.";
      });
    }
    // The empty object lets the reads below work without further checks when there is no usable
    // answer.
    const reply = 'answer' in outcome && isJsonRecord(outcome.answer) ? outcome.answer : {};
    const paid = Math.round(amountOrZero(reply.installmentsPaid));
    await viewModel.reload();
    host.onPosted?.();
    if (paid <= 0) return showAlert('Nothing due', 'No due installments for this supplier.');
    const told = `Paid ${paid} due installment(s). Linked expenses updated.`;
    return showPlanPaymentSuccessAlert(token, told + countedOnce([outcome]), readOrderPlanRunDuePayments(reply));
  });
}

export async function cancelPlan(
  viewModel: OrderPlansViewModel,
  host: OrderPlansPanelOptions,
  plan: OrderPaymentPlan,
): Promise<void> {
  if (!plan.id) return;
  await runPlanAction(viewModel, async ({ token }) => {
    const isSure = await showChoiceDialog('Cancel plan', 'Stop future payments? Paid installments stay recorded.', [
      { label: 'No', value: false, tone: 'cancel' },
      { label: 'Cancel plan', value: true, tone: 'destructive' },
    ]);
    if (!isSure) return;
    // This call doesn't go through `submitOnce`, so a failure arrives as an exception and not as
    // an outcome.
    try {
      await mutateAuthedResource('POST', apiPath`/order-payment-plans/${plan.id}/cancel`, token, {});
      await viewModel.reload();
    } catch (error) {
      const failure = buildPlanActionFailure(error, 'Could not cancel plan.');
      // Cancelling changes no paid count, so there is nothing to compare and the failure's own
      // sentence is shown in either case.
      await tellFailure(viewModel, host, failure, async () => failure.sentence);
    }
  });
}

export function selectDuePlans(
  viewModel: OrderPlansViewModel,
  plans: readonly OrderPaymentPlan[],
  today: string,
): void {
  // Plans without an id are left out, since they couldn't be paid. The result replaces earlier
  // ticks and doesn't add to them.
  const due = plans.filter((plan) => plan.id && planIsDue(plan, today));
  if (due.length > 0) viewModel.store.setState({ planIdsToPay: new Set(due.map(({ id }) => id)) });
  else void showAlert('Nothing due', 'No due installments to select.');
}

export function togglePlanToPay(viewModel: OrderPlansViewModel, planId: string): void {
  viewModel.store.setState(({ planIdsToPay }) => {
    // A shorter list means that the plan was ticked and is now removed. From {a, b}, toggling b
    // leaves {a}, while toggling c removes nothing and gives {a, b, c}.
    const others = [...planIdsToPay].filter((id) => id !== planId);
    return { planIdsToPay: new Set(others.length < planIdsToPay.size ? others : [...others, planId]) };
  });
}

async function tellFailure(
  viewModel: OrderPlansViewModel,
  host: OrderPlansPanelOptions,
  failure: PlanActionFailure,
  unknown: () => Promise<string>,
): Promise<void> {
  if (!failure.isUnclear) return showAlert('Failed', failure.sentence);
  // Passing the failure on makes the view model doubt its data, so `unread` below tells whether
  // the reload has worked.
  await reloadAfterPlanAction(viewModel, [failure]);
  host.onPosted?.();
  // `unknown` is called only once the reload has succeeded, because its text and its closing of
  // the submission rely on new data.
  await showAlert(
    'Not confirmed',
    viewModel.store.getState().unread.size > 0 ? `${failure.sentence} ${PLANS_NOT_RELOADED_MESSAGE}` : await unknown(),
  );
}

/** Shows the number of paid installments before and after, so that the user can compare. */
function unknownInstallment(viewModel: OrderPlansViewModel, before: OrderPaymentPlan): string {
  const { plans, unread } = viewModel.store.getState();
  // A plan that was at 2 of 6 and now has one more reads "3 of 6", followed by "Before, it was 2".
  const now = plans.find(({ id }) => id === before.id);
  const unsure = `We don't know whether the installment of order #${before.orderNumber || '—'} was paid.`;
  if (unread.size > 0) return `${unsure} ${PLANS_NOT_RELOADED_MESSAGE}`;
  const count = now ? `${now.paidCount} of ${now.count}` : 'no open';
  return `${unsure} Its plan now shows ${count} installments paid. Before, it was ${before.paidCount}.`;
}
