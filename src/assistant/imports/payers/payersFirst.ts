import { type ExpenseImportRow, type ExpenseImportSession, isSettled } from '@/assistant/imports/importTypes';
import { saysPutIn } from '@/assistant/uploads/line-orders/bookingOrders';

const wordsOf = (text = ''): readonly string[] => text.toLowerCase().match(/\p{L}{3,}/gu) ?? [];
const isOpen = (row: ExpenseImportRow) => !isSettled(row) && !row.isSkipped;

/**
 * "Weka za Dar kwanza", of a list that two tills have paid: the others are put off until these are booked. Null where a message
 * orders anything else.
 */
export function payerFirst(words: string, open: ExpenseImportSession): ExpenseImportSession | null {
  const labels = [...new Set(open.rows.flatMap(({ paidBy }) => paidBy?.label ?? []))];
  const said = wordsOf(words);
  const ownWords = (label: string) =>
    wordsOf(label).filter((word) => labels.every((other) => other === label || !wordsOf(other).includes(word)));
  const [named, another] = labels.filter((label) => ownWords(label).some((word) => said.includes(word)));
  const isOfPayer = (word: string) => wordsOf(named).includes(word);
  const isMeant = (row: ExpenseImportRow) => row.paidBy?.label === named && isOpen(row);
  if (labels.length < 2 || !named || another || !saysPutIn(words, isOfPayer) || !open.rows.some(isMeant)) return null;
  const rows = open.rows.map((row) =>
    isOpen(row) && !isMeant(row) ? { ...row, isSkipped: true as const, isLater: true as const } : row,
  );
  return { ...open, rows };
}

/** Once the first ones are booked, those that were put off wait for their own order. */
export const withLaterBack = (open: ExpenseImportSession): ExpenseImportSession => ({
  ...open,
  rows: open.rows.map(({ isLater, ...row }) => (isLater ? { ...row, isSkipped: undefined } : row)),
});
