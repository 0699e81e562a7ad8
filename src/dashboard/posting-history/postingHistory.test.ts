import { type DashboardData, EMPTY_DASHBOARD_DATA, type ServerRows } from '../load/dashboardData';
import { buildDashboardTransferRows, sortTransfers } from './dashboardTransfers';
import { buildMyExpenseRows } from './myExpenses';
import { readPostedRecords } from './postedRecords';
import {
  buildPosterRows,
  buildPosterSummary,
  filterPostedRecords,
  filterPosterRows,
  findPostedRecordsOfUser,
  sortPosterRows,
} from './posters';
import { changeWhoPostedState, createPostingHistoryStore } from './postingHistoryState';
import { formatRecordAmount } from './recordTexts';
import { buildUserDirectory } from './userDirectory';
import { buildWhoPostedExportTables } from './whoPostedExport';

const UUID = '0d9e1c52-7f4b-4c8e-9b1a-2f3c4d5e6f70';
const USERS: ServerRows = [
  { id: 1, name: 'Neema Joseph', role_name: 'Accountant', email: 'Neema@Harbo.test' },
  { id: 2, first_name: 'Asha', last_name: 'Juma', role: { role_name: 'Clerk' }, phone_number: '+255 712 000 111' },
  { id: 3, name: 'Juma Driver', role: 'Driver' },
  { id: 4, name: 'Neema Joseph', role: 'Finance' },
];

function read(lists: Partial<DashboardData>) {
  const work = readPostedRecords({ ...EMPTY_DASHBOARD_DATA, users: USERS, ...lists });
  for (;;) {
    const step = work.next();
    if (step.done) return step.value;
  }
}

it('counts a record for the poster whom it names, in whatever way', () => {
  const records = read({
    expenses: [
      { id: 'e1', user_id: 'gone', created_by: { id: 2 }, total_amount: '1,000', expense_date: '2026-09-01' },
      { id: 'e2', user_phone: '+255712000111', total_amount: 'much', expense_date: 'soon' },
      { id: 'e3', user: { id: 3 }, total_amount: 900 },
      { id: 'e4', created_by_name: 'NEEMA JOSEPH', total_amount: 50 },
    ],
    personalRevenues: [{ id: 'p1', email: 'neema@harbo.test', amount: 7, revenue_date: '2026-09-05T10:00:00Z' }],
  });
  const users = buildPosterRows(buildUserDirectory(USERS).posterList, records);
  expect(users.map(({ id, count, total }) => [id, count, total])).toEqual([
    ['2', 2, 1000],
    ['4', 1, 50],
    ['1', 1, 7],
  ]);
  const ids = users.map((user) => findPostedRecordsOfUser(records, user).map(({ rawId }) => rawId));
  expect(ids).toEqual([['e1', 'e2'], ['e4'], ['p1']]);

  const only = { userId: '', search: 'CLERK', onlyPosted: true };
  expect(filterPosterRows(users, only).map(({ id }) => id)).toEqual(['2']);
  expect(buildPosterSummary(sortPosterRows(users, 'name'))).toEqual({
    users: 3,
    posts: 4,
    total: 1057,
    top: 'Asha Juma',
  });
});

it('keeps to the chosen days, their last second included', () => {
  const at = (day: string) => new Date(`${day}`).toISOString();
  const records = read({
    invoices: [
      { id: 'before', invoice_date: at('2026-09-04T23:59:59') },
      { id: 'first', invoice_date: at('2026-09-05T00:00:00') },
      { id: 'last', invoice_date: at('2026-09-06T23:59:59') },
      { id: 'after', invoice_date: at('2026-09-07T00:00:00') },
      { id: 'undated' },
    ],
  });
  const shown = (from: string, to: string) =>
    filterPostedRecords(records, new Set(['Invoice'] as const), { from, to }).map(({ rawId }) => rawId);
  expect(shown('2026-09-05', '2026-09-06')).toEqual(['last', 'first']);
  expect(shown('2026-09-07', '')).toEqual(['after']);
  expect([shown('', ''), shown('2026-09-06', '2026-09-05')].map(({ length }) => length)).toEqual([5, 5]);
});

it.each([
  ['shillings', { total_amount: 2500 }, 'TZS 2,500', 'TZS 2,500', 2500],
  [
    'shillings that the dollar column repeats',
    { total_amount: 2500, total_amount_usd: 2500 },
    'TZS 2,500',
    'TZS 2,500',
    2500,
  ],
  ['shillings and what they are in dollars', { total_amount: 2500, total_amount_usd: 1 }, 'TZS 2,500', 'USD 1', 2500],
  ['dollars', { invoice_type: 'USD', total_amount: 2500, total_amount_usd: 1 }, 'USD 1', 'USD 1', 2500],
  ['dollars alone', { invoice_type: 'usd', total_amount: 40 }, 'USD 40', 'USD 40', 0],
  ['no number', { total_amount: 'x' }, '—', '—', Number.NaN],
])('reads the money of an invoice: %s', (_case, fields, inTitle, shown, shillings) => {
  const [record] = read({ invoices: [{ invoice_number: 'HC-1', owner: { name: 'Asha' }, ...fields }] });
  expect(record?.title).toBe(`Invoice HC-1 · ${inTitle} (owner: Asha)`);
  expect(record && [formatRecordAmount(record), record.amount]).toEqual([shown, shillings]);
});

it('finds the truck of an invoice by its route or that route’s trip', () => {
  const records = read({
    invoices: [
      { id: 'a', route_id: 'r1', invoice_date: '2026-09-03' },
      { id: 'b', route_id: 'r2', invoice_date: '2026-09-02' },
      { id: 'c', invoice_date: '2026-09-01' },
    ],
    tripRouteRows: [
      { id: 'r1', truck_number: 'T 1 AAA', route_type: 'going' },
      { id: 'r2', trip_id: 't2' },
    ],
    dashboardTrips: [{ uuid: 't2', registration_number: 'T 2 BBB' }],
  });
  expect(records.map(({ truck, caption }) => [truck, caption])).toEqual([
    ['T 1 AAA', 'Lori T 1 AAA · going'],
    ['T 2 BBB', 'Lori T 2 BBB'],
    ['-', ''],
  ]);
});

it('words a transfer by the sides that are known', () => {
  const [record] = read({
    transfers: [{ __source: 'balance-transfer', to_supplier_id: 9, amount: 5 }],
    suppliers: [{ id: 9, supplier_name: 'Bandari Fuel' }],
  });
  expect(record).toMatchObject({
    title: 'Balance transfer (supplier → supplier) · kwenda Bandari Fuel',
    caption: 'Supplier: (haijulikani) → Bandari Fuel',
  });
});

it('exports the newest 500 records of a user and says what it leaves out', () => {
  const expenses = Array.from({ length: 501 }, (_, n) => ({ id: n, user_id: 2, created_at: 1e12 + n * 1e5 }));
  const records = read({ expenses });
  const users = buildPosterRows(buildUserDirectory(USERS).posterList, records);
  const { details } = buildWhoPostedExportTables({ users: users.slice(0, 1), records });
  expect(details).toHaveLength(502);
  expect([details[1]?.at(-1), details[500]?.at(-1)]).toEqual(['500', '1']);
  expect(details[501]).toEqual([
    'Showing 500 of 501 records. Narrow the dates for the rest.',
    ...Array.from({ length: 9 }, () => ''),
  ]);
});

it('opens a user who is picked, and starts the list of users anew only when it is another list', () => {
  const history = createPostingHistoryStore();
  const state = () => history.getState().whoPosted;
  changeWhoPostedState(history, { listed: 40, opened: new Set(['1', '2']) });
  changeWhoPostedState(history, { from: '2026-09-01' });
  expect([state().listed, state().opened.size]).toEqual([40, 2]);
  changeWhoPostedState(history, { user: { id: '3', label: 'Asha' } });
  expect([state().listed, [...state().opened]]).toEqual([20, ['3']]);
  changeWhoPostedState(history, { user: { id: '', label: 'Ash' } });
  expect(state().opened.size).toBe(0);
});

it('tells who made a transfer, and sorts what can’t be read last', () => {
  const rows = buildDashboardTransferRows(
    [
      { id: 'a', user_id: 3, created_at: '2026-09-01', amount: 5 },
      { id: UUID, created_by_name: 'Somebody', created_at: '2026-09-02 10:00:00', amount: 'x' },
      { id: 'c', user_id: 77, created_at: 'soon', amount: 9 },
      { created_at: '2026-09-03' },
    ],
    buildUserDirectory(USERS),
  );
  expect(rows.map(({ referenceId, userName }) => [referenceId, userName])).toEqual([
    ['-', 'Unknown Creator'],
    ['0d9e1c52...', 'Somebody'],
    ['a', 'Juma Driver'],
    ['c', 'Unknown User'],
  ]);
  const order = (sort: 'oldest' | 'amount') => sortTransfers(rows, sort).map(({ referenceId }) => referenceId);
  expect(order('oldest')).toEqual(['a', '0d9e1c52...', '-', 'c']);
  expect(order('amount')).toEqual(['c', 'a', '-', '0d9e1c52...']);
});

it('lists the user’s own expenses and nobody else’s', () => {
  const expenses = [
    { id: 'x', user_id: 1, expense_type_id: UUID, created_at: '2026-09-01' },
    { id: 'y', added_by_name: 'Juma Driver', expense_type_id: 12, created_at: '2026-09-02' },
  ];
  const names = (userId: string) =>
    buildMyExpenseRows(expenses, buildUserDirectory(USERS), userId).map(({ name }) => name);
  expect([names('1'), names('2'), names('3'), names('')]).toEqual([['Expense'], [], ['12'], []]);
});
