import type { BillPaidAmount } from '@/records/payroll/billPayment';
import { fetchMonthlyBills } from '@/records/payroll/fetchMonthlyBills';
import { readMonthlyBillPaidAmount } from '@/records/payroll/monthlyBills';
import { fetchObligations, readObligationPaidAmount } from '@/records/payroll/obligations';

/** Loads what is paid of each bill. An empty `month` means personal expenses and rent. */
export async function fetchPaidAmounts(token: string, month: string): Promise<readonly BillPaidAmount[]> {
  return month
    ? (await fetchMonthlyBills(token, month)).rows.map(readMonthlyBillPaidAmount)
    : (await fetchObligations(token)).map(readObligationPaidAmount);
}
