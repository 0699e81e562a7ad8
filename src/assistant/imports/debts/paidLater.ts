/*
 * Turns words said right after costs were booked as owed into a fresh import session, in which the
 * same lines are payments from the funds held with their suppliers. Only lines that were ready and
 * have a supplier not yet paid are carried over. The words must say who paid and nothing else;
 * otherwise the result is null and no session is built.
 */
import { importOf } from '@/assistant/imports/importState';
import type { ExpenseImportRow, ExpenseImportSession } from '@/assistant/imports/importTypes';
import { withOwnFunds } from '@/assistant/imports/payers/fundsSaid';
import { hasPaid, withPayerSaid } from '@/assistant/imports/payers/linePayer';
import { buildBulkReviewPlan, rowsAt } from '@/assistant/imports/review/bulkPlan';
import { PAID_BY, saidOfFile } from '@/assistant/imports/whole-file/saidOfFile';
import { hasQuestionWord } from '@/assistant/language/questionTests';
import type { Turn } from '@/assistant/turn/turn';

/**
 * "Zinakatwa kwenye balance yetu kwao", right behind costs that were booked as owed: the same lines once more, each as the
 * payment of its cost.
 */
export function paidLater({ words, session }: Turn): ExpenseImportSession | null {
  const { lastOrder } = session;
  const isBehind = lastOrder?.slot === 'expenseImport' && lastOrder.isNew && lastOrder.isBooked;
  const before = isBehind ? importOf(lastOrder.draft) : null;
  if (!before || hasQuestionWord(words)) return null;
  const owed = rowsAt(before, buildBulkReviewPlan(before).ready).filter(
    ({ paidBy, supplierId }) => supplierId && !hasPaid(paidBy, supplierId),
  );
  const open = { ...before, rows: owed };
  const orders = owed.length > 0 ? saidOfFile(words, open) : null;
  if (!orders?.length || !orders.every((order) => order.startsWith(PAID_BY))) return null;
  const said = withOwnFunds(words, open);
  const rows = owed.map((row): ExpenseImportRow => {
    // The earlier payer is taken off before the words are applied, so the row doesn't go in with
    // it.
    const { file, paidBy } = withPayerSaid({ ...row, paidBy: undefined }, said, before.payers);
    const day = file.expenseDate;
    const paid = { ...row, paidBy, isPayment: true, paidDay: { day, isDoubted: false } } as const;
    // The cost's own day is named as the one paid for, which picks out the right debt where a
    // supplier is owed several.
    return { ...paid, file: { ...file, paidFor: { days: [day], isSent: false } } };
  });
  // One line paid from elsewhere gives null for them all.
  const areFromFunds = rows.every(({ paidBy, supplierId }) => paidBy?.isFunds && hasPaid(paidBy, supplierId));
  return areFromFunds ? { ...open, rows, index: 0, posted: 0, skipped: 0, booksReadAt: 0 } : null;
}
