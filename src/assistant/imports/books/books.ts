import type {
  BookedExpense,
  ExpenseImportRow,
  ExpenseImportSession,
  OwedExpense,
} from '@/assistant/imports/importTypes';
import { withLikelyTruck, withWholePlate } from '@/assistant/imports/trucks/likelyTruck';
import {
  keptOfRoute,
  plateOfLine,
  readRouteDetailLabel,
  routePlate,
  withTruckOfTrip,
} from '@/assistant/imports/trucks/routeResolution';
import { unlessRefused } from '@/assistant/imports/unlessRefused';
import type { Due } from '@/assistant/money/booking/dues';
import type { BookedPayment } from '@/assistant/money/booking/paymentsInBooks';
import { duesAround } from '@/assistant/money/booking/readDues';
import { paymentsAround } from '@/assistant/money/booking/readPayments';
import { runInSlices } from '@/core/actions/runInSlices';
import { apiPath } from '@/core/http/apiPath';
import { fetchAuthedResource } from '@/core/http/authedCalls';
import { normalizeApiListResponse } from '@/core/http/envelope';
import { closeSubmission, openSubmissions } from '@/core/http/submissionMemory';
import { fieldText, isJsonRecord, type JsonRecord } from '@/core/json/jsonRecord';
import { joinFilled } from '@/core/json/recordFields';
import { dedupeRows } from '@/core/server-calls/listCalls';
import { fetchExpensesListPaged } from '@/core/server-calls/pagedLists';
import { businessDay } from '@/core/time/businessTime';
import { addCalendarDays } from '@/core/time/calendarDays';
import { LONGEST_OWED_DAYS } from '@/records/expenses/booking/owedCost';
import { readExpense, readExpenseDay } from '@/records/expenses/expense';
import { isRouteExpenseSupplierPayable, routeExpenseUnpaidBalanceTzs } from '@/records/expenses/expenseBalance';
import { readExpenseRowCalled } from '@/records/expenses/expenseNames';
import { readExpenseSupplierId } from '@/records/expenses/expensePayment';
import {
  monthlyIndirectAmount,
  monthlyPaidAmount,
  readMonthlyExpenseTruckPlate,
} from '@/records/expenses/monthly/monthlyExpenses';
import { dateInRouteRange } from '@/records/invoices/route-invoices/invoiceRouteMatch';
import { truckPlatesMatch } from '@/records/trucks/plates';
import { type UsualCosts, usualCosts } from './beyondUsual';
import { analyseRows, daysOfLine, withSimilar } from './expenseComparison';
import { requestKey } from './requestKey';

type Rows = readonly JsonRecord[];
type Lines = readonly Pick<ExpenseImportRow, 'file'>[];

const PAGE_SIZE = 200;
const MOST_FAILURES = 4;
/** Colleagues book, too: what was read before that is read again before anything is posted. */
const FRESH_MS = 10 * 60_000;
const ROWS_AT_ONCE = 100;

/** What the server holds for some days. */
export interface Books {
  readonly readAt: number;
  readonly expenses: readonly BookedExpense[];
  /** Of what trucks cost by the month. */
  readonly monthlyNames: readonly string[];
  readonly owed: readonly OwedExpense[];
  readonly usual?: UsualCosts;
  readonly isWhole: boolean;
  readonly routes: Rows;
  /** What has left the company's accounts around the days of the lines, but for costs of trucks. */
  readonly payments: readonly BookedPayment[];
  /** What was due around them. */
  readonly bills: readonly Due[];
}

/** Is told how many expenses have come. */
type OnProgress = (progress: string) => void;

export async function readList(token: string, path: string): Promise<Rows> {
  return normalizeApiListResponse(await fetchAuthedResource(path, token));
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
  const { id, day, routeId, truck, supplierName, quantity, unitPrice, total, totalUsd, accountId } = readExpense(row);
  return {
    id,
    day,
    routeId,
    truck,
    typeName: readExpenseRowCalled(row),
    supplierName,
    routeDetail: routeDetailOf(row),
    qty: Math.round(quantity ?? 0),
    unitPrice: Math.round(unitPrice ?? 0),
    total: Math.round(total ?? 0),
    ...(totalUsd && { dollars: totalUsd }),
    ...(accountId && { accountId }),
  };
}

/** What the company still owes to suppliers, also of other days: a paper may be its payment. */
const owedExpense = (row: JsonRecord): OwedExpense => ({
  ...bookedExpense(row),
  unpaid: routeExpenseUnpaidBalanceTzs(row),
  supplierId: readExpenseSupplierId(row),
});

const MOST_PAID = 8;

/** What the papers among some lines may have paid before, with the days on which that was. */
async function paidByPapers(token: string, lines: Lines, rows: Rows): Promise<readonly OwedExpense[]> {
  const papers = lines.filter(({ file }) => file.paidFor);
  const mayBePaid = ({ day, truck, total, unpaid, supplierId }: OwedExpense) =>
    supplierId !== '' &&
    papers.some(({ file }) => {
      const isItsSum = unpaid === 0 ? file.total === total : file.total <= total - unpaid;
      return isItsSum && day < file.expenseDate && truckPlatesMatch(plateOfLine(file), truck);
    });
  const paid = papers.length > 0 ? rows.map(owedExpense).filter(mayBePaid).slice(0, MOST_PAID) : [];
  return Promise.all(
    paid.map(async (cost) => {
      const payments = await readList(token, apiPath`/expense-payments/expense/${cost.id}`).catch(() => []);
      const parts = payments.map(({ payment_date, amount_paid }) => ({
        day: fieldText(payment_date).slice(0, 10),
        amount: Number(amount_paid),
      }));
      return { ...cost, unpaid: 0, paidOn: parts };
    }),
  );
}

/** What is owed for costs of the last months, and what papers have paid of them. */
async function readOwed(token: string, lines: Lines, rows: Rows): Promise<readonly OwedExpense[]> {
  const [first = ''] = lines.map(({ file }) => file.expenseDate).sort();
  const recent = rows.filter((row) => readExpenseDay(row) >= addCalendarDays(first, -LONGEST_OWED_DAYS));
  const owed = recent.filter(isRouteExpenseSupplierPayable).map(owedExpense);
  return [...owed, ...(await paidByPapers(token, lines, recent))];
}

/** What trucks cost by the month: suppliers bill it together with the rest. A role that may not see it books without. */
async function readMonthly(token: string): Promise<readonly BookedExpense[]> {
  const rows = await unlessRefused(readList(token, '/monthly-expenses'), []);
  return rows.map((row) => ({
    ...bookedExpense(row),
    typeName: fieldText(row.expense_name),
    month: Number(row.month) || Number(readExpenseDay(row).slice(5, 7)),
    truck: readMonthlyExpenseTruckPlate(row),
    total: Math.round(monthlyIndirectAmount(row)),
    unpaid: Math.round(monthlyIndirectAmount(row) - monthlyPaidAmount(row)),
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

/** All expenses, as many as there are, also those that lists hide: their money has left its account. On a bad line it goes on from where the last page came. */
async function readExpenses(token: string, onProgress?: OnProgress) {
  let rows: Rows = [];
  for (let failures = 0; ; ) {
    const read = fetchExpensesListPaged(token, {
      includeQa: true,
      limit: PAGE_SIZE,
      maxPages: Number.POSITIVE_INFINITY,
      offset: rows.length,
      onPage: (page) => {
        const count = [rows.length + page.rows.length, page.paging?.matched].filter(Boolean).join(' / ');
        onProgress?.(`Ninasoma matumizi ya mfumo: ${count}…`);
      },
    });
    const list = await (rows.length > 0 ? read.catch(() => null) : read);
    const known = rows.length;
    rows = dedupeRows([...rows, ...(list?.rows ?? [])], (row) => fieldText(row?.id));
    if (rows.length === known) failures += 1;
    if (list?.complete || failures === MOST_FAILURES) return { rows, isWhole: list?.complete === true };
  }
}

function daysBetween(days: readonly string[]): ReadonlySet<string> {
  const [first = '', last = ''] = [days.toSorted()[0], days.toSorted().at(-1)];
  const all = new Set([first]);
  for (let day = first; day < last; all.add(day)) day = addCalendarDays(day, 1);
  return all;
}

/** What is missing here would be booked a second time. */
export async function readBooks(
  token: string,
  lines: Lines,
  { supplierId, onProgress }: { readonly supplierId?: string; readonly onProgress?: OnProgress } = {},
): Promise<Books> {
  const readAt = Date.now();
  const ofSupplier = supplierId
    ? readList(token, apiPath`/expenses/suppliers/${supplierId}`).catch(() => [])
    : Promise.resolve([]);
  const ofLines = new Set(lines.flatMap(({ file }) => daysOfLine(file)));
  // Their statement may leave out a day on which the books have something of them.
  const days = supplierId ? daysBetween([...ofLines]) : ofLines;
  const dated = lines.map(({ file }) => file.expenseDate);
  const [list, routes, others, monthly, payments, bills] = await Promise.all([
    readExpenses(token, onProgress),
    readList(token, '/routes'),
    ofSupplier,
    readMonthly(token),
    unlessRefused(paymentsAround(token, dated), []).catch(() => null),
    duesAround(token, dated).catch(() => null),
  ]);
  const known = new Set(list.rows.map(({ id }) => fieldText(id)));
  const added = others.filter(({ id }) => fieldText(id) && !known.has(fieldText(id)));
  const months = new Set([...days].map((day) => day.slice(0, 7)));
  const ofMonths = monthly.filter(({ day }) => months.has(day.slice(0, 7)));
  const expenses = [...(await ofDays([...list.rows, ...added], days)), ...ofMonths];
  const monthlyNames = [...new Set(monthly.map(({ typeName }) => typeName).filter(Boolean))];
  const owed = await readOwed(token, lines, list.rows);
  const usual = usualCosts([...list.rows.map(bookedExpense), ...monthly]);
  return {
    ...{ readAt, expenses, monthlyNames, owed, usual, routes },
    isWhole: list.isWhole && payments !== null && bills !== null,
    payments: (payments ?? []).filter(({ isCost }) => !isCost),
    bills: bills ?? [],
  };
}

/** The lines held against the books, of which only those of the file's trucks and days are kept. */
export function layBooks(
  imported: ExpenseImportSession,
  { readAt, expenses, owed, usual, isWhole, routes, payments, bills }: Books,
  change: (open: ExpenseImportSession) => ExpenseImportSession = analyseRows,
): ExpenseImportSession {
  const open = {
    ...imported,
    rows: imported.rows.map((row) => withLikelyTruck(withTruckOfTrip(withWholePlate(row, routes), routes), routes)),
  };
  const platesOf = ({ file, possibleTrucks = [] }: ExpenseImportRow) => [plateOfLine(file), ...possibleTrucks];
  const plates = [...new Set(open.rows.flatMap(platesOf).filter(Boolean))];
  const days = [...new Set(open.rows.map(({ file }) => file.expenseDate))];
  const routesCatalog = routes
    .filter((route) => plates.some((plate) => truckPlatesMatch(plate, routePlate(route))))
    // Where the trucks are today tells whether a day may have been misread.
    .filter((route) => [...days, businessDay()].some((day) => dateInRouteRange(day, route)))
    .map(keptOfRoute);
  const routeIds = new Set(routesCatalog.map(({ id }) => fieldText(id)));
  const isNamed = (truck: string) => plates.some((plate) => truckPlatesMatch(plate, truck));
  const trucks = new Set([...new Set(expenses.map(({ truck }) => truck))].filter(isNamed));
  const isOfFile = ({ routeId, truck }: BookedExpense) => routeIds.has(routeId) || trucks.has(truck);
  const compared = change({
    ...open,
    days,
    routesCatalog,
    systemExpenses: expenses.filter(isOfFile),
    owed: owed.filter(({ truck }) => isNamed(truck)),
    usual,
    payments,
    bills,
    booksReadAt: readAt,
    booksAreWhole: isWhole,
  });
  return { ...compared, rows: withSimilar(compared.rows, expenses) };
}

/** Sent, and nobody knows yet whether it is in the books. */
export function isInDoubt(row: ExpenseImportRow): boolean {
  const key = requestKey(row);
  return key !== null && openSubmissions().some((open) => open.key === key);
}

/** May lines be posted on what was read of the books? */
export function areBooksFresh({ rows, days, booksReadAt, booksAreWhole }: ExpenseImportSession): boolean {
  const isKnown = rows.every(({ file }) => days.includes(file.expenseDate));
  return booksAreWhole && isKnown && Date.now() - booksReadAt < FRESH_MS && !rows.some(isInDoubt);
}

/** Reads them again. What went out without an answer and is found in them, is booked. */
export async function refreshBooks(open: ExpenseImportSession, token: string): Promise<ExpenseImportSession> {
  const supplierId = open.isStatement && open.supplierId;
  const books = await readBooks(token, open.rows, { supplierId: supplierId || undefined });
  const doubtful = new Set(open.rows.flatMap((row, at) => (!row.isBooked && isInDoubt(row) ? at : [])));
  const next = layBooks(open, books);
  let posted = open.posted;
  const rows = await Promise.all(
    next.rows.map(async (row, at) => {
      if (!doubtful.has(at) || !row.matchedExpenseId) return row;
      posted += 1;
      await closeSubmission(requestKey(open.rows[at] ?? row) ?? '');
      return { ...row, isBooked: true as const };
    }),
  );
  return { ...next, rows, posted };
}

export const BOOKS_NOT_WHOLE =
  '⚠ Matumizi ya mfumo hayakusomeka yote, kwa hiyo hakuna kinachochapishwa: huenda baadhi ya mistari imo tayari. ' +
  'Sema "post zote" kujaribu tena.';
