import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { isJsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { askChoice, showAlert } from '@/platform/dialogs';

import { type OrderPayment, readOrderPlanPayResponse, readOrderPlanRunDuePayments } from '../payments/orderPayment';
import { showPlanPaymentSuccessAlert } from '../payments/orderVouchers';
import { type OrderPaymentPlan, payableInstallment, planIsDue } from './orderPlan';
import type { OrderPlansDesk } from './orderPlansDesk';
import { type FailedWrite, failedWrite, NOT_READ_AGAIN, type PlansHost, readAgain, whilePosting } from './postingPlans';

const RUN_TIMEOUT_MS = 120_000;

function ask(title: string, question: string, yes: string): Promise<boolean> {
  return askChoice(title, question, [
    { label: 'Cancel', value: false, tone: 'cancel' },
    { label: yes, value: true },
  ]);
}

/** The server pays an instalment before its day too. */
async function payNow(token: string, planId: string): Promise<OrderPayment | null> {
  const path = apiPath`/order-payment-plans/${planId}/pay-now`;
  return readOrderPlanPayResponse(await mutateAuthedResource('POST', path, token, { allow_early: true }));
}

export async function payPlanInstallment(desk: OrderPlansDesk, host: PlansHost, plan: OrderPaymentPlan): Promise<void> {
  if (!plan.id) return;
  await whilePosting(desk, async ({ token }) => {
    const label = host.supplierName.trim() || plan.supplierName || 'supplier';
    const amount = formatMoneyWhole(payableInstallment(plan));
    const question = `Pay ${amount} for order #${plan.orderNumber || '—'} from ${label} balance?`;
    if (!(await ask('Pay installment', question, 'Pay'))) return;
    try {
      const payment = await payNow(token, plan.id);
      await desk.reload();
      host.onPosted?.();
      const told = 'Installment paid. Linked expense updated automatically.';
      return await showPlanPaymentSuccessAlert(token, told, payment ? [payment] : []);
    } catch (error) {
      const failure = failedWrite(error, 'Could not pay installment.');
      return tellFailure(desk, host, failure, unknownInstallment(desk, plan));
    }
  });
}

/** Nothing else is paid after a payment whose end isn't known: the rest stays selected. */
export async function paySelectedPlanInstallments(desk: OrderPlansDesk, host: PlansHost): Promise<void> {
  await whilePosting(desk, async ({ token }) => {
    const ids = [...desk.store.getState().planIdsToPay];
    if (ids.length === 0) {
      return showAlert('Nothing selected', 'Tap Select for pay on one or more due plans below.');
    }
    const question = `Pay ${ids.length} selected installment(s) from supplier balance?`;
    if (!(await ask('Pay selected installments', question, 'Pay selected'))) return;

    const plans = new Map(desk.store.getState().plans.map((plan) => [plan.id, plan]));
    const payments: OrderPayment[] = [];
    const failures: FailedWrite[] = [];
    let [paid, sent] = [0, 0];
    let unknown: OrderPaymentPlan | undefined;
    for (const id of ids) {
      sent += 1;
      try {
        const payment = await payNow(token, id);
        paid += 1;
        if (payment) payments.push(payment);
      } catch (error) {
        const failure = failedWrite(error, id.slice(0, 8));
        failures.push(failure);
        if (!failure.isUnclear) continue;
        unknown = plans.get(id);
        break;
      }
    }
    desk.store.setState({ planIdsToPay: new Set(ids.slice(sent)) });
    await readAgain(desk, failures);
    if (paid > 0 || unknown) host.onPosted?.();

    const last = failures.at(-1);
    if (last?.isUnclear) {
      const rest = sent < ids.length ? ` ${ids.length - sent} more were not sent and stay selected.` : '';
      const told = unknown ? unknownInstallment(desk, unknown)() : last.sentence;
      return showAlert('Not confirmed', `Paid ${paid} installment(s). ${told}${rest}`);
    }
    const [first] = failures;
    if (paid === 0) return showAlert('Failed', first?.sentence || 'Could not pay selected installments.');
    const outcome = first
      ? `Paid ${paid}. Failed: ${failures.length}. Linked expenses updated where paid.`
      : `Paid ${paid} installment(s). Linked expenses updated.`;
    return showPlanPaymentSuccessAlert(token, outcome, payments);
  });
}

export async function payAllDueForSupplier(desk: OrderPlansDesk, host: PlansHost): Promise<void> {
  await whilePosting(desk, async ({ token, supplierId }) => {
    if (!supplierId) return;
    const label = host.supplierName.trim() || 'this supplier';
    if (!(await ask('Pay due installments', `Pay all due installments for ${label}?`, 'Pay all due'))) return;
    try {
      const path = '/order-payment-plans/run-due';
      const body = { supplier_id: supplierId };
      const reply = await mutateAuthedResource('POST', path, token, body, { timeoutMs: RUN_TIMEOUT_MS });
      const paid = Math.round(readableAmount(isJsonRecord(reply) ? reply.installmentsPaid : 0));
      await desk.reload();
      host.onPosted?.();
      if (paid <= 0) return await showAlert('Nothing due', 'No due installments for this supplier.');
      const told = `Paid ${paid} due installment(s). Linked expenses updated.`;
      return await showPlanPaymentSuccessAlert(token, told, readOrderPlanRunDuePayments(reply));
    } catch (error) {
      const unknown = 'It is not known which due installments were paid. The plans below were read again.';
      return tellFailure(desk, host, failedWrite(error, 'Could not pay due installments.'), () => unknown);
    }
  });
}

export async function cancelPlan(desk: OrderPlansDesk, host: PlansHost, plan: OrderPaymentPlan): Promise<void> {
  if (!plan.id) return;
  await whilePosting(desk, async ({ token }) => {
    const isSure = await askChoice('Cancel plan', 'Stop future payments? Paid installments stay recorded.', [
      { label: 'No', value: false, tone: 'cancel' },
      { label: 'Cancel plan', value: true, tone: 'destructive' },
    ]);
    if (!isSure) return;
    try {
      await mutateAuthedResource('POST', apiPath`/order-payment-plans/${plan.id}/cancel`, token, {});
      await desk.reload();
    } catch (error) {
      const failure = failedWrite(error, 'Could not cancel plan.');
      await tellFailure(desk, host, failure, () => failure.sentence);
    }
  });
}

export function selectAllDue(desk: OrderPlansDesk, plans: readonly OrderPaymentPlan[], today: string): void {
  const due = plans.filter((plan) => plan.id && planIsDue(plan, today));
  if (due.length > 0) desk.store.setState({ planIdsToPay: new Set(due.map(({ id }) => id)) });
  else void showAlert('Nothing due', 'No due installments to select.');
}

export function togglePlanToPay(desk: OrderPlansDesk, planId: string): void {
  desk.store.setState(({ planIdsToPay }) => {
    const others = [...planIdsToPay].filter((id) => id !== planId);
    return { planIdsToPay: new Set(others.length < planIdsToPay.size ? others : [...others, planId]) };
  });
}

async function tellFailure(
  desk: OrderPlansDesk,
  host: PlansHost,
  failure: FailedWrite,
  unknown: () => string,
): Promise<void> {
  if (!failure.isUnclear) return showAlert('Failed', failure.sentence);
  await readAgain(desk, [failure]);
  host.onPosted?.();
  await showAlert(
    'Not confirmed',
    desk.store.getState().unread.size > 0 ? `${failure.sentence} ${NOT_READ_AGAIN}` : unknown(),
  );
}

/** What the plan says after it was read again: the user can compare. */
function unknownInstallment(desk: OrderPlansDesk, before: OrderPaymentPlan): () => string {
  return () => {
    const { plans, unread } = desk.store.getState();
    const now = plans.find(({ id }) => id === before.id);
    const unsure = `It is not known whether the installment of order #${before.orderNumber || '—'} was paid.`;
    if (unread.size > 0) return `${unsure} ${NOT_READ_AGAIN}`;
    const count = now ? `${now.paidCount} of ${now.count}` : 'no open';
    return `${unsure} Its plan was read again and shows ${count} installments paid, ${before.paidCount} before.`;
  };
}
