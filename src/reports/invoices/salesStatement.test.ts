/*
 * Checks the sales statement of one registration name as a workbook, as PDF sections and by its
 * file name. The same three invoices serve the workbook and the PDF, so the expected numbers can
 * be traced back to one set of records. `sheetsOf` reduces amount cells to plain numbers, which
 * lets whole rows be compared. Rows are picked by position, so a row added at the head of a sheet
 * shifts the slices.
 */
import { runInSlices } from '@/core/actions/runInSlices';
import { isReportAmount, reportCellText } from '@/reports/writers/reportModel';

import { buildRegistrationInvoicesSheetsByCustomer } from './salesStatement';
import { buildRegistrationInvoicesPdfSections, registrationInvoicesExportFileStem } from './salesStatementPdf';

/**
 * Invoice a lists its payments out of order, one of them without a date. Invoice b is in dollars,
 * with its shilling value beside it and no payments. Invoice c has no customer, and is paid
 * without saying how.
 */
const INVOICES = [
  {
    id: 'a',
    invoice_number: 'A-1',
    invoice_date: '2026-03-01',
    customer_name: 'Summary',
    total_amount: '503',
    paid_amount: 303,
    unpaid_amount: 200,
    transactions: [
      {
        id: 2,
        payment_date: '2026-04-02',
        amount_paid: 203,
        payment_name: 'Balance',
        account_id: 1,
        bank_name: 'CRDB',
      },
      { id: 3, amount_paid: 0 },
      { id: 1, payment_date: '2026-03-05', amount_paid: 100, payment_name: 'Advance', supplier_name: 'Mafuta' },
    ],
  },
  {
    id: 'b',
    customer_name: 'Summary',
    invoice_date: '2026-03-02',
    invoice_type: 'usd',
    total_amount: 2600,
    total_amount_usd: 1,
    unpaid_amount_usd: 1,
  },
  { id: 'c', total_amount: 50, paid_amount: 50, invoice_date: '2026-03-03' },
];

/** Builds the workbook, with amounts as plain numbers. */
async function sheetsOf(includeVatOnTzsInvoices: boolean) {
  const statement = { items: INVOICES, registrationLabel: 'Acme', dateFrom: '2026-03-01', dateTo: '' };
  const sheets = await runInSlices(
    buildRegistrationInvoicesSheetsByCustomer({ ...statement, includeVatOnTzsInvoices }),
  );
  return sheets.map(({ name, rows }) => ({
    name,
    rows: rows.map((row) => row.map((cell) => (isReportAmount(cell) ? cell.amount : cell))),
  }));
}

it('sums up each customer, and lists its payments by day and what it still owes', async () => {
  const [summary, none, customer] = await sheetsOf(false);
  expect([summary?.name, none?.name, customer?.name]).toEqual(['Summary', '(No customer)', 'Summary~2']);
  // The customer has 503 + 2600 = 3103 billed, and four lines: three payments, and one for the
  // invoice without payments.
  expect(summary?.rows.slice(8)).toEqual([
    ['(No customer)', 1, 1, 50, 50, '', '', '', ''],
    ['Summary', 2, 4, 3103, 303, 200, 1, '', 1],
    ['', ''],
    ['TOTAL', 3, 5, 3153, 353, 200, 1, '', 1],
  ]);
  // The paid amount of invoice c appears as a single payment, dated with the invoice date.
  expect(none?.rows.slice(9).map((row) => row.slice(7))).toEqual([
    [50, 0, '2026-03-03', 'Recorded on invoice (no per-payment rows)', 'Recorded on invoice (no per-payment rows)', ''],
  ]);
  expect(customer?.rows[6]).toEqual(['Payment lines', 4]);
  // Lines without a date come last, and among them A-1 precedes b.
  expect(customer?.rows.slice(9, 13).map((row) => [row[1], ...row.slice(7)])).toEqual([
    ['A-1', 100, 0, '2026-03-05', 'Advance', 'Supplier', 'Mafuta'],
    ['A-1', 203, 0, '2026-04-02', 'Balance', 'Bank', 'CRDB'],
    ['A-1', 0, 0, '—', 'Payment', 'Payment', ''],
    ['b', '', '', '—', '(No payment rows on invoice)', '', ''],
  ]);
  expect(customer?.rows.slice(15, 19)).toEqual([
    ['Invoice date range', '2026-03-01 → All dates'],
    ['Invoices with outstanding balance', 2],
    ['Total outstanding TZS', 200],
    ['Total outstanding USD', 1],
  ]);
});

it('adds the VAT to shilling invoices: on each of their lines, and once to the sums', async () => {
  const [summary, , customer] = await sheetsOf(true);
  // The bases are 503 + 50 = 553 and the VAT is 91 + 9 = 100. The dollar invoice adds nothing.
  expect(summary?.rows.at(-1)?.slice(9)).toEqual([553, 100, 653]);
  // Invoice a has three payment lines, and each repeats its VAT. The last line is the dollar
  // invoice.
  expect(customer?.rows.slice(9, 13).map((row) => row.slice(7, 10))).toEqual([
    [503, 91, 594],
    [503, 91, 594],
    [503, 91, 594],
    ['', '', ''],
  ]);
});

it('prints the first and the second payment of an invoice, and those after the range', async () => {
  const [, , customer] = await runInSlices(buildRegistrationInvoicesPdfSections(INVOICES, '2026-03-31', []));
  const line = customer?.rows[1] ?? [];
  // The payment without a date is third in order, so it appears only in the text of all payments.
  // It isn't counted as after the range either.
  expect([line.length, ...line.slice(14, 24).map(reportCellText)]).toEqual([
    26,
    ...['TZS 100', '', '2026-03-05', 'Advance'],
    ...['TZS 203', '', '2026-04-02', 'Balance'],
    '2026-03-05 — Advance — TZS 100 | 2026-04-02 — Balance — TZS 203 | Payment — TZS 0',
    '2026-04-02 — Balance — TZS 203',
  ]);
});

// Days lose their hyphens, and an empty day becomes "all". A label without letters or digits gives
// way to "registration".
it.each([
  ['Acme Haulage Ltd', '2026-01-01', '2026-03-31', 'Acme_Haulage_Ltd_invoices_20260101_to_20260331'],
  ['_ & _', '', '', 'registration_invoices_all_to_all'],
])('names the file of %s', (label, from, to, name) => {
  expect(registrationInvoicesExportFileStem(label, from, to)).toBe(name);
});
