import type { BillMark } from '@/records/payroll/billPayment';
import { fetchMonthlyBills } from '@/records/payroll/monthlyBillList';
import { monthlyBillMark } from '@/records/payroll/monthlyBills';
import { fetchObligations, obligationMark } from '@/records/payroll/obligations';

/** What the list of a payment says now: of a month, or without one of what isn't tied to any. */
export async function fetchMarks(token: string, month: string): Promise<readonly BillMark[]> {
  return month
    ? (await fetchMonthlyBills(token, month)).rows.map(monthlyBillMark)
    : (await fetchObligations(token)).map(obligationMark);
}
