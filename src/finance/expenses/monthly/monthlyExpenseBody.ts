import type { JsonRecord } from '@/core/json/jsonRecord';
import { buildPayoutRequestFields } from '@/finance/payments/destinations/expensePayTo';
import type { MonthlyExpensePosting } from '@/records/expenses/monthly/postMonthlyExpense';
import type { RegistrationSplitPosting } from '@/records/expenses/monthly/registrationTrucks';
import { expensePaymentPayload } from '@/records/funding/expensePaymentDraft';
import { type MonthlyExpenseDraft, multiTruckSplitSummary, validateMonthlyExpensePayload } from './monthlyExpenseDraft';

const MONTHLY = '/monthly-expenses';

/** Empty for a registration name, because the server splits that total itself. */
export function chargedTruckIds({ target, truck_id, trucks }: MonthlyExpenseDraft): readonly string[] {
  if (target === 'truck') return [truck_id];
  return target === 'multiple_trucks' ? trucks.map(({ id }) => id) : [];
}

/** One request for each truck, or a single one for a registration name. */
export function buildMonthlyExpensePostings(
  draft: MonthlyExpenseDraft,
  split: RegistrationSplitPosting | null,
): readonly MonthlyExpensePosting[] {
  const { amountInt } = validateMonthlyExpensePayload(draft);
  const body = sharedBody(draft);
  if (split) {
    const { registration_name_id, registration_name_query: registration_name } = draft;
    const company = { ...split, registration_name, registration_name_id, amount: amountInt };
    return [{ path: `${MONTHLY}/by-registration-name`, body: { ...body, ...company } }];
  }
  const shares = draft.target === 'truck' ? [amountInt] : (multiTruckSplitSummary(draft)?.shares ?? []);
  return chargedTruckIds(draft).map((truck_id, at) => ({
    path: MONTHLY,
    body: { ...body, truck_id, amount: shares[at] ?? 0 },
  }));
}

function sharedBody(draft: MonthlyExpenseDraft): JsonRecord {
  const { supplier_id, account_id, payment, payTo, target } = draft;
  const description = draft.description.trim();
  const { amountInt, monthInt } = validateMonthlyExpensePayload(draft);
  const { payment_amount, ...paid } = expensePaymentPayload(payment);
  // A payment request is always for the whole cost.
  const partOf = payment.intent === 'request_payment' ? amountInt : payment_amount;
  return {
    ...(supplier_id && { supplier_id }),
    ...(account_id && { account_id }),
    month: monthInt,
    expense_name: draft.expense_name.trim(),
    expense_date: draft.expense_date.trim(),
    ...(description && { description }),
    ...paid,
    ...(target === 'truck' && partOf !== undefined && { payment_amount: partOf }),
    ...(payment.intent === 'request_payment' && buildPayoutRequestFields(payTo, supplier_id)),
  };
}
