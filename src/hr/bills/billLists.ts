import type { BillMark } from '@/records/payroll/billPayment';
import { fetchMonthlyBills } from '@/records/payroll/monthlyBillList';
import { monthlyBillMark } from '@/records/payroll/monthlyBills';
import { fetchObligations, obligationPaidMark } from '@/records/payroll/obligations';

/** Loads what is paid of each bill. An empty `month` means personal expenses and rent. */
export async function fetchPaidAmounts(token: string, month: string): Promise<readonly BillMark[]> {
  return month
    ? (await fetchMonthlyBills(token, month)).rows.map(monthlyBillMark)
    : (await fetchObligations(token)).map(obligationPaidMark);
}
