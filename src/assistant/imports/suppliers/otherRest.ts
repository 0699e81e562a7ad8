import type { ExpenseImportRow } from '@/assistant/imports/importTypes';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** "Kwao bado TZS 2,000,000, kwetu TZS 1,000,000": what is left of a line by its paper, where the books have another rest. */
export function otherRest({ file, status, systemUnpaid }: ExpenseImportRow): string {
  const { owedOnPaper, currency } = file;
  if (status !== 'posted_ok' || currency || owedOnPaper === undefined || systemUnpaid === undefined) return '';
  if (Math.abs(owedOnPaper - systemUnpaid) <= 1) return '';
  return `kwao bado ${formatMoneyWhole(owedOnPaper)}, kwetu ${formatMoneyWhole(systemUnpaid)}`;
}

/**
 * "Imelipwa 20,000", on the supplier's own list: until somebody says which account that left, the line waits. What was kept back of a
 * worker's wages is owed to no supplier and for no truck: he has cost what he was paid.
 */
export function withPaidOnPaper(file: ExpenseImportRow['file'], mayBeOwed = true): ExpenseImportRow['file'] {
  const { total, owedOnPaper = total, currency } = file;
  const paid = currency ? 0 : total - owedOnPaper;
  if (paid <= 0) return file;
  if (paid < total && !mayBeOwed) return { ...file, qty: 1, unitPrice: paid, total: paid };
  return paid < total ? { ...file, partPaid: paid } : { ...file, isPaid: true };
}
