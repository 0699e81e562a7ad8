import type { ExpenseImportRow, ExpenseImportSession } from '@/assistant/imports/importTypes';
import { payerOf, townsIn } from './tillOfTown';

/** So many payments from one till are no coincidence. */
const LEAST_BOOKED = 2;

const sheetOf = ({ file }: ExpenseImportRow) => file.letterhead ?? '';
/** Nobody is known who has paid it, or may be owed. */
const lacksPayer = ({ paidBy, supplierId, file, matchedExpenseId, order, monthly }: ExpenseImportRow) =>
  !paidBy && !supplierId && !file.paidFrom && !matchedExpenseId && !order && (!monthly || monthly.isOffTrip === true);

/** What has paid all of one sheet, such as "petty cash Dar" above it, has also paid those below a head that names no town. */
function asOtherSheets(rows: readonly ExpenseImportRow[]): readonly ExpenseImportRow[] {
  const paid = rows.filter(({ paidBy }) => paidBy);
  const heads = new Set(paid.map(sheetOf));
  const [till, another] = new Map(paid.map(({ paidBy }) => [paidBy?.id, paidBy])).values();
  const isOfHead =
    paid.every(({ file }) => !file.paidFrom) && !rows.some((row) => lacksPayer(row) && heads.has(sheetOf(row)));
  if (!till?.isCash || another || !isOfHead) return rows;
  return rows.map((row) => (lacksPayer(row) && townsIn(sheetOf(row)).length === 0 ? { ...row, paidBy: till } : row));
}

/**
 * The lines of a sheet that the books have as paid tell what has paid the others: one till, as long as it has enough, and nobody is
 * known who may be owed.
 */
export function paidAsOthers(open: ExpenseImportSession): ExpenseImportSession {
  const accountOf = new Map(open.systemExpenses.map(({ id, accountId = '' }) => [id, accountId]));
  const tillOf = new Map(
    [...new Set(open.rows.map(sheetOf))].map((sheet) => {
      const rows = open.rows.filter((row) => sheetOf(row) === sheet);
      const booked = rows.flatMap(({ matchedExpenseId = '' }) => accountOf.get(matchedExpenseId) || []);
      const sum = rows.filter(lacksPayer).reduce((all, { file }) => all + file.total, 0);
      const till = open.payers?.find(({ id }) => booked.every((account) => account === id));
      const isSure = till?.isCash && booked.length >= LEAST_BOOKED && (till.balance ?? 0) >= sum;
      return [sheet, isSure ? payerOf(till) : undefined];
    }),
  );
  const rows = open.rows.map((row) => ({ ...row, paidBy: lacksPayer(row) ? tillOf.get(sheetOf(row)) : row.paidBy }));
  return { ...open, rows: asOtherSheets(rows) };
}
