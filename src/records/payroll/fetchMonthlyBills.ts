import { fetchAuthedResource } from '@/core/http/authedCalls';

import { type MonthlyBills, readMonthlyBills } from './monthlyBills';

export const MONTHLY_BILLS_PATH = '/hr/payroll/hr-monthly-expenses';

export async function fetchMonthlyBills(token: string, month: string): Promise<MonthlyBills> {
  const query = new URLSearchParams({ month });
  return readMonthlyBills(await fetchAuthedResource(`${MONTHLY_BILLS_PATH}?${query}`, token));
}
