import { parseExpenseRowsFromPlainText } from '@/records/documents/cost-texts/costsInText';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import type { SlipHints } from '@/records/documents/slipHints';

/**
 * "Road fee T 355 DNJ 425,000, road fee T 221 DVF 425,000": what each of several trucks has cost, where that comes to just what
 * was paid; empty for any other paper.
 */
export function costsOfTrucks({ rawText = '', amount, truckPlate, date }: SlipHints): readonly ExpenseFileRow[] {
  if (truckPlate || !amount) return [];
  const rows = parseExpenseRowsFromPlainText(rawText).filter(({ truckHint }) => truckHint !== '');
  const isOfSeveral = new Set(rows.map(({ truckHint }) => truckHint)).size > 1;
  const isAll = rows.reduce((sum, { total }) => sum + total, 0) === amount;
  return isOfSeveral && isAll
    ? rows.map(({ isUndated, ...row }) => ({ ...row, ...(date ? { expenseDate: date } : { isUndated }) }))
    : [];
}
