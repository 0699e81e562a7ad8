import type { ExpenseImportRow, ExpenseImportSession } from '@/assistant/imports/importTypes';
import { payerOf, townsIn } from './tillOfTown';

/** So many payments from one till are no coincidence. */
const LEAST_BOOKED = 2;

const sheetOf = ({ file }: ExpenseImportRow) => file.letterhead ?? '';
/** Nobody is known who has paid it, or may be owed. */
const lacksPayer = ({ paidBy, supplierId, supplierLabel, file, matchedExpenseId, order, monthly }: ExpenseImportRow) =>
  !paidBy &&
  !supplierId &&
  !supplierLabel &&
  !file.paidFrom &&
  !matchedExpenseId &&
  !order &&
  (!monthly || monthly.isOffTrip === true);

/**
 * What has paid all of one sheet, as its head or the books say, has also paid those below a head that names no town, as long as it has
 * enough.
 */
function asOtherSheets(
  rows: readonly ExpenseImportRow[],
  { payers = [] }: ExpenseImportSession,
): readonly ExpenseImportRow[] {
  const paid = rows.filter(({ paidBy }) => paidBy);
  const heads = new Set(paid.map(sheetOf));
  const [till, another] = new Map(paid.map(({ paidBy }) => [paidBy?.id, paidBy])).values();
  const isOfHead =
    paid.every(({ file }) => !file.paidFrom) && !rows.some((row) => lacksPayer(row) && heads.has(sheetOf(row)));
  const isTold = [...heads].every(
    (head) => townsIn(head).length > 0 || rows.some((row) => sheetOf(row) === head && row.matchedExpenseId),
  );
  const others = rows.filter((row) => lacksPayer(row) && townsIn(sheetOf(row)).length === 0);
  const sum = others.reduce((all, { file }) => all + file.total, 0);
  const hasEnough = (payers.find(({ id }) => id === till?.id)?.balance ?? 0) >= sum;
  if (!till?.isCash || another || !isOfHead || !isTold || !hasEnough) return rows;
  return rows.map((row) => (others.includes(row) ? { ...row, paidBy: till } : row));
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
  return { ...open, rows: asOtherSheets(rows, open) };
}
