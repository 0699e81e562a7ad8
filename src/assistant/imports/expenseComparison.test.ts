import type { JsonRecord } from '@/core/json/jsonRecord';
import type { ExpenseFileRow } from '@/records/documents/expenseFileRow';

import { reResolveRoutesInSession } from './expenseComparison';
import type { BookedExpense, ExpenseImportRow, ExpenseImportSession } from './importTypes';

const LINE = {
  rowIndex: 0,
  expenseDate: '2026-04-10',
  description: 'Diesel',
  expenseTypeName: 'Diesel',
  qty: 200,
  unitPrice: 3000,
  total: 600_000,
  routeHint: '',
  truckHint: 'T 123 ABC',
  supplierName: '',
};
const ROUTE = {
  id: 'r1',
  truck_registration_number: 'T123ABC',
  start_date: '2026-04-01',
  end_date: '2026-04-10',
  trip_id: 't1',
  route_type: 'going',
  status: 'open',
};
const BOOKED: BookedExpense = {
  id: 'e1',
  day: '2026-04-10',
  routeId: 'r1',
  truck: 'T 123 ABC',
  typeName: 'Diesel',
  supplierName: 'PUMA',
  routeDetail: '',
  qty: 200,
  unitPrice: 3000,
  total: 600_000,
};

async function analyse(
  line: Partial<typeof LINE>,
  expenses: readonly BookedExpense[],
  routes: readonly JsonRecord[] = [ROUTE],
  supplier: Partial<ExpenseImportRow> = {},
): Promise<ExpenseImportRow | undefined> {
  return (await analyseAll([line], expenses, routes, supplier))[0];
}

async function analyseAll(
  lines: readonly Partial<ExpenseFileRow>[],
  expenses: readonly BookedExpense[],
  routes: readonly JsonRecord[] = [ROUTE],
  supplier: Partial<ExpenseImportRow> = {},
): Promise<readonly ExpenseImportRow[]> {
  const rows = lines.map((line): ExpenseImportRow => {
    const file = { ...LINE, ...line };
    return { file, status: 'not_posted', expenseTypeId: 'x', expenseTypeLabel: file.expenseTypeName, ...supplier };
  });
  const open: ExpenseImportSession = {
    postingId: 'p',
    fileName: 'Fuel.xlsx',
    rows,
    systemExpenses: expenses,
    routesCatalog: routes,
    days: [],
    booksReadAt: 0,
    booksAreWhole: true,
    index: 0,
    posted: 0,
    skipped: 0,
    oneByOneMode: false,
    awaitingBulkConfirm: false,
    awaitingRouteConfirm: false,
    awaitingConfirm: false,
  };
  return (await reResolveRoutesInSession(open)).rows;
}

test.each([
  ['the same expense', {}, {}, 'posted_ok'],
  ['as many litres at another price', {}, { unitPrice: 2900, total: 580_000 }, 'posted_ok'],
  ['fuel of another day', {}, { day: '2026-04-09', total: 598_000 }, 'not_posted'],
  ['the same amount of the day before', {}, { day: '2026-04-09' }, 'maybe_posted'],
  ['a little less fuel of that day', {}, { qty: 190, total: 570_000 }, 'maybe_posted'],
  [
    'it as a cost of the month',
    {},
    { typeName: 'Service contract', routeId: '', qty: 0, isMonthly: true as const },
    'posted_ok',
  ],
  ['fuel of another truck', {}, { truck: 'T 999 ZZZ', routeId: 'r9' }, 'not_posted'],
  ['a toll of that amount', {}, { typeName: 'Road toll' }, 'not_posted'],
  [
    'one parking fee of another amount',
    { qty: 1, unitPrice: 5000, total: 5000 },
    { qty: 1, total: 9000 },
    'not_posted',
  ],
])('the books hold %s', async (_, line, booked, status) => {
  expect((await analyse(line, [{ ...BOOKED, ...booked }]))?.status).toBe(status);
});

test('the same amount of the same supplier is in the books, whatever it is called there', async () => {
  const bought = { supplierId: 's', supplierLabel: 'Puma' };
  expect((await analyse({}, [{ ...BOOKED, typeName: 'Road toll' }], [ROUTE], bought))?.status).toBe('posted_ok');
});

test('the same supplier has taken less than it bills: only a person can tell whether it is that', async () => {
  const bought = { supplierId: 's', supplierLabel: 'Puma' };
  expect((await analyse({}, [{ ...BOOKED, qty: 160, total: 480_000 }], [ROUTE], bought))?.status).toBe('maybe_posted');
});

test('the books have as much fuel of another supplier: only a person can tell whether it is that', async () => {
  const bought = { supplierId: 's', supplierLabel: 'Star Oil' };
  expect(await analyse({}, [{ ...BOOKED, total: 598_000 }], [ROUTE], bought)).toMatchObject({
    status: 'maybe_posted',
    maybeBooked: '2026-04-10 · PUMA · Qty 200 · TZS 598,000',
  });
});

test.each([
  ['all of it', 402_500, 'maybe_posted'],
  ['what was still to be paid', 202_500, 'maybe_posted'],
  ['something else', 260_500, 'not_posted'],
])("a garage's bill stands in the books as one cost: %s", async (_, total, status) => {
  const line = (total: number, expenseTypeName: string) => ({ expenseTypeName, qty: 1, unitPrice: total, total });
  const credits = [{ text: 'Deposit', total: 200_000 }];
  const rows = await analyseAll(
    [{ ...line(310_000, 'Repair'), credits }, line(92_500, 'Spare parts')],
    [{ ...BOOKED, typeName: 'Repair', qty: 1, unitPrice: total, total }],
  );
  expect(rows.map((row) => row.status)).toEqual([status, status]);
});

test('whoever changes the amount of a line that is in the books is asked whether it is another cost', async () => {
  const statusOf = async (before: Partial<ExpenseImportRow>) =>
    (await analyse({ total: 90_000, unitPrice: 450 }, [{ ...BOOKED, qty: 0 }], [ROUTE], before))?.status;
  const [was, isNew] = [{ matchedExpenseId: 'e1' }, { isNew: true as const }];
  const statuses = await Promise.all([{}, was, { ...was, ...isNew }].map(statusOf));
  expect(statuses).toEqual(['not_posted', 'maybe_posted', 'not_posted']);
});

const RETURN = { ...ROUTE, id: 'r2', route_type: 'return' };
const OTHER = { ...ROUTE, id: 'r3', trip_id: 't3', tracking_date: '2026-04-09' };

test.each([
  ['on the last day of the trip', {}, [ROUTE], 'r1'],
  ['on the day after it', { expenseDate: '2026-04-11' }, [ROUTE], undefined],
  [
    'for a place that ends like a plate',
    { truckHint: '', routeHint: 'DAR' },
    [{ ...ROUTE, truck_registration_number: 'T 456 DAR' }],
    undefined,
  ],
  ['with the plate in the route column', { truckHint: '', routeHint: 'T123ABC Tunduma' }, [ROUTE], 'r1'],
  ['on a trip with a way back', {}, [RETURN, ROUTE], 'r1'],
  ['on the trip that is still open', {}, [{ ...ROUTE, status: 'completed' }, OTHER], 'r3'],
  ['on the trip that was tracked nearest to it', {}, [ROUTE, OTHER], 'r3'],
  [
    'to the place that the line names',
    { routeHint: 'Tunduma' },
    [ROUTE, { ...OTHER, final_location: 'Tunduma' }],
    'r3',
  ],
])('a line %s finds its trip', async (_, line, routes, routeId) => {
  const row = await analyse(line, [], routes);
  expect([row?.routeId, row?.status]).toEqual([routeId, routeId ? 'not_posted' : 'missing_route']);
});

test('of a plate that lacks a letter, the clerk picks the truck', async () => {
  const row = await analyse({ truckHint: 'T 123 AB' }, [BOOKED]);
  expect([row?.status, row?.matchedExpenseId, row?.routeCandidates]).toMatchObject(['pick_route', undefined, [{}]]);
});
