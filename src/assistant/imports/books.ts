import { mapInSlices, runInSlices } from '@/core/actions/runInSlices';
import { apiPath } from '@/core/http/apiPath';
import { hasErrorStatus } from '@/core/http/errorTests';
import { closeSubmission, getUnconfirmedSubmissions } from '@/core/http/submissionMemory';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { dedupeRows } from '@/core/server-calls/listCalls';
import { fetchCompleteList, fetchExpensesListPaged } from '@/core/server-calls/pagedLists';
import { addCalendarDays } from '@/core/time/calendarDays';
import { readExpense, readExpenseDay } from '@/records/expenses/expense';
import { monthlyIndirectAmount, readMonthlyExpenseTruckPlate } from '@/records/expenses/monthly/monthlyExpenses';
import { dateInRouteRange } from '@/records/invoices/route-invoices/invoiceRouteMatch';
import { truckPlatesMatch } from '@/records/trucks/plates';

import { possibleBookingDays, updateImportRowStatuses, withSimilarExpenses } from './expenseComparison';
import type { BookedExpense, ExpenseImportRow, ExpenseImportSession } from './importTypes';
import { withCompletePlate, withLikelyTruck } from './likelyTruck';
import { HALF_YEAR } from './monthlyLines';
import { requestKey } from './requestKey';
import { readLinePlate, readRouteDetailLabel, routePlate, storedRouteFields, withTripTruck } from './routeResolution';

type Rows = readonly JsonRecord[];

const PAGE_SIZE = 200;
const MOST_FAILURES = 4;
/** Older books are reloaded before posting, because colleagues book expenses, too. */
const FRESH_MS = 10 * 60_000;
const ROWS_AT_ONCE = 100;

/** What the server has booked on the days of a file, and all trips. */
export interface Books {
  readonly readAt: number;
  readonly expenses: readonly BookedExpense[];
  /** Names of monthly costs, such as "Truck insurance". */
  readonly monthlyNames: readonly string[];
  readonly isWhole: boolean;
  readonly routes: Rows;
}

type OnProgress = (progress: string) => void;

export function loadRows(token: string, path: string): Promise<Rows> {
  return fetchCompleteList(token, path);
}

function routeDetailOf(expense: JsonRecord): string {
  if (isJsonRecord(expense.route)) return readRouteDetailLabel(expense.route);
  const names = ['route_number', 'trip_number', 'initial_location', 'final_location'];
  return joinFilled(
    names.map((name) => fieldText(expense[name])),
    ' · ',
  );
}

function bookedExpense(row: JsonRecord): BookedExpense {
  const { id, day, routeId, truck, typeName, supplierName, quantity, unitPrice, total, totalUsd } = readExpense(row);
  return {
    id,
    day,
    routeId,
    truck,
    typeName,
    supplierName,
    routeDetail: routeDetailOf(row),
    qty: Math.round(quantity ?? 0),
    unitPrice: Math.round(unitPrice ?? 0),
    total: Math.round(total ?? 0),
    ...(totalUsd && { dollars: totalUsd }),
  };
}

/** Monthly costs of trucks, such as insurance. Empty if the user's role may not see them. */
async function readMonthly(token: string): Promise<readonly BookedExpense[]> {
  const rows = await loadRows(token, '/monthly-expenses').catch((error: unknown) => {
    if (hasErrorStatus(error, 403, 404)) return [];
    throw error;
  });
  return rows.map((row) => ({
    ...bookedExpense(row),
    typeName: fieldText(row.expense_name),
    month: Number(row.month) || Number(readExpenseDay(row).slice(5, 7)),
    truck: readMonthlyExpenseTruckPlate(row),
    total: Math.round(monthlyIndirectAmount(row)),
    isMonthly: true as const,
  }));
}

function ofDays(rows: Rows, days: ReadonlySet<string>): Promise<readonly BookedExpense[]> {
  return runInSlices(
    (function* () {
      const found: BookedExpense[] = [];
      for (const [at, row] of rows.entries()) {
        if (days.has(readExpenseDay(row))) found.push(bookedExpense(row));
        if (at % ROWS_AT_ONCE === 0) yield;
      }
      return found;
    })(),
  );
}

/** Loads all expenses. After a lost connection, continues with the next page. */
async function readExpenses(token: string, onProgress?: OnProgress) {
  let rows: Rows = [];
  for (let failures = 0; ; ) {
    const read = fetchExpensesListPaged(token, {
      limit: PAGE_SIZE,
      maxPages: Number.POSITIVE_INFINITY,
      offset: rows.length,
      onPage: (page) => {
        const count = [rows.length + page.rows.length, page.paging?.matched].filter(Boolean).join(' / ');
        onProgress?.(`Ninasoma expense zilizopo kwenye mfumo: ${count}…`);
      },
    });
    const list = await (rows.length > 0 ? read.catch(() => null) : read);
    const known = rows.length;
    rows = dedupeRows([...rows, ...(list?.rows ?? [])], (row) => fieldText(row?.id));
    if (rows.length === known) failures += 1;
    if (list?.complete || failures === MOST_FAILURES) return { rows, isWhole: list?.complete === true };
  }
}

/** Loads what the file is compared with. An expense that is missing here could be booked twice. */
export async function loadBooks(
  token: string,
  lines: readonly Pick<ExpenseImportRow, 'file'>[],
  { supplierId, onProgress }: { readonly supplierId?: string; readonly onProgress?: OnProgress } = {},
): Promise<Books> {
  const readAt = Date.now();
  const ofSupplier = supplierId
    ? loadRows(token, apiPath`/expenses/suppliers/${supplierId}`).catch(() => [])
    : Promise.resolve([]);
  const days = new Set(lines.flatMap(({ file }) => possibleBookingDays(file)));
  const [list, routes, others, monthly] = await Promise.all([
    readExpenses(token, onProgress),
    loadRows(token, '/routes'),
    ofSupplier,
    readMonthly(token),
  ]);
  const known = new Set(list.rows.map(({ id }) => fieldText(id)));
  const added = others.filter(({ id }) => fieldText(id) && !known.has(fieldText(id)));
  // A list may be about an earlier month than its day: "Bima za Novemba" (insurances of November).
  const [firstDay = ''] = [...days].sort();
  const since = addCalendarDays(firstDay, -HALF_YEAR);
  const ofMonths = monthly.filter(({ day }) => day >= since);
  const expenses = [...(await ofDays([...list.rows, ...added], days)), ...ofMonths];
  const monthlyNames = [...new Set(monthly.map(({ typeName }) => typeName).filter(Boolean))];
  return { readAt, expenses, monthlyNames, isWhole: list.isWhole, routes };
}

/** Compares the lines with the books. The import stores only expenses and trips of its own trucks and days. */
export async function compareWithBooks(
  imported: ExpenseImportSession,
  { readAt, expenses, isWhole, routes }: Books,
  change: (
    open: ExpenseImportSession,
  ) => ExpenseImportSession | Promise<ExpenseImportSession> = updateImportRowStatuses,
): Promise<ExpenseImportSession> {
  const rows = await mapInSlices(imported.rows, (row) =>
    withLikelyTruck(withTripTruck(withCompletePlate(row, routes), routes), routes),
  );
  const open = { ...imported, rows };
  const plates = [...new Set(open.rows.map(({ file }) => readLinePlate(file)).filter(Boolean))];
  const days = [...new Set(open.rows.map(({ file }) => file.expenseDate))];
  const routesCatalog = routes
    .filter((route) => plates.some((plate) => truckPlatesMatch(plate, routePlate(route))))
    .filter((route) => days.some((day) => dateInRouteRange(day, route)))
    .map(storedRouteFields);
  const routeIds = new Set(routesCatalog.map(({ id }) => fieldText(id)));
  const isNamed = (truck: string) => plates.some((plate) => truckPlatesMatch(plate, truck));
  const trucks = new Set([...new Set(expenses.map(({ truck }) => truck))].filter(isNamed));
  const isOfFile = ({ routeId, truck }: BookedExpense) => routeIds.has(routeId) || trucks.has(truck);
  const compared = await change({
    ...open,
    days,
    routesCatalog,
    systemExpenses: expenses.filter(isOfFile),
    booksReadAt: readAt,
    booksAreWhole: isWhole,
  });
  return { ...compared, rows: await withSimilarExpenses(compared.rows, expenses) };
}

/** True if the line was sent, but is still unconfirmed. */
export function isRowUnconfirmed(row: ExpenseImportRow): boolean {
  const key = requestKey(row);
  return key !== null && getUnconfirmedSubmissions().some((open) => open.key === key);
}

/** True if lines can be posted without reloading the books. */
export function areBooksFresh({ rows, days, booksReadAt, booksAreWhole }: ExpenseImportSession): boolean {
  const isKnown = rows.every(({ file }) => days.includes(file.expenseDate));
  return booksAreWhole && isKnown && Date.now() - booksReadAt < FRESH_MS && !rows.some(isRowUnconfirmed);
}

/** Reloads the books. Lines that were sent, but not counted yet, count as booked if they are found there. */
export async function reloadBooks(open: ExpenseImportSession, token: string): Promise<ExpenseImportSession> {
  const supplierId = open.isStatement && open.supplierId;
  const books = await loadBooks(token, open.rows, { supplierId: supplierId || undefined });
  const unconfirmed = open.rows.flatMap((row, at) => (!row.isBooked && isRowUnconfirmed(row) ? at : []));
  const sent = new Set([...unconfirmed, ...(open.sending ?? [])]);
  const next = await compareWithBooks(open, books);
  // Nothing is posted now, and the next reload finds all lines.
  if (!next.booksAreWhole) return next;
  let posted = open.posted;
  const rows = await Promise.all(
    next.rows.map(async (row, at) => {
      if (!sent.has(at) || !(row.isBooked || row.matchedExpenseId)) return row;
      posted += 1;
      await closeSubmission(requestKey(row) ?? '');
      return { ...row, isBooked: true as const };
    }),
  );
  return { ...next, rows, posted, sending: undefined };
}

export const INCOMPLETE_BOOKS_MESSAGE =
  '⚠ Hakuna kilichorekodiwa, kwa sababu hatukuweza kuona expense zote zilizopo kwenye mfumo. Huenda baadhi ya mistari hii ilisharekodiwa zamani. ' +
  'Sema "post zote" kujaribu tena.';
