import { formatMoneyWhole } from '@/core/money/moneyText';
import { type ExpenseFileRow, withoutTakenBack } from '@/records/documents/expenseFileRow';

import { type ExpenseImportRow, type ExpenseImportSession, isRowAlreadyPosted } from './importTypes';

const amountsOf = (file: ExpenseFileRow) =>
  [file.total, file.takenBack?.total ?? 0, withoutTakenBack(file).total].map((amount) =>
    formatMoneyWhole(amount, file.currency),
  );

/** "T 742 DZG 2026-12-27: TZS 372,000 − TZS 62,000 = TZS 310,000" */
export function tellLowered(file: ExpenseFileRow): string {
  const [whole, less, left] = amountsOf(file);
  return `${file.truckHint} ${file.expenseDate}: ${whole} − ${less} = ${left}`;
}

function tellTakenBack(row: ExpenseImportRow): string {
  const { file } = row;
  if (!isRowAlreadyPosted(row)) return tellLowered(file);
  const [whole, less] = amountsOf(file);
  return `${file.truckHint} ${file.expenseDate}: ⚠ vitabu bado vina ${whole}, ipunguze ${less} kwenye Expenses`;
}

/**
 * What a credit note takes off a fill is no cost. The books may have the whole fill, then only a person can put it right;
 * they may also have what is left of it, so that the lines are held against them once more.
 */
export function withCreditNotes(
  open: ExpenseImportSession,
  compare: (lowered: ExpenseImportSession) => ExpenseImportSession,
): ExpenseImportSession {
  const told = open.rows.filter(({ file }) => file.takenBack);
  if (told.length === 0) return open;
  const rows = open.rows.map((row) =>
    row.file.takenBack && !isRowAlreadyPosted(row) ? { ...row, file: withoutTakenBack(row.file) } : row,
  );
  return compare({ ...open, rows, lowered: told.map(tellTakenBack) });
}
