import { fetchAuthedResource } from '@/core/http/authedCalls';

import type { BillMark } from '@/records/payroll/billPayment';
import { fetchMonthlyBills } from '@/records/payroll/monthlyBillList';
import { monthlyBillMark } from '@/records/payroll/monthlyBills';
import { obligationMark, type PayrollObligation, readObligations } from './obligations';

export const OBLIGATIONS = '/hr/payroll/unified-obligations';

export async function fetchObligations(token: string): Promise<readonly PayrollObligation[]> {
  return readObligations(await fetchAuthedResource(`${OBLIGATIONS}?include_paid=1`, token));
}

/** What the list of a payment says now: of a month, or without one of what isn't tied to any. */
export async function fetchMarks(token: string, month: string): Promise<readonly BillMark[]> {
  return month
    ? (await fetchMonthlyBills(token, month)).rows.map(monthlyBillMark)
    : (await fetchObligations(token)).map(obligationMark);
}
