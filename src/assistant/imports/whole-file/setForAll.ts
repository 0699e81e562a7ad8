/*
 * Gives one truck or one expense type to the lines of a list that lack it, and returns the new
 * session with a reply that counts those lines. Rows are edited on a copy, so the session passed
 * in still tells which lines lacked something. A truck takes more steps than a type: its id, the
 * edit, the refreshed books, a route for each changed line and the last rate, in that order.
 */
import { withLastRate } from '@/assistant/imports/amounts/exchangedLines';
import { readList, refreshBooks } from '@/assistant/imports/books/books';
import { analyseRows } from '@/assistant/imports/books/expenseComparison';
import { expenseTypeName, findExpenseType } from '@/assistant/imports/cost-kinds/expenseTypes';
import { type ExpenseImportRow, type ExpenseImportSession, isSettled } from '@/assistant/imports/importTypes';
import { type Change, idOfTruck } from '@/assistant/imports/line-orders/editRow';
import { applyRowEdit } from '@/assistant/imports/line-orders/readRowEdit';
import { plateOfLine, resolveRouteByTruckAndDate } from '@/assistant/imports/trucks/routeResolution';
import { fieldText } from '@/core/json/jsonRecord';
import { costKindIn } from '@/records/expenses/costKind';
import { formatSystemTruckPlate } from '@/records/trucks/plates';

type Open = ExpenseImportSession;

/**
 * A settled line, or one with monthly or order set, doesn't count as lacking a truck, even where
 * its plate is empty.
 */
export const lacksTruck = (row: ExpenseImportRow) =>
  plateOfLine(row.file) === '' && !row.monthly && !row.order && !isSettled(row);
/**
 * A label that costKindIn knows is enough: such a line keeps it, even without an expenseTypeId.
 */
export const lacksKind = (row: ExpenseImportRow) =>
  row.expenseTypeId === undefined && costKindIn(row.expenseTypeLabel) === null && !row.monthly && !isSettled(row);

/** "Matumizi ya T 402 DAB", of a list without trucks: it has had all that no line calls another one's. */
export async function withTruckOfAll(open: Open, truck: string, token: string): Promise<Change> {
  const truckId = await idOfTruck(truck, token);
  const rows = open.rows.map((row) => (lacksTruck(row) ? { ...applyRowEdit(row, { truck }), truckId } : row));
  const known = await refreshBooks({ ...open, rows }, token);
  // Asks the old rows, as the edited ones have been given their truck. They are matched by
  // position, so the refreshed rows must keep their order.
  const found = known.rows.map((row, at) =>
    open.rows[at] && lacksTruck(open.rows[at]) ? resolveRouteByTruckAndDate(row, known.routesCatalog) : row,
  );
  const session = await withLastRate(analyseRows({ ...known, rows: found }), token);
  return { said: `✓ Lori: ${formatSystemTruckPlate(truck)}, mistari ${open.rows.filter(lacksTruck).length}.`, session };
}

/** "Posho za madereva", of a list that says of no line what it was for */
export async function withKindOfAll(open: Open, kind: string, token: string): Promise<Change> {
  const type = findExpenseType(await readList(token, '/expense-types'), [kind]);
  // Without a matching type nothing changes, and the empty reply tells the caller so.
  if (!type) return { said: '', session: open };
  const [expenseTypeId, expenseTypeLabel] = [fieldText(type.id), expenseTypeName(type)];
  const rows = open.rows.map((row) => (lacksKind(row) ? { ...row, expenseTypeId, expenseTypeLabel } : row));
  const said = `✓ Aina: ${expenseTypeLabel}, mistari ${open.rows.filter(lacksKind).length}.`;
  return { said, session: analyseRows({ ...open, rows }) };
}
