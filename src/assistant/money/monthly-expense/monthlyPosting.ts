import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { payMonthlyExpense } from '@/records/expenses/monthly/payMonthlyExpense';
import { buildMonthlyExpenseSubmission } from '@/records/expenses/monthly/postMonthlyExpense';
import { splitAmountAcrossCount } from '@/records/expenses/monthly/splitAmount';
import type { BookedRecord, SendOnce } from '../confirmAndPost';
import { formatBookedPayment } from '../formatBookedPayment';
import type { BookingReceipt } from '../moneyConversationConfig';
import {
  buildMonthlyExpenseChanges,
  hasSeveralPayments,
  type MonthlyExpenseDraft,
  monthlyExpenseTotal,
  paymentsTotal,
  readSelectedSplitTrucks,
} from './monthlyDraft';

type Draft = MonthlyExpenseDraft;

const MONTHLY = '/monthly-expenses';
const MODULE = 'monthly-expenses';
const OPEN_MODULE = 'Fungua monthly expenses';

function earlierTry({ record }: BookedRecord): BookingReceipt<Draft> {
  return { message: formatBookedPayment(record, MODULE), isEarlier: true };
}

function bodyOf({ month, amount = 0, expenseName, date, description, supplierId, accountId }: Draft) {
  return {
    month,
    amount: Math.round(amount),
    expense_name: expenseName,
    expense_date: date,
    ...(description && { description }),
    ...(supplierId && { supplier_id: supplierId }),
    ...(accountId && { account_id: accountId }),
  };
}

export async function createMonthlyExpense(
  token: string,
  draft: Draft,
  sendOnce: SendOnce,
): Promise<BookingReceipt<Draft>> {
  const { target, truckId, truckLabel = '', registrationNameLabel = '', registrationNameId } = draft;
  const amount = monthlyExpenseTotal(draft);
  const body = bodyOf({ ...draft, amount });
  const money = formatMoneyWhole(amount);
  const booked = `${money} · mwezi ${draft.month}.`;
  if (target !== 'registration_name') {
    const posting = { path: MONTHLY, body: { ...body, truck_id: truckId } };
    const one = await sendOnce.submit({
      ...buildMonthlyExpenseSubmission(token, posting, false),
      title: `${truckLabel} · ${money}`,
    });
    if (one.isEarlier) return earlierTry(one);
    return {
      message: `✓ Monthly expense kwa ${truckLabel} — imefanikiwa. ${booked}`,
      suggestions: ['Monthly expense truck', 'Monthly expense registration QIM', 'Lipa registration QIM', OPEN_MODULE],
    };
  }

  const trucks = readSelectedSplitTrucks(draft);
  if (registrationNameId && trucks.length === draft.splitTrucks?.length) {
    const company = { registration_name: registrationNameLabel, registration_name_id: registrationNameId };
    const charged = { truck_ids: trucks.map(({ id }) => id), inactive_exceptions: [] };
    const posting = { path: `${MONTHLY}/by-registration-name`, body: { ...body, ...company, ...charged } };
    const title = `${registrationNameLabel} · ${money}`;
    const all = await sendOnce.submit({ ...buildMonthlyExpenseSubmission(token, posting, false), title });
    if (all.isEarlier) return earlierTry({ ...all, record: {} });
  } else {
    const shares = splitAmountAcrossCount(amount, trucks.length);
    for (const [at, { id, plate }] of trucks.entries()) {
      const share = shares[at] ?? 0;
      const description = [
        draft.description,
        `Split from registration ${registrationNameLabel} total ${Math.round(amount)}`,
        `Truck ${plate} received ${share}`,
      ];
      const facts = { amount: share, description: description.filter(Boolean).join(' | '), truck_id: id };
      const submission = buildMonthlyExpenseSubmission(token, { path: MONTHLY, body: { ...body, ...facts } }, false);
      const one = await sendOnce.submit({ ...submission, title: `${plate} · ${formatMoneyWhole(share)}` }, id);
      if (one.isEarlier) return earlierTry(one);
    }
  }
  const count = `${trucks.length} monthly expense${trucks.length === 1 ? '' : 's'}`;
  return {
    message: `✓ ${count} (split kwa magari ya ${registrationNameLabel}) — imefanikiwa. ${booked}`,
    suggestions: ['Monthly expense truck', 'Monthly expense registration QIM', 'Lipa registration QIM', OPEN_MODULE],
  };
}

/** Sends only what the user has changed. Other fields may be newer on the server. */
export async function correctMonthlyExpense(
  token: string,
  draft: Draft,
  sendOnce: SendOnce,
): Promise<BookingReceipt<Draft>> {
  const { expense, expenseName } = draft;
  const path = apiPath`/monthly-expenses/${expense?.id ?? ''}`;
  const content = buildMonthlyExpenseChanges(draft);
  const name = expenseName || expense?.name || '';
  await sendOnce.submit({
    path,
    content,
    title: name,
    send: () => mutateAuthedResource('PUT', path, token, content),
    judge: () => 'booked',
  });
  return {
    message: `✓ Monthly expense "${name}" imesasishwa.`,
    suggestions: ['Edit monthly expense', 'Monthly expense truck', OPEN_MODULE],
  };
}

export async function payMonthlyExpenses(
  token: string,
  draft: Draft,
  sendOnce: SendOnce,
): Promise<BookingReceipt<Draft>> {
  const { expense, expenseName = '', registrationNameLabel, payments = [], date, amount = 0 } = draft;
  const description = draft.description?.trim() ?? '';
  const money = formatMoneyWhole(amount);
  if (expense) {
    const { id: expenseId, paid: paidBefore, name, plate } = expense;
    const title = `${name} ${plate} · ${money}`;
    const payment = { expenseId, paidBefore, amount: Math.round(amount), date, description, title };
    const one = await sendOnce.book(title, (form) => payMonthlyExpense(token, form, payment));
    if (one.isEarlier) return earlierTry(one);
    return {
      message: `✓ Malipo yamefanikiwa — ${money} kwa ${name}.`,
      suggestions: ['Lipa monthly expense', 'Monthly expense truck', OPEN_MODULE],
    };
  }
  for (const payment of payments) {
    const title = `${payment.plate} · ${formatMoneyWhole(payment.amount)}`;
    const write = (form: string) => payMonthlyExpense(token, form, { ...payment, date, description, title });
    const one = await sendOnce.book(title, write, payment.expenseId);
    if (one.isEarlier) return earlierTry(one);
  }
  if (hasSeveralPayments(draft)) {
    return {
      message: `✓ Malipo ya monthly expenses ${payments.length} yamefanikiwa — jumla ${formatMoneyWhole(paymentsTotal(payments))}.`,
      suggestions: ['Lipa monthly expense', OPEN_MODULE],
    };
  }
  return {
    message: `✓ Malipo yamegawanywa kwa ${payments.length} lori — jumla ${money} (${registrationNameLabel} · ${expenseName}).`,
    suggestions: ['Lipa registration QIM', 'Monthly expense registration QIM', OPEN_MODULE],
  };
}
