import { runInSlices } from '@/core/actions/runInSlices';
import { type ReportRow, reportCellText } from '@/reports/writers/reportModel';

import {
  invoicesTableRowsForSingleTrip,
  paymentAllocationTableRows,
  routeExpensesTableRowsForSingleTrip,
} from './moneyTables';
import { buildUserDisplayNameMap } from './nameReaders';
import { tripReportMasterRowsToPdfSections } from './reportTable';
import { buildTripSheetOwnerRouteDetail } from './tripSheet';
import { buildTripReportStyleMasterRows } from './truckReportRows';
import { transactionsTableRows } from './truckTables';

const UUID = '0b6f2d9c-aaaa-4c3e-9d5e-000000000001';
const TOTALS = {
  tripInvoice: 0,
  routeExpense: 0,
  tripProfit: 0,
  totalIndirect: 0,
  truckNetProfit: 0,
  totalInvoiceList: 0,
};

const texts = (rows: readonly ReportRow[]) => rows.map((row) => row.map(reportCellText).join(' | '));

it('names who posted an expense, and never by an id of the server', () => {
  const userNameById = buildUserDisplayNameMap([{ id: UUID, first_name: 'Asha', last_name: 'Mushi' }, { id: 'x' }]);
  const posters = [
    { added_by_name: UUID, added_by: UUID },
    { added_by: { name: 'Juma' } },
    { added_by: UUID.replace('1', '2') },
    { posted_by: 'x' },
  ];
  const [header = [], ...rows] = routeExpensesTableRowsForSingleTrip(posters, { userNameById });
  expect(rows.map((row) => row[header.indexOf('Posted by')])).toEqual(['Asha Mushi', 'Juma', '—', 'x']);
});

it('tells payments that are missing from payments that could not be read, and dollars from shillings', () => {
  const rows = paymentAllocationTableRows(
    [
      { invoice_number: 'A', paid_amount: 5, _payments_status: 'failed_fetch' },
      { invoice_number: 'B', payments: [{ amount_paid: 250, currency: 'usd', reference: 'R-1' }] },
      { invoice_number: 'C' },
    ],
    [{ id: 'E', paid_amount: 7, supplier_name: 'Mkuki' }],
  );
  expect(texts(rows).slice(1)).toEqual([
    'Failed to fetch | Failed to fetch | Invoice A | Failed to fetch | Failed to fetch | TZS | TZS 5 | TZS 5 | Failed to fetch | Failed to fetch — Retry export',
    '— | R-1 | Invoice B | — | — | USD | USD 250 | USD 250 | — | —',
    'Not recorded | Not recorded | Expense E | Mkuki | Not recorded | TZS | TZS 7 | TZS 7 | Not recorded | Not recorded',
  ]);
});

it('prints transactions without ids and times of the server', () => {
  const paid = { id: UUID, invoice_number: 'HC-1', amount_paid: 1_250_000, created_at: '2026-10-26T08:40:00.000Z' };
  expect(texts(transactionsTableRows([paid]))).toEqual([
    'invoice number | amount paid | created at',
    'HC-1 | 1,250,000 | 2026-10-26',
  ]);
});

it('states an invoice in the currency of its type', () => {
  const [header = [], ...rows] = invoicesTableRowsForSingleTrip([
    { invoice_type: 'usd', total_amount: 3_251_040, total_amount_usd: 1250.4 },
    { invoice_type: 'tzs', currency: 'USD', total_amount: 500, total_amount_usd: 500 },
    { currency: 'usd', original_amount: 20, total_amount: 52_000 },
  ]);
  const first = header.indexOf('Original currency');
  expect(texts(rows.map((row) => row.slice(first, first + 2)))).toEqual([
    'USD | USD 1,250.4',
    'TZS | TZS 500',
    'USD | USD 20',
  ]);
});

it('gives each route of a trip its own lines, and says where the books disagree', () => {
  const routes = [
    { id: 'r1', initial_location: 'Dar', final_location: 'Mbeya', status: 'closed', end_date: '2026-03-05' },
    {},
  ];
  const expenses = [
    { id: 'e1', route_id: 'r1', amount: 100, unpaid_amount: 40 },
    { id: 'e2', amount: 10 },
  ];
  const sections = tripReportMasterRowsToPdfSections(buildTripSheetOwnerRouteDetail({ routes }, [], expenses, {}));
  const spent = sections.map(({ rows }) => texts(rows).find((row) => row.startsWith('Route subtotal expenses')));
  expect(spent.filter(Boolean)).toEqual(['Route subtotal expenses | TZS 100', 'Route subtotal expenses | TZS 0']);
  const sectionOf = (heading: string) => texts(sections.find((each) => each.heading === heading)?.rows ?? []);
  expect(sectionOf('Route 1 · Dar → Mbeya')).toEqual(
    expect.arrayContaining(['End actual | 2026-03-05', 'Route subtotal expenses | TZS 100']),
  );
  expect(sectionOf('Source exceptions (read-only)')[1]).toBe(
    'EXCEPTION | e1 | Source mismatch: total 100 vs unpaid 40 (paid 0); delta -60. Ledger not changed.',
  );
});

it('prints the invoices of a trip route by route, those without a route last', async () => {
  const invoice = (invoice_number: string, route_id: string | null, invoice_date: string) => ({
    trip_id: 't',
    invoice_number,
    route_id,
    invoice_date,
  });
  const rows = await runInSlices(
    buildTripReportStyleMasterRows({
      displayTruck: {},
      trips: [{ id: 't' }, { status: 'open' }],
      invoices: [
        invoice('late', 'b', '2026-03-09'),
        invoice('none', null, '2026-01-01'),
        invoice('early', 'b', '2026-03-01'),
        invoice('first', 'a', '2026-03-20'),
      ],
      expenses: [],
      indirectExpenses: [],
      totals: TOTALS,
      reportPeriod: null,
      exportContext: {},
    }),
  );
  const sections = tripReportMasterRowsToPdfSections(rows);
  const printed = sections.find(({ heading }) => heading === 'Routes na invoices')?.rows.slice(1);
  expect(printed?.map((row) => `${row[0]} ${row[3]}`)).toEqual(['1 first', '2 early', '2 late', '3 none']);
  expect(sections.some(({ heading }) => heading.startsWith('Safari / Trip'))).toBe(false);
  expect(texts(sections[0]?.rows ?? [])).toContain('Safari (idadi) | 1 | ');
});
