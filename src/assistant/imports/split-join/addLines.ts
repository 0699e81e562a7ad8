import { refreshBooks } from '@/assistant/imports/books/books';
import { buildExpenseImportSession } from '@/assistant/imports/importSession';
import { type ExpenseImportRow, type ExpenseImportSession, lineAt } from '@/assistant/imports/importTypes';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';
import type { AddedCost } from './addedCosts';

type Open = ExpenseImportSession;

/** Behind the last line, under the next number. */
export function withLine(open: Open, { line: _, ...row }: ExpenseImportRow): Open {
  const { rows } = open;
  const last = Math.max(...rows.map((_row, at) => lineAt(rows, at)));
  return { ...open, rows: [...rows, { ...row, ...(rows[0]?.line !== undefined && { line: last + 1 }) }] };
}

/** The only day that lines have, if there is one. */
function dayOfAll([first, ...others]: Open['rows']): string | undefined {
  const day = first?.file.expenseDate;
  return others.every(({ file }) => file.expenseDate === day) ? day : undefined;
}

/** What has paid all that the file has, has paid this, too. */
function payerOfAll([first, ...others]: Open['rows']): Pick<ExpenseImportRow, 'paidBy'> {
  const paidBy = first?.paidBy;
  return others.every((row) => row.paidBy?.label === paidBy?.label) && !paidBy?.part ? { paidBy } : {};
}

/** The day of its truck's other lines, else that of the whole file; where these are several, it has to be told. */
function dayOf({ truck, day }: AddedCost, rows: Open['rows']): Pick<ExpenseFileRow, 'expenseDate' | 'isUndated'> {
  const ofTruck = rows.filter(({ file }) => file.truckHint === truck);
  const known = day ?? dayOfAll(ofTruck) ?? dayOfAll(rows);
  return known ? { expenseDate: known } : { expenseDate: rows.at(-1)?.file.expenseDate ?? '', isUndated: true };
}

/** Costs that the file lacks are read as if it had them: their truck, type and trip are looked up, and the books, too. */
export async function withCostsAdded(
  open: Open,
  costs: readonly AddedCost[],
  words: string,
  token: string,
): Promise<Open> {
  const { rows, fileName, isStatement, supplierId, supplierLabel } = open;
  const files = costs.map((cost, at): ExpenseFileRow => {
    const { description, truck, qty, total, currency } = cost;
    return {
      ...{ rowIndex: rows.length + at, ...dayOf(cost, rows), description, expenseTypeName: description },
      ...{ qty, unitPrice: total / qty, total, currency },
      ...{ routeHint: '', truckHint: truck, supplierName: '' },
    };
  });
  const supplier = isStatement ? { supplierId, supplierLabel } : undefined;
  const read = await buildExpenseImportSession(token, fileName, files, { words, supplier });
  const { paidBy } = payerOfAll(rows);
  const added = read.rows.reduce((now, row) => withLine(now, { ...row, paidBy: row.paidBy ?? paidBy }), open);
  return refreshBooks(added, token);
}
