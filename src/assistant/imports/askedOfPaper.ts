import { formatMoneyWithCents } from '@/core/money/moneyText';

import { asksOfPaper } from '../money/slips/askedOfSlip';
import { type ExpenseImportRow, type ExpenseImportSession, writtenCurrency, writtenFigures } from './importTypes';
import { areOfOneBill } from './saidOfBill';

function factsOf(row: ExpenseImportRow): string {
  const { file, supplierLabel } = row;
  const day = file.isUndated ? 'tarehe haisomeki' : file.expenseDate;
  const money = formatMoneyWithCents(writtenFigures(row).total, writtenCurrency(row));
  return [day, file.truckHint, file.description, supplierLabel ?? file.supplierName, money].filter(Boolean).join(' · ');
}

/** "Tarehe?", "risiti namba ngapi?", below a receipt or a bill: what was read of it answers. Null for any other text. */
export function tellAskedOfPaper(words: string, open: ExpenseImportSession): string | null {
  const isAsked = asksOfPaper(words) && !/\d/.test(words) && areOfOneBill(open.rows);
  return isAsked ? [open.fileName, ...open.rows.map(factsOf)].join('\n') : null;
}
