import { type CustomerStatementLine, daysOf, totalOfStatement } from './customerStatementLines';
import { parseCustomerInvoiceStatementSheet } from './customerStatementSheet';
import { parseCustomerInvoiceStatementText } from './customerStatementText';
import { withHeadingsOfCells } from './headingsOfCells';

const shown = ({ invoiceNumber, amountUsd, amount, date, truckHint, ...line }: CustomerStatementLine) =>
  [
    ...[invoiceNumber, amountUsd && `$${amountUsd}`, amount, date, truckHint],
    ...[line.sharesAmount && 'shared', line.paid && `paid ${line.paid}`],
  ]
    .filter(Boolean)
    .join(' ');
const read = (text: string) => parseCustomerInvoiceStatementText(text).map(shown);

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
  ['INV-7 TShs 3,750,000 paid 1,000,000', ['INV-7 3750000 paid 1000000']],
  [
    'INV-1 1,000,000 4,750,000\nReceipt 2,000,000 2,750,000\nINV-2 500,000 3,250,000',
    ['INV-1 1000000', 'INV-2 500000'],
  ],
  ['INV-1 900.00 900.00\nCN BRK-07 150.00 -150.00', ['INV-1 900']],
  ['INV-1 INV-2 900,000', ['INV-1 900000 shared', 'INV-2 900000 shared']],
  ['INV-1 100,000\ninv-1 200,000\nTotal 300,000', ['INV-1 100000']],
  // Copied out of a spreadsheet, with its headings or without.
  ['KOPEL\nInvoice\tTruck\tAmount\n3017\tT 500 DXY\t500000', ['3017 500000 T 500 DXY']],
  ['INV-7\t05/03/2026\t1500000', ['INV-7 1500000 2026-03-05']],
  // Credits and payments on the list are no invoices that the books lack.
  [
    'INV-1 03/25/2026 1.250.000\nINV-2 03/05/2026 250.000\nINV-3 (250,000)\nCN-4 90,000\nPayment for INV-5 90,000',
    ['INV-1 1250000 2026-03-25', 'INV-2 250000 2026-03-05'],
  ],
  [
    // A row runs over two lines, and the last one counts the invoices.
    `Remittance & invoice listing
Invoice   Date      Truck      Route               USD
INV-1     04/03/26  T 514 ABC  Dar es Salaam -
                               Lubumbashi     6,800.00
INV-2     05/03/26  T 500 DXY  Mbeya -
                               Ndola            500.00
2 invoices                     Total USD      7,300.00`,
    ['INV-1 $6800 2026-03-04 T 514 ABC', 'INV-2 $500 2026-03-05 T 500 DXY'],
  ],
  [
    // What is said below a table heads nothing.
    `Date      Vehicle    Reference  Cur    Invoiced
08.12.26  T 221 DVF  INV-1      USD         500
14.12.26  T 491 DFG  INV-2      USD       6,800
GRN only = goods received, transporter's invoice not yet in our office.`,
    ['INV-1 $500 2026-12-08 T 221 DVF', 'INV-2 $6800 2026-12-14 T 491 DFG'],
  ],
  // Each amount is in the currency of its own column.
  [
    'Invoice Truck USD TZS\nINV-1 T 514 ABC 3,900.00 -\nINV-2 T 500 DXY - 2,700,000.00',
    ['INV-1 $3900 T 514 ABC', 'INV-2 2700000 T 500 DXY'],
  ],
  [
    'Invoice   Truck   Cur   Amount   Rate   TZS\nINV-1   T 514 ABC   USD   3,900   2,600   10,140,000\nINV-2   T 500 DXY   TZS   2,700,000   1   2,700,000',
    ['INV-1 $3900 10140000 T 514 ABC', 'INV-2 2700000 T 500 DXY'],
  ],
  ['REMITTANCE ADVICE\nINV-1 25.03.2026 500.00 450.00\nTotal USD 450.00', ['INV-1 $500 2026-03-25 paid 450']],
])('a line of text: %s', (text, lines) => {
  expect(read(text)).toEqual(lines);
});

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
      totalBelow: [[4_250_000, 2400]],
    },
  ]);
});

test.each<
  [
    what: string,
    rows: Parameters<typeof parseCustomerInvoiceStatementSheet>[0],
    lines: readonly string[],
    name?: string,
  ]
>([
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
    'shillings below a heading in dollars',
    [
      ['Your invoice', 'Invoice date', 'Invoice USD', 'Paid USD'],
      ['HL-0342', '16/12/2026', 2900, 2900],
      ['HC-0319', '11/12/2026', 'TZS 3,900,000', 0],
    ],
    ['HL-0342 $2900 2026-12-16 paid 2900', 'HC-0319 3900000 2026-12-11'],
  ],
  [
    'a column for each age, and the currency in titles between the lines',
    [
      ['Accounts payable ageing'],
      ['Doc', 'Doc date', 'Vehicle', '0-30', '31-60', 'Balance'],
      ['Currency: USD'],
      ['HC-0325', '13/12/2026', 'T 764 DHM', 4600, '', 4600],
      ['HL-0384', '20/12/2026', 'T 381 DZB', 4900, '', 4900],
      ['HL-0237', '22/11/2026', 'T 402 DAB', '', 6800, 6800],
      ['Currency: TZS'],
      ['HC-0361', '21/12/2026', 'T 133 DPA', 3_900_000, '', 3_900_000],
    ],
    [
      'HC-0325 $4600 2026-12-13 T 764 DHM',
      'HL-0384 $4900 2026-12-20 T 381 DZB',
      'HL-0237 $6800 2026-11-22 T 402 DAB',
      'HC-0361 3900000 2026-12-21 T 133 DPA',
    ],
  ],
  [
    'its total below the numbers',
    [
      ['Value date', 'Invoice', 'Route', 'USD'],
      ['10/10/2026', 'INV-1', 'Dar - Lusaka', '4,600.00'],
      ['Total paid', '4,600.00'],
    ],
    ['INV-1 $4600 2026-10-10 paid 4600'],
  ],
  [
    'the amounts that its total proves under "Invoice", and their currency below them',
    [
      ['Date', 'Truck', 'Ref', 'Loaded', 'Invoice'],
      ['04/03/2026', 575, 'INV-1', 30_500, 3912],
      ['05/03/2026', 726, 'INV-2', 31_000, 4608],
      ['Total', '', '', '', 8520],
      ['All amounts in US Dollars'],
    ],
    ['INV-1 $3912 2026-03-04 575', 'INV-2 $4608 2026-03-05 726'],
  ],
  [
    "several of the customer's own numbers, and the currency beside its name",
    [
      ['Devise', 'USD'],
      ['Date', 'Bon', 'Commande', 'Camion', 'Montant'],
      ['04/03/2026', 88_120, 4_500_012, 'T 575 DRU', 3912],
      ['05/03/2026', 88_121, 4_500_017, 'T 315 DXS', 4608],
      ['Total', '', '', '', 8520],
    ],
    ['88120 $3912 2026-03-04 T 575 DRU', '88121 $4608 2026-03-05 T 315 DXS'],
  ],
  [
    'trips without any numbers',
    [
      ['Date 2026', 'Truck', 'Invoice US$'],
      ['Mar 4', 'T 575 DRU', 3912],
      ['Mar 5', 'T 315 DXS', 4608],
    ],
    ['T 575 DRU $3912 2026-03-04 T 575 DRU', 'T 315 DXS $4608 2026-03-05 T 315 DXS'],
  ],
  [
    'dollars beside their worth in shillings',
    [
      ['Invoice', 'Date', 'US$', 'TZS'],
      ['INV-1', '04/03/2026', 3912, 10_171_200],
    ],
    ['INV-1 $3912 10171200 2026-03-04'],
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
    'a column for each currency, and what was paid on some of them',
    [
      ['Invoice', 'Truck', 'USD', 'TZS', 'Paid', 'Outstanding'],
      ['HC-0324', 'T 919 DBP', 1700, '', '', 1700],
      ['HC-0374', 'T 879 DTL', 3900, '', 1950, 1950],
      ['HC-0388', 'T 619 DKW', '', 2_700_000, '', 2_700_000],
    ],
    ['HC-0324 $1700 T 919 DBP', 'HC-0374 $3900 T 879 DTL paid 1950', 'HC-0388 2700000 T 619 DKW'],
  ],
  [
    'what was paid in lines of its own, beside both currencies',
    [
      ['Document', 'Truck', 'USD', 'TZS', 'Payments'],
      ['HC-0324', 'T 919 DBP', 1700, '', ''],
      ['HC-0388', 'T 619 DKW', '', 2_700_000, ''],
      ['HC-0324 TT', '', '', '', 1700],
    ],
    ['HC-0324 $1700 T 919 DBP paid 1700', 'HC-0388 2700000 T 619 DKW'],
  ],
  [
    'invoices that are wholly paid, beside others that are wholly open',
    [
      ['Invoice', 'Amount USD', 'Paid', 'Outstanding'],
      ['HC-0324', 1700, 1700, ''],
      ['HC-0331', 4200, '', 4200],
    ],
    ['HC-0324 $1700 paid 1700', 'HC-0331 $4200'],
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
    [
      ['T 514 ABC', 'HARBO CARRIERS'],
      ['Invoice No', 'Date', 'Amount'],
      ['INV-1', '04/03/2026', 900_000],
      ['T 515 ABC', 'HARBO LOGISTICS'],
      ['Invoice No', 'Date', 'Amount'],
      ['INV-2', '05/03/2026', 800_000],
      ['INV-3', '06/03/2026', 800_000],
    ],
    ['INV-1 900000 2026-03-04 T 514 ABC', 'INV-2 800000 2026-03-05 T 515 ABC', 'INV-3 800000 2026-03-06 T 515 ABC'],
  ],
  [
    'the truck below each invoice',
    [
      ['Invoice No', 'Date', 'Amount'],
      ...[
        ['INV-1', '04/03/2026', 900_000],
        ['', 'camion T 514 ABC'],
      ],
      ...[
        ['INV-2', '05/03/2026', 800_000],
        ['', 'camion T 515 ABC'],
      ],
    ],
    ['INV-1 900000 2026-03-04 T 514 ABC', 'INV-2 800000 2026-03-05 T 515 ABC'],
  ],
  [
    'no truck that may be that of the line above or below it',
    [
      ['Invoice No', 'Date', 'Amount'],
      ['INV-1', '04/03/2026', 900_000],
      ['', 'T 514 ABC'],
      ['INV-2', '05/03/2026', 800_000],
    ],
    ['INV-1 900000 2026-03-04', 'INV-2 800000 2026-03-05'],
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
    'a balance that names its day',
    [
      ['Invoice #', 'Date', 'Truck', 'Amount USD'],
      ['HL-0347', '09/10/2026', 'T 810 DVD', 6800],
      ['Balance due 20.10.26', '', '', 6800],
      ['Closing 31/10/2026', '', '', 6800],
    ],
    ['HL-0347 $6800 2026-10-09 T 810 DVD'],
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
  [
    'a card for each invoice',
    [
      ['Invoices received'],
      ['Invoice', 'HC-0334', '', 'Invoice', 'HC-0397'],
      ['Date', '05/10/2026', '', 'Date', '19/10/2026'],
      ['Truck', 'T 504 DWS', '', 'Truck', 'T 202 DMW'],
      ['Amount USD', 3700, '', 'Amount TZS', 2_200_000],
      [],
      ['2 invoices', 'USD', 3700, 'TZS', 2_200_000],
    ],
    ['HC-0334 $3700 2026-10-05 T 504 DWS', 'HC-0397 2200000 2026-10-19 T 202 DMW'],
  ],
  [
    'its title beside the name of the customer',
    [
      ['NYOTA', 'ORODHA YA ANKARA ZA USAFIRI'],
      ['Ankara', 'Tarehe', 'Gari', 'TZS', 'USD'],
      ['HL-0316', '2/10/2026', 'T742DZG', '', 2900],
      ['HC-0391', '19/10/2026', 'T977DCF', 3_900_000, ''],
    ],
    ['HL-0316 $2900 2026-10-02 T 742 DZG', 'HC-0391 3900000 2026-10-19 T 977 DCF'],
  ],
  [
    'a running total, and the currency in its name',
    [
      ['Inv.', 'Dated', 'Lorry', 'Charge', 'Running total'],
      ['HL-0316', '02-10-26', 'T 742 DZG', 2900, 2900],
      ['HC-0343', '07-10-26', 'T 506 DAK', 4200, 7100],
    ],
    ['HL-0316 $2900 2026-10-02 T 742 DZG', 'HC-0343 $4200 2026-10-07 T 506 DAK'],
    'Export USD',
  ],
  [
    'the year behind our numbers',
    [
      ['Invoice', 'Date', 'Truck', 'Amount USD'],
      ['HC/0375/26', '16-10-26', 'T 103 DNG', 6800],
    ],
    ['HC/0375 $6800 2026-10-16 T 103 DNG'],
  ],
  [
    'a block for each currency',
    [
      ['US DOLLARS'],
      ['Inv. date', 'Inv. no', 'Truck', 'Invoiced'],
      ['16-10-26', 'HC-0384', 'T 315 DXS', 3700],
      ['Sub-total', '', '', 3700],
      ['TANZANIA SHILLINGS'],
      ['Inv. date', 'Inv. no', 'Truck', 'Invoiced'],
      ['15-10-26', 'HL-0372', 'T 938 DBQ', 2_200_000],
    ],
    ['HC-0384 $3700 2026-10-16 T 315 DXS', 'HL-0372 2200000 2026-10-15 T 938 DBQ'],
  ],
  [
    'a short ledger for each currency',
    [
      ['Creditor', 'HARBO group', 'Currency', 'USD'],
      ['Date', 'Doc', 'Text', 'Invoiced', 'Paid', 'We owe'],
      ['14.10.26', 'HL-0384', 'T617DAR Lubumbashi', 4200, '', 20_450],
      ['16.10.26', 'HC-0385', 'T919DBP Lilongwe', 3900, '', 24_350],
      ['18.10.26', 'PV 2217', 'Bank payment HL-0384', '', 1450, 22_900],
      [],
      ['Creditor', 'HARBO group', 'Currency', 'TZS'],
      ['Date', 'Doc', 'Text', 'Invoiced', 'Paid', 'We owe'],
      ['17.10.26', 'HC-0386', 'T977DCF Mwanza', 3_900_000, '', 3_900_000],
    ],
    [
      'HL-0384 $4200 2026-10-14 T 617 DAR paid 1450',
      'HC-0385 $3900 2026-10-16 T 919 DBP',
      'HC-0386 3900000 2026-10-17 T 977 DCF',
    ],
  ],
  [
    'payments below the invoices, in columns of their own',
    [
      ['Your ref', 'Delivered', 'Truck', 'Value USD'],
      ['HL-0384', '14 Oct 2026', 'T 617 DAR', 4200],
      ['HC-0385', '16 Oct 2026', 'T 919 DBP', 3900],
      ['', 'Total A', '', 8100],
      ['Payments made'],
      ['Invoice', 'Date', 'Amount'],
      ['HC-0385', '18 Oct 2026', 2100],
    ],
    ['HL-0384 $4200 2026-10-14 T 617 DAR', 'HC-0385 $3900 2026-10-16 T 919 DBP paid 2100'],
  ],
  [
    'orders instead of numbers, and prices under "Rate"',
    [
      ['PO', 'Date', 'Lorry', 'Route', 'Rate', 'Currency'],
      ['JC-PO-7710', '14/10/2026', 'T617DAR', 'Dar-Lubumbashi', 6800, 'USD'],
      ['JC-PO-7714', '16/10/2026', 'T919DBP', 'Dar-Lubumbashi', 6800, 'USD'],
      ['', '', '', 'Total USD', 13_600, 'USD'],
    ],
    ['JC-PO-7710 $6800 2026-10-14 T 617 DAR', 'JC-PO-7714 $6800 2026-10-16 T 919 DBP'],
  ],
  [
    'prices under "Rate USD"',
    [
      ['PO', 'Date', 'Lorry', 'Route', 'Rate USD'],
      ['JC-PO-7710', '14/10/2026', 'T617DAR', 'Dar-Lubumbashi', 6800],
      ['JC-PO-7714', '16/10/2026', 'T919DBP', 'Dar-Lubumbashi', 4200],
    ],
    ['JC-PO-7710 $6800 2026-10-14 T 617 DAR', 'JC-PO-7714 $4200 2026-10-16 T 919 DBP'],
  ],
])('a sheet with %s', (_, rows, lines, name = '') => {
  const found = parseCustomerInvoiceStatementSheet(rows, (number) => /^H[CL]/.test(number), name).map(shown);
  expect(found).toEqual(lines);
});

test.each([
  ['called so', ['BRK-07', 'CN', '14/10/2026', '', 150, -150], 7150],
  ['on the other side', ['BRK-07', '', '14/10/2026', '', 150, ''], 7300],
  ['below zero', ['BRK-07', '', '14/10/2026', 150, '', -150], 7150],
])('a credit note that is %s is no invoice, and counts in the total', (_, row, total) => {
  const sheet = [
    ['Doc no', 'Doc', 'Date', 'Debit', 'Credit', 'Remaining'],
    ['HC-0324', 'INV', '04/10/2026', 6800, '', 6800],
    row,
    ['HC-0388', 'INV', '18/10/2026', 500, '', 500],
    ['Total', '', '', '', '', total],
  ];
  const lines = parseCustomerInvoiceStatementSheet(sheet, (number) => /^H[CL]/.test(number));
  expect(lines.map(({ invoiceNumber }) => invoiceNumber)).toEqual(['HC-0324', 'HC-0388']);
  expect(lines[0]?.credits).toEqual([expect.objectContaining({ number: 'BRK-07', size: 150 })]);
  expect(totalOfStatement(lines)?.isProven).toBe(true);
});

test('where our own numbers have a column, a waybill is none, and its trip waits for ours', () => {
  const isOwn = (number: string) => /^H[CL]/.test(number);
  const lines = parseCustomerInvoiceStatementSheet(
    [
      ['Jengo Cement', 'Month: October 2026'],
      ['Waybill', 'Day', 'Truck', 'Currency', 'Amount', 'Invoice'],
      ['JCW-7719', 5, 'T 491 DFG', 'USD', 6800, 'HC-0330'],
      ['JCW-7748', 8, 'T 249 DGQ', 'USD', 6800, 'not received'],
      ['', '', '', 'USD', 13_600],
    ],
    isOwn,
  );
  const unnumbered = [{ amount: undefined, amountUsd: 6800, date: '2026-10-08', truckHint: 'T 249 DGQ' }];
  expect(lines).toMatchObject([{ invoiceNumber: 'HC-0330', date: '2026-10-05', unnumbered, totalBelow: [[13_600]] }]);
  expect(totalOfStatement(lines)?.isProven).toBe(true);
  const [line] = lines;
  const both = line ? [line, { ...line, rowIndex: 9, amount: 900_000, amountUsd: undefined }] : [];
  const totals = both.map((each) => ({ ...each, totalBelow: [[13_700], [900_000]] }));
  expect(totalOfStatement(totals)).toEqual({ currency: 'USD', read: 6800, stated: 13_700, isProven: false });
  const page = 'HARBO GROUP (H01) 19/10/2026\nHC-0330 USD 6,800.00';
  expect(parseCustomerInvoiceStatementText(page, isOwn).map(shown)).toEqual(['HC-0330 $6800']);
});

test('a trip without a number, or without a price, is on the list: plates may lack their T, and payments have a table below', () => {
  const page = `DATE    TRUCK     INV NO     AMOUNT
14/12   636 DEX   HC-0328    USD 3,900
15/12   202 DMW   HC-0335    TZS 2,700,000
25/12   315 DXS   no inv     USD 3,700
TOTAL                        USD 7,600
                             TZS 2,700,000`;
  const isOwn = (number: string) => /^HC/.test(number);
  const printed = parseCustomerInvoiceStatementText(page, isOwn);
  expect(printed[0]?.unnumbered).toMatchObject([{ amountUsd: 3700, truckHint: 'T 315 DXS' }]);
  expect(totalOfStatement(printed)).toMatchObject({ isProven: true, read: 7600, inOther: { read: 2_700_000 } });
  const sheet = [
    ['Date', 'Inv. No', 'Truck', 'Cur', 'Amount'],
    ['2026-12-14', 'HC-0334', 'T 504 DWS', 'USD', 3700],
    ['2026-12-17', 'TBA', 'T 249 DGQ', 'USD', 6800],
    ['2026-12-22', '', 'T 202 DMW', 'USD', ''],
    ['PAYMENTS'],
    ['Date', 'Reference', '', 'Cur', 'Amount'],
    ['2026-12-24', 'TT 40117', '', 'USD', 6800],
  ];
  expect(parseCustomerInvoiceStatementSheet(sheet, isOwn)[0]?.unnumbered).toMatchObject([
    { amountUsd: 6800, truckHint: 'T 249 DGQ' },
    { amountUsd: undefined, amount: undefined, truckHint: 'T 202 DMW' },
  ]);
  const text = `1 08/12/2026 T 509 DUC HC-0307 USD 4,600
2 25/12/2026 T 315 DXS rate to be agreed
3 28/12/2026 T 509 DUC broken tiles -150.00`;
  expect(parseCustomerInvoiceStatementText(text, isOwn)[0]?.unnumbered).toMatchObject([{ truckHint: 'T 315 DXS' }]);
});

test('where "Invoice" heads amounts beside our numbers, a trip without a number has its price', () => {
  const sheet = [
    ['Date', 'Ref', 'Truck', 'Cur', 'Invoice'],
    ['2026-12-11', 'HC-0319', 'T 748 DUG', 'TZS', 3_900_000],
    ['2026-12-22', 'HC-0364', 'T 636 DEX', 'USD', 1700],
    ['2026-12-25', '', 'T 619 DKW', 'USD', 6800],
    ['', '', 'TOTAL USD', '', 8500],
    ['', '', 'TOTAL TZS', '', 3_900_000],
  ];
  const [first] = parseCustomerInvoiceStatementSheet(sheet, (number) => /^HC/.test(number));
  expect(first?.unnumbered).toMatchObject([{ amountUsd: 6800, truckHint: 'T 619 DKW' }]);
});

test('a trip that stands twice is one, and its list still comes to its total', () => {
  const sheet = [
    ['S/N', 'Date', 'Truck', 'Bill no.', 'USD'],
    [1, '2026-10-07', 'T 506 DAK', 'HC-0343', 4200],
    [2, '2026-10-14', 'T 617 DAR', '', 6800],
    [3, '2026-10-14', 'T 617 DAR', '', 6800],
    ['', '', '', 'Total', 17_800],
  ];
  const lines = parseCustomerInvoiceStatementSheet(sheet, (number) => /^H[CL]/.test(number));
  expect(lines[0]?.unnumbered).toMatchObject([{ truckHint: 'T 617 DAR', place: 2, times: 2 }]);
  expect(totalOfStatement(lines)).toMatchObject({ stated: 17_800, isProven: true });
});

test('where most trips have no invoice yet, our own numbers still have a column, and a cancelled trip needs none', () => {
  const sheet = [
    ['Loaded', 'Haulier bill', 'Truck', 'USD'],
    ['2026-10-07', 'HC-0343', 'T 506 DAK', 4200],
    ['2026-10-14', 'NOT RECEIVED', 'T 617 DAR', 4200],
    ['2026-10-16', 'NOT RECEIVED', 'T 919 DBP', 3900],
    ['2026-10-18', 'CANCELLED', 'T 315 DXS', 0],
    ['', '', 'TOTAL', 12_300],
  ];
  const [line, ...others] = parseCustomerInvoiceStatementSheet(sheet, (number) => /^H[CL]/.test(number));
  expect(line?.unnumbered?.map(({ truckHint }) => truckHint)).toEqual(['T 617 DAR', 'T 919 DBP']);
  expect(line?.cancelled).toMatchObject([{ truckHint: 'T 315 DXS' }]);
  expect(others).toEqual([]);
});

test('a trip has its line, whatever stands in place of its invoice number, and amounts may be written as in French', () => {
  const page = [
    'RELEVE DE COMPTE Devise : USD',
    '1 13/09/2026 HL-0237 T 402 DAB DSM-LUBUMBASHI 6 800,00',
    '2 14/09/2026 non recue T 537 DPK DSM-LUSAKA 4 600,00',
    '3 27/09/2026 QT-0299 T 537 DPK LUBUMBASHI-DSM 850,00',
    'Sous-total 12 250,00',
  ];
  const [first, ...others] = parseCustomerInvoiceStatementText(page.join('\n'), (number) => /^(?:HL|QT)-/.test(number));
  expect(first).toMatchObject({
    ...{ amountUsd: 6800, place: 1 },
    unnumbered: [{ amountUsd: 4600, truckHint: 'T 537 DPK', date: '2026-09-14', place: 2 }],
  });
  expect(others).toMatchObject([{ amountUsd: 850, place: 3 }]);
});

test('a list without any numbers names its trips by their trucks, and one of fuel has none', () => {
  const page =
    'TWIGA TILES\n18/12  T810 DVD  Lubumbashi  $6,800\n27/12  T938 DBQ  Arusha-Dar  Tsh 2,200,000\nJumla $6,800';
  const isOwn = (number: string) => /^HL/.test(number);
  expect(parseCustomerInvoiceStatementText(page, isOwn)).toMatchObject([
    { isTheirs: true, amountUsd: 6800, truckHint: 'T810 DVD' },
    { isTheirs: true, amount: 2_200_000, truckHint: 'T938 DBQ' },
  ]);
  expect(parseCustomerInvoiceStatementText('18/12  T810 DVD  300 L  Tsh 930,000', isOwn)).toEqual([]);

  const byWeight = [
    ['Load date', 'Truck', 'Tons', 'Rate/t', 'Freight USD'],
    ['2026-12-20', 'T 810 DVD', 30, 50, 1500],
    ['2026-12-25', 'T 938 DBQ', 25, 148, 3700],
    ['', '', 55, '', 5200],
  ];
  expect(parseCustomerInvoiceStatementSheet(byWeight, isOwn)).toMatchObject([
    { isTheirs: true, amountUsd: 1500 },
    { isTheirs: true, amountUsd: 3700, totalBelow: [[55, 5200]] },
  ]);
});

test('what was paid on no invoice in particular stands beside the list', () => {
  const rows = [
    ['Date', 'Particulars', 'Cr (we owe)', 'Dr (we paid)'],
    ['06/09/2026', 'HL-0200 Lilongwe', 3900, ''],
    ['06/09/2026', 'HL-0197 Lubumbashi', 6800, ''],
    ['20/10/2026', 'PAYMENT ON ACCOUNT', '', 10_000],
    ['', 'Balance c/f', 10_700, 10_000],
  ];
  const [first] = parseCustomerInvoiceStatementSheet(rows, (number) => /^HL/.test(number));
  expect(first).toMatchObject({
    invoiceNumber: 'HL-0200',
    amount: 3900,
    onAccount: [{ paid: 10_000, paidOn: '2026-10-20' }],
  });
});

test('a remark that names a truck, and amounts with their currency, head no column', () => {
  const rows = [
    ['Your ref', 'You say', 'We say', 'Comment'],
    ['1. HL-0359', 'USD 4,900', 'USD 2,450', ''],
    ['2. HL-0347', 'USD 6,800', 'USD 6,800', 'truck still at the border'],
    ['3. HC-0283', 'TZS 3,900,000', 'TZS 3,900,000', ''],
  ];
  expect(parseCustomerInvoiceStatementSheet(rows, (number) => /^H[CL]/.test(number))).toMatchObject([
    { invoiceNumber: 'HL-0359', amountUsd: 4900, place: 1 },
    { invoiceNumber: 'HL-0347', amountUsd: 6800, place: 2 },
    { invoiceNumber: 'HC-0283', amount: 3_900_000, place: 3 },
  ]);
});

test("under 'Inv no / our PO' an order is none of our numbers, and a title above the counter heads no amounts", () => {
  const rows = [
    ['Accounts payable', '', 'HARBO'],
    ['Sn', 'Date', 'Truck', 'Inv no / our PO', 'USD'],
    [1, '02/12/2026', 'T 504 DWS', 'HC-0283', 3900],
    [2, '27/12/2026', 'T 938 DBQ', 'PO 66415', 500],
    [3, '28/12/2026', 'T 810 DVD', 'DN-77 broken tiles', -150],
  ];
  expect(parseCustomerInvoiceStatementSheet(rows, (number) => /^HC/.test(number))).toMatchObject([
    { invoiceNumber: 'HC-0283', amountUsd: 3900, credits: [{ size: 150, truckHint: 'T 810 DVD' }] },
    { invoiceNumber: 'PO 66415', amountUsd: 500, isTheirs: true },
  ]);
});

test('an order is no number of ours, where ours are written with a slash and one is still to follow', () => {
  const rows = [
    ['PO', 'Truck', 'Date loaded', 'Agreed rate', 'Haulier invoice'],
    ['PO-7712', 'T 509 DUC', '08/12/2026', 'USD 4,600', 'HC/0307'],
    ['PO-7721', 'T 636 DEX', '14/12/2026', 'USD 3,900', 'HC/0328'],
    ['PO-7748', 'T 315 DXS', '25/12/2026', 'USD 3,700', 'to follow'],
  ];
  expect(parseCustomerInvoiceStatementSheet(rows, (number) => /^HC/.test(number))).toMatchObject([
    { invoiceNumber: 'HC/0307', unnumbered: [{ truckHint: 'T 315 DXS', amountUsd: 3700 }] },
    { invoiceNumber: 'HC/0328' },
  ]);
});

test('below "Reference", "TRIP-25" is no number of ours, and no age of a debt is an invoice', () => {
  const list = `Date        Reference   Truck       USD
2026-12-20  HC-0356     T 457 DRK   3,900
2026-12-25  TRIP-25     T 619 DKW   4,600
0-30 days 8,500   31-60 days 0   60+ days 0`;
  const lines = parseCustomerInvoiceStatementText(list, (number) => /^HC/.test(number));
  expect(lines.map(({ invoiceNumber, isTheirs }) => [invoiceNumber, isTheirs])).toEqual([
    ['HC-0356', undefined],
    ['TRIP-25', true],
  ]);
});

test('the total of a list may stand beside those of its months, and counts what has no invoice yet', () => {
  const line = (number: string, open: number) => [number, '19/10/2026', 'T 575 DRU', '', open, open];
  const totalOf = (last: readonly number[]) =>
    totalOfStatement(
      parseCustomerInvoiceStatementSheet(
        [
          ['Invoice', 'Date', 'Truck', '31-60 days', '0-30 days', 'Total USD'],
          line('HC-0394', 6800),
          line('HC-0395', 3700),
          line('to be invoiced', 500),
          ['Total', '', '', ...last],
        ],
        (number) => /^HC/.test(number),
      ),
    );
  expect(totalOf([700, 11_000, 11_000])).toMatchObject({ isProven: true, stated: 11_000 });
  expect(totalOf([0, 14_000, 14_000])).toMatchObject({ isProven: false, stated: 14_000 });
});

test('a total of one currency, net and gross, says nothing of the other one', () => {
  const rows = [
    ['Invoice', 'Date', 'Truck', 'Curr', 'Net', 'VAT', 'Gross'],
    ['HC-0319', '11/12/2026', 'T 748 DUG', 'TZS', 3_900_000, 702_000, 4_602_000],
    ['HC-0390', '25/12/2026', 'T 619 DKW', 'USD', 6800, 0, 6800],
    ['Total USD', '', '', '', 6800, 0, 6800],
  ];
  const lines = parseCustomerInvoiceStatementSheet(rows, (number) => /^HC/.test(number));
  expect(totalOfStatement(lines)).toMatchObject({ isProven: true, currency: 'USD', stated: 6800 });
});

test('a column for each currency tells them apart, also on paper, and each month may have its own total', () => {
  const page = (total: string) => `Date         Reference    Truck            USD          TZS
29 Sep 2026  HC-0261      T 632 DFU   2,900.00
Total September                       2,900.00
01 Oct 2026  HC-0271      T 744 DBK                2,700,000
02 Oct 2026  HC-0281      T 491 DFG   1,700.00
20 Oct 2026  to be billed T 938 DBQ     500.00
21 Oct 2026  to be billed T 315 DXS     700.00
Total October                         ${total}    2,700,000`;
  const linesOf = (total: string) => parseCustomerInvoiceStatementText(page(total), (number) => /^HC/.test(number));
  expect(linesOf('2,900.00')[0]?.unnumbered?.map(({ amountUsd }) => amountUsd)).toEqual([500, 700]);
  const proofs = ['2,900.00', '3,900.00'].map((total) => totalOfStatement(linesOf(total)));
  expect(proofs).toMatchObject([{ isProven: true }, { isProven: false }]);
});

test('minus signs behind what is owed, and a letter whose numbered sentences go on below', () => {
  const ledger = `Vendor 200417
KR 19.10.2026 QT-0389  1,500.00- USD  T575DRU
KR 20.10.2026 HC-0390  3,700.00- USD  T315DXS
KZ 20.10.2026 HC-0390  1,950.00  USD  PART PAYMENT`;
  expect(read(ledger)).toEqual(['QT-0389 $1500 2026-10-19 T575DRU', 'HC-0390 $3700 2026-10-20 T315DXS']);
  const letter = `20 October 2026
1. HL-0347 of 9 October 2026, truck T 810 DVD, USD 6,800, of which
   USD 2,450 is paid.
2. HL-0399 of 19 October 2026, USD 500, for truck
   T 938 DBQ to Arusha.
They add up to USD 7,300.`;
  expect(parseCustomerInvoiceStatementText(letter)).toMatchObject([
    { invoiceNumber: 'HL-0347', amountUsd: 6800, place: 1 },
    { invoiceNumber: 'HL-0399', amountUsd: 500, truckHint: 'T 938 DBQ', place: 2 },
  ]);
});

test('a mail: days without a year, a trip without its number or day, and a total that proves them', () => {
  const mail = `These are the ones I have:

HC-0319  T 748 DUG  11/12  TZS 3,900,000 - half paid
QT-0314  T 514 DFL  12/12  USD 3,900
(no number)  T 619 DKW to Lubumbashi  USD 6,800 - please send

So USD 10,700 and TZS 3,900,000 in total.`;
  const lines = parseCustomerInvoiceStatementText(mail, (number) => /^(?:HC|QT)-/.test(number));
  expect(lines.map(({ date }) => date?.slice(5))).toEqual(['12-11', '12-12']);
  expect(lines[0]?.unnumbered).toMatchObject([{ truckHint: 'T 619 DKW', amountUsd: 6800 }]);
  expect(totalOfStatement(lines)?.isProven).toBe(true);
  const letter =
    'Jumla ni USD 7,800. \nHC-0375 is USD 6,800 for T 103 DNG. HC-0365 is USD 1,000.\nJumla ya malipo USD 20,000';
  const [one, other] = parseCustomerInvoiceStatementText(letter);
  expect([one?.amountUsd, other?.amountUsd]).toEqual([6800, 1000]);
  expect(totalOfStatement([one, other].flatMap((line) => line ?? []))?.isProven).toBe(true);
});

test('a running balance tells an invoice of 500 from what is owed after it, and what a credit note takes off', () => {
  const account = `Statement in USD
01 Dec 2026  Invoice HC-0278  T 945 DUC  2,600  15,650
11 Dec 2026  Invoice HL-0318  T 321 DVG  1,400  17,050
22 Dec 2026  Invoice HC-0365  T 105 DYL  500  17,550
28 Dec 2026  Credit note requested HC-0278  120  17,430
29 Dec 2026  Payment HC-0365  250  17,180`;
  const lines = parseCustomerInvoiceStatementText(account, (number) => /^H[CL]-/.test(number));
  expect(lines.map(({ amountUsd }) => amountUsd)).toEqual([2600, 1400, 500]);
  expect(lines[0]?.credits).toMatchObject([{ number: 'HC-0278', size: 120 }]);
  expect(lines[2]?.paid).toBe(250);
});

test.each([
  [
    'a list that lies on its side',
    [
      ['TWIGA TILES, October 2026'],
      ['Invoice', 'HC-0322', 'HC-0326', 'Total'],
      ['Date', '03/10/2026', '04/10/2026'],
      ['Truck', 'T 816 DQV', 'T 476 DMU'],
      ['USD', '', 3700, 3700],
      ['TZS', 2_200_000, '', 2_200_000],
    ],
  ],
  [
    'one with ages among its headings, and its totals below',
    [
      ['Invoice', 'Date', 'Truck', 'Cur', '0-30 days', '31-60 days', 'Balance due'],
      ['HC-0322', '03.10.2026', 'T 816 DQV', 'TZS', 2_200_000, '', 2_200_000],
      ['HC-0326', '04.10.2026', 'T 476 DMU', 'USD', '', 3700, 3700],
      ['Total USD', '', '', 'USD', '', 3700, 3700],
      ['Total TZS', '', '', 'TZS', 2_200_000, '', 2_200_000],
    ],
  ],
  [
    'one that says in front of each line what it is',
    [
      ['Type', 'Date', 'Document', 'Truck', 'Amount USD', 'Amount TZS'],
      ['INV', '03.10.2026', 'HC-0322', 'T 816 DQV', '', '2200000.00'],
      ['INV', '04.10.2026', 'HC-0326', 'T 476 DMU', '3700.00', ''],
    ],
  ],
])('reads %s', (_, rows) => {
  const lines = parseCustomerInvoiceStatementSheet(rows).map(shown);
  expect(lines).toEqual(['HC-0322 2200000 2026-10-03 T 816 DQV', 'HC-0326 $3700 2026-10-04 T 476 DMU']);
});

test.each([
  ['so many tons at a price', ['Ticket', 'MT', 'USD per MT', 'Amount', 'Your inv'], [811, 34, 50, 1700, 'HC-0322']],
  ['its freight, and not its cargo', ['Cargo value USD', 'Freight USD', 'Inv'], [90_000, 1700, 'HC-0322']],
  ['what was taken off it, too', ['Net USD', 'Less', 'Gross USD', 'Doc'], [1600, 100, 1700, 'HC-0322']],
])('an invoice is for %s', (_case, headings, line) => {
  const lines = parseCustomerInvoiceStatementSheet([headings, line, line.with(-1, 'HC-0326')]);
  expect(lines).toMatchObject([
    { invoiceNumber: 'HC-0322', amountUsd: 1700 },
    { invoiceNumber: 'HC-0326', amountUsd: 1700 },
  ]);
});

test('a title within a table tells the currency of the lines below it, whatever its column is headed', () => {
  const [dollars, shillings] = parseCustomerInvoiceStatementSheet([
    ['Invoice', 'Date', 'Truck', 'Amount USD'],
    ['HC-0322', '03/10/2026', 'T 816 DQV', 3900],
    ['LOCAL TRIPS (TZS)'],
    ['HC-0326', '04/10/2026', 'T 476 DMU', 2_200_000],
  ]);
  expect([dollars?.amountUsd, shillings?.amountUsd, shillings?.amount]).toEqual([3900, undefined, 2_200_000]);
});

test('ages may be all that heads a list, also above a trip without an invoice', () => {
  const rows = [
    ['Aged creditors, USD'],
    ['', '', '', '0-14 days', '15-30 days', 'Over 30 days'],
    ['21/12/2026', 'no inv', 'T 103 DQC', 4900, '', ''],
    ['15/12/2026', 'HC-0336', 'T 490 DBT', 4200, '', ''],
    ['05/12/2026', 'HC-0295', 'T 919 DBP', '', 3900, ''],
    ['', '', 'Total', 9100, 3900, 0],
  ];
  const lines = parseCustomerInvoiceStatementSheet(rows, (number) => /^HC/.test(number));
  expect(lines.map(({ invoiceNumber, amountUsd }) => [invoiceNumber, amountUsd])).toEqual([
    ['HC-0336', 4200],
    ['HC-0295', 3900],
  ]);
  expect(lines[0]?.unnumbered).toMatchObject([{ truckHint: 'T 103 DQC', amountUsd: 4900 }]);
});

test('days, trucks and our numbers tell the columns of a list without headings', () => {
  const rows = [
    ['Safina Cold Foods'],
    ['11/12/2026', 'QT-0314', 'T 514 DFL', '', 'USD 3,900', ''],
    ['20/12/2026', 'HC-0356', 'T 457 DRK', '', 'USD 3,800', 'PAID'],
    ['25/12/2026', 'PO 3316', 'T 619 DKW', 'DSM - Lubumbashi', 'USD 6,800', ''],
    ['', 'TOTAL', '', '', 'USD 14,500'],
  ];
  const isOwn = (number: string) => /^(?:HC|QT)-/.test(number);
  expect(parseCustomerInvoiceStatementSheet(withHeadingsOfCells(rows, isOwn), isOwn)).toMatchObject([
    { invoiceNumber: 'QT-0314', amountUsd: 3900 },
    { invoiceNumber: 'HC-0356', amountUsd: 3800 },
    { isTheirs: true, truckHint: 'T 619 DKW', date: '2026-12-25', amountUsd: 6800 },
  ]);
});

test('trips without an invoice may have a table of their own, and be named twice; what is taken off is no invoice', () => {
  const list = `Our ref    Invoice    Truck        Loaded          USD
7001       HC-0322    T 816 DQV    03/10/2026    3,900.00
7002       HC-0326    T 476 DMU    04/10/2026    3,700.00
Total                                            7,600.00
Not invoiced yet
Truck        Loaded          Route          TZS
T 977 DCF    26/10/2026      Mwanza    3,900,000.00
T 977 DCF    26/10/2026      Mwanza    3,900,000.00`;
  const isOwn = (number: string) => /^HC/.test(number);
  const [first, ...others] = parseCustomerInvoiceStatementText(list, isOwn);
  expect(first?.unnumbered).toMatchObject([{ truckHint: 'T 977 DCF', date: '2026-10-26', amount: 3_900_000 }]);
  expect(others).toHaveLength(1);
  const debit = 'HC-0322 03/10/2026 T 816 DQV 3,900.00\nDN-044 05/10/2026 T 816 DQV USD -180.00 bags short';
  expect(parseCustomerInvoiceStatementText(debit, isOwn)).toMatchObject([
    { credits: [{ number: 'DN-044', size: 180 }] },
  ]);
});

test('a second title tells the currency of the lines below it, and a month in the first column their days', () => {
  const ledger = `USD ACCOUNT
14-10-26 HL-0397 T 617 DAR 4,200.00
17-10-26 HL-0398 T 919 DBP 3,900.00
TZS ACCOUNT
17-10-26 HC-0399 T 977 DCF 3,900,000.00`;
  expect(read(ledger).map((line) => line.split(' ')[1])).toEqual(['$4200', '$3900', '3900000']);
  const lines = parseCustomerInvoiceStatementSheet([
    ['AUGUST', '', '', 'USD', 'TZS'],
    ['23/08', 'HL-0400 T 402 DAB', 'Dar to Lilongwe', 3900, ''],
    [29, 'HC-0401 T 160 DXJ', 'Dar to Mwanza', '', 3_900_000],
    ['SEPTEMBER', '', '', 'USD', 'TZS'],
    [8, 'QT-0210 T 928 DVC', 'Dar to Ndola', 4900, ''],
  ]);
  expect(lines.map(({ date }) => date?.slice(5))).toEqual(['08-23', '08-29', '09-08']);
});

it('reads a day without its year within a printed line by the name of its month, and no other figures', () => {
  const [day, none] = daysOf(['3 HC-0384 12 Oct T 575 DRU USD 3,700', '3 HC-0384 load 1/2 T 575 DRU']);
  expect([day?.slice(5), none]).toEqual(['10-12', undefined]);
});
