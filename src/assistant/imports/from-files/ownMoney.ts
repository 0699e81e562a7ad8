import type { ExpenseImportSession } from '@/assistant/imports/importTypes';
import type { UploadedFile } from '@/assistant/uploads/upload';
import { type ExpenseFileRow, wholeFigures } from '@/records/documents/expenseFileRow';
import { formatSystemTruckPlate, plateNamedIn } from '@/records/trucks/plates';
import { lazyCode } from '@/ui/lazy/lazyCode';

const statements = lazyCode(() => import('@/assistant/reconciliation/statement-file/statementFile'));
const reversals = lazyCode(() => import('@/assistant/reconciliation/matching/reversedLines'));

/** A column of fees, as lines of their own */
const FEE_OF = 'Ada ya muamala ';
/** With what it took to send it */
const MOST_WITH_FEE = 1.05;

/**
 * What somebody has spent from the money on his own phone, where its balances prove more of it than `read`, line by line. What
 * came back has cost nothing.
 */
export async function costsOfPhone(
  file: UploadedFile,
  read: readonly ExpenseFileRow[],
): Promise<readonly ExpenseFileRow[]> {
  const [{ readBankStatementFromAsset }, { saysItCameBack }] = await Promise.all([statements.load(), reversals.load()]);
  const { lines = [] } = (await readBankStatementFromAsset(file).catch(() => null)) ?? {};
  const isFee = ({ narration }: (typeof lines)[number]) => narration.startsWith(FEE_OF);
  const spent = lines.filter((line) => line.debit > 0 && !isFee(line));
  const feeOf = ({ narration, date }: (typeof lines)[number]) =>
    lines.find((line) => line.date === date && line.narration === `${FEE_OF}${narration}`)?.debit;
  if (spent.length <= read.length) return read;
  const returned = lines
    .filter((line) => line.credit > 0 && saysItCameBack(line))
    .map(({ credit, date }) => spent.find((each) => each.date <= date && fits(each.debit, credit)));
  return spent.map((line) => ({
    rowIndex: line.number - 1,
    expenseDate: line.date,
    description: line.narration,
    expenseTypeName: line.narration,
    ...wholeFigures({ qty: 1, unitPrice: line.debit, total: line.debit }),
    ...{ routeHint: '', supplierName: '', truckHint: formatSystemTruckPlate(plateNamedIn('', line.narration)) },
    isPaid: true,
    bankFee: feeOf(line),
    ...(returned.includes(line) && { isReversed: true as const }),
  }));
}

const fits = (sent: number, back: number) => back >= sent && back <= sent * MOST_WITH_FEE;

/** Airtime and lunch on it are his own, until he says that they were for the office. */
export const withOwnLeft = (open: ExpenseImportSession): ExpenseImportSession => ({
  ...open,
  rows: open.rows.map((row) => ({ ...row, isOfOffice: row.isOfOffice ?? false })),
});
