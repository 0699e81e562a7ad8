import { reportCellText } from '@/reports/writers/reportModel';

import { withTotals } from '@/reports/writers/tableTotals';

import { buildCustomerFullDetailRows } from './customerSheets';
import { buildCustomerInvoiceStatementRows, summarizeCustomerInvoices } from './customerStatement';

const paid = (payment_date: string, amount_paid: number, amount_paid_usd?: number) => ({
  payment_date,
  amount_paid,
  amount_paid_usd,
});
const [FIRST, SECOND, THIRD] = [paid('2026-03-01', 10), paid('2026-03-03', 20, 12.5), paid('2026-03-05', 30)];

it.each([
  ['Paid', [THIRD, FIRST, SECOND], '2026-03-01 · TZS 10; 2026-03-03 · TZS 20 · USD 12.5', '2026-03-05 · TZS 30'],
  ['Paid', [FIRST], '—', '2026-03-01 · TZS 10'],
  ['Part paid', [FIRST], '2026-03-01 · TZS 10', '—'],
  ['', [], '—', '—'],
])('tells earlier payments from the one that settled an invoice: %s', (status, transactions, earlier, latest) => {
  const [, row = []] = buildCustomerInvoiceStatementRows([{ id: 1, status, transactions }]);
  expect(row.slice(12, 14).map(reportCellText)).toEqual([earlier, latest]);
});

it('shows the newest invoice first, and works out what is open where the server does not say', () => {
  const invoices = [
    { invoice_number: 'A', invoice_date: '2026-01-05', total_amount: '1,000', paid_amount: 400 },
    { invoice_number: 'B', created_at: '2026-02-05 10:00:00', total_amount: 50, unpaid_amount: -5 },
  ];
  expect(buildCustomerInvoiceStatementRows(invoices).map((row) => row[1])).toEqual(['Invoice number', 'B', 'A']);
  const inDollars = { invoice_type: 'usd', total_amount: 26_000, total_amount_usd: 10, unpaid_amount: 13_000 };
  expect(summarizeCustomerInvoices([...invoices, { ...inDollars, unpaid_amount_usd: 5 }])).toEqual({
    count: 3,
    unpaidCount: 2,
    totalTzs: 1050,
    totalUsd: 10,
    unpaidTzs: 600,
    unpaidUsd: 5,
  });
});

it('names dollars as dollars, also in what is owed, and keeps the ids of the office to itself', () => {
  const invoices = [
    {
      invoice_type: 'usd',
      total_amount: 2_600_000,
      total_amount_usd: 1000,
      unpaid_amount: 650_000,
      unpaid_amount_usd: 250.5,
    },
    {
      invoice_type: 'tzs',
      total_amount: 400_000,
      total_amount_usd: 400_000,
      unpaid_amount: 400_000,
      unpaid_amount_usd: 0,
    },
  ];
  const { rows } = withTotals(buildCustomerInvoiceStatementRows(invoices));
  expect(rows.map((row) => [row[7], row[9]].map(reportCellText))).toEqual([
    ['Invoice amount', 'Unpaid amount'],
    ['USD 1,000', 'USD 250.50'],
    ['TZS 400,000', 'TZS 400,000'],
    ['USD 1,000', 'USD 250.50'],
    ['TZS 400,000', 'TZS 400,000'],
  ]);
  const customer = { id: 'c1', customer_name: 'Maua', added_by: 'u1', account_manager_id: 'u2', credit_limit: 5 };
  expect(buildCustomerFullDetailRows(customer).slice(1)).toEqual([
    ['Customer name', 'Maua'],
    ['Credit Limit', '5'],
  ]);
});
