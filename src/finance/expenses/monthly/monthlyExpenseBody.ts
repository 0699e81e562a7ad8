import { toArray } from '@/core/http/envelope';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { expensePayToPayload } from '@/finance/payments/destinations/expensePayTo';
import { expensePaymentPayload } from '@/records/funding/expensePaymentDraft';

import {
  bookOf,
  type MonthlyExpenseDraft,
  multiTruckSplitSummary,
  validateMonthlyExpensePayload,
} from './monthlyExpenseDraft';
import type { RegistrationSplitPosting } from './registrationTrucks';

export interface MonthlyPosting extends Pick<MonthlyExpenseDraft, 'sentTo'> {
  readonly path: string;
  /** Under which the server books it once. */
  readonly key: string;
  readonly truckIds: readonly string[];
  readonly amount: number;
  readonly body: JsonRecord;
}

/** One write for each truck, or a single one for the trucks of a company name, whose total the server divides. */
export function monthlyExpensePostings(
  draft: MonthlyExpenseDraft,
  formKey: string,
  split: RegistrationSplitPosting | null,
): readonly MonthlyPosting[] {
  const key = `mexp-${formKey}`;
  const { amountInt } = validateMonthlyExpensePayload(draft);
  const body = sharedBody(draft);
  const sentTo = bookOf(draft.target);
  if (split) {
    const { registration_name_id, registration_name_query: registration_name } = draft;
    return [
      {
        sentTo,
        path: '/monthly-expenses/by-registration-name',
        key,
        truckIds: split.truck_ids,
        amount: amountInt,
        body: { ...body, ...split, registration_name, registration_name_id, amount: amountInt, client_request_id: key },
      },
    ];
  }
  const isOne = draft.target === 'truck';
  const truckIds = isOne ? [draft.truck_id] : draft.trucks.map(({ id }) => id);
  const shares = isOne ? [amountInt] : (multiTruckSplitSummary(draft)?.shares ?? []);
  const keys = truckKeys(key, truckIds, draft.unconfirmedKey);
  return truckIds.map((truck_id, at) => {
    const [truckKey = key, amount = 0] = [keys[at], shares[at]];
    return {
      sentTo,
      path: '/monthly-expenses',
      key: truckKey,
      truckIds: [truck_id],
      amount,
      body: { ...body, truck_id, amount, client_request_id: truckKey },
    };
  });
}

/**
 * The last truck takes the key of one that was left after its answer had been lost: if that try was booked, the
 * server says so, and the cost isn't booked a second time elsewhere.
 */
function truckKeys(formKey: string, truckIds: readonly string[], unconfirmed: string): readonly string[] {
  const keys = truckIds.map((id) => `${formKey}:${id}`.slice(0, 120));
  return !unconfirmed || keys.includes(unconfirmed) ? keys : [...keys.slice(0, -1), unconfirmed];
}

function sharedBody(draft: MonthlyExpenseDraft): JsonRecord {
  const { supplier_id, account_id, payment, payTo, target } = draft;
  const description = draft.description.trim();
  const { amountInt, monthInt } = validateMonthlyExpensePayload(draft);
  const { payment_amount, ...paid } = expensePaymentPayload(payment);
  // A request is for the whole cost: it shows no amount of its own.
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
    ...(payment.intent === 'request_payment' && expensePayToPayload(payTo, supplier_id)),
  };
}

/** What the books hold where that isn't what was sent: an earlier try, whose answer had been lost. */
export function earlierBooking({ amount, truckIds }: MonthlyPosting, reply: unknown): number | null {
  const records = isJsonRecord(reply) && 'amount' in reply ? [reply] : toArray(reply);
  const booked = records.reduce((sum, record) => sum + readableAmount(record.amount), 0);
  const trucks = records.map(({ truck_id }) => fieldText(truck_id)).filter(Boolean);
  const isSame = (booked === 0 || booked === amount) && (trucks.length === 0 || isSameSet(trucks, truckIds));
  return isSame ? null : booked || amount;
}

function isSameSet(some: readonly string[], others: readonly string[]): boolean {
  return some.length === others.length && some.every((id) => others.includes(id));
}
