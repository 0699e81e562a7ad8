import {
  buildCustomerInvoiceStatementRows,
  buildCustomerStatementPdfSections,
  filterInvoicesByDateRange,
} from './customers/customerStatement';
import { filterLedgerByPeriod } from './owners/full-report/filterLedgerByPeriod';
import { buildSupplierStatementSections } from './suppliers/supplierStatement';

const MARCH = { fromYmd: '2026-03-01', toYmd: '2026-03-31' };

/**
 * Rows on the first and last day of March, and on the days just outside it. Only amounts outside March are in millions.
 */
function rowsOf(name: string) {
  return [
    ['2026-02-28', 7_000_001],
    ['2026-03-01', 100],
    ['2026-03-31', 20],
    ['2026-04-01', 7_000_002],
  ].map(([day, amount]) => ({
    id: `${name} of ${day}`,
    invoice_number: `${name} of ${day}`,
    description: `${name} of ${day}`,
    invoice_date: day,
    payment_date: day,
    expense_date: day,
    date: day,
    created_at: `${day}T09:00:00`,
    // When a record was last changed has nothing to do with its day.
    updated_at: '2026-03-15T09:00:00',
    amount,
    total_amount: amount,
    unpaid_amount: amount,
  }));
}

const profile = { name: 'Fundi', phone: '', email: '', location: '', status: '' };
const supplierData = {
  supplier: {},
  balance: {
    total_amount: 5,
    used_amount: 5,
    available_amount: 5,
    balance_history: rowsOf('history'),
    bank_topups: rowsOf('top-up'),
    out_transfered_balance: rowsOf('sent'),
    in_transfered_balance: rowsOf('received'),
  },
  transactions: rowsOf('payment'),
  expenses: rowsOf('expense'),
  orders: rowsOf('order'),
};

const ledger = { trips: [], invoices: rowsOf('invoice'), expenses: rowsOf('cost'), indirect: rowsOf('rent') };

it.each([
  ['a supplier', () => buildSupplierStatementSections(profile, supplierData, MARCH)],
  ['a customer', () => buildCustomerStatementPdfSections({}, 'Maua', rowsOf('invoice'), MARCH)],
  ['an owner', () => filterLedgerByPeriod(ledger, { from: MARCH.fromYmd, to: MARCH.toYmd })],
  [
    'a customer, as a workbook',
    () => buildCustomerInvoiceStatementRows(filterInvoicesByDateRange(rowsOf('invoice'), MARCH)),
  ],
])('the statement of %s holds its first and its last day, and no other in any row or total', (_whose, build) => {
  const text = JSON.stringify(build());
  expect(text).not.toMatch(/02-28|04-01|\d,?\d{3},?\d{3}/);
  expect(text).toMatch(/2026-03-01.*2026-03-31|2026-03-31.*2026-03-01/s);
});
