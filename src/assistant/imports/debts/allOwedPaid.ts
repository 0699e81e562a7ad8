import { analyseRows } from '@/assistant/imports/books/expenseComparison';
import { type ExpenseImportRow, type ExpenseImportSession, isSettled } from '@/assistant/imports/importTypes';
import { dayPaidIn } from '@/assistant/imports/payers/dayPaid';
import { saysAllOfIt } from '@/assistant/imports/payers/linePayer';

/** But not "hatujalipa bado" */
const PAYS =
  /(?<!\p{L})(?:(?!(?:ha|si)\p{L}*ja)\p{L}*lip(?:a|e|wa|we)|pay|(?<!(?<!\p{L})(?:not|never)\s(?:\p{L}+\s)?)paid|settled?)(?!\p{L})/iu;

/** "Tulipe zote leo": all of a list is paid, and a day beside that is the one of the payment. */
export const paysAll = (words: string) => PAYS.test(words) && saysAllOfIt(words) && !words.includes('?');

/**
 * "Tulipe zote leo, QIM collections", below a supplier's list: what the books have of it as owed is to be paid as well, and not
 * only what is new to them. Its lines are open again, as payments.
 */
export function withAllOwedOpen(open: ExpenseImportSession, words: string): ExpenseImportSession {
  const { rows, isStatement, owed = [] } = open;
  if (!isStatement || !paysAll(words)) return open;
  /** Of what was paid in part, the rest is left. */
  const leftOf = ({ matchedExpenseId, isSkipped }: ExpenseImportRow) =>
    (!isSkipped && owed.find(({ id }) => id === matchedExpenseId)?.unpaid) || 0;
  if (!rows.some((row) => isSettled(row) && leftOf(row) > 0)) return open;
  const day = dayPaidIn(words);
  const payment = { isPayment: true, ...(day && { paidDay: { day, isDoubted: false } }) } as const;
  const paid = rows.map((row) => {
    const left = isSettled(row) ? leftOf(row) : 0;
    const file = left === row.file.total ? row.file : { ...row.file, qty: 1, unitPrice: left, total: left };
    return left > 0 ? { ...row, ...payment, file } : row;
  });
  return analyseRows({ ...open, rows: paid });
}
