import { fetchAuthedResource } from '@/core/http/authedCalls';

import type { BillMark } from './billPayment';
import { type MonthlyBills, monthlyBillMark, readMonthlyBills } from './monthlyBills';
import { obligationMark, type PayrollObligation, readObligations } from './obligations';

export const MONTHLY_BILLS = '/hr/payroll/hr-monthly-expenses';
export const OBLIGATIONS = '/hr/payroll/unified-obligations';

export async function fetchMonthlyBills(token: string, month: string): Promise<MonthlyBills> {
  const query = new URLSearchParams({ month });
  return readMonthlyBills(await fetchAuthedResource(`${MONTHLY_BILLS}?${query}`, token));
}

export async function fetchObligations(token: string): Promise<readonly PayrollObligation[]> {
  return readObligations(await fetchAuthedResource(`${OBLIGATIONS}?include_paid=1`, token));
}

/** What the list of a payment says now: of a month, or without one of what isn't tied to any. */
export async function fetchMarks(token: string, month: string): Promise<readonly BillMark[]> {
  return month
    ? (await fetchMonthlyBills(token, month)).rows.map(monthlyBillMark)
    : (await fetchObligations(token)).map(obligationMark);
}
