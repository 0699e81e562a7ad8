/*
 * Runs example statements through both parsers, free text and spreadsheet rows, and compares the
 * invoice lines that come out. The text cases pass through `read`, which squeezes each line into
 * one short string, so a table row can hold input and outcome side by side. The sheet case
 * compares objects, because there the row numbers and hints matter too.
 */
import { parseCustomerInvoiceStatementSheet, parseCustomerInvoiceStatementText } from './customerStatementLines';

/**
 * Absent fields leave no gap, and `parts` isn't shown: the second "inv-1" with 200,000 goes there,
 * so only 100000 appears.
 */
const read = (text: string) =>
  parseCustomerInvoiceStatementText(text).map(({ invoiceNumber, amountUsd, amount, date, truckHint, sharesAmount }) =>
    [invoiceNumber, amountUsd && `$${amountUsd}`, amount, date, truckHint, sharesAmount && 'shared']
      .filter(Boolean)
      .join(' '),
  );

// Without a currency, two figures count as shillings and dollars only if the larger is over 500
// times the smaller: 3,750,000 passes 1,500 × 500 = 750,000. Beside USD 12,000, the bare 15,000
// falls short and is dropped.
test.each([
  ['2024-03-05 INV-101 1,500 3,750,000', ['INV-101 $1500 3750000 2024-03-05']],
  ['INV-101 3,750,000', ['INV-101 3750000']],
  ['Invoice: INV-101 USD1500 MAY2026 T 500DXY', ['INV-101 $1500 T 500DXY']],
  ['inv-7 TZS 3,750,000 USD 1,500 5-May-2026', ['INV-7 $1500 3750000 2026-05-05']],
  ['INV-7 3,750,000 TZS 1,500 USD', ['INV-7 $1500 3750000']],
  ['INV-7 12,000 USD', ['INV-7 $12000']],
  ['INV-7 500,000', ['INV-7 500000']],
  ['2026-JUNE001 05/03/2026 T514 ABC 800,000.00', ['2026-JUNE001 800000 2026-03-05 T514 ABC']],
  ['INV-7 5-Mar-26 T 500 DXY 30 125,000 3,750,000/=', ['INV-7 3750000 2026-03-05 T 500 DXY']],
  ['INV-7 05-03-2026 USD 12,000 15,000', ['INV-7 $12000 2026-03-05']],
  ['INV-7 TShs 3,750,000 paid 1,000,000', ['INV-7 3750000']],
  [
    'INV-1 1,000,000 4,750,000\nReceipt 2,000,000 2,750,000\nINV-2 500,000 3,250,000',
    ['INV-1 1000000', 'INV-2 500000'],
  ],
  ['INV-1 INV-2 900,000', ['INV-1 900000 shared', 'INV-2 900000 shared']],
  ['INV-1 100,000\ninv-1 200,000\nTotal 300,000', ['INV-1 100000']],
])('a line of text: %s', (text, lines) => {
  expect(read(text)).toEqual(lines);
});

// 31/02/2026 is no calendar day, so that line has no date, and its number comes from the truck
// cell.
test('a sheet with a title, its headings in two rows, and a total', () => {
  const lines = parseCustomerInvoiceStatementSheet([
    ['TAARIFA YA ANKARA ZA KOPEL'],
    ['Printed on date', '', 'Total Expenses', 'Amount'],
    ['Invoice No.', 'Date', 'Rate (USD)', 'TZS', 'USD', 'Truck', 'Route', 'Registration name'],
    ['#INV-12', 45000.5, 9, '3,750,000', 1500, 'T 514 ABC', 'Going', 'QIM'],
    ['INV-13', '5/3/24', '', '', 900, '', '', ''],
    ['', '31/02/2026', '', 500000, '', 'see INV-14', '', ''],
    ['TOTAL', '', '', 4250000, 2400, '', '', ''],
  ]);
  const none = { amount: undefined, amountUsd: undefined, date: undefined, truckHint: undefined };
  const unnamed = { ...none, routeTypeHint: undefined, registrationNameHint: undefined };
  // `rowIndex` counts the title and both heading rows, so the first invoice stands at 4.
  expect(lines).toEqual([
    {
      ...{ rowIndex: 4, invoiceNumber: 'INV-12', amount: 3_750_000, amountUsd: 1500, date: '2023-03-15' },
      ...{ truckHint: 'T 514 ABC', routeTypeHint: 'going', registrationNameHint: 'QIM' },
    },
    { ...unnamed, rowIndex: 5, invoiceNumber: 'INV-13', amountUsd: 900, date: '2024-03-05' },
    { ...unnamed, rowIndex: 6, invoiceNumber: 'INV-14', amount: 500_000, truckHint: 'see INV-14' },
  ]);
});
