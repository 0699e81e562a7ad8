/*
 * Runs the invoice list and both summary workbooks on three small invoices and compares the text
 * of chosen cells. The records mix number formats, ways of naming a customer and missing fields,
 * so reading, grouping, rounding and VAT are checked together. `runInSlices` drives each generator
 * to the value it returns.
 */
import { runInSlices } from '@/core/actions/runInSlices';
import { reportCellText } from '@/reports/writers/reportModel';

import { buildInvoiceListSheet } from './invoiceListSheet';
import {
  buildInvoiceListExcelSheetsCustomerAllUnpaidTzsByRegistrationName,
  buildInvoiceListExcelSheetsSummaryByCustomer,
} from './invoiceWorkbooks';

/**
 * The first customer's name clashes with the title of the summary sheet. The second invoice
 * carries a credit of -20, and the third has neither a customer nor a registration name.
 */
const INVOICES = [
  { id: 1, customer_name: 'Summary', invoice_name: 'Harbo', total_amount: '1,000.5', unpaid_amount: 503 },
  { id: 2, customer: [{ name: 'A/B: Co' }], registration_name: 'Harbo', unpaid_amount: -20, unpaid_amount_usd: 7 },
  { id: 3, unpaid_amount: 100 },
];

it('adds VAT to what is unpaid of the chosen invoices only, and leaves unknown amounts empty', async () => {
  const [header = [], ...rows] = await runInSlices(buildInvoiceListSheet(INVOICES, ({ id }) => id !== 3));
  const shown = ['Total TZS', 'Paid TZS', 'Unpaid TZS', 'VAT 18% (TZS, export only)'].map((title) =>
    rows.map((row) => reportCellText(row[header.indexOf(title)])),
  );
  expect(shown).toEqual([
    ['TZS 1,001', '', ''],
    ['', '', ''],
    ['TZS 503', 'TZS -20', 'TZS 100'],
    ['TZS 91', '', ''],
  ]);
});

it('sums what each customer owes in both currencies, with a sheet for each', async () => {
  const sheets = await runInSlices(buildInvoiceListExcelSheetsSummaryByCustomer(INVOICES, null, [['Field', 'Value']]));
  expect(sheets.map(({ name }) => name)).toEqual(['Summary', '(No customer)', 'A_B_ Co', 'Summary~2']);
  // Unpaid is 503 - 20 + 100 = 583, so in this summary a credit lowers the sum.
  expect(sheets[0]?.rows.at(-1)?.map(reportCellText)).toEqual([
    'TOTAL (all customers)',
    '3',
    'TZS 1,001',
    'TZS 0',
    'TZS 583',
    'USD 0',
    'USD 0',
    'USD 7',
  ]);
  const inDollars = [{ total_amount: 2_600_000, total_amount_usd: 1000 }];
  const [summary] = await runInSlices(buildInvoiceListExcelSheetsSummaryByCustomer(inDollars, null, []));
  expect(summary?.rows.flat()).toContainEqual(expect.stringContaining('already include dollar invoices'));
});

it('counts no credit against what a customer owes to each registration name', async () => {
  const build = buildInvoiceListExcelSheetsCustomerAllUnpaidTzsByRegistrationName(INVOICES, () => true, []);
  const [summary] = await runInSlices(build);
  // The credit counts as 0 here, so Harbo owes 503 and not 483. VAT is added up per invoice: 91 +
  // 18 = 109.
  expect(summary?.rows.slice(-3).map((row) => row.map(reportCellText))).toEqual([
    ['(No registration name)', '1', 'TZS 100', 'TZS 100', 'TZS 18', 'TZS 118'],
    ['Harbo', '2', 'TZS 503', 'TZS 503', 'TZS 91', 'TZS 594'],
    ['Total (all registration names)', '3', 'TZS 603', 'TZS 603', 'TZS 109', 'TZS 712'],
  ]);
});
