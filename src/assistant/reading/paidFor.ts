import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';

import { dayPlacesIn } from './readReplyDate';

/** What tells that a paper pays something of another day: "ESCORT T221DVF 21/12", on the receipt of a wallet. */
export function paidForIn(text: string, isSent: boolean): Pick<ExpenseFileRow, 'paidFor'> {
  return { paidFor: { days: dayPlacesIn(text).map(({ day }) => day), isSent } };
}

/** "Ni ile escort ya tar 21": what is said beside a paper names such a day, too. */
export function withDaysSaid(file: ExpenseFileRow, words: string): ExpenseFileRow {
  const { paidFor } = file;
  const said = dayPlacesIn(words).map(({ day }) => day);
  return paidFor ? { ...file, paidFor: { ...paidFor, days: [...paidFor.days, ...said] } } : file;
}
