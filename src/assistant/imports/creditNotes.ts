import { formatMoneyWhole } from '@/core/money/moneyText';
import { type ExpenseFileRow, wholeFigures } from '@/records/documents/expenseFileRow';

import { type ExpenseImportRow, type ExpenseImportSession, isRowAlreadyPosted } from './importTypes';

/** The cost as its credit note has left it. */
function lowered({ takenBack, ...file }: ExpenseFileRow): ExpenseFileRow {
  const { qty: less, total } = takenBack ?? { qty: 0, total: 0 };
  // As many things that cost less have another price.
  const unitPrice = less > 0 ? file.unitPrice : 0;
  return { ...file, ...wholeFigures({ qty: file.qty - less, unitPrice, total: file.total - total }) };
}

function tellTakenBack({ file, systemTotal, ...row }: ExpenseImportRow): string {
  const [whole, less] = [file.total, file.takenBack?.total ?? 0].map((amount) => formatMoneyWhole(amount));
  const name = `${file.truckHint} ${file.expenseDate}`;
  return isRowAlreadyPosted({ file, systemTotal, ...row })
    ? `${name}: ⚠ vitabu bado vina ${whole}, ipunguze ${less} kwenye Expenses`
    : `${name}: ${whole} − ${less} = ${formatMoneyWhole(lowered(file).total)}`;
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
    row.file.takenBack && !isRowAlreadyPosted(row) ? { ...row, file: lowered(row.file) } : row,
  );
  return compare({ ...open, rows, lowered: told.map(tellTakenBack) });
}
