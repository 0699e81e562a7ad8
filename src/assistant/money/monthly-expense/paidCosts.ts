import type { SupplierTopupDraft } from '../topup/topupDraft';
import type { MonthlyExpenseDraft, TruckPayment } from './monthlyDraft';
import type { FoundExpense } from './monthlySearch';

type Draft = MonthlyExpenseDraft;

export function paymentOf(cost: FoundExpense, amount = cost.unpaid): TruckPayment {
  const { id, truckId, plate, name, month, paid, supplierId, supplier } = cost;
  return {
    expenseId: id,
    truckId,
    plate,
    name: `${name}, mwezi ${month}`,
    amount,
    paidBefore: paid,
    supplierId,
    supplier,
  };
}

/** What a draft says of several payments. */
export function payingThese(payments: readonly TruckPayment[]): Partial<Draft> {
  const [supplierId, another] = new Set(payments.map((payment) => payment.supplierId));
  const supplierLabel = [...new Set(payments.map(({ supplier }) => supplier))].join(', ');
  return { payments, supplierLabel, supplierId: another ? undefined : supplierId };
}

const paymentsOf = ({ expense, amount, payments = [] }: Draft) => (expense ? [paymentOf(expense, amount)] : payments);

/** Costs that are paid were ordered each for itself; null where a day, a note or an account is only that of one. */
export function asOnePayment(drafts: readonly Draft[]): Draft | null {
  const [first] = drafts;
  const isAlike = (draft: Draft) =>
    draft.mode === 'pay' &&
    draft.target !== 'registration_name' &&
    (['date', 'description', 'accountId'] as const).every((field) => draft[field] === first?.[field]);
  const payments = drafts.flatMap(paymentsOf);
  const isEachOnce = new Set(payments.map(({ expenseId }) => expenseId)).size === payments.length;
  if (!first || !isEachOnce || !drafts.every(isAlike)) return null;
  const { date, description, accountId, accountLabel } = first;
  return { mode: 'pay', date, description, accountId, accountLabel, ...payingThese(payments) };
}

/**
 * A cost is paid from what the company has with its supplier. Where an account is named, so much has to come there from
 * it first: a top-up for each supplier.
 */
export function topupsFor(draft: Draft): readonly SupplierTopupDraft[] {
  const { mode, accountId, accountLabel, date, description } = draft;
  if (mode !== 'pay' || !accountLabel) return [];
  const payments = paymentsOf(draft);
  return [...new Set(payments.map(({ supplierId }) => supplierId))].map((supplierId) => {
    const own = payments.filter((payment) => payment.supplierId === supplierId);
    return {
      fromAccountId: accountId,
      fromAccountLabel: accountLabel,
      supplierId,
      supplierLabel: own[0]?.supplier,
      amount: own.reduce((sum, { amount }) => sum + amount, 0),
      date,
      description: description ?? own.map(({ name = '', plate }) => `${name} ${plate}`.trim()).join('; '),
    };
  });
}
