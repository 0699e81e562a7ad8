import { dayPlacesIn } from '../reading/readReplyDate';
import type { AssistantSession } from '../turn/session';
import { importIn } from './importState';
import type { ExpenseImportRow } from './importTypes';
import { payerPlacesIn } from './linePayer';
import { paymentSaid, paysOwed } from './payOrders';
import { inPlainWords } from './saidOfBill';
import { PAID_BY, saidOfFile } from './saidOfFile';

/**
 * "Ndio ni hiyo hiyo, imelipwa jana toka operations", below a receipt of costs that the books have as owed, as the order that
 * pays them. Any other words stay as they are.
 */
export function asPaymentOfOwed(words: string, session: AssistantSession): string {
  const open = importIn(session);
  if (!open || paysOwed(words, open)) return words;
  const plain = inPlainWords(words, open);
  const [place, another] = payerPlacesIn(plain, open.payers ?? []);
  const [day, otherDay] = dayPlacesIn(words);
  const isOnlyPayer = saidOfFile(plain, open)?.every((order) => order.startsWith(PAID_BY));
  if (!place || another || otherDay || !isOnlyPayer) return words;
  const withPayment = (row: ExpenseImportRow): ExpenseImportRow => ({
    ...row,
    paidBy: place.payer,
    file: { ...row.file, expenseDate: day?.day ?? row.file.expenseDate },
  });
  return paymentSaid({ ...open, rows: open.rows.map(withPayment) }) ?? words;
}
