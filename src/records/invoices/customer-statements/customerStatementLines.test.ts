/*
 * Checks that text and sheet rows from customers' statements turn into the expected invoice lines.
 * The two tables of cases go through `shown`, which flattens each parsed line into a short string,
 * so one case can state its whole result in a few words. Text enters through
 * `parseCustomerInvoiceStatementText` and rows of cells through
 * `parseCustomerInvoiceStatementSheet`. The remaining tests compare the parsed objects themselves,
 * because fields such as `rowIndex`, `totalBelow` and `onAccount` don't appear in the short
 * string.
 */
import type { CustomerStatementLine } from './customerStatementLines';
import { parseCustomerInvoiceStatementSheet } from './customerStatementSheet';
import { parseCustomerInvoiceStatementText } from './customerStatementText';

/**
 * The order is fixed: number, dollars with "$", `amount` without a sign, date, truck, then the two
 * notes. So "INV-101 $1500 3750000" has both `amountUsd` and `amount`. `filter(Boolean)` drops
 * what is missing, and also an amount of 0, so the string can't tell the two apart. Fields that
 * aren't named here, such as `lacksCurrency` or `parts`, can change without any of the table cases
 * failing.
 */
const shown = ({ invoiceNumber, amountUsd, amount, date, truckHint, ...line }: CustomerStatementLine) =>
  [
    ...[invoiceNumber, amountUsd && `$${amountUsd}`, amount, date, truckHint],
    ...[line.sharesAmount && 'shared', line.paid && `paid ${line.paid}`],
  ]
    .filter(Boolean)
    .join(' ');
/**
 * No check for our own numbers is passed here, unlike in the sheet cases below.
 */
const read = (text: string) => parseCustomerInvoiceStatementText(text).map(shown);

// Each case has a text, in which "\n" parts lines and "\t" parts cells, and the lines expected
// from it. Some need arithmetic to follow. In "30 125,000 3,750,000/=" the first two multiply to
// the third, and only the product is the amount. In the case with a receipt, the second figures
// are a running balance: 4,750,000 less 2,000,000 is 2,750,000, and 500,000 more is 3,250,000.
// "03/25/2026" can only have the month first, so "03/05/2026" beside it is 5 March, while
// "05/03/2026" by itself is read with the day first.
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
  // Copied from a spreadsheet, with and without its headings.
  ['KOPEL\nInvoice\tTruck\tAmount\n3017\tT 500 DXY\t500000', ['3017 500000 T 500 DXY']],
  ['INV-7\t05/03/2026\t1500000', ['INV-7 1500000 2026-03-05']],
  // Credit notes and payments aren't invoices.
  [
    'INV-1 03/25/2026 1.250.000\nINV-2 03/05/2026 250.000\nINV-3 (250,000)\nCN-4 90,000\nPayment for INV-5 90,000',
    ['INV-1 1250000 2026-03-25', 'INV-2 250000 2026-03-05'],
  ],
  // Invoices are recorded without VAT.
  ['Invoice Taxable Tax Total\nINV-1 1,000,000 180,000 1,180,000', ['INV-1 1000000']],
  ['REMITTANCE ADVICE\nINV-1 25.03.2026 500.00 450.00\nTotal USD 450.00', ['INV-1 $500 2026-03-25 paid 450']],
])('a line of text: %s', (text, lines) => {
  // The arrays must be equal in length and order, so a receipt or a total that slips through as a
  // line fails its case.
  expect(read(text)).toEqual(lines);
});

// The headings stand in the third row, below a row that has "Amount" and "Total Expenses" in it
// but isn't the one that names the columns. `rowIndex` still counts from the top of the sheet, so
// the first invoice is in row 4.
test('a sheet with a title, its headings in two rows, and a total', () => {
  // 45000.5 is a spreadsheet's day number with half a day as its time, and gives 2023-03-15.
  // "31/02/2026" is no real day, so that line gets no date. The rate of 9 must not be taken for
  // the dollars, which are 1500. The last invoice has an empty number cell, and its number is
  // found in the text of the truck cell.
  const lines = parseCustomerInvoiceStatementSheet([
    ['TAARIFA YA ANKARA ZA KOPEL'],
    ['Printed on date', '', 'Total Expenses', 'Amount'],
    ['Invoice No.', 'Date', 'Rate (USD)', 'TZS', 'USD', 'Truck', 'Route', 'Registration name'],
    ['#INV-12', 45000.5, 9, '3,750,000', 1500, 'T 514 ABC', 'Going', 'QIM'],
    ['INV-13', '5/3/24', '', '', 900, '', '', ''],
    ['', '31/02/2026', '', 500000, '', 'see INV-14', '', ''],
    ['TOTAL', '', '', 4250000, 2400, '', '', ''],
  ]);
  // `toMatchObject` ignores fields that the expected object leaves out, so those that must stay
  // empty are spelled out as undefined. What follows the spread overrides them.
  const none = { amount: undefined, amountUsd: undefined, date: undefined, truckHint: undefined };
  const unnamed = { ...none, routeTypeHint: undefined, registrationNameHint: undefined };
  // The total row has 4,250,000 shillings and 2,400 dollars. The shillings go to `totalBelow` of
  // the last invoice, and the total makes no line of its own.
  expect(lines).toMatchObject([
    {
      ...{ rowIndex: 4, invoiceNumber: 'INV-12', amount: 3_750_000, amountUsd: 1500, date: '2023-03-15' },
      ...{ truckHint: 'T 514 ABC', routeTypeHint: 'going', registrationNameHint: 'QIM' },
    },
    { ...unnamed, rowIndex: 5, invoiceNumber: 'INV-13', amountUsd: 900, date: '2024-03-05' },
    {
      ...unnamed,
      rowIndex: 6,
      invoiceNumber: 'INV-14',
      amount: 500_000,
      truckHint: 'see INV-14',
      totalBelow: 4_250_000,
    },
  ]);
});

// Each case has the end of its test's name, the rows and the lines expected. Taking the row type
// from the parser's signature keeps the cases in step with it. Many cases have several plausible
// amounts: 855,000 payable is 900,000 less 5% (45,000), and 3,750 is 3,800 less 50, and both times
// the figure before the deduction is the invoice's. "HL-0376" and "HL0376" are one invoice, paid
// with 2,000,000 and 1,900,000, which makes 3,900,000.
test.each<[string, Parameters<typeof parseCustomerInvoiceStatementSheet>[0], readonly string[]]>([
  [
    'currencies in their own column or in the cell',
    [
      ['Document No', 'Doc Date', 'Vehicle', 'Cur', 'Amount'],
      ['INV-1', '03/25/2026', 'T 514 ABC', 'USD', 1500],
      ['INV-2', '03/05/2026', 'T 514 ABC', 'TZS', '1.250.000'],
      ['INV-3', '03/06/2026', '', '', 'USD 900'],
    ],
    ['INV-1 $1500 2026-03-25 T 514 ABC', 'INV-2 1250000 2026-03-05 T 514 ABC', 'INV-3 $900 2026-03-06'],
  ],
  [
    'its total below the numbers',
    [
      ['Value date', 'Invoice', 'Route', 'USD'],
      ['10/10/2026', 'INV-1', 'Dar - Lusaka', '4,600.00'],
      ['Total paid', '4,600.00'],
    ],
    ['INV-1 $4600 2026-10-10'],
  ],
  [
    'what is still owed before the original amount',
    [
      ['Invoice No', 'Date', 'Amount due', 'Original amount', 'Outstanding'],
      ['INV-1', '04/03/2026', 500_000, 900_000, 500_000],
    ],
    ['INV-1 900000 2026-03-04'],
  ],
  [
    'what is paid after tax before the value',
    [
      ['Invoice No', 'Date', 'Horse', 'WHT 5%', 'Amount payable', 'Invoice value'],
      ['INV-1', '04/03/2026', 'T 514 ABC', 45_000, 855_000, 900_000],
    ],
    ['INV-1 900000 2026-03-04 T 514 ABC'],
  ],
  [
    'other tables below the total',
    [
      ['Invoice No', 'Date', 'Truck', 'Amount (USD)'],
      ['INV-1', '04/03/2026', 'T 514 ABC', 900],
      ['', '', 'Total', 900],
      ['Ageing', '0-30', '31-60', ''],
      [12_400, 900, 0, ''],
      ['Payments received'],
      ['Date', 'Ref', '', 'Amount (USD)'],
      ['05/03/2026', 'TT 1180', '', 300],
    ],
    ['INV-1 $900 2026-03-04 T 514 ABC'],
  ],
  [
    'kwacha',
    [
      ['Invoice No', 'Date', 'Amount (ZMW)'],
      ['INV-1', '04/03/2026', 9000],
    ],
    ['INV-1 2026-03-04'],
  ],
  [
    'payments and credit notes among the invoices, which stand on the credit side',
    [
      ['Date', 'Invoice', 'Details', 'Debit', 'Credit', 'Balance'],
      ['04/03/2026', 'INV-1', 'Transport', '', 500_000, 500_000],
      ['05/03/2026', 'INV-1', 'Payment for INV-1', 500_000, '', 0],
      ['06/03/2026', 'CN-7', 'Transport', '', 90_000, 90_000],
      ['07/03/2026', 'INV-2', 'Short delivery', '', '(40,000)', 50_000],
      ['', 'Jumla 2 invoices', '', '', 500_000, ''],
    ],
    ['INV-1 500000 2026-03-04 paid 500000'],
  ],
  [
    'the invoice under an unknown heading, beside what was taken off it',
    [
      ['Month', 'All amounts in USD'],
      ['Inv. #', 'Horse', 'Rate/t', 'Freight', 'Short paid', 'Net payable'],
      ['March 2026'],
      ['INV-1', 'T 514 ABC', 125, 3800, 50, 3750],
      ['INV-2', 'T 514 ABC', 125, 4100, 0, 4100],
    ],
    ['INV-1 $3800 T 514 ABC', 'INV-2 $4100 T 514 ABC'],
  ],
  [
    'numbers of papers, and no amounts',
    [
      ['Invoice', 'Delivery', 'Truck'],
      ['INV-1', 880_112, 'T 514 ABC'],
      ['INV-2', 880_119, 'T 515 ABC'],
    ],
    ['INV-1 T 514 ABC', 'INV-2 T 515 ABC'],
  ],
  [
    'a currency beside one number, that of all others in the total, and what was paid',
    [
      ['Invoice', 'Amount', 'Short paid', 'Paid'],
      ['INV-1', 1700, '', 1700],
      ['INV-2 (TZS)', 1_950_000, '', ''],
      ['Total USD', 1700, '', ''],
    ],
    ['INV-1 $1700 paid 1700', 'INV-2 1950000'],
  ],
  [
    'net, VAT and their sum',
    [
      ['Invoice', 'Excl. VAT', 'VAT', 'Incl. VAT'],
      ['INV-1', 1_000_000, 180_000, 1_180_000],
    ],
    ['INV-1 1000000'],
  ],
  [
    'VAT under another name, and an invoice that has none',
    [
      ['Invoice', 'Taxable', 'Tax', 'Total'],
      ['INV-1', 1_200_000, 0, 1_200_000],
      ['INV-2', 1_000_000, 180_000, 1_180_000],
    ],
    ['INV-1 1200000', 'INV-2 1000000'],
  ],
  [
    'numbers under a heading that nobody knows, beside others',
    [
      ['Container', 'B/L', 'Tax invoice', 'Date', 'Truck', 'Charge (USD)'],
      ['MSKU7712345', 'BL99120', 'PC-51', '04/03/2026', 'T 514 ABC', 6800],
      ['MSKU7712399', 'BL99121', 'PC-52', '05/03/2026', 'T 515 ABC', 3700],
    ],
    ['PC-51 $6800 2026-03-04 T 514 ABC', 'PC-52 $3700 2026-03-05 T 515 ABC'],
  ],
  [
    'the truck above its invoices',
    [['Invoice No', 'Date', 'Amount'], ['T 514 ABC'], ['INV-1', '04/03/2026', 900_000]],
    ['INV-1 900000 2026-03-04 T 514 ABC'],
  ],
  [
    "the customer's own ledger, in which it owes with a minus",
    [
      ['Date', 'Type', 'Reference', 'Description', 'Amount'],
      ['04/03/2026', 'Invoice', 'INV-1', 'Transport T 514 ABC', -900_000],
      ['05/03/2026', 'Payment', 'EFT 22', 'Paid by bank', 900_000],
      ['06/03/2026', 'Invoice', 'INV-2', 'Transport T 515 ABC', -500_000],
    ],
    ['INV-1 900000 2026-03-04 T 514 ABC', 'INV-2 500000 2026-03-06 T 515 ABC'],
  ],
  [
    "the customer's own numbers beside ours, and payments on the side of the debits",
    [
      ['Doc date', 'Doc type', 'Our ref', 'Your ref', 'Debit', 'Credit'],
      ['08.09.2026', 'INV', 'AP-771', 'HC-0209', '', 3_900_000],
      ['02.10.2026', 'INV', 'AP-802', 'HC-0319', '', 3_900_000],
      ['20.10.2026', 'PAY', 'BP-118', 'HC-0319', 1_950_000, ''],
    ],
    ['HC-0209 3900000 2026-09-08', 'HC-0319 3900000 2026-10-02 paid 1950000'],
  ],
  [
    'an invoice that was paid in two sums',
    [
      ['Receipt', 'Time', 'Payer', 'Account ref', 'Paid in'],
      ['CJL0912', '20/10/2026 10:02', 'PWANI', 'HL-0376', '2,000,000'],
      ['CJL0977', '20/10/2026 10:05', 'PWANI', 'HL0376', '1,900,000'],
    ],
    ['HL-0376 3900000 2026-10-20 paid 3900000'],
  ],
  [
    'payments less what was taken off them',
    [
      ['PAYMENT ADVICE'],
      ['Invoice', 'Gross USD', 'Deduction', 'Net USD'],
      ['HC-0328', 3900, 150, 3750],
      ['HL-0260', 3900, 0, 3900],
    ],
    ['HC-0328 $3900 paid 3750', 'HL-0260 $3900 paid 3900'],
  ],
])('a sheet with %s', (_, rows, lines) => {
  // Numbers that begin with HC or HL count as ours in all cases, so a row with both AP-771 and
  // HC-0209 gives HC-0209. Numbers such as INV-1 fail the check and are still read, because the
  // parser falls back on the number it found first.
  const found = parseCustomerInvoiceStatementSheet(rows, (number) => /^H[CL]/.test(number)).map(shown);
  expect(found).toEqual(lines);
});

// Of the three rows without an invoice number, only the payment on account counts. The opening
// balance of 2,000 stands in the same "Paid" column, and so does the 2,700 carried down, but both
// are balances and not money received.
test('what was paid on no invoice in particular stands beside the list', () => {
  // Only the first line is needed, because the parser hangs such payments on it.
  const [first] = parseCustomerInvoiceStatementSheet([
    ['Date', 'Particulars', 'Invoiced', 'Paid'],
    ['01/09/2026', 'OP BAL', '', 2000],
    ['06/09/2026', 'HL-0200 Lilongwe', 3900, ''],
    ['06/09/2026', 'HL-0197 Lubumbashi', 6800, ''],
    ['20/10/2026', 'PAYMENT ON ACCOUNT', '', 10_000],
    ['31/10/2026', 'Balance carried down', '', 2700],
  ]);
  // `toMatchObject` still compares the length of arrays, so a balance taken for a payment would
  // fail here as a second entry.
  expect(first).toMatchObject({ invoiceNumber: 'HL-0200', onAccount: [{ paid: 10_000, paidOn: '2026-10-20' }] });
});

// The word "truck" in a remark could pass for a heading, and so could the currency in "USD 4,900".
// If either did, the columns would be wrong or the rows above would be lost.
test('a remark that names a truck, and amounts with their currency, head no column', () => {
  // The two amount columns differ in the first row, 4,900 against 2,450, which shows which of them
  // is read.
  const rows = [
    ['Your ref', 'You say', 'We say', 'Comment'],
    ['HL-0359', 'USD 4,900', 'USD 2,450', ''],
    ['HL-0347', 'USD 6,800', 'USD 6,800', 'truck still at the border'],
    ['HC-0283', 'TZS 3,900,000', 'TZS 3,900,000', ''],
  ];
  // The currency comes from each cell, so the third line has `amount` and the others `amountUsd`.
  expect(parseCustomerInvoiceStatementSheet(rows)).toMatchObject([
    { invoiceNumber: 'HL-0359', amountUsd: 4900 },
    { invoiceNumber: 'HL-0347', amountUsd: 6800 },
    { invoiceNumber: 'HC-0283', amount: 3_900_000 },
  ]);
});
