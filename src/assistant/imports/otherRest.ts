import { formatMoneyWhole } from '@/core/money/moneyText';

import type { ExpenseImportRow } from './importTypes';

/** "Kwao bado TZS 2,000,000, kwetu TZS 1,000,000": what is left of a line by its paper, where the books have another rest. */
export function otherRest({ file, status, systemUnpaid }: ExpenseImportRow): string {
  const { owedOnPaper, currency } = file;
  if (status !== 'posted_ok' || currency || owedOnPaper === undefined || systemUnpaid === undefined) return '';
  if (Math.abs(owedOnPaper - systemUnpaid) <= 1) return '';
  return `kwao bado ${formatMoneyWhole(owedOnPaper)}, kwetu ${formatMoneyWhole(systemUnpaid)}`;
}
