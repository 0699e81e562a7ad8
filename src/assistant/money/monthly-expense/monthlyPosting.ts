import { bookedFacts } from '@/assistant/money/booking/bookedFacts';
import { payEach } from '@/assistant/money/booking/payEach';
import type { Booked, SendOnce } from '@/assistant/money/booking/postOnce';
import { apiPath } from '@/core/http/apiPath';
import { mutateAuthedResource } from '@/core/http/authedCalls';
import { parseApiError } from '@/core/http/errorSentences';
import { isUnclearWriteError } from '@/core/http/unclearWrite';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { payMonthlyExpense } from '@/records/expenses/monthly/payMonthlyExpense';
import { monthlySubmission } from '@/records/expenses/monthly/postMonthlyExpense';
import { emptyExpensePayment, expensePaymentPayload } from '@/records/funding/expensePaymentDraft';
import type { Receipt } from '../moneyKind';
import { paragraphs } from '../talk/moneyTexts';
import { bookTopup } from '../topup/supplierTopup';
import { isEven, sharesOf, splitOf, totalOf } from './costShares';
import { changesOf, type MonthlyExpenseDraft, paymentsTotal, paysSeveral, type TruckPayment } from './monthlyDraft';
import { formatMonthlyExpensePaySummary } from './monthlyTexts';
import { payingThese, topupsFor } from './paidCosts';

type Draft = MonthlyExpenseDraft;

const MONTHLY = '/monthly-expenses';
const MODULE = 'monthly-expenses';
const OPEN_MODULE = 'Fungua monthly expenses';
const TRY_AGAIN = 'Andika ndio kujaribu tena, au ghairi.';

function earlierTry({ record }: Booked): Receipt<Draft> {
  return { message: bookedFacts(record, MODULE), isEarlier: true };
}

/** As the form of such a cost records that it was paid. */
const fromFunds = (sourceId: string, payDate: string) =>
  expensePaymentPayload({ ...emptyExpensePayment(payDate), intent: 'record_payment', sourceId });

function bodyOf({ month, amount = 0, date, description, supplierId, accountId, isFromFunds, ...draft }: Draft) {
  return {
    month,
    amount: Math.round(amount),
    expense_name: draft.nameInBooks ?? draft.expenseName,
    expense_date: date,
    ...(description && { description }),
    ...(supplierId && { supplier_id: supplierId }),
    ...(accountId && { account_id: accountId }),
    ...(isFromFunds && supplierId && fromFunds(supplierId, date)),
  };
}

export async function createMonthlyExpense(token: string, draft: Draft, sendOnce: SendOnce): Promise<Receipt<Draft>> {
  const { target, truckId, truckLabel = '', registrationNameLabel = '', registrationNameId } = draft;
  const amount = totalOf(draft);
  const body = bodyOf({ ...draft, amount });
  const money = formatMoneyWhole(amount);
  const booked = `${money} · mwezi ${draft.month}.`;
  if (target !== 'registration_name') {
    const posting = { path: MONTHLY, body: { ...body, truck_id: truckId } };
    const one = await sendOnce.submit({
      ...monthlySubmission(token, posting, false),
      title: `${truckLabel} · ${money}`,
    });
    if (one.isEarlier) return earlierTry(one);
    return {
      message: `✓ Monthly expense kwa ${truckLabel} — imefanikiwa. ${booked}`,
      suggestions: [
        'Monthly expense truck',
        'Monthly expense registration {company}',
        'Lipa registration {company}',
        OPEN_MODULE,
      ],
    };
  }

  const trucks = splitOf(draft);
  if (registrationNameId && trucks.length === draft.splitTrucks?.length && isEven(draft)) {
    const company = { registration_name: registrationNameLabel, registration_name_id: registrationNameId };
    const charged = { truck_ids: trucks.map(({ id }) => id), inactive_exceptions: [] };
    const posting = { path: `${MONTHLY}/by-registration-name`, body: { ...body, ...company, ...charged } };
    const title = `${registrationNameLabel} · ${money}`;
    const all = await sendOnce.submit({ ...monthlySubmission(token, posting, false), title });
    if (all.isEarlier) return earlierTry({ ...all, record: {} });
  } else {
    const shares = sharesOf(draft).map(Math.round);
    for (const [at, { id, plate }] of trucks.entries()) {
      const share = shares[at] ?? 0;
      const description = [
        draft.description,
        `Split from registration ${registrationNameLabel} total ${Math.round(amount)}`,
        `Truck ${plate} received ${share}`,
      ];
      const facts = { amount: share, description: description.filter(Boolean).join(' | '), truck_id: id };
      const submission = monthlySubmission(token, { path: MONTHLY, body: { ...body, ...facts } }, false);
      const one = await sendOnce.submit({ ...submission, title: `${plate} · ${formatMoneyWhole(share)}` }, id);
      if (one.isEarlier) return earlierTry(one);
    }
  }
  const count = `${trucks.length} monthly expense${trucks.length === 1 ? '' : 's'}`;
  return {
    message: `✓ ${count} (split kwa magari ya ${registrationNameLabel}) — imefanikiwa. ${booked}`,
    suggestions: [
      'Monthly expense truck',
      'Monthly expense registration {company}',
      'Lipa registration {company}',
      OPEN_MODULE,
    ],
  };
}

/** Only what the user has changed: the rest may be newer on the server. */
export async function correctMonthlyExpense(token: string, draft: Draft, sendOnce: SendOnce): Promise<Receipt<Draft>> {
  const { expense, expenseName } = draft;
  const path = apiPath`/monthly-expenses/${expense?.id ?? ''}`;
  const content = changesOf(draft);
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

/** Nothing is paid from funds before the books have them; what is refused then waits, and is paid from there. */
export async function payMonthlyExpenses(token: string, draft: Draft, sendOnce: SendOnce): Promise<Receipt<Draft>> {
  const topups = topupsFor(draft);
  for (const topup of topups) {
    const one = await bookTopup(topup, token, sendOnce, `topup ${topup.supplierId}`);
    // It may be less than the cost: nothing is paid from it before somebody has looked.
    if (one.isEarlier) throw new Error(`Salio liliongezwa awali: ${bookedFacts(one.record, 'supplier-topups')}`);
  }
  if (topups.length === 0) return payFromFunds(token, draft, sendOnce);
  const shares = topups.map(({ amount = 0, supplierLabel }) => `${formatMoneyWhole(amount)} → ${supplierLabel}`);
  const told = `✓ Salio limeongezwa kutoka ${draft.accountLabel}: ${shares.join(', ')}.`;
  const rest = { ...draft, accountId: undefined, accountLabel: undefined, isFromFunds: true };
  try {
    const receipt = await payFromFunds(token, rest, sendOnce);
    const waiting = receipt.isEarlier ? { rest: receipt.rest ?? rest } : {};
    return { ...receipt, ...waiting, message: `${told}\n${receipt.message}` };
  } catch (error) {
    if (isUnclearWriteError(error)) throw error;
    const reason = `✗ Gharama haijalipwa: ${parseApiError(error, 'Imeshindikana.')}`;
    return { message: paragraphs(`${told}\n${reason}`, formatMonthlyExpensePaySummary(rest), TRY_AGAIN), rest };
  }
}

async function payFromFunds(token: string, draft: Draft, sendOnce: SendOnce): Promise<Receipt<Draft>> {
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
  const payOne = (payment: TruckPayment) => {
    const title = `${payment.plate} · ${formatMoneyWhole(payment.amount)}`;
    const write = (form: string) => payMonthlyExpense(token, form, { ...payment, date, description, title });
    return sendOnce.book(title, write, payment.expenseId);
  };
  if (paysSeveral(draft)) return paySeveral(draft, payOne);
  for (const payment of payments) {
    const one = await payOne(payment);
    if (one.isEarlier) return earlierTry(one);
  }
  return {
    message: `✓ Malipo yamegawanywa kwa ${payments.length} lori — jumla ${money} (${registrationNameLabel} · ${expenseName}).`,
    suggestions: ['Lipa registration {company}', 'Monthly expense registration {company}', OPEN_MODULE],
  };
}

async function paySeveral(draft: Draft, pay: (payment: TruckPayment) => Promise<Booked>): Promise<Receipt<Draft>> {
  const nameOf = ({ plate, name }: TruckPayment) => `${plate} · ${name}`;
  const { paid, refused, told } = await payEach(draft.payments ?? [], { pay, nameOf, failed: 'Imeshindikana.' });
  const lines = paid.map((payment) => `• ${nameOf(payment)} — ${formatMoneyWhole(payment.amount)}`);
  const heading = `✓ Malipo ya monthly expenses ${paid.length} yamefanikiwa — jumla ${formatMoneyWhole(paymentsTotal(paid))}.`;
  const message = paragraphs(paid.length > 0 ? [heading, ...lines].join('\n') : '', told);
  if (refused.length === 0) return { message, suggestions: ['Lipa monthly expense', OPEN_MODULE] };
  const rest = { ...draft, ...payingThese(refused) };
  return { message: paragraphs(message, 'Zilizobaki:', formatMonthlyExpensePaySummary(rest), TRY_AGAIN), rest };
}
