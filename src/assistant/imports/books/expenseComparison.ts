import { isSameMonthly, STANDING } from '@/assistant/imports/cost-kinds/monthlyLines';
import { withPaymentsCompared } from '@/assistant/imports/cost-kinds/tillCharges';
import { withDebtsPaid } from '@/assistant/imports/debts/debtsPaid';
import {
  type BookedExpense,
  type ExpenseImportRow,
  type ExpenseImportSession,
  isRowAlreadyPosted,
  type SimilarExpense,
} from '@/assistant/imports/importTypes';
import { plateOfLine, resolveRouteByTruckAndDate, statusOfRoute } from '@/assistant/imports/trucks/routeResolution';
import { MOST_DAYS_APART } from '@/assistant/money/booking/paymentsInBooks';
import { isCostNamed } from '@/assistant/reading/costs/standingCosts';
import { formatMoneyWhole } from '@/core/money/moneyText';
import { addCalendarDays } from '@/core/time/calendarDays';
import { type CostKind, costKindIn } from '@/records/expenses/costKind';
import { withBeyondUsualAsked } from './beyondUsual';
import { withMileageAsked } from './mileageAsked';
import { fileNumberKeys, requestKey } from './requestKey';
import {
  hasSameQuantity,
  hasSameTotal,
  isNear,
  isOfOther,
  isOfSameSupplier,
  isOfType,
  isOnTruck,
  isSameCost,
  isSameWork,
  typesFit,
} from './sameCost';

type Expenses = readonly BookedExpense[];

const MOST_SIMILAR = 5;

function fileMathOk({ file }: ExpenseImportRow): boolean {
  // Only shillings are booked here. What the file's own sums don't prove, the books may.
  const isAsked = file.doubt !== undefined && file.doubt !== 'total' && file.doubt !== 'product';
  return !file.currency && !isAsked && isNear(file.total, file.qty * file.unitPrice);
}

/**
 * Do the books hold this line? Truck or trip, day and type have to fit, and the total or the litres: a toll says nothing
 * of the parking fee of that day, nor last month's diesel of today's.
 */
function isInBooks(row: ExpenseImportRow, expense: BookedExpense): boolean {
  if (row.monthly) return !row.isNew && isSameMonthly(row, expense);
  return (
    expense.day === row.file.expenseDate &&
    !isOfOther(row, expense) &&
    (hasSameTotal(row, expense) || hasSameQuantity(row, expense)) &&
    (isOfType(row, expense) ||
      (expense.isMonthly ? isStanding(row, expense) : isSameCost(row, expense) || isSameWork(row, expense))) &&
    isOnTruck(row, expense)
  );
}

/** They arise on the way. */
const OF_TRIPS: ReadonlySet<CostKind> = new Set(['fuel', 'allowance', 'toll', 'parking', 'escort', 'border']);

/** "Comprehensive cover" is what the books call an insurance; a driver's allowance is no subscription, nor parking a repair. */
function mayBeCalled({ file, expenseTypeLabel }: ExpenseImportRow, { typeName }: BookedExpense): boolean {
  const kind = costKindIn(expenseTypeLabel) ?? costKindIn(file.description);
  return !kind || !OF_TRIPS.has(kind) || kind === costKindIn(typeName);
}

const COVER = /\b(?:cover|comprehensive|third party)\b/i;

/** Nothing else that was bought for the truck on that day is her insurance, however much it cost. */
function isStanding(row: ExpenseImportRow, expense: BookedExpense): boolean {
  const { description } = row.file;
  const isCalledSo = [STANDING, COVER].some((words) => words.test(description));
  return mayBeCalled(row, expense) && (isCalledSo || isCostNamed(expense.typeName, description));
}

/** What the books say of one line, and what follows for it. */
function applyTruckExpenseAnalysis(row: ExpenseImportRow, match: BookedExpense | undefined): ExpenseImportRow {
  const bare = {
    ...row,
    onTruck: undefined,
    matchedExpenseId: undefined,
    systemQty: undefined,
    systemUnitPrice: undefined,
    systemTotal: undefined,
    systemUnpaid: undefined,
  };
  if (row.order) return { ...bare, status: 'posted_ok', systemTotal: row.order.total, systemUnpaid: row.order.unpaid };
  if (!fileMathOk(row)) return { ...bare, status: 'file_math_error' };
  const status = statusOfRoute(row);
  const isDone = match !== undefined || row.file.fileMarkedPosted === true;
  if (!isDone && row.file.doubt) return { ...bare, status: 'file_math_error' };
  return {
    ...bare,
    status: (status === 'not_posted' && isDone) || match?.isMonthly ? 'posted_ok' : status,
    onTruck: row.truckLabel || row.routeId ? match !== undefined : undefined,
    ...(match && {
      matchedExpenseId: match.id,
      systemQty: match.qty,
      systemUnitPrice: match.unitPrice,
      systemTotal: match.total,
      systemUnpaid: match.unpaid,
    }),
  };
}

export function groupedBy<Key>(expenses: Expenses, keyOf: (expense: BookedExpense) => Key): ReadonlyMap<Key, Expenses> {
  const groups = new Map<Key, BookedExpense[]>();
  for (const expense of expenses) {
    const group = groups.get(keyOf(expense));
    if (group) group.push(expense);
    else groups.set(keyOf(expense), [expense]);
  }
  return groups;
}

const byDay = (expenses: Expenses) => groupedBy(expenses, ({ day }) => day);

type Positions = readonly number[];

/** The lines of each invoice: what has no number goes on with the one above it, of the same truck and day. */
function billsIn(rows: readonly ExpenseImportRow[]): readonly Positions[] {
  const bills = new Map<string, number[]>();
  const lastNumbers = new Map<string, string>();
  for (const [position, row] of rows.entries()) {
    const { file, isNew, isBooked, monthly } = row;
    if (isNew || isBooked || monthly || !plateOfLine(file) || !fileMathOk(row)) continue;
    const ofDay = `${plateOfLine(file)} ${file.expenseDate}`;
    const number = file.documentNumber ?? lastNumbers.get(ofDay) ?? '';
    lastNumbers.set(ofDay, number);
    const key = `${ofDay} ${number}`;
    bills.set(key, [...(bills.get(key) ?? []), position]);
  }
  return [...bills.values()].filter(({ length }) => length > 1);
}

const rowsAt = (rows: readonly ExpenseImportRow[], positions: Positions) =>
  positions.flatMap((position) => rows[position] ?? []);
const sumOf = (rows: readonly ExpenseImportRow[]) => rows.reduce((sum, { file }) => sum + file.total, 0);

/** An expense stands for one line only: of two fills on one day, the books may hold the first. */
function matchRows(rows: readonly ExpenseImportRow[], expenses: Expenses): ReadonlyMap<number, BookedExpense> {
  const days = byDay(expenses);
  const taken = new Set(rows.flatMap((row) => (row.isBooked && row.matchedExpenseId) || []));
  const matches = new Map<number, BookedExpense>();
  const isSame = (row: ExpenseImportRow, expense: BookedExpense) =>
    hasSameTotal(row, expense) && expense.qty === row.file.qty;
  const isNamedSame = (row: ExpenseImportRow, expense: BookedExpense) => isSame(row, expense) && isOfType(row, expense);
  const isOpen = (position: number) => {
    const row = rows[position];
    return row && !matches.has(position) && !(row.isBooked && row.matchedExpenseId) && fileMathOk(row);
  };
  const matchLines = (fits: (row: ExpenseImportRow, expense: BookedExpense) => boolean) => {
    for (const [position, row] of rows.entries()) {
      if (!isOpen(position)) continue;
      const match = (row.monthly ? expenses : days.get(row.file.expenseDate))?.find(
        (expense) => !taken.has(expense.id) && fits(row, expense) && isInBooks(row, expense),
      );
      if (!match) continue;
      taken.add(match.id);
      matches.set(position, match);
    }
  };
  const matchBill = (positions: Positions) => {
    const bill = rowsAt(rows, positions);
    const [first] = bill;
    const whole = days
      .get(first?.file.expenseDate ?? '')
      ?.find(
        (expense) =>
          !taken.has(expense.id) &&
          Math.abs(expense.total - sumOf(bill)) < 1 &&
          bill.every((row) => isOfSameSupplier(row, expense) && isOnTruck(row, expense)) &&
          bill.some((row) => isOfType(row, expense)),
      );
    if (!whole || !positions.every(isOpen)) return;
    taken.add(whole.id);
    // Each line has its part of what the books have as one cost.
    for (const [at, { file }] of bill.entries()) {
      const { qty, unitPrice, total } = file;
      matches.set(positions[at] ?? -1, { ...whole, qty, unitPrice, total });
    }
  };
  matchLines(isNamedSame);
  matchLines(isSame);
  billsIn(rows).forEach(matchBill);
  matchLines(isOfType);
  matchLines(() => true);
  return matches;
}

/** A line without a day may be of the last weeks, and papers are entered some days before or after their own. */
const DAYS_BEFORE = 14;
const DAILY: ReadonlySet<string> = new Set(['parking', 'toll']);
/** They cost the same every day, and often as much as each other. */
const isDaily = (label: string) => DAILY.has(costKindIn(label) ?? '');

/** The days of the books that may have to do with a line. */
export function daysOfLine({ expenseDate, isUndated }: ExpenseImportRow['file']): readonly string[] {
  const before = isUndated ? DAYS_BEFORE : MOST_DAYS_APART;
  const after = isUndated ? 0 : MOST_DAYS_APART;
  return Array.from({ length: before + after + 1 }, (_, at) => addCalendarDays(expenseDate, after - at));
}

/** The pump says 1,100 litres, and the books 1,050: one of them may be wrong. A garage may have taken less than it bills. */
function isAboutAsMuch(row: ExpenseImportRow, expense: BookedExpense): boolean {
  const { total } = row.file;
  return Math.abs(expense.total - total) <= total * (isOfSameSupplier(row, expense) ? 0.3 : 0.1);
}

interface Known {
  /** Stand for other lines. */
  readonly taken: ReadonlySet<string>;
  /** All that the supplier has sold stands on it: what no line takes up may be one with another day. */
  readonly isStatement?: boolean;
}

/** What the books hold with another day, supplier or amount, and may be this line. */
function likeInBooks(
  row: ExpenseImportRow,
  expenses: Expenses,
  { taken, isStatement }: Known,
): BookedExpense | undefined {
  const days = daysOfLine(row.file);
  const isLike = (expense: BookedExpense) => {
    if (expense.day === row.file.expenseDate) {
      if (!isOfOther(row, expense)) return isAboutAsMuch(row, expense);
      return hasSameQuantity(row, expense) || hasSameTotal(row, expense);
    }
    const isNearby = days.includes(expense.day) || (isStatement && isOfSameSupplier(row, expense));
    return expense.total === row.file.total && isNearby && (row.file.isUndated || !isDaily(row.expenseTypeLabel));
  };
  // Whoever lists it may call it otherwise, or not at all: what a truck was paid tells more.
  const mayBeOfType = (expense: BookedExpense) =>
    isOfType(row, expense) ||
    (expense.total === row.file.total && !expense.isMonthly && ![row.expenseTypeLabel, expense.typeName].some(isDaily));
  // What a supplier got is no driver's allowance.
  const isOfDriver = ({ typeName, supplierName }: BookedExpense) =>
    Boolean(row.supplierId) && !supplierName && costKindIn(typeName) === 'allowance';
  return expenses.find(
    (expense) =>
      !taken.has(expense.id) &&
      isLike(expense) &&
      mayBeOfType(expense) &&
      isOnTruck(row, expense) &&
      !isOfDriver(expense),
  );
}

function withLikeInBooks(row: ExpenseImportRow, expenses: Expenses, known: Known): ExpenseImportRow {
  const { maybeBooked: _, ...bare } = row;
  const isOpen = (row.status === 'not_posted' || row.status === 'missing_type') && !row.isNew && !row.monthly;
  const before = expenses.find(({ id }) => id === row.wasExpenseId && !known.taken.has(id));
  const like = isOpen ? (before ?? likeInBooks(row, expenses, known)) : undefined;
  if (!like) return bare;
  const called = isOfType(row, like) ? '' : `${like.typeName} · `;
  return { ...bare, status: 'maybe_posted', maybeBooked: called + factsOf(like) };
}

export function factsOf({ day, supplierName, qty, total }: BookedExpense): string {
  return [day, supplierName, `Qty ${qty}`, formatMoneyWhole(total)].filter(Boolean).join(' · ');
}

/** A garage's bill of several lines may stand in the books as one cost: all of it, or what was still to be paid. */
function withBillsInBooks(
  rows: readonly ExpenseImportRow[],
  expenses: Expenses,
  taken: ReadonlySet<string>,
): readonly ExpenseImportRow[] {
  const isOpen = ({ status, isNew, monthly }: ExpenseImportRow) =>
    (status === 'not_posted' || status === 'maybe_posted') && !isNew && !monthly;
  const open = rows.flatMap((row, position) => (isOpen(row) ? position : []));
  const isOfOneTruck = new Set(rowsAt(rows, open).map(({ file }) => plateOfLine(file))).size === 1;
  const bills = [...(isOfOneTruck && open.length > 1 ? [open] : []), ...billsIn(rows)];
  const paid = rows.flatMap(({ file }) => file.credits ?? []).reduce((all, { total }) => all + total, 0);
  const next = [...rows];
  for (const positions of bills) {
    const bill = rowsAt(rows, positions);
    const [first] = bill;
    if (!first || !bill.every(isOpen)) continue;
    const sum = sumOf(bill);
    const days = daysOfLine(first.file);
    const whole = expenses.find(
      (expense) =>
        !taken.has(expense.id) &&
        (expense.day === first.file.expenseDate ||
          (days.includes(expense.day) && bill.every((row) => mayBeCalled(row, expense)))) &&
        [sum, sum - paid].some((total) => isNear(expense.total, total)) &&
        bill.some((row) => isOfType(row, expense)) &&
        isOnTruck(first, expense),
    );
    if (!whole) continue;
    for (const [at, row] of bill.entries()) {
      next[positions[at] ?? -1] = { ...row, status: 'maybe_posted', maybeBooked: factsOf(whole) };
    }
  }
  return next;
}

/** Compares all lines with the books, and with each other. */
export function analyseRows(session: ExpenseImportSession): ExpenseImportSession {
  const open = { ...session, rows: session.rows.map((row) => withBeyondUsualAsked(row, session.usual)) };
  const matches = matchRows(open.rows, open.systemExpenses);
  const taken = new Set([...matches.values()].map(({ id }) => id));
  const ofDays = byDay(open.systemExpenses);
  const ofTotals = groupedBy(open.systemExpenses, ({ total }) => total);
  const firstOf = new Map<string, number>();
  const fileNumberKey = fileNumberKeys(open.rows);
  const rows = open.rows.map((row, position): ExpenseImportRow => {
    const match = matches.get(position);
    const compared = row.isBooked ? row : applyTruckExpenseAnalysis(row, match);
    const { expenseDate, total } = row.file;
    const wasExpenseId = match ? undefined : (row.matchedExpenseId ?? row.wasExpenseId);
    const known = withLikeInBooks(
      { ...compared, wasExpenseId },
      [...(ofDays.get(expenseDate) ?? []), ...(ofTotals.get(total) ?? [])],
      {
        taken,
        isStatement: open.isStatement,
      },
    );
    const keys = [requestKey(known), fileNumberKey(known)].filter((key) => key !== null);
    const first = keys.map((key) => firstOf.get(key)).find((at) => at !== undefined);
    const sameAs = isRowAlreadyPosted(known) ? undefined : first;
    const isLeftOut = known.file.fileMarkedPosted || (known.isSkipped && !isRowAlreadyPosted(known));
    for (const key of isLeftOut ? [] : keys) if (!firstOf.has(key)) firstOf.set(key, position);
    return { ...known, sameAs };
  });
  const compared = withPaymentsCompared(withBillsInBooks(rows, open.systemExpenses, taken), open);
  return { ...open, rows: withMileageAsked(withDebtsPaid(compared, open.owed), open.mileage) };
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
