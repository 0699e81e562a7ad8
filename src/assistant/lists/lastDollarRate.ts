import { amountOrZero } from '@/core/money/amounts';
import { fetchInvoicesListPaged } from '@/core/server-calls/pagedLists';

/** Lowest and highest plausible price of a dollar in shillings. */
const [LEAST, MOST] = [500, 20_000];

export function isPlausibleDollarRate(rate: number): boolean {
  return rate >= LEAST && rate <= MOST;
}

/** Shillings per dollar on the last invoice in dollars; 0 if there is none. */
export async function loadLastDollarRate(token: string): Promise<number> {
  const { rows } = await fetchInvoicesListPaged(token, { maxPages: 1 }).catch(() => ({ rows: [] }));
  const rates = rows.flatMap((row) => {
    const [dollars, shillings] = [amountOrZero(row.total_amount_usd), amountOrZero(row.total_amount)];
    const rate = dollars > 0 ? Math.round(shillings / dollars) : 0;
    return isPlausibleDollarRate(rate) ? rate : [];
  });
  return rates[0] ?? 0;
}
