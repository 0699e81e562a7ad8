/*
 * Checks the owner report through its finished outputs, the printed page and the workbook, so that
 * figures, labels and escaping are tested as a reader meets them. Both outputs start from
 * reportOf, which fixes the name and the period. Each test adds only the root fields it is about,
 * so the results also show what happens to figures that are absent.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { reportCellText } from '@/reports/writers/reportModel';

import { buildTruckOwnerReportPrintHtml } from './ownerReportPage';
import { buildTruckOwnerReportXlsxSheets } from './ownerReportSheets';

/**
 * The angle brackets in the name let the print test check escaping. The empty last day leaves the
 * period open at its end.
 */
const reportOf = (root: JsonRecord) => ({ root, ownerName: 'Asha <Mushi>', fromDate: '2025-01-01', toDate: '' });

function sheetOf(root: JsonRecord, name: string): readonly (readonly string[])[] {
  const work = buildTruckOwnerReportXlsxSheets(reportOf(root));
  // The builder hands over the sheets as its final value, so it has to be run to the end before
  // they can be read.
  let step = work.next();
  while (!step.done) step = work.next();
  const sheet = step.value.find((each) => each.name === name);
  // A sheet that doesn't exist gives an empty list, so a wrong name fails in the comparison and
  // not here.
  return (sheet?.rows ?? []).map((row) => row.map(reportCellText));
}

it('takes the totals of the server before its own, and never collects less than nothing', () => {
  // The totals compete with income 9 and unpaid 5 in the root and must win, even as text with a
  // comma. Revenue of 1,500 less 2,000 unpaid would be -500, but received payments are expected to
  // be 0.00. Direct expenses aren't in the totals, so the 4 from the root is used.
  const full_owner_summary = { totals: { totalRevenueTzs: '1,500', unpaidInvoiceAmountTzs: 2000 } };
  const rows = new Map(
    sheetOf({ income: 9, unpaid_invoices_amount: 5, direct_expenses: 4, full_owner_summary }, 'Owner Summary').map(
      ([field = '', amount]) => [field, amount],
    ),
  );
  const fields = ['Invoiced revenue', 'Received payments (customer)', 'Total Unpaid Invoice Amount', 'Total Expenses'];
  expect(fields.map((field) => rows.get(field))).toEqual(['1,500.00', '0.00', '2,000.00', '4.00']);
  expect(rows.get('Result of the chosen days, less unpaid invoices')).toBe('POSITION UNAVAILABLE');
});

it('writes the server’s truck totals, and the truck rows only without them', () => {
  const trucks = [{ registration_number: 'T 1', income: 100, direct_expenses: 30 }];
  const truck_summaries = [{ registration_number: 'T 2', revenue_tzs: 50, unpaid_invoice_amount_tzs: 20 }];
  // The grand total deliberately differs from the row above it: T 2 gets 50 - 20 = 30.00, while
  // the total without an unpaid amount gets 50.00. Adding up the rows would give 30.00 and fail.
  const truck_summaries_grand_total = { revenue_tzs: 50 };
  expect(
    sheetOf({ trucks, truck_summaries, truck_summaries_grand_total }, 'Truck Summary')
      .slice(1)
      .map((row) => row.slice(0, 4)),
  ).toEqual([
    ['1', 'T 2', '50.00', '30.00'],
    ['', 'GRAND TOTAL', '50.00', '50.00'],
  ]);
  // Without summaries the truck row has other columns. 70.00 is 100 less 30, and figures the truck
  // doesn't have are written as 0.00.
  expect(sheetOf({ trucks }, 'Truck Summary')[1]).toEqual([
    '1',
    'T 1',
    '100.00',
    '30.00',
    '0.00',
    '30.00',
    '70.00',
    '0.00',
  ]);
  expect(sheetOf({}, 'Truck Summary')).toEqual([['No truck rows']]);
});

it('says when a workbook holds only the first invoices', () => {
  const unpaid_invoices = Array.from({ length: 501 }, () => ({ unpaid_amount: 1 }));
  // One heading and 500 invoices. All 501 invoices would make 502 rows.
  expect(sheetOf({ unpaid_invoices }, 'Unpaid Invoices')).toHaveLength(501);
  expect(sheetOf({ unpaid_invoices }, 'Report info').at(-1)).toEqual(['Unpaid invoices', 'First 500 of 501']);
  // A list below the limit adds no line about it, which leaves five rows.
  expect(sheetOf({ unpaid_invoices: [{}] }, 'Report info')).toHaveLength(5);
});

it('lists what has been paid back of a loan', () => {
  // The second repayment has no reference, so only its amount follows the semicolon in the shared
  // cell.
  const repayments = [{ amount: 100_000, reference: 'R1', source: 'Payroll' }, { amount: 50_000 }];
  const [, loan] = sheetOf({ employee_loans: [{ plate: 'T 1', closed: 'yes', repayments }] }, 'Employee Loans');
  expect(loan?.slice(-4)).toEqual(['Yes', '', 'Payroll', '100,000.00 R1; 50,000.00']);
});

it('prints names as text, and warns where a breakdown does not add up', () => {
  const expense_breakdown = [{ truck: 'T 1', type_name: 'Diesel', txn_count: 2, amount: 70 }];
  const pageOf = (root: JsonRecord) => buildTruckOwnerReportPrintHtml(reportOf({ expense_breakdown, ...root }));
  const warning = 'Category total does not match direct expenses.';
  // The breakdown adds up to 70. A difference of 0.01 is still accepted, and 0.02 brings the
  // warning.
  expect(pageOf({ direct_expenses: 70.01 })).not.toContain(warning);
  const page = pageOf({ direct_expenses: 70.02, unpaid_invoices: [{ invoice_date: 'n/a', customer: '<b>' }] });
  for (const text of [warning, 'ASHA &lt;MUSHI&gt; REPORT', '&lt;b&gt;', 'From 1 Jan 2025', 'POSITION UNAVAILABLE']) {
    expect(page).toContain(text);
  }
  // Values are printed inside a b element, so an unescaped customer would put two of these tags in
  // a row.
  expect(page).not.toContain('<b><b>');
});

it('tells an invoice that has only dollars in dollars, and of another one that it was written in them', () => {
  const unpaid_invoices = [{ invoice_number: 'HC-1', total_amount_usd: 500, unpaid_amount_usd: 500 }];
  // Tags become spaces so that a label and its value stand next to each other, with a varying
  // number of spaces between them.
  const page = buildTruckOwnerReportPrintHtml(reportOf({ unpaid_invoices })).replace(/<[^>]+>/g, ' ');
  for (const text of [/Outstanding +USD 500\.00/, /Payment status +UNPAID/, /total +TZS 0\.00 and USD 500\.00/]) {
    expect(page).toMatch(text);
  }
  const [, invoice] = sheetOf({ unpaid_invoices }, 'Unpaid Invoices');
  // Without shilling amounts, the amount columns carry the currency in their text.
  expect(invoice?.slice(7, 14)).toEqual(['USD 500.00', 'USD 0.00', 'USD 500.00', '—', 'No', 'USD', '500.00']);
  // With amounts in both currencies the shillings fill the amount columns, and the dollars remain
  // only in the last two.
  const inBoth = { ...unpaid_invoices[0], invoice_type: 'usd', total_amount: 1_300_000, unpaid_amount: 1_300_000 };
  const [, other] = sheetOf({ unpaid_invoices: [inBoth] }, 'Unpaid Invoices');
  expect(other?.slice(7, 14)).toEqual(['1,300,000.00', '0.00', '1,300,000.00', '—', 'No', 'USD', '500.00']);
});
