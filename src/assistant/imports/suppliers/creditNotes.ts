import {
  type ExpenseImportRow,
  type ExpenseImportSession,
  isRowAlreadyPosted,
  lineAt,
} from '@/assistant/imports/importTypes';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { type ExpenseFileRow, withoutTakenBack } from '@/records/documents/expenseFileRow';
import { saysCheaper } from '@/records/documents/whole-file/reversals';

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
    row.file.takenBack && !isRowAlreadyPosted(row)
      ? { ...row, file: withoutTakenBack(row.file), takenBack: row.file.takenBack }
      : row,
  );
  return compare({ ...open, rows, lowered: told.map(tellTakenBack) });
}

/** What a file takes off its costs without saying off which of them, apart from the money that it has received. */
export function discountsApart(credits: readonly string[] = []) {
  return { discounts: credits.filter(saysCheaper), received: credits.filter((credit) => !saysCheaper(credit)) };
}

/** Only a person can say which cost became cheaper: before the yes, he reads that none did. */
export function discountLines(
  { credits, rows }: Pick<ExpenseImportSession, 'credits' | 'rows'>,
  ready: readonly number[],
): readonly string[] {
  const { discounts } = discountsApart(credits);
  const [first] = ready;
  if (discounts.length === 0 || first === undefined) return [];
  return [
    `⚠ Faili pia inapunguza deni, bila kusema ni kwa gharama ipi: ${discounts.join(' · ')}. Sema ni ipi imepungua, mf. "mstari ${lineAt(rows, first)} jumla …".`,
  ];
}
