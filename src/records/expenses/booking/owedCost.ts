import { apiPath } from '@/core/http/apiPath';
import type { Submission } from '@/core/http/submissionMemory';

/** Suppliers wait no longer for their money. */
export const LONGEST_OWED_DAYS = 120;

interface OwedCostPayment {
  readonly id: string;
  readonly isMonthly: boolean;
  readonly amount: number;
  readonly date: string;
  readonly title: string;
}

/** Pays a cost that the books have, out of what the company has with its supplier. */
export function owedCostPayment({ id, isMonthly, amount, date, title }: OwedCostPayment): Submission {
  return {
    path: isMonthly ? apiPath`/monthly-expense-payments/${id}` : apiPath`/expense-payments/${id}`,
    content: { amount_paid: amount, payment_date: date },
    title,
    records: [isMonthly ? `monthly-expense:${id}` : `expense:${id}`],
  };
}
