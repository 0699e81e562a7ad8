import { runToEnd } from '@/core/actions/runInSlices';
import { pdfs } from '../../../test/platform/pdfText';
import { readExpenseRowsFromFileAsset } from './expenseFiles';
import { parseWorkbookExpenseRows } from './expenseSheet';
import { parseExpenseRowsFromPlainText } from './expenseText';
import { parseDate } from './sheetDates';
import type { SheetGrid } from './workbookRows';

const TODAY = '2026-05-20';
beforeEach(() => jest.useFakeTimers({ now: new Date(`${TODAY}T09:00:00Z`) }));

function read(rows: SheetGrid, fileName = 'Diesel.xlsx') {
  return runToEnd(parseWorkbookExpenseRows([{ name: 'Sheet1', rows }], fileName));
}

test.each([
  // Workbooks store dates as numbers. In texts, the day comes first unless the file's month says otherwise.
  [45658, undefined, '2025-01-01'],
  ['03/04/2026', undefined, '2026-04-03'],
  ['03/04/2026', 3, '2026-03-04'],
  ['13/05/26', undefined, '2026-05-13'],
  ['05/13/2026 14:30', undefined, '2026-05-13'],
  // Dates in words are the same day in every time zone.
  ['4 March 2026', undefined, '2026-03-04'],
  ['Mar 4, 2026', undefined, '2026-03-04'],
  ['4-Machi-26', undefined, '2026-03-04'],
  ['2026-03-04T00:00:00+03:00', undefined, '2026-03-04'],
  // CSV files often leave out the year.
  ['12-Apr', undefined, '2026-04-12'],
  ['12-Dec', undefined, '2025-12-12'],
  ['kesho', undefined, TODAY],
  ['Yesterday 14:31', undefined, '2026-05-19'],
])('dates a cell %s (month %s) as %s', (cell, hintMonth, day) => {
  expect(parseDate(cell, { hintMonth })).toBe(day);
});

test('reads a diesel sheet with its transporter, the month of its file and the lines that are done', () => {
  const rows = read(
    [
      ['SUPPLIER NAME', '', 'Grundavo Co Ltd'],
      [],
      ['DATE', 'TRUCK', 'LITRE', 'RATE', 'AMOUNT', 'DEST', 'STATUS'],
      ['', 't123abc', 200, 2500, '', 'Tunduma', ''],
      ['03/04/2026', 'T 124 ABC', 0, '', '500,000', '', 'DONE'],
      ['', '', 400, '', 1_000_000, 'TOTAL', ''],
    ],
    'Diesel March 2026.xlsx',
  );
  const facts = rows.map((row) => [row.truckHint, row.expenseDate, row.qty, row.unitPrice, row.total, row.description]);
  expect(facts).toEqual([
    ['T 123 ABC', '2026-03-15', 200, 2500, 500_000, 'Diesel Tunduma'],
    ['T 124 ABC', '2026-03-04', 1, 500_000, 500_000, 'Diesel'],
  ]);
  expect(rows.map(({ supplierName, fileMarkedPosted }) => [supplierName, fileMarkedPosted])).toEqual([
    ['Grundavo Co Ltd', undefined],
    ['Grundavo Co Ltd', true],
  ]);
});

test('a day stands for the lines below it, and neither an empty line nor a credit is a cost', () => {
  const rows = read([
    ['INVOICE DATE', 'TRUCK', 'LITRE', 'RATE', 'AMOUNT'],
    ['04/03/2026', 'T123ABC', 200, 2500, 500_000],
    ['', 'T124ABC', 100, '2,500/-', 'Tsh. 250,000/-'],
    ['', 'T125ABC', '', 2500, 0],
    ['', 'T126ABC', -100, 2500, -250_000],
  ]);
  expect(rows.map(({ expenseDate, truckHint, total }) => [expenseDate, truckHint, total])).toEqual([
    ['2026-03-04', 'T 123 ABC', 500_000],
    ['2026-03-04', 'T 124 ABC', 250_000],
  ]);
  const other = read([
    ['Date', '30/04/2026'],
    ['Invoice date', 'Truck no', 'Litres', 'Rate', 'Amount'],
    ['04/03/2026', 'T123ABC', 200, 2500, 500_000],
  ]);
  expect(other).toMatchObject([{ expenseDate: '2026-03-04', expenseTypeName: 'Diesel', qty: 200, total: 500_000 }]);
});

test('takes no heading for the supplier, and keeps the one of each line', () => {
  const heads = ['Truck', 'Litre', 'Rate'];
  expect(read([heads, ['T123ABC', 10, 10]])[0]?.supplierName).toBe('');
  const own = read([
    [...heads, 'Supplier'],
    ['T123ABC', 10, 10, 'PUMA'],
    ['T124ABC', 10, 10, 'GBP'],
  ]);
  expect(own.map(({ supplierName }) => supplierName)).toEqual(['PUMA', 'GBP']);
});

test('reads any other sheet by its headings', () => {
  const [row, ...others] = read([
    ['Costs of the month'],
    ['Date', 'Expense type', 'Paid', 'Amount', 'Litres', 'Truck', 'Route'],
    ['2026-03-04', 'Tyres', 1, '1,200,000', 2, 'T 123 ABC', 'Dar - Tunduma'],
    ['2026-03-04', 'Nothing', '', '', '', '', ''],
  ]);
  expect(others).toEqual([]);
  expect(row).toMatchObject({ rowIndex: 2, description: 'Tyres', qty: 2, unitPrice: 600_000, total: 1_200_000 });
  expect(row).toMatchObject({ truckHint: 'T 123 ABC', routeHint: 'Dar - Tunduma' });
  expect(
    read([
      ['a', 'b'],
      ['1', '2'],
    ]),
  ).toEqual([]);
});

const HEADS = ['DATE', 'TRUCK', 'LITRE', 'RATE', 'AMOUNT'];
const fill = (day: string | number, truck: string, litres: number) => [day, truck, litres, 3000, litres * 3000];
const march = [fill('04/03/2026', 'T123ABC', 200), fill('05/03/2026', 'T123ABC', 100), fill('', 'T124ABC', 100)];
const april = [fill('04/04/2026', 'T125ABC', 200), fill('05/04/2026', 'T125ABC', 100)];
const sums = [
  ['T123ABC', 300, 900_000],
  ['T124ABC', 100, 300_000],
];
const once = ['03-04 T 123 ABC 600000', '03-05 T 123 ABC 300000', '03-05 T 124 ABC 300000'];

// Summaries that an office adds must not be recorded as costs again.
test.each<[string, Readonly<Record<string, SheetGrid>>, readonly string[]]>([
  ['a sheet of sums', { Sheet1: [HEADS, ...march], Sheet2: [['Truck', 'Litres', 'Cost'], ...sums] }, once],
  [
    'a named summary that is off',
    {
      Summary: [
        ['Truck', 'Total'],
        ['T123ABC', 950_000],
      ],
      Sheet1: [HEADS, ...march],
    },
    once,
  ],
  [
    'sums below the lines, between them and beside them',
    {
      March: [
        [...HEADS, '', 'TRUCK', 'AMOUNT'],
        [...fill('04/03/2026', 'T123ABC', 200), '', 'T123ABC', 900_000],
        [...fill('05/03/2026', 'T123ABC', 100), '', 'T124ABC', 300_000],
        ['', 'T 123 ABC TOTAL', 300, '', 900_000],
        HEADS,
        fill('', 'T124ABC', 100),
        ['', '', 400, '', 1_200_000],
        ['TRUCK', 'TOTAL COST'],
        ['T123ABC', 900_000],
        ['T124ABC', 300_000],
      ],
    },
    once,
  ],
  [
    'days and trucks merged down to their sums',
    {
      March: [
        ['Date', 'Truck', 'Station', 'Amount'],
        ['04/03/2026', 'T123ABC', 'TOTAL', 600_000],
        ['05/03/2026', 'T123ABC', 'TOTAL', 600_000],
        ['05/03/2026', 'T123ABC', 'Total', 1_200_000],
        ['05/03/2026', 'T124ABC', 'TOTAL', 600_000],
      ],
    },
    ['03-04 T 123 ABC 600000', '03-05 T 123 ABC 600000', '03-05 T 124 ABC 600000'],
  ],
  [
    'what each station comes to, one of them with a single fill',
    {
      March: [
        ['Date', 'Truck', 'Station', 'Amount'],
        ['04/03/2026', 'T123ABC', 'Tunduma', 600_000],
        ['05/03/2026', 'T123ABC', 'Tunduma', 300_000],
        ['06/03/2026', 'T124ABC', 'Isaka', 300_000],
        ['', '', 'Tunduma', 900_000],
        ['', '', 'Isaka', 300_000],
      ],
      April: [
        ['Date', 'Truck', 'Item', 'Amount'],
        ['04/04/2026', 'T125ABC', 'Diesel', 600_000],
        ['05/04/2026', 'T125ABC', 'Diesel', 300_000],
        ['', '', 'PUMA TUNDUMA', 900_000],
        ['06/04/2026', 'T126ABC', 'Diesel', 500_000],
        ['', '', 'PUMA ISAKA', 500_000],
        ['', '', 'TOTAL', 1_400_000],
      ],
    },
    [
      ...['03-04 T 123 ABC 600000', '03-05 T 123 ABC 300000', '03-06 T 124 ABC 300000'],
      ...['04-04 T 125 ABC 600000', '04-05 T 125 ABC 300000', '04-06 T 126 ABC 500000'],
    ],
  ],
  [
    'totals of stations and items, even of a single line',
    {
      March: [
        ['Date', 'Station', 'Truck', 'Litre', 'Amount'],
        ['04/03/2026', 'PUMA TUNDUMA', 'T123ABC', 200, 600_000],
        ['05/03/2026', 'ORYX ISAKA', 'T123ABC', 100, 300_000],
        ['05/03/2026', 'PUMA TUNDUMA', 'T124ABC', 100, 300_000],
        ['', 'JUMLA PUMA', '', 300, 900_000],
        ['TOTAL ORYX ISAKA', '', '', 100, 300_000],
        ['', 'TOTAL', '', 400, 1_200_000],
      ],
      April: [
        ['Date', 'Station', 'Truck', 'Litre', 'Amount'],
        ['04/04/2026', 'PUMA TUNDUMA', 'T125ABC', 200, 600_000],
        ['', 'TOTAL PUMA TUNDUMA', '', 200, 600_000],
        // "Total" is also a chain of filling stations.
        ['', 'TOTAL TUNDUMA', 'T126ABC', 200, 600_000],
      ],
      May: [
        ['Item', 'T127ABC', 'T128ABC'],
        ['Tyres', 500_000, 700_000],
        ['Total tyres', 500_000, 700_000],
      ],
    },
    [
      ...once,
      ...['04-04 T 125 ABC 600000', '04-04 T 126 ABC 600000'],
      ...['05-20 T 127 ABC 500000', '05-20 T 128 ABC 700000'],
    ],
  ],
  ['a sheet for each truck', { All: [HEADS, ...march], T123ABC: [HEADS, ...march.slice(0, 2)] }, once],
  [
    'no sums, but equal fills of two sheets',
    { Going: [HEADS, fill('04/03/2026', 'T123ABC', 200)], Return: [HEADS, fill('09/03/2026', 'T123ABC', 200)] },
    ['03-04 T 123 ABC 600000', '03-09 T 123 ABC 600000'],
  ],
  [
    'trucks named by titles, and a station called Total',
    {
      March: [
        ['TRUCK: T 123 ABC'],
        ['Tarehe', 'Maelezo', 'Kiasi (TZS)'],
        ['04/03/2026', 'Tyre', '1.250.000'],
        ['', 'Total Kibaha', '50,000/='],
        ['', 'Refund', '(20,000)'],
        ['', 'Jumla', '1,280,000'],
        ['T 124 ABC'],
        ['Tarehe', 'Maelezo', 'Kiasi (TZS)'],
        ['04/03/2026', 'Tyre', '250 000'],
      ],
    },
    ['03-04 T 123 ABC 1250000', '03-04 T 123 ABC 50000', '03-04 T 124 ABC 250000'],
  ],
  [
    'dollars',
    {
      'By heading': [
        ['Date', 'Truck', 'Item', 'Amount (USD)'],
        ['04/03/2026', 'T123ABC', 'Border', 500],
      ],
      'By column': [
        ['Date', 'Truck', 'Item', 'Currency', 'Amount'],
        ['04/03/2026', 'T124ABC', 'Border', 'USD', 500],
      ],
      Both: [
        ['Date', 'Truck', 'Item', 'USD', 'Rate', 'TZS'],
        ['04/03/2026', 'T125ABC', 'Border', 500, 2500, 1_250_000],
      ],
    },
    ['03-04 T 123 ABC USD500', '03-04 T 124 ABC USD500', '03-04 T 125 ABC 1250000'],
  ],
  [
    'other currencies by heading, cell, section, column and narration',
    {
      Lake: [['Currency: ZMW'], HEADS, ['04/03/2026', 'T123ABC', 350, 24, 8400]],
      Roads: [
        ['Date', 'Truck', 'Item', 'Amount'],
        ['04/03/2026', 'T124ABC', 'Toll', 'K 500.00'],
        ['04/03/2026', 'T124ABC', 'Diesel Kitwe ZMW 8,550', 8550],
        ['04/03/2026', 'T124ABC', 'Diesel Kitwe ZMW 8,550', 950_000],
        ['CONGO (CDF)'],
        ['05/03/2026', 'T124ABC', 'Toll', 50_000],
      ],
      Both: [
        ['Date', 'Truck', 'Item', 'TZS', 'KES'],
        ['04/03/2026', 'T125ABC', 'Toll', '', 700],
        ['05/03/2026', 'T125ABC', 'Toll', 15_000, 750],
      ],
    },
    [
      ...['03-04 T 123 ABC ZMW8400', '03-04 T 124 ABC ZMW500', '03-04 T 124 ABC ZMW8550', '03-04 T 124 ABC 950000'],
      ...['03-05 T 124 ABC CDF50000', '03-04 T 125 ABC KES700', '03-05 T 125 ABC 15000'],
    ],
  ],
  [
    'sums of trucks with and without words',
    {
      Words: [
        HEADS,
        ...march.slice(0, 2),
        ['', 'Sub-total T123ABC', 300, '', 900_000],
        ['', 'JUMLA T123ABC', '', '', 900_000],
      ],
      // Only the last total (1,050,000) shows that the 900,000 above is a sum.
      Bare: [
        HEADS,
        ...april,
        ['', 'T125ABC', '', '', 900_000],
        fill('09/04/2026', 'T126ABC', 50),
        ['', '', '', '', 1_050_000],
      ],
    },
    [
      ...['03-04 T 123 ABC 600000', '03-05 T 123 ABC 300000'],
      ...['04-04 T 125 ABC 600000', '04-05 T 125 ABC 300000', '04-09 T 126 ABC 150000'],
    ],
  ],
  [
    'sums of a name that nobody knows, and costs of one name that are no sums',
    {
      Sums: [
        ['Vehicle', 'Date', 'Slip', 'Litres', 'Rate', 'TZS'],
        ['T123ABC'],
        ['', '04/03/2026', 3309, 100, 3000, 300_000],
        ['sub', '', '', 100, '', 300_000],
        ['T124ABC'],
        ['', '05/03/2026', 3310, 100, 3000, 300_000],
        ['', '06/03/2026', 3311, 200, 3000, 600_000],
        ['sub', '', '', 300, '', 900_000],
      ],
      Costs: [
        ['Date', 'Truck', 'Item', 'Amount'],
        ['04/03/2026', 'T125ABC', 'Toll', 50_000],
        ['', 'T125ABC', 'Parking', 50_000],
        ['05/03/2026', 'T126ABC', 'Toll', 70_000],
        ['', 'T126ABC', 'Parking', 70_000],
        ['', '', 'Total', 240_000],
      ],
    },
    [
      ...['03-04 T 123 ABC 300000', '03-05 T 124 ABC 300000', '03-06 T 124 ABC 600000'],
      ...['03-04 T 125 ABC 50000', '03-04 T 125 ABC 50000', '03-05 T 126 ABC 70000', '03-05 T 126 ABC 70000'],
    ],
  ],
  [
    'costs as high as those above them',
    {
      Posho: [
        ['Date', 'Truck', 'Item', 'Amount'],
        ['04/03/2026', 'T123ABC', 'Posho', 50_000],
        ['', 'T123ABC', 'Parking', 50_000],
        ['', 'T123ABC', 'Tyre', 100_000],
        ['', '', 'Jumla', 200_000],
      ],
      Fills: [
        HEADS,
        fill('04/03/2026', 'T124ABC', 20),
        fill('04/03/2026', 'T124ABC', 20),
        fill('04/03/2026', 'T124ABC', 40),
      ],
    },
    [
      ...['03-04 T 123 ABC 50000', '03-04 T 123 ABC 50000', '03-04 T 123 ABC 100000'],
      ...['03-04 T 124 ABC 60000', '03-04 T 124 ABC 60000', '03-04 T 124 ABC 120000'],
    ],
  ],
  [
    'VAT beside the price',
    {
      Tyres: [
        ['Date', 'Truck', 'Item', 'Qty', 'Price', 'VAT 18%', 'Total'],
        ['04/03/2026', 'T123ABC', 'Tyre', 2, 500_000, 180_000, 1_180_000],
      ],
      Net: [
        ['Date', 'Truck', 'Item', 'Qty', 'Price', 'Amount', 'VAT'],
        ['04/03/2026', 'T124ABC', 'Tyre', 2, 500_000, 1_000_000, 180_000],
      ],
    },
    ['03-04 T 123 ABC 1180000', '03-04 T 124 ABC 1180000'],
  ],
  [
    'discounts, debts and plans beside the cost',
    {
      Fuel: [
        ['Date', 'Truck', 'Litres', 'Price', 'Gross', 'Discount', 'Net payable'],
        ['04/03/2026', 'T123ABC', 300, 3000, 900_000, 15_000, 885_000],
      ],
      Owed: [
        ['Date', 'Truck', 'Expense', 'Outstanding amount', 'Original amount'],
        ['04/03/2026', 'T124ABC', 'Tyres', 200_000, 1_200_000],
      ],
      Trip: [
        ['Date', 'Truck', 'Expense', 'Budget amount', 'Actual amount'],
        ['04/03/2026', 'T125ABC', 'Toll', 50_000, 41_000],
      ],
    },
    ['03-04 T 123 ABC 885000', '03-04 T 124 ABC 1200000', '03-04 T 125 ABC 41000'],
  ],
  [
    'a balance that tells fuel from payments',
    {
      Puma: [
        ['Date', 'Details', 'Truck', 'Amount', 'Balance'],
        ['01/03/2026', 'Balance b/f', '', '', 1_000_000],
        ['04/03/2026', 'Diesel', 'T123ABC', 600_000, 1_600_000],
        ['05/03/2026', 'Received with thanks', '', 1_500_000, 100_000],
        ['06/03/2026', 'Diesel', 'T124ABC', 300_000, 400_000],
      ],
    },
    ['03-04 T 123 ABC 600000', '03-06 T 124 ABC 300000'],
  ],
  [
    'the month in front',
    { Going: [HEADS, fill('03/25/2026', 'T123ABC', 200)], Return: [HEADS, fill('03/05/2026', 'T124ABC', 100)] },
    ['03-25 T 123 ABC 600000', '03-05 T 124 ABC 300000'],
  ],
  [
    'a truck that is written once',
    {
      March: [
        ['Truck', 'Date', 'Item', 'Amount'],
        ['T123ABC', '04/03/2026', 'Diesel', 600_000],
        ['', '05/03/2026', 'Toll', 50_000],
        ['T124ABC', '05/03/2026', 'Diesel', 300_000],
      ],
      // If the truck comes after the item, it applies to that line only.
      Office: [
        ['Date', 'Item', 'Truck', 'Expenses'],
        ['06/03/2026', 'Tyre', 'T125ABC', 700_000],
        ['07/03/2026', 'Paper', '', 15_000],
      ],
    },
    [
      ...['03-04 T 123 ABC 600000', '03-05 T 123 ABC 50000', '03-05 T 124 ABC 300000'],
      ...['03-06 T 125 ABC 700000', '03-07  15000'],
    ],
  ],
  [
    'sums above their lines, and how the total was settled below them',
    {
      March: [
        ['Date', 'Item', 'Truck', 'Amount'],
        ['', 'TYRES', '', 1_200_000],
        ['04/03/2026', '12R22.5', 'T123ABC', 800_000],
        ['05/03/2026', '12R22.5', 'T124ABC', 400_000],
        ['', 'REPAIRS', '', 60_000],
        ['05/03/2026', 'Welding', 'T124ABC', 60_000],
        ['', 'Total paid', '', 1_260_000],
        ['', 'Advance', '', 1_500_000],
        ['', 'To return', '', 240_000],
      ],
    },
    ['03-04 T 123 ABC 800000', '03-05 T 124 ABC 400000', '03-05 T 124 ABC 60000'],
  ],
  [
    'VAT and discounts in rows of their own, and its day above or below the lines',
    {
      Spares: [
        ['TAX INVOICE', '11/03/2026'],
        ['Item', 'Truck', 'Charges'],
        ['Brakes', 'T123ABC', 400_000],
        ['Dryer', 'T124ABC', 300_000],
        ['Sub total', '', 700_000],
        ['VAT 18%', '', 126_000],
        ['Grand total', '', 826_000],
      ],
      Tyres: [
        ['Item', 'Truck', 'Amount'],
        ['Tyre', 'T125ABC', 500_000],
        ['Less discount', '', 25_000],
        ['Total', '', 475_000],
        ['Approved by', 'Asha', 'Date: 12/03/2026'],
      ],
    },
    ['03-11 T 123 ABC 472000', '03-11 T 124 ABC 354000', '03-12 T 125 ABC 475000'],
  ],
  [
    'a column for each kind of cost',
    {
      Trips: [
        ['Date', 'Truck', 'Fuel', 'Toll', 'Total'],
        ['04/03/2026', 'T123ABC', 900_000, 80_000, 980_000],
        ['05/03/2026', 'T124ABC', 700_000, '', 700_000],
      ],
    },
    ['03-04 T 123 ABC 900000', '03-04 T 123 ABC 80000', '03-05 T 124 ABC 700000'],
  ],
  [
    'no headings, a second half beside the first, and a minus before each cost',
    {
      Bare: [
        ['04/03/2026', 'T123ABC', 'Bolt', 45_000],
        ['05/03/2026', 'T124ABC', 'Lamp', 30_000],
      ],
      Halves: [
        ['Date', 'Truck', 'Item', 'Amount', '', 'Date', 'Truck', 'Item', 'Amount'],
        ['06/03/2026', 'T125ABC', 'Horn', 20_000, '', '07/03/2026', 'T126ABC', 'Rope', 25_000],
      ],
      Bank: [
        ['Date', 'Truck', 'Item', 'Amount'],
        ['08/03/2026', 'T125ABC', 'Belt', -35_000],
        ['09/03/2026', 'T126ABC', 'Seal', -15_000],
      ],
    },
    [
      ...['03-04 T 123 ABC 45000', '03-05 T 124 ABC 30000', '03-06 T 125 ABC 20000', '03-07 T 126 ABC 25000'],
      ...['03-08 T 125 ABC 35000', '03-09 T 126 ABC 15000'],
    ],
  ],
  [
    'amounts that grow by their price, and no balance',
    {
      Parking: [
        ['Date', 'Truck', 'Item', 'Nights', 'Price', 'Total'],
        ...[1, 2, 3, 4].map((nights) => ['04/03/2026', `T12${nights}ABC`, 'Parking', nights, 20_000, nights * 20_000]),
      ],
    },
    [1, 2, 3, 4].map((nights) => `03-04 T 12${nights} ABC ${nights * 20_000}`),
  ],
  [
    'a column for each day',
    {
      Allowances: [
        ['Truck', '04/03/2026', '05/03/2026', 'Total'],
        ['T123ABC', 20_000, 30_000, 50_000],
      ],
    },
    ['03-04 T 123 ABC 20000', '03-05 T 123 ABC 30000'],
  ],
  [
    'kinds of cost beside each other, in texts and without their total',
    {
      Border: [
        ['Day', 'Truck', 'Clearance TZS', 'Parking TZS', 'Toll ZMW'],
        ['04/03', 'T123ABC', '150,000', '30,000', '300'],
        ['05/03', 'T124ABC', '', '35,000', ''],
        ['', 'TOTAL', '150,000', '65,000', '300'],
      ],
    },
    ['03-04 T 123 ABC 150000', '03-04 T 123 ABC 30000', '03-04 T 123 ABC ZMW300', '03-05 T 124 ABC 35000'],
  ],
  [
    'a total in two currencies, and parts that make one cost',
    {
      Agent: [
        ['Date', 'Truck', 'Disbursements', 'Agency fee', 'Total'],
        ['04/03/2026', 'T123ABC', '255,000', '40,000', '295,000'],
        ['05/03/2026', 'T124ABC', '90,000', '30,000', '120,000'],
        ['', '', '345,000', '70,000', '415,000'],
      ],
      ViewModel: [
        ['Date', 'Truck', 'Service', 'TZS', 'USD'],
        ['04/03/2026', 'T124ABC', 'Clearance', '380,000', ''],
        ['05/03/2026', 'T125ABC', 'Clearance', '', 60],
        ['', '', 'TOTAL', '380,000', 60],
      ],
    },
    ['03-04 T 123 ABC 295000', '03-05 T 124 ABC 120000', '03-04 T 124 ABC 380000', '03-05 T 125 ABC USD60'],
  ],
  [
    'currencies under a heading of their own, and what was left of the advance',
    {
      Trip: [
        ['Date', 'Truck', 'Item', 'Cur', 'Amount', 'Transaction Status'],
        ['04/03/2026', 'T123ABC', 'Clearance', 'USD', '95.50', 'Completed'],
        ['05/03/2026', 'T123ABC', 'Parking', 'TZS', '20,000', 'Completed'],
        ['', '', 'TOTAL SPENT', 'TZS', '20,000', ''],
        ['', '', 'BALANCE TO RETURN', 'TZS', '690,000', ''],
      ],
    },
    ['03-04 T 123 ABC USD95.5', '03-05 T 123 ABC 20000'],
  ],
  [
    'days that a spreadsheet has turned round',
    { March: [HEADS, fill('25/03/2026', 'T123ABC', 200), fill(46_145, 'T124ABC', 100)] },
    ['03-25 T 123 ABC 600000', '03-05 T 124 ABC 300000'],
  ],
  [
    'two small tables beside each other',
    {
      S: [
        ['Matumizi 4/3/2026'],
        ['Parking', '', '', 'Ushuru'],
        ['Gari', 'Kiasi', '', 'Gari', 'Kiasi'],
        ['T 123 ABC', 15_000, '', 'T 124 ABC', 45_000],
      ],
    },
    ['03-04 T 123 ABC 15000', '03-04 T 124 ABC 45000'],
  ],
  [
    'trucks beside each other, and the kinds below',
    {
      W42: [
        ['Matumizi ya tarehe 04/03/2026'],
        ['Aina', 'T 123 ABC', 'T 124 ABC', 'Jumla'],
        ['Parking', 10_000, 15_000, 25_000],
        ['Ushuru', '', 45_000, 45_000],
        ['Jumla', 10_000, 60_000, 70_000],
      ],
    },
    ['03-04 T 123 ABC 10000', '03-04 T 124 ABC 15000', '03-04 T 124 ABC 45000'],
  ],
])('a workbook with %s has each cost once', (_, sheets, costs) => {
  const workbook = Object.entries(sheets).map(([name, grid]) => ({ name, rows: grid }));
  const rows = runToEnd(parseWorkbookExpenseRows(workbook, 'Diesel.xlsx'));
  const own = rows.filter(({ repeatedIn }) => repeatedIn === undefined);
  const shown = own.map((row) => `${row.expenseDate.slice(5)} ${row.truckHint} ${row.currency ?? ''}${row.total}`);
  expect(shown).toEqual(costs);
});

test('a line that may be a sum waits, a fill that is taken back goes, and the total is held against the lines', () => {
  const rows = read([
    [...HEADS, 'STATUS'],
    ...march.slice(0, 2),
    ['', 'T123ABC', '', '', 900_000],
    fill('06/03/2026', 'T124ABC', 200),
    fill('06/03/2026', 'T124ABC', -200),
    fill('07/03/2026', 'T125ABC', 200),
    ['07/03/2026', 'T125ABC', '', '', -600_000],
    fill('08/03/2026', 'T126ABC', 210),
    [...fill('10/03/2026', 'T126ABC', -210), 'Reversed'],
    ['11/03/2026', 'T126ABC', '', '', 45_000, 'Toll'],
    ['11/03/2026', 'T126ABC', '', '', '(45,000)', 'Toll'],
  ]);
  const marks = rows.map(({ total, doubt, isReversed }) => [total, doubt ? true : isReversed, isReversed]);
  expect(marks).toEqual([
    [600_000, undefined, undefined],
    [300_000, undefined, undefined],
    [900_000, true, undefined],
    [600_000, true, true],
    [600_000, undefined, undefined],
    [630_000, true, true],
    [45_000, true, true],
  ]);
  const [, last] = read([HEADS, ...march.slice(0, 2), ['TOTAL', '', '', '', 950_000]]);
  expect(last?.totalBelow).toEqual({ stated: 950_000, read: 900_000 });
});

test('amounts in thousands are costs in shillings, whichever way their prices are written', () => {
  const heads = ['Date', 'Truck', 'Litres', 'Price', "Amount (TZS '000)"];
  const fills = [
    ['04/03/2026', 'T123ABC', 350, 3200, 1120],
    ['05/03/2026', 'T124ABC', 200, 3.15, 630],
    ['', 'Total', '', '', 1750],
  ];
  expect(read([heads, ...fills]).map(({ qty, unitPrice, total }) => [qty, unitPrice, total])).toEqual([
    [350, 3200, 1_120_000],
    [200, 3150, 630_000],
  ]);
});

test.each<[string, SheetGrid, readonly (readonly [number, string | undefined])[]]>([
  [
    'what is left of money that somebody was given',
    [
      ['Trip of T123ABC'],
      ['Date', 'Details', 'Received', 'Spent', 'Balance'],
      ['04/03/2026', 'Cash', 500_000, '', 500_000],
      ['05/03/2026', 'Allowance', '', 290_000, 210_000],
      ['06/03/2026', 'Toll', '', 40_000, 170_000],
      ['07/03/2026', 'Office Dar', '', 170_000, 0],
    ],
    [
      [290_000, undefined],
      [40_000, undefined],
      [170_000, 'left over'],
    ],
  ],
  [
    'a line that never took place',
    [
      ['Date', 'Truck', 'Work done', 'Amount', 'Remark'],
      ['04/03/2026', 'T123ABC', 'Repair - brake chamber', 180_000, ''],
      ['05/03/2026', 'T124ABC', 'Spare parts - mirror', 48_000, 'CANCELLED - double'],
      ['05/03/2026', 'T125ABC', 'Spare parts - mirror', 48_000, 'not yet bought'],
      ['05/03/2026', 'T125ABC', 'Cancelled trip, parking', 15_000, ''],
    ],
    [
      [180_000, undefined],
      [48_000, 'refused'],
      [48_000, 'refused'],
      [15_000, undefined],
    ],
  ],
  [
    'what may be a total or a fill at a station called Total',
    [
      ['Date', 'Route', 'Station', 'Amount'],
      ['04/03/2026', 'Tunduma', 'PUMA TUNDUMA', 600_000],
      ['', 'Tunduma', 'TOTAL TUNDUMA', 600_000],
    ],
    [
      [600_000, undefined],
      [600_000, 'sum'],
    ],
  ],
  [
    'amounts that are no shillings',
    [
      ['Date', 'Truck', 'Amount'],
      ['04/03/2026', 'T123ABC', 350],
      ['04/03/2026', 'T124ABC', 400],
      ['05/03/2026', 'T123ABC', 2100],
    ],
    [
      [350, 'too small'],
      [400, 'too small'],
      [2100, undefined],
    ],
  ],
  [
    'what a quotation names',
    [['QUOTATION 551'], ['Date', 'Truck', 'Work', 'Amount'], ['04/03/2026', 'T123ABC', 'Gearbox', 1_800_000]],
    [[1_800_000, 'planned']],
  ],
  [
    'several trucks in a line',
    [
      ['Date', 'Truck', 'Expense', 'Amount'],
      ['04/03/2026', 'T123ABC & T124ABC', 'Escort', 900_000],
      ['05/03/2026', 'T123ABC/T224EBC', 'Escort', 600_000],
    ],
    [
      [900_000, 'several trucks'],
      [600_000, undefined],
    ],
  ],
])('%s: it waits for a word', (_, grid, lines) => {
  expect(read(grid).map(({ total, doubt }) => [total, doubt])).toEqual(lines);
});

test.each<[string, Readonly<Record<string, SheetGrid>>, readonly string[]]>([
  [
    'headings in two rows',
    {
      Oct: [
        ['Date', 'Truck', 'Service', 'Charges'],
        ['', '', '', 'TZS', 'USD'],
        ['04/03/2026', 'T123ABC', 'Clearance', 420_000],
        ['05/03/2026', 'T123ABC', 'Bond', '', 185],
      ],
    },
    ['03-04 T 123 ABC Clearance 420000', '03-05 T 123 ABC Bond 185 USD'],
  ],
  [
    'a list without headings, of the office too, whose first sheet tells the day',
    {
      JUMLA: [['Muhtasari 04/03/2026'], ['Dar', 80_000], ['Jumla', 80_000]],
      Dar: [
        ['LUKU', '', 50_000],
        ['T 123 ABC', 'parking', 15_000],
        ['T 124 ABC', 'parking', 15_000],
        ['JUMLA', '', 80_000],
      ],
    },
    ['03-04 LUKU LUKU 50000', '03-04 T 123 ABC parking 15000', '03-04 T 124 ABC parking 15000'],
  ],
  [
    'a petty cash book by what went out',
    {
      Book: [
        ['Date', 'Particulars', 'Truck', 'In', 'Out'],
        ['04/03/2026', 'Balance b/d', '', 800_000, ''],
        ['04/03/2026', 'Parking', 'T123ABC', '', 20_000],
        ['05/03/2026', 'Cash from Dar', '', 500_000, ''],
        ['05/03/2026', 'Toll', 'T124ABC', '', 12_000],
      ],
    },
    ['03-04 T 123 ABC Parking 20000', '03-05 T 124 ABC Toll 12000'],
  ],
  [
    'a column for each day',
    {
      Parking: [
        ['Truck', '04-Mar', '05-Mar', 'Total'],
        ['T123ABC', 5_000, 5_000, 10_000],
        ['T124ABC', '', 5_000, 5_000],
      ],
    },
    ['03-04 T 123 ABC Expense row 1 5000', '03-05 T 123 ABC Expense row 2 5000', '03-05 T 124 ABC Expense row 3 5000'],
  ],
  [
    'a column for each weekday, and trucks above their lines with what these come to',
    {
      Week: [
        ['Posho 2 - 7 March 2026'],
        ['Truck', 'Mon', 'Tue', 'Wed', 'Total'],
        ['T123ABC', 30_000, '', 30_000, 60_000],
        ['T124ABC', '', 30_000, '', 30_000],
      ],
      Road: [
        ['Date', 'Item', 'Amount'],
        ['T 123 ABC', '', 65_000],
        ['04/03/2026', 'Posho', 50_000],
        ['04/03/2026', 'Parking', 15_000],
        ['T 124 ABC', '', 70_000],
        ['04/03/2026', 'Posho', 50_000],
        ['05/03/2026', 'Pancha', 20_000],
      ],
    },
    [
      '03-02 T 123 ABC Expense row 1 30000',
      '03-04 T 123 ABC Expense row 2 30000',
      '03-03 T 124 ABC Expense row 3 30000',
      '03-04 T 123 ABC Posho 50000',
      '03-04 T 123 ABC Parking 15000',
      '03-04 T 124 ABC Posho 50000',
      '03-05 T 124 ABC Pancha 20000',
    ],
  ],
  [
    'the same kinds of cost for each day',
    {
      Week: [
        ['', 'Jumatano 04/03', '', 'Alhamisi 05/03'],
        ['Gari', 'Posho', 'Parking', 'Posho', 'Parking', 'Jumla'],
        ['T123ABC', 30_000, 5_000, 30_000, '', 65_000],
        ['Jumla', 30_000, 5_000, 30_000, '', 65_000],
      ],
    },
    ['03-04 T 123 ABC Posho 30000', '03-04 T 123 ABC Parking 5000', '03-05 T 123 ABC Posho 30000'],
  ],
  [
    'how many and at what price by what they make, days under another heading, and kinds that are called costs',
    {
      Fuel: [
        ['No', 'Plate', 'Ngapi', '@ TZS', 'Value', 'Given on'],
        [1, 'T123ABC', '180 L', 3100, 558_000, 46_085],
        [2, 'T124ABC', '200 L', 3100, 620_000, 46_086],
      ],
      Office: [
        ['Truck', 'Cost type', 'Litres', 'Total', 'Paid on'],
        ['T123ABC', 'Diesel', 100, 310_000, 46_085],
        ['T123ABC', 'Driver allowance', '', 90_000, 46_085],
        ['T124ABC', 'Parking', '', 5_000, 46_086],
      ],
    },
    [
      '03-04 T 123 ABC Diesel 558000',
      '03-05 T 124 ABC Diesel 620000',
      '03-04 T 123 ABC Diesel 310000',
      '03-04 T 123 ABC Driver allowance 90000',
      '03-05 T 124 ABC Parking 5000',
    ],
  ],
  [
    'fees by how long they hold, and allowances by how many days',
    {
      Latra: [
        ['Vehicle', 'Valid until', 'Fee'],
        ['T123ABC', '31/10/2027', 75_000],
      ],
      Posho: [
        ['Jina', 'Gari', 'Siku', 'Kiwango', 'Jumla'],
        ['Ali', 'T124ABC', 3, 30_000, 90_000],
      ],
    },
    ['05-20 T 123 ABC Expense row 1 75000', '05-20 T 124 ABC Expense row 1 90000'],
  ],
  [
    'what was bought beside the plate, paid or not',
    {
      Sheet1: [
        ['Date', 'Inv', 'Item / Vehicle', 'Amount', 'Status'],
        ['04/03/2026', 'GT1', 'Tube + flap T123ABC', 130_000, 'PAID'],
        ['05/03/2026', 'GT2', 'Retread T124ABC', 360_000, 'Unpaid'],
      ],
    },
    ['03-04 T 123 ABC Tube + flap 130000', '03-05 T 124 ABC Retread 360000'],
  ],
])('reads %s', (_, sheets, lines) => {
  const workbook = Object.entries(sheets).map(([name, rows]) => ({ name, rows }));
  const rows = runToEnd(parseWorkbookExpenseRows(workbook, 'Costs.xlsx')).filter(
    (row) => !row.repeatedIn && !row.fileMarkedPosted,
  );
  const told = rows.map(({ expenseDate, truckHint, description, total, currency = '' }) =>
    `${expenseDate.slice(5)} ${truckHint} ${description} ${total} ${currency}`.trim(),
  );
  expect(told).toEqual(lines);
});

test("a supplier's statement in words, with its balance, its credits and its sums", () => {
  const rows = parseExpenseRowsFromPlainText(
    [
      'PUMA, P.O. Box 9043, Tel 022 211 1111',
      '01/03/2026 Balance b/f 1,000,000',
      '04/03/2026 INV-3345 T 123 ABC Diesel 200 3,000 600,000 1,600,000',
      '05/03/2026 INV-3346 T 124 ABC Credit note (300,000) 1,300,000',
      'Carried forward 1,300,000',
      'Page 1 of 2',
      'Brought forward 1,300,000',
      '06/03/2026 INV-3347 T 125 ABC Oil 100.000 1,400,000',
      'T 123 ABC Total 600,000',
      'Grand total 400,000',
    ].join('\n'),
  );
  expect(rows.map(({ truckHint, qty, total }) => [truckHint, qty, total])).toEqual([
    ['T 123 ABC', 200, 600_000],
    ['T 125 ABC', 1, 100_000],
  ]);
});

test("an agent's files are told apart by their numbers, and a bank account below them costs nothing", () => {
  const rows = parseExpenseRowsFromPlainText(
    [
      'MPAKA CLEARING AGENTS',
      'Date Truck Particulars Amount',
      '12/10/2026 File 3100 T 123 ABC Agency fee 60,000',
      '12/10/2026 2026/3101 T 123 ABC Agency fee 60,000',
      '12/10/2026 44102 T 123 ABC Permit 2 x 90,000 180,000',
      'TOTAL DUE 300,000',
      'Ziwa Commercial Bank A/C 08213399210',
    ].join('\n'),
  );
  const facts = rows.map((row) => [row.documentNumber, row.description, row.qty, row.unitPrice, row.total]);
  expect(facts).toEqual([
    ['File 3100', 'Agency fee', 1, 60_000, 60_000],
    ['2026/3101', 'Agency fee', 1, 60_000, 60_000],
    ['44102', 'Permit', 2, 90_000, 180_000],
  ]);
  expect(rows[0]?.letterhead).toContain('MPAKA CLEARING AGENTS');
});

test('the letterhead of a paper is kept where its day and its truck stand away from all amounts', () => {
  const text = 'MOROGORO DIESEL CLINIC\nDate 13/10/2026 Truck T 123 ABC\nInjector pump 420,000\nNozzles 230,000';
  expect(parseExpenseRowsFromPlainText(text)[0]?.letterhead).toContain('MOROGORO DIESEL CLINIC');
});

test('a paper in words, with its truck and its day above the lines and the VAT below them', () => {
  const rows = parseExpenseRowsFromPlainText(
    [
      'TAX INVOICE No 7741 Date 14/03/2026',
      'Vehicle: T 123 ABC',
      'Description Qty Price Amount',
      'Brake pads 2 250,000.00 500,000.00',
      'Wheel bearing 1 300,000.00 300,000.00',
      'VAT 18% 144,000.00',
      'Grand Total 944,000.00',
    ].join('\n'),
  );
  const facts = rows.map(({ expenseDate, truckHint, total }) => [expenseDate, truckHint, total]);
  expect(facts).toEqual([
    ['2026-03-14', 'T 123 ABC', 590_000],
    ['2026-03-14', 'T 123 ABC', 354_000],
  ]);
});

test("a title with the number of a trip costs nothing, and tells the truck; so does a can's size beside its price", () => {
  const rows = parseExpenseRowsFromPlainText(
    [
      'Matumizi ya safari 1267 - T 123 ABC',
      '04/03/2026 Parking 5,000',
      '05/03/2026 Engine oil 5L 1 85,000 85,000',
      'JUMLA 90,000',
      'Imelipwa na petty cash Tunduma',
    ].join('\n'),
  );
  expect(rows.map(({ truckHint, qty, total }) => [truckHint, qty, total])).toEqual([
    ['T 123 ABC', 1, 5_000],
    ['T 123 ABC', 1, 85_000],
  ]);
  expect(rows[0]?.letterhead).toContain('petty cash Tunduma');
});

test('notes and chats: the day above the lines or behind them, and a figure that only answers a question', () => {
  const rows = parseExpenseRowsFromPlainText(
    [
      'Jumatatu 18',
      'stempu 15,000',
      '[19/05, 18:03] Saidi: na winchi ya T 355 DNJ 120,000',
      '[19/05, 18:10] Saidi: 665,000',
      '[19/05, 18:12] Saidi: posho Joyce DVG 321 200k',
      'T 112 DFH - air hose 3 x 22000 = 66000 (17/05)',
      '16/05 T810DVD pancha 30,000 na parking elfu 15',
    ].join('\n'),
  );
  expect(rows.map((row) => [row.expenseDate, row.truckHint, row.description, row.total])).toEqual([
    ['2026-05-18', '', 'stempu', 15_000],
    ['2026-05-19', 'T 355 DNJ', 'winchi ya', 120_000],
    ['2026-05-19', 'T 321 DVG', 'posho Joyce', 200_000],
    ['2026-05-17', 'T 112 DFH', 'air hose', 66_000],
    ['2026-05-16', 'T 810 DVD', 'pancha', 30_000],
    ['2026-05-16', 'T 810 DVD', 'parking', 15_000],
  ]);
});

test.each([
  ['09 MAY  T 476 DMU  diesel 2,325,080', '2026-05-09'],
  ['9 Mei T 476 DMU diesel 2,325,080', '2026-05-09'],
  ['05.05  T 476 DMU  diesel 2,325,080', '2026-05-05'],
  ['Tar 17 T 476 DMU diesel 2,325,080', '2026-05-17'],
  ['T 476 DMU tarehe 25 aprili diesel 2,325,080', '2026-04-25'],
  ['Jumatatu 18 T 476 DMU diesel 2,325,080', '2026-05-18'],
])('a line has its day without a year: %s', (line, expenseDate) => {
  const [, cost] = parseExpenseRowsFromPlainText(`01/05/2026 T 123 ABC parking 10,000\n${line}`);
  expect(cost).toMatchObject({ expenseDate, truckHint: 'T 476 DMU', description: 'diesel', total: 2_325_080 });
});

test('a line of a list whose day the calendar lacks waits for it', () => {
  const [, cost] = parseExpenseRowsFromPlainText(`01/05/2026 T 123 ABC toll 10,000\n18/16/2026 T 476 DMU toll 10,000`);
  expect(cost).toMatchObject({ truckHint: 'T 476 DMU', doubt: 'no day' });
});

test('a title in between tells the currency of the lines below it', () => {
  const text = ['10/05/2026 T 876 DGX CLEARANCE 520,000', 'DISBURSEMENTS IN USD', '10/05/2026 T 619 DKW BOND 120.00'];
  const rows = parseExpenseRowsFromPlainText(text.join('\n'));
  expect(rows.map(({ total, currency }) => [total, currency])).toEqual([
    [520_000, undefined],
    [120, 'USD'],
  ]);
});

test('blocks of trucks without headings: short days, half a plate above its lines, and remarks', () => {
  const rows = read(
    [
      ['T 402 DAB'],
      ['14/05', 'posho', 75_000],
      ['15/05', 'welding', 60_000],
      ['(fundi wa pale sheli)'],
      ['', 'jml', 135_000],
      ['744 DBK Esther'],
      ['14/05', 'parking', 15_000],
      ['15/05', 'mizani', 25_000],
      ['', 'jml', 40_000],
      ['jumla kuu', '', 175_000],
      ['nimebaki na', '', 85_000],
    ],
    'border.xlsx',
  );
  expect(rows.map(({ expenseDate, truckHint, total }) => [expenseDate, truckHint, total])).toEqual([
    ['2026-05-14', 'T 402 DAB', 75_000],
    ['2026-05-15', 'T 402 DAB', 60_000],
    ['2026-05-14', 'T 744 DBK', 15_000],
    ['2026-05-15', 'T 744 DBK', 25_000],
  ]);
});

test('trucks beside each other, each with its day', () => {
  const rows = read([
    ['', 'T 504 DWS', 'T 810 DVD'],
    ['Date', '14/05/2026', '15/05/2026'],
    ['Toll', 20_000, 15_000],
    ['Total', 20_000, 15_000],
  ]);
  expect(rows.map((row) => [row.truckHint, row.expenseDate, row.total])).toEqual([
    ['T 504 DWS', '2026-05-14', 20_000],
    ['T 810 DVD', '2026-05-15', 15_000],
  ]);
});

test('an allowance beside the litres of a truck is a cost of its own, and none of the station', () => {
  const rows = read([
    ['Truck', 'Litres', 'Price/L', 'Diesel TZS', 'Station', 'Posho'],
    ['T 160 DXJ', 200, 3100, 620_000, 'Nuru Tunduma', 150_000],
    ['T 632 DFU', '', '', '', '', 100_000],
  ]);
  expect(rows.map((row) => [row.expenseTypeName, row.qty, row.total, row.supplierName])).toEqual([
    ['Diesel', 200, 620_000, 'Nuru Tunduma'],
    ['Posho', 1, 150_000, ''],
    ['Posho', 1, 100_000, ''],
  ]);
});

test('a fee in dollars beside one in shillings, parts of plates, and money that came back', () => {
  const rows = read([
    ['T1 no', 'Trk', 'Date', 'Fee TZS', 'Fee USD'],
    ['T1/88121', 'DQV', '14/05/26', 365_000, ''],
    ['T1/88201', '945 DUC', '15/05/26', '', 150],
    ['Returned', '', '16/05/26', -20_000, ''],
  ]);
  expect(rows.map((row) => [row.truckHint, row.description, row.total, row.currency, row.credits])).toEqual([
    ['DQV', 'T1/88121', 365_000, undefined, [{ text: '2026-05-16 Returned', total: 20_000, currency: 'TZS' }]],
    ['T 945 DUC', 'T1/88201', 150, 'USD', undefined],
  ]);
});

test.each([
  ['2026-03-04 T123ABC Diesel 200 L 2,500 500,000', '2026-03-04', 'T 123 ABC', 'Diesel L', 200, 2500, 500_000],
  ['05/03/2026 Rent 250,000', '2026-03-05', '', 'Rent', 1, 250_000, 250_000],
  ['T 123 ABC 05/03/2026 Rent TZS 250000.00', '2026-03-05', 'T 123 ABC', 'Rent', 1, 250_000, 250_000],
  ['05.03.2026 T123ABC Diesel 1,200 L 2,500 3,000,000', '2026-03-05', 'T 123 ABC', 'Diesel L', 1200, 2500, 3_000_000],
  ['T123ABC 5-Mar-26 Diesel 200 L 2,500 500,000', '2026-03-05', 'T 123 ABC', 'Diesel L', 200, 2500, 500_000],
  ['04/03/2026 05/03/2026 T123ABC Diesel 200 2,500 500,000', '2026-03-04', 'T 123 ABC', 'Diesel', 200, 2500, 500_000],
  ['5 March 2026 Rent 250,000', '2026-03-05', '', 'Rent', 1, 250_000, 250_000],
  ['5/3 T123ABC-pancha-30,000', '2026-03-05', 'T 123 ABC', 'pancha', 1, 30_000, 30_000],
  ['5/3  T 123 ABC  service  55,000/=', '2026-03-05', 'T 123 ABC', 'service', 1, 55_000, 55_000],
  ['Oil 20 ltr 45,000', TODAY, '', 'Oil ltr', 1, 45_000, 45_000],
])('reads the line "%s"', (line, day, truck, description, qty, price, total) => {
  const [row] = parseExpenseRowsFromPlainText(`Statement\r\n\n${line}`);
  expect(row).toMatchObject({
    rowIndex: 1,
    expenseDate: day,
    truckHint: truck,
    description,
    qty,
    unitPrice: price,
    total,
  });
});

test('a line of a PDF finds its truck', async () => {
  pdfs.set('march.pdf', 'PUMA ENERGY\n04/03/2026 T 123 ABC Diesel 200 L 2,500 500,000');
  expect(await readExpenseRowsFromFileAsset({ uri: 'march.pdf' })).toMatchObject([
    { truckHint: 'T 123 ABC', expenseDate: '2026-03-04', total: 500_000 },
  ]);
});

test('the table of a PDF is read by its columns', async () => {
  const lines = [
    'TRIP EXPENSES',
    'Departure    Reg no    Expense       Payee                    TZS',
    '02-05-2026   T919DBP   Diesel        Nuru Petroleum       559,800',
    '12-05-2026   T221DVF   Spare parts   Fundi Truck Spares   435,000',
    'TOTAL                                                     994,800',
  ];
  pdfs.set('trips.pdf', lines.join('\n'));
  const rows = await readExpenseRowsFromFileAsset({ uri: 'trips.pdf', name: 'trips.pdf' });
  expect(rows.map((row) => [row.expenseDate, row.truckHint, row.description, row.supplierName, row.total])).toEqual([
    ['2026-05-02', 'T 919 DBP', 'Diesel', 'Nuru Petroleum', 559_800],
    ['2026-05-12', 'T 221 DVF', 'Spare parts', 'Fundi Truck Spares', 435_000],
  ]);
});

test.each<[string, SheetGrid, readonly (readonly [day: string, truck: string, total: number])[]]>([
  [
    'litres, prices and amounts may stand a column beside their headings',
    [
      ['Date', 'Truck', 'Litres', 'Price', 'Amount'],
      ['15/04/2026', 'T 123 ABC', 300, 3100, 930_000],
      ['16/04/2026', 'PUMA', 'T 124 ABC', 200, 3100, 620_000],
      ['17/04/2026', '', 'T 125 ABC', 400, 3100],
      ['18/04/2026 T 126 ABC', 500, 3100, 1_550_000],
    ],
    [
      ['2026-04-15', 'T 123 ABC', 930_000],
      ['2026-04-16', 'T 124 ABC', 620_000],
      ['2026-04-17', 'T 125 ABC', 1_240_000],
      ['2026-04-18', 'T 126 ABC', 1_550_000],
    ],
  ],
  [
    'beside the price of each day stand litres',
    [
      ['Date', 'Price', 'T 123 ABC', 'T 124 ABC'],
      ['15/04/2026', 2988, 1050, ''],
      ['16/04/2026', 3082, '', 200],
      ['Total litres', '', 1050, 200],
    ],
    [
      ['2026-04-15', 'T 123 ABC', 3_137_400],
      ['2026-04-16', 'T 124 ABC', 616_400],
    ],
  ],
  [
    'the number of an invoice is no day',
    [
      ['Invoice BSI-26-10-88', '19 April 2026'],
      ['Truck', 'Details', 'Amount'],
      ['T123ABC', 'Insurance', 490_000],
    ],
    [['2026-04-19', 'T 123 ABC', 490_000]],
  ],
  [
    'what fell due on a day is of that day',
    [
      ['Vehicle', 'Due', 'Instalment'],
      ['T123ABC', 46_130, 475_000],
      ['T124ABC', 46_131, 450_000],
    ],
    [
      ['2026-04-18', 'T 123 ABC', 475_000],
      ['2026-04-19', 'T 124 ABC', 450_000],
    ],
  ],
  [
    'each month has its own amount',
    [
      ['Truck', 'Aprili', 'May', 'Total'],
      ['T123ABC', 85_000, 75_000, 160_000],
      ['Total', 85_000, 75_000, 160_000],
    ],
    [
      ['2026-04-30', 'T 123 ABC', 85_000],
      [TODAY, 'T 123 ABC', 75_000],
    ],
  ],
  [
    'a truck stands above its lines, with its way and its driver',
    [
      ['T 123 ABC', 'Dar - Mwanza', 'Omary'],
      ['Date', 'Cost', 'Paid through', 'Amount'],
      ['18/04/2026', 'Brake adjustment', 'Diesel Clinic', 60_000],
      ['Truck:', 'T 124 ABC', 'Driver:', 'Rashid'],
      ['Date', 'Cost', 'Paid through', 'Amount'],
      ['19/04/2026', 'Parking', 'Petty cash', 10_000],
    ],
    [
      ['2026-04-18', 'T 123 ABC', 60_000],
      ['2026-04-19', 'T 124 ABC', 10_000],
    ],
  ],
  [
    'the truck stands on the card above the work',
    [
      ['Job card 771', 'Date 18/04/2026', 'Reg. T 123 ABC'],
      ['', 'Nozzle service', 'TZS 380,000'],
      ['Job card 772', 'Date 19/04/2026', 'Reg. T 124 ABC'],
      ['', 'Pump calibration', 'TZS 265,000'],
    ],
    [
      ['2026-04-18', 'T 123 ABC', 380_000],
      ['2026-04-19', 'T 124 ABC', 265_000],
    ],
  ],
  [
    'a dash stands for a cost that there was not',
    [
      ['Tarehe', 'Gari', 'Mafuta', 'Toll', 'Posho', 'Jumla'],
      ['18/04/2026', 'T123ABC', 'nil', '15,000', '80,000', '95,000'],
      ['19/04/2026', 'T124ABC', '640,000', '-', '-', '640,000'],
    ],
    [
      ['2026-04-18', 'T 123 ABC', 15_000],
      ['2026-04-18', 'T 123 ABC', 80_000],
      ['2026-04-19', 'T 124 ABC', 640_000],
    ],
  ],
  [
    'the only payment is the first line of a ledger',
    [
      ['Date', 'Type', 'Vehicle', 'Litres', 'Price', 'Debit', 'Credit', 'Balance'],
      ['17/04/2026', 'Payment received', '', '', '', '', 6_000_000, -6_000_000],
      ['18/04/2026', 'Diesel', 'T123ABC', 400, 3150, 1_260_000, '', -4_740_000],
      ['19/04/2026', 'Diesel', 'T124ABC', 420, 3150, 1_323_000, '', -3_417_000],
    ],
    [
      ['2026-04-18', 'T 123 ABC', 1_260_000],
      ['2026-04-19', 'T 124 ABC', 1_323_000],
    ],
  ],
])('%s', (_, grid, lines) => {
  const found = read(grid, 'costs.xlsx').map(({ expenseDate, truckHint, total }) => [expenseDate, truckHint, total]);
  expect(found).toEqual(lines);
});
