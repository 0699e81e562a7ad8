import { normTruckPlate } from '@/records/trucks/plates';

import {
  type BookedExpense,
  type ExpenseImportRow,
  type ExpenseImportSession,
  isRowAlreadyPosted,
  type SimilarExpense,
} from './importTypes';
import { requestKey } from './requestKey';
import { isSameTruck, plateOfLine, resolveRouteByTruckAndDate, statusOfRoute } from './routeResolution';
import { typeKey } from './typeNames';

type Expenses = readonly BookedExpense[];

const MOST_SIMILAR = 5;

/** Prices are whole shillings, so that a line may be a little off. */
function isNear(amount: number, expected: number): boolean {
  return Math.abs(amount - expected) <= Math.max(2, Math.round(expected * 0.01));
}

function fileMathOk({ file }: ExpenseImportRow): boolean {
  // Only shillings are booked here.
  return !file.currency && !file.doubt && isNear(file.total, file.qty * file.unitPrice);
}

function typesFit(one: string, other: string): boolean {
  const [a, b] = [typeKey(one), typeKey(other)];
  return a.includes(b) || b.includes(a);
}

function isOnTruck(row: ExpenseImportRow, expense: BookedExpense): boolean {
  if (row.routeId && expense.routeId === row.routeId) return true;
  const plate = plateOfLine(row.file) || normTruckPlate(row.routeId && row.truckLabel);
  return plate !== '' && isSameTruck(plate, expense.truck);
}

function hasSameQuantity({ file }: ExpenseImportRow, { qty }: BookedExpense): boolean {
  return qty > 1 && qty === file.qty;
}

function hasSameTotal({ file }: ExpenseImportRow, { total }: BookedExpense): boolean {
  return total > 0 && isNear(total, file.total);
}

/**
 * Do the books hold this line? Truck or trip, day and type have to fit, and the total or the litres: a toll says nothing
 * of the parking fee of that day, nor last month's diesel of today's.
 */
function isInBooks(row: ExpenseImportRow, expense: BookedExpense): boolean {
  return (
    expense.day === row.file.expenseDate &&
    (hasSameTotal(row, expense) || hasSameQuantity(row, expense)) &&
    (typesFit(expense.typeName, row.file.expenseTypeName) || typesFit(expense.typeName, row.expenseTypeLabel)) &&
    isOnTruck(row, expense)
  );
}

/** What the books say of one line, and what follows for it. */
function applyTruckExpenseAnalysis(row: ExpenseImportRow, expenses: Expenses): ExpenseImportRow {
  const bare = {
    ...row,
    onTruck: undefined,
    matchedExpenseId: undefined,
    systemQty: undefined,
    systemUnitPrice: undefined,
    systemTotal: undefined,
  };
  if (!fileMathOk(row)) return { ...bare, status: 'file_math_error' };
  const match = expenses.find((expense) => isInBooks(row, expense));
  const status = statusOfRoute(row);
  const isDone = match !== undefined || row.file.fileMarkedPosted === true;
  return {
    ...bare,
    status: status === 'not_posted' && isDone ? 'posted_ok' : status,
    onTruck: row.truckLabel || row.routeId ? match !== undefined : undefined,
    ...(match && {
      matchedExpenseId: match.id,
      systemQty: match.qty,
      systemUnitPrice: match.unitPrice,
      systemTotal: match.total,
    }),
  };
}

function byDay(expenses: Expenses): ReadonlyMap<string, Expenses> {
  const days = new Map<string, BookedExpense[]>();
  for (const expense of expenses) {
    const ofDay = days.get(expense.day);
    if (ofDay) ofDay.push(expense);
    else days.set(expense.day, [expense]);
  }
  return days;
}

/** An expense stands for one line only: of two fills on one day, the books may hold the first. */
function matchRows(rows: readonly ExpenseImportRow[], expenses: Expenses): ReadonlyMap<number, BookedExpense> {
  const days = byDay(expenses);
  const taken = new Set(rows.flatMap((row) => (row.isBooked && row.matchedExpenseId) || []));
  const matches = new Map<number, BookedExpense>();
  const isSame = (row: ExpenseImportRow, expense: BookedExpense) =>
    hasSameTotal(row, expense) && expense.qty === row.file.qty;
  for (const fits of [isSame, () => true]) {
    for (const [position, row] of rows.entries()) {
      if (matches.has(position) || (row.isBooked && row.matchedExpenseId) || !fileMathOk(row)) continue;
      const match = days
        .get(row.file.expenseDate)
        ?.find((expense) => !taken.has(expense.id) && fits(row, expense) && isInBooks(row, expense));
      if (!match) continue;
      taken.add(match.id);
      matches.set(position, match);
    }
  }
  return matches;
}

/** Compares all lines with the books, and with each other. */
export function analyseRows(open: ExpenseImportSession): ExpenseImportSession {
  const matches = matchRows(open.rows, open.systemExpenses);
  const firstOf = new Map<string, number>();
  const rows = open.rows.map((row, position): ExpenseImportRow => {
    const match = matches.get(position);
    const known = row.isBooked ? row : applyTruckExpenseAnalysis(row, match ? [match] : []);
    const key = requestKey(known);
    const sameAs = key && !isRowAlreadyPosted(known) ? firstOf.get(key) : undefined;
    const isLeftOut = known.file.fileMarkedPosted || (known.isSkipped && !isRowAlreadyPosted(known));
    if (key && !isLeftOut && !firstOf.has(key)) firstOf.set(key, position);
    return { ...known, sameAs };
  });
  return { ...open, rows };
}

function similarOnDate(row: ExpenseImportRow, ofDay: Expenses): readonly SimilarExpense[] {
  const others = ofDay.filter((expense) => !isOnTruck(row, expense));
  const sameQuantity = others.filter(({ qty }) => qty > 0 && qty === row.file.qty);
  const sameType = others.filter(
    (expense) =>
      expense.typeName && !sameQuantity.includes(expense) && typesFit(expense.typeName, row.file.expenseTypeName),
  );
  const found = new Map<string, SimilarExpense>();
  for (const { truck, typeName, qty, unitPrice, total, supplierName, routeDetail } of [...sameQuantity, ...sameType]) {
    const typeLabel = typeName || row.file.expenseTypeName;
    const key = [truck, qty, typeLabel, unitPrice].join('|');
    const similar = { truck: truck || '—', typeLabel, unitPrice, total, supplierName, routeDetail };
    if (!found.has(key)) found.set(key, { ...similar, qty: qty || row.file.qty });
    if (found.size === MOST_SIMILAR) break;
  }
  return [...found.values()];
}

/** What was booked for other trucks on the day of each line: it may have been meant for this one. */
export function withSimilar(rows: readonly ExpenseImportRow[], expenses: Expenses): readonly ExpenseImportRow[] {
  const days = byDay(expenses);
  return rows.map((row) => ({ ...row, similarOnDate: similarOnDate(row, days.get(row.file.expenseDate) ?? []) }));
}

/** Finds the trips of all lines anew, but of those that are in the books. */
export function reResolveRoutesInSession(open: ExpenseImportSession): ExpenseImportSession {
  const { routesCatalog } = open;
  const rows = open.rows.map((row) =>
    row.status === 'posted_ok' ? row : resolveRouteByTruckAndDate(row, routesCatalog),
  );
  return analyseRows({ ...open, rows });
}
