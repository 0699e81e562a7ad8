import { mapInSlices } from '@/core/actions/runInSlices';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { memoizeByText } from '@/core/text/memoizeByText';
import { addCalendarDays } from '@/core/time/calendarDays';
import { readCostKind } from '@/records/expenses/costKind';
import { normalizeAssistantText } from '@/records/matching/assistantText';
import { normTruckPlate } from '@/records/trucks/plates';
import { markBookedBankCharges } from './bankChargeRows';
import {
  type BookedExpense,
  type ExpenseImportRow,
  type ExpenseImportSession,
  isRowAlreadyPosted,
  type SimilarExpense,
} from './importTypes';
import { isSameMonthlyCost } from './monthlyLines';
import { requestKey } from './requestKey';
import { isSameTruck, readLinePlate, resolveRouteByTruckAndDate, unbookedRowStatus } from './routeResolution';
import { typeKey } from './typeNames';

type Expenses = readonly BookedExpense[];

const MOST_SIMILAR = 5;

/** Each line is compared with many expenses, most of them of the same suppliers. */
const nameKey = memoizeByText(normalizeAssistantText);

/** Prices are whole shillings, so quantity times price may differ slightly from the total. */
function isNear(amount: number, expected: number): boolean {
  return Math.abs(amount - expected) <= Math.max(2, Math.round(expected * 0.01));
}

function fileMathOk({ file }: ExpenseImportRow): boolean {
  // Amounts in other currencies have to be converted to shillings first.
  return !file.currency && !file.doubt && isNear(file.total, file.qty * file.unitPrice);
}

function typesFit(one: string, other: string): boolean {
  const [a, b] = [typeKey(one), typeKey(other)];
  return a.includes(b) || b.includes(a);
}

function isOnTruck(row: ExpenseImportRow, expense: BookedExpense): boolean {
  if (row.routeId && expense.routeId === row.routeId) return true;
  const plate = readLinePlate(row.file) || normTruckPlate(row.routeId && row.truckLabel);
  return plate !== '' && isSameTruck(plate, expense.truck);
}

function hasSameQuantity({ file }: ExpenseImportRow, { qty }: BookedExpense): boolean {
  return qty > 1 && qty === file.qty;
}

function hasSameTotal({ file, dollars: written }: ExpenseImportRow, { total, dollars }: BookedExpense): boolean {
  // Dollars are compared directly, because their amounts in shillings depend on the day's rate.
  return written && dollars ? written.total === dollars : total > 0 && isNear(total, file.total);
}

/** True if this expense is the given line. Truck or trip, day and type have to match, and the total or the litres. */
function isInBooks(row: ExpenseImportRow, expense: BookedExpense): boolean {
  if (row.monthly) return isSameMonthlyCost(row, expense);
  return (
    expense.day === row.file.expenseDate &&
    (hasSameTotal(row, expense) || hasSameQuantity(row, expense)) &&
    !isOfOther(row, expense) &&
    // The books may call an insurance "Comprehensive cover".
    (expense.isMonthly || isOfType(row, expense) || isSameCost(row, expense)) &&
    isOnTruck(row, expense)
  );
}

/**
 * The same amount is the same cost, whatever its name. Only another supplier's toll may cost as much as the parking
 * fee.
 */
function isSameCost(
  { file, expenseTypeLabel, supplierId, supplierLabel = '' }: ExpenseImportRow,
  expense: BookedExpense,
) {
  const [own, booked] = [supplierLabel, expense.supplierName].map(nameKey);
  const isOfSame = supplierId !== undefined && own !== '' && own === booked;
  const [kind, other] = [
    readCostKind(expenseTypeLabel) ?? readCostKind(file.description),
    readCostKind(expense.typeName),
  ];
  return expense.total === file.total && (isOfSame || !kind || !other || kind === other);
}

function isOfType({ file, expenseTypeLabel }: ExpenseImportRow, { typeName }: BookedExpense): boolean {
  return typesFit(typeName, file.expenseTypeName) || typesFit(typeName, expenseTypeLabel);
}

/** Sets a line's status from its match in the books. */
function applyTruckExpenseAnalysis(row: ExpenseImportRow, expenses: Expenses): ExpenseImportRow {
  const bare = {
    ...row,
    onTruck: undefined,
    matchedExpenseId: undefined,
    systemQty: undefined,
    systemUnitPrice: undefined,
    systemTotal: undefined,
  };
  if (row.order) return { ...bare, status: 'posted_ok', systemTotal: row.order.total };
  if (!fileMathOk(row)) return { ...bare, status: 'file_math_error' };
  const match = expenses.find((expense) => isInBooks(row, expense));
  const status = unbookedRowStatus(row);
  const isDone = match !== undefined || row.file.fileMarkedPosted === true;
  return {
    ...bare,
    status: (status === 'not_posted' && isDone) || match?.isMonthly ? 'posted_ok' : status,
    onTruck: row.truckLabel || row.routeId ? match !== undefined : undefined,
    ...(match && {
      matchedExpenseId: match.id,
      systemQty: match.qty,
      systemUnitPrice: match.unitPrice,
      systemTotal: match.total,
    }),
  };
}

function groupedBy<Key>(expenses: Expenses, keyOf: (expense: BookedExpense) => Key): ReadonlyMap<Key, Expenses> {
  const groups = new Map<Key, BookedExpense[]>();
  for (const expense of expenses) {
    const group = groups.get(keyOf(expense));
    if (group) group.push(expense);
    else groups.set(keyOf(expense), [expense]);
  }
  return groups;
}

const byDay = (expenses: Expenses) => groupedBy(expenses, ({ day }) => day);

/**
 * Each expense matches only one line. If a truck has refuelled twice, the books may have only the first fill. `taken`
 * has the ids of all matched expenses, and of those that this import has booked.
 */
function matchRows(rows: readonly ExpenseImportRow[], expenses: Expenses) {
  const days = byDay(expenses);
  const taken = new Set(rows.flatMap((row) => (row.isBooked && row.matchedExpenseId) || []));
  const matches = new Map<number, BookedExpense>();
  const isSame = (row: ExpenseImportRow, expense: BookedExpense) =>
    hasSameTotal(row, expense) && expense.qty === row.file.qty;
  const isNamedSame = (row: ExpenseImportRow, expense: BookedExpense) => isSame(row, expense) && isOfType(row, expense);
  const possible = rows.map((row): Expenses => {
    if ((row.isBooked && row.matchedExpenseId) || !fileMathOk(row)) return [];
    const compared = row.monthly ? expenses : days.get(row.file.expenseDate);
    return compared?.filter((expense) => isInBooks(row, expense)) ?? [];
  });
  for (const fits of [isNamedSame, isSame, isOfType, () => true]) {
    for (const [position, row] of rows.entries()) {
      const match = matches.has(position)
        ? undefined
        : possible[position]?.find((expense) => !taken.has(expense.id) && fits(row, expense));
      if (!match) continue;
      taken.add(match.id);
      matches.set(position, match);
    }
  }
  return { matches, taken };
}

/** An undated line may be up to two weeks old. Others may be booked two days before or after their date. */
const DAYS_BEFORE = 14;
const DAYS_AROUND = 2;
const DAILY: ReadonlySet<string> = new Set(['parking', 'toll']);

export function possibleBookingDays({ expenseDate, isUndated }: ExpenseImportRow['file']): readonly string[] {
  const before = isUndated ? DAYS_BEFORE : DAYS_AROUND;
  const after = isUndated ? 0 : DAYS_AROUND;
  return Array.from({ length: before + after + 1 }, (_, at) => addCalendarDays(expenseDate, after - at));
}

function isOfOther({ supplierId, supplierLabel = '' }: ExpenseImportRow, { supplierName }: BookedExpense): boolean {
  const [own, booked] = [supplierLabel, supplierName].map(nameKey);
  return supplierId !== undefined && Boolean(own && booked) && own !== booked;
}

/**
 * True if the difference may be a mistake. With the same supplier it may be larger, because garages accept less than
 * they bill.
 */
function isAboutAsMuch(
  { file, supplierLabel = '' }: ExpenseImportRow,
  { total, supplierName }: BookedExpense,
): boolean {
  const isOfSame = supplierLabel !== '' && nameKey(supplierLabel) === nameKey(supplierName);
  return Math.abs(total - file.total) <= file.total * (isOfSame ? 0.3 : 0.1);
}

/** Finds an expense that may be this line, although its day, supplier or amount differs. */
function likeInBooks(row: ExpenseImportRow, expenses: Expenses, taken: ReadonlySet<string>): BookedExpense | undefined {
  const isLike = (expense: BookedExpense) => {
    if (expense.day === row.file.expenseDate) {
      if (!isOfOther(row, expense)) return isAboutAsMuch(row, expense);
      return hasSameQuantity(row, expense) || hasSameTotal(row, expense);
    }
    // Parking and tolls cost the same every day, so an equal amount on another day means nothing.
    const isDaily = !row.file.isUndated && DAILY.has(readCostKind(row.expenseTypeLabel) ?? '');
    return expense.total === row.file.total && !isDaily && possibleBookingDays(row.file).includes(expense.day);
  };
  return expenses.find(
    (expense) => !taken.has(expense.id) && isLike(expense) && isOfType(row, expense) && isOnTruck(row, expense),
  );
}

function withLikeInBooks(row: ExpenseImportRow, expenses: Expenses, taken: ReadonlySet<string>): ExpenseImportRow {
  const { maybeBooked: _, ...bare } = row;
  const isOpen = row.status === 'not_posted' && !row.isNew && !row.monthly;
  const before = expenses.find(({ id }) => id === row.wasExpenseId && !taken.has(id));
  const like = isOpen ? (before ?? likeInBooks(row, expenses, taken)) : undefined;
  if (!like) return bare;
  return { ...bare, status: 'maybe_posted', maybeBooked: factsOf(like) };
}

function factsOf({ day, supplierName, qty, total }: BookedExpense): string {
  return [day, supplierName, `Qty ${qty}`, formatMoneyWhole(total)].filter(Boolean).join(' · ');
}

/** The books may have a garage's whole bill as one expense, with or without what was paid in advance. */
function withWholeInBooks(
  rows: readonly ExpenseImportRow[],
  expenses: Expenses,
  taken: ReadonlySet<string>,
): readonly ExpenseImportRow[] {
  const open = rows.filter(({ status, isNew, monthly }) => status === 'not_posted' && !isNew && !monthly);
  const [first, another] = open;
  const isOfOneTruck = new Set(open.map(({ file }) => readLinePlate(file))).size === 1;
  if (!first || !another || !isOfOneTruck) return rows;
  const sum = open.reduce((all, { file }) => all + file.total, 0);
  const paid = rows.flatMap(({ file }) => file.credits ?? []).reduce((all, { total }) => all + total, 0);
  const days = possibleBookingDays(first.file);
  const whole = expenses.find(
    (expense) =>
      !taken.has(expense.id) &&
      days.includes(expense.day) &&
      [sum, sum - paid].some((total) => isNear(expense.total, total)) &&
      open.some((row) => isOfType(row, expense)) &&
      isOnTruck(first, expense),
  );
  return whole
    ? rows.map((row) => (open.includes(row) ? { ...row, status: 'maybe_posted', maybeBooked: factsOf(whole) } : row))
    : rows;
}

export function updateImportRowStatuses(open: ExpenseImportSession): ExpenseImportSession {
  const { matches, taken } = matchRows(open.rows, open.systemExpenses);
  const ofDays = byDay(open.systemExpenses);
  const ofTotals = groupedBy(open.systemExpenses, ({ total }) => total);
  const firstOf = new Map<string, number>();
  const rows = open.rows.map((row, position): ExpenseImportRow => {
    const match = matches.get(position);
    const compared = row.isBooked ? row : applyTruckExpenseAnalysis(row, match ? [match] : []);
    const { expenseDate, total } = row.file;
    const wasExpenseId = match ? undefined : (row.matchedExpenseId ?? row.wasExpenseId);
    const known = withLikeInBooks(
      { ...compared, wasExpenseId },
      [...(ofDays.get(expenseDate) ?? []), ...(ofTotals.get(total) ?? [])],
      taken,
    );
    const key = requestKey(known);
    const sameAs = key && !isRowAlreadyPosted(known) ? firstOf.get(key) : undefined;
    const isLeftOut = known.file.fileMarkedPosted || (known.isSkipped && !isRowAlreadyPosted(known));
    if (key && !isLeftOut && !firstOf.has(key)) firstOf.set(key, position);
    return { ...known, sameAs };
  });
  const compared = withWholeInBooks(rows, open.systemExpenses, taken);
  return { ...open, rows: markBookedBankCharges(compared, open.withdrawals) };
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
    const typeLabel = typeName || 'aina haijaandikwa';
    const key = [truck, qty, typeLabel, unitPrice].join('|');
    const similar = { truck: truck || '—', typeLabel, unitPrice, total, supplierName, routeDetail };
    if (!found.has(key)) found.set(key, { ...similar, qty: qty || row.file.qty });
    if (found.size === MOST_SIMILAR) break;
  }
  return [...found.values()];
}

/** Adds similar expenses of other trucks that day, because one may have been booked for the wrong truck. */
export function withSimilarExpenses(
  rows: readonly ExpenseImportRow[],
  expenses: Expenses,
): Promise<readonly ExpenseImportRow[]> {
  const days = byDay(expenses);
  return mapInSlices(rows, (row) => ({
    ...row,
    similarOnDate: similarOnDate(row, days.get(row.file.expenseDate) ?? []),
  }));
}

/** Finds the trips of all lines again, unless they are already in the books. */
export async function reResolveRoutesInSession(open: ExpenseImportSession): Promise<ExpenseImportSession> {
  const { routesCatalog } = open;
  const rows = await mapInSlices(open.rows, (row) =>
    row.status === 'posted_ok' ? row : resolveRouteByTruckAndDate(row, routesCatalog),
  );
  return updateImportRowStatuses({ ...open, rows });
}
