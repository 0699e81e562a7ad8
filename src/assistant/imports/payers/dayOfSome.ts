import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import { someNamed } from '@/assistant/imports/line-orders/lineCommand';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { HAS_PAID, withDayPaid } from './dayPaid';

const CLAUSES = /(?:[;!?]|,(?!\d)|\.(?=\s|$))\s*(?:(?:ila|lakini|but)\s+)?|\s+(?:ila|lakini|but)\s+/i;

/** "Puncture tulilipa jana", beside others: the only lines that were paid on the day told. */
function linesPaidThen(words: string, open: ExpenseImportSession): readonly number[] {
  const [clause, another] = words.split(CLAUSES).filter((each) => dayPlacesIn(each).length > 0);
  const verb = clause?.search(HAS_PAID) ?? -1;
  return clause && another === undefined && verb > 0 ? someNamed(clause.slice(0, verb), open) : [];
}

/** The lines that `orders` say to be paid, with the day that was told of them, be it of some or of all. */
export function withDayTold(
  open: ExpenseImportSession,
  words: string,
  orders: readonly string[],
): ExpenseImportSession {
  const some = orders.length > 0 ? linesPaidThen(words, open) : [];
  return some.length > 0
    ? withDayPaid(
        open,
        words,
        some.map((line) => `mstari ${line} malipo`),
        true,
      )
    : withDayPaid(open, words, orders);
}
