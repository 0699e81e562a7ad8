import { type ExpenseImportRow, exchangedOf } from '@/assistant/imports/importTypes';
import { isNear } from '@/assistant/imports/line-orders/readRowEdit';
import { formatMoneyWhole } from '@/core/money/moneyText';

/** What its paper has come to stays with a line whose amount its user changes: the summary says both. */
export function withPaperKept(before: ExpenseImportRow, after: ExpenseImportRow): ExpenseImportRow {
  const { total, doubt } = before.file;
  const isOfOther = [before, after].some((row) => row.file.currency ?? exchangedOf(row));
  const onPaper = before.onPaper ?? (total > 0 && !doubt && !isOfOther ? total : undefined);
  return { ...after, onPaper: onPaper === after.file.total || isOfOther ? undefined : onPaper };
}

/** "38,500", of a paper with 385,000: one of them was misread or mistyped, and its user says which. */
export function withFarAmountAsked({ onPaper, file, ...row }: ExpenseImportRow): ExpenseImportRow {
  const isFar = onPaper !== undefined && !isNear(file.total, onPaper);
  return isFar
    ? { ...row, file: { ...file, doubt: 'amount', amounts: [file.total, onPaper] } }
    : { ...row, ...(onPaper !== undefined && { onPaper }), file };
}

export const besidePaper = ({ onPaper }: ExpenseImportRow) =>
  onPaper === undefined ? '' : ` (karatasi: ${formatMoneyWhole(onPaper)})`;
