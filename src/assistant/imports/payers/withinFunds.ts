/*
 * Marks the lines that a supplier's deposit can't cover before they are posted. It goes through
 * the rows in file order, keeps a running sum for each supplier and currency, and sets "lacking"
 * on the payer of a line that would exceed what the books have. Rows that aren't ready, or aren't
 * paid from such funds, pass through unchanged.
 */
import { readList } from '@/assistant/imports/books/books';
import type { ExpenseImportRow, ExpenseImportSession } from '@/assistant/imports/importTypes';
import { buildBulkReviewPlan } from '@/assistant/imports/review/bulkPlan';
import { fieldText, type JsonRecord } from '@/core/json/jsonRecord';
import { amountOrNull } from '@/core/money/amounts';
import { hasPaid, isKeptInDollars } from './paymentKnown';

/** Null where the books don't say it, or the supplier may go below zero. */
function availableOf(supplier: JsonRecord | undefined, currency: 'TZS' | 'USD'): number | null {
  const { available_amount, available_amount_usd, allow_negative_expense_payments: mayLack } = supplier ?? {};
  // Null means that no limit is applied, so a line of such a supplier is never marked as lacking.
  if (['true', '1'].includes(String(mayLack))) return null;
  return amountOrNull(currency === 'USD' ? available_amount_usd : available_amount);
}

/** Line after line is paid from what its supplier holds; one for which that doesn't do stays owed. */
export async function withinFunds(open: ExpenseImportSession, token: string): Promise<ExpenseImportSession> {
  const { ready } = buildBulkReviewPlan(open);
  const isTaken = ({ paidBy, paysOwed }: ExpenseImportRow) => paidBy?.isFunds && !paidBy.isOwed && !paysOwed;
  // Without such a line the suppliers needn't be read, and the same session object goes back.
  if (!ready.some((at) => open.rows[at] && isTaken(open.rows[at]))) return open;
  const suppliers = await readList(token, '/suppliers').catch(() => []);
  const taken = new Map<string, number>();
  const rows = open.rows.map((row, at): ExpenseImportRow => {
    const { paidBy, supplierId = '', dollars, file } = row;
    if (!paidBy || !isTaken(row) || !ready.includes(at)) return row;
    // An earlier "lacking" is dropped first, so that a second run judges the line afresh.
    const { lacking: _, ...payer } = paidBy;
    const currency = isKeptInDollars(row) ? 'USD' : 'TZS';
    const supplier = suppliers.find(({ id }) => fieldText(id) === supplierId);
    const available = hasPaid(payer, supplierId) ? availableOf(supplier, currency) : null;
    const key = `${supplierId} ${currency}`;
    const sum = (taken.get(key) ?? 0) + (payer.part ?? (currency === 'USD' && dollars ? dollars.total : file.total));
    // A line that lacks funds isn't added to the sum, so a smaller one after it may still fit; a
    // sum equal to what is available passes.
    if (available !== null && sum > available)
      return { ...row, paidBy: { ...payer, lacking: { available, currency } } };
    taken.set(key, sum);
    return { ...row, paidBy: payer };
  });
  return { ...open, rows };
}
