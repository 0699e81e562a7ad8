import { withCurrencySaid } from '@/assistant/imports/amounts/currencySaid';
import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { withLinesJoined, withOneCostSaid } from './oneCost';
import { withPartBought } from './partBought';

/**
 * A bill as its user wants it booked: in which money, its lines as one cost, or only some of what it lists. `rest` is what else
 * was said.
 */
export function withBillSaid(open: ExpenseImportSession, words: string) {
  const inMoney = withCurrencySaid(open, words);
  if (inMoney.open !== open) return inMoney;
  const joined = withOneCostSaid(open, words);
  if (joined.open !== open) return joined;
  const ofList = withLinesJoined(open, words);
  return ofList.open === open ? withPartBought(open, words) : ofList;
}
