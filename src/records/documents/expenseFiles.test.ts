import { parseWorkbookExpenseRows } from '@/records/documents/cost-tables/expenseSheet';
import { parseExpenseRowsFromPlainText } from '@/records/documents/cost-texts/costsInText';
import { parseDate } from '@/records/documents/sheets/sheetDays';
import type { SheetGrid } from '@/records/documents/sheets/workbookRows';
import { pdfs } from '../../../test/platform/pdfText';
import { costKindIn } from '../expenses/costKind';
import { readExpenseRowsFromFileAsset } from './expenseFiles';
import { costsOfReceipts } from './receiptCosts';

const TODAY = '2026-05-20';
beforeEach(() => jest.useFakeTimers({ now: new Date(`${TODAY}T09:00:00Z`) }));

function read(rows: SheetGrid, fileName = 'Diesel.xlsx') {
  return parseWorkbookExpenseRows([{ name: 'Sheet1', rows }], fileName);
}

test.each([
  // A workbook's own day, and the day first unless the file's month says otherwise.
  [45658, undefined, '2025-01-01'],
  ['03/04/2026', undefined, '2026-04-03'],
  ['03/04/2026', 3, '2026-03-04'],
  ['13/05/26', undefined, '2026-05-13'],
  ['05/13/2026 14:30', undefined, '2026-05-13'],
  // Midnight in words is the same day everywhere.
  ['4 March 2026', undefined, '2026-03-04'],
  ['Mar 4, 2026', undefined, '2026-03-04'],
  ['4-Machi-26', undefined, '2026-03-04'],
  ['2026-03-04T00:00:00+03:00', undefined, '2026-03-04'],
  // As a CSV file has it.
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

test('a part that somebody has fitted is a repair', () => {
  const rows = read([
    ['Date', 'Reg no', 'Work done', 'Labour', 'Spares', 'Total TZS'],
    ['14/05/2026', 'T 103 DQC', 'Wheel bearing', 240_000, 80_000, 320_000],
    ['15/05/2026', 'T 104 DQC', 'Spring bush', 0, 60_000, 60_000],
  ]);
  expect(rows.map(({ expenseTypeName, total }) => [expenseTypeName, total])).toEqual([
    ['Repair', 320_000],
    ['Spring bush', 60_000],
  ]);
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

// What an office adds for its own eyes would be booked a second time.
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
    'what a driver was given, above what he has spent of it',
    {
      Safari: [
        ['Date', 'Reg', 'Details', 'TZS'],
        ['04/03/2026', '', 'Nilipewa ofisini', 500_000],
        ['04/03/2026', 'T123ABC', 'Parking', 20_000],
        ['05/03/2026', 'T123ABC', 'Nilipewa posho', 90_000],
      ],
    },
    ['03-04 T 123 ABC 20000', '03-05 T 123 ABC 90000'],
  ],
  [
    'what is left of a price by its discount, in a column of its own',
    {
      Cards: [
        ['Date', 'Reg', 'Vol', 'Price', 'Gross', 'Disc', 'Net'],
        ['04/03/2026', 'T123ABC', 200, 3100, 620_000, 4000, 616_000],
        ['05/03/2026', 'T124ABC', 100, 3100, 310_000, 2000, 308_000],
      ],
    },
    ['03-04 T 123 ABC 616000', '03-05 T 124 ABC 308000'],
  ],
  [
    'a levy in other money, beside kinds of cost whose total leaves it out',
    {
      Border: [
        ['Border office, 04/03/2026'],
        ['Truck', 'Parking', 'Toll', 'Council levy (ZMW)', 'Total TZS'],
        ['T123ABC', 20_000, 15_000, 150, 35_000],
        ['T124ABC', 10_000, 15_000, 150, 25_000],
      ],
    },
    [
      '03-04 T 123 ABC 20000',
      '03-04 T 123 ABC 15000',
      '03-04 T 123 ABC ZMW150',
      '03-04 T 124 ABC 10000',
      '03-04 T 124 ABC 15000',
      '03-04 T 124 ABC ZMW150',
    ],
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
    'what its kinds and trucks come to, and how it was settled, below the lines',
    {
      March: [
        ['Date', 'Truck', 'Item', 'Amount'],
        ['04/03/2026', 'T123ABC', 'Gearbox seal', 400_000],
        ['04/03/2026', 'T124ABC', 'March contract', 250_000],
        ['05/03/2026', 'T123ABC', 'Diagnosis', 50_000],
        ['', 'T123ABC', '', 450_000],
        ['', 'T124ABC', '', 250_000],
        ['', '', 'of this contracts', 250_000],
        ['', '', 'of this repairs', 450_000],
        ['', '', 'All work', 700_000],
        ['', '', 'You gave us', 500_000],
        ['Still to come', '', '', 200_000],
      ],
    },
    ['03-04 T 123 ABC 400000', '03-04 T 124 ABC 250000', '03-05 T 123 ABC 50000'],
  ],
  [
    'what its lines come to in shillings, and in the currency of the account',
    {
      Desk: [
        ['Taken from your deposit with us (USD)'],
        ['Date', 'Truck', 'Charge', 'USD', 'TZS', 'Sum USD'],
        ['04/03/2026', 'T123ABC', 'Permit', 120, 312_000, 120],
        ['05/03/2026', 'T124ABC', 'Parking', 45, 117_000, 165],
        ['06/03/2026', 'T123ABC', 'Permit', 120, 312_000, 285],
        ['TOTAL', '', '', 285, 741_000, ''],
      ],
      Pump: [
        ['Date', 'Truck', 'Amount', 'Litres left'],
        ['04/03/2026', 'T125ABC', 620_000, 1800],
        ['05/03/2026', 'T126ABC', 930_000, 1500],
        ['06/03/2026', 'T125ABC', 465_000, 1350],
      ],
    },
    [
      ...['03-04 T 123 ABC USD120', '03-05 T 124 ABC USD45', '03-06 T 123 ABC USD120'],
      ...['03-04 T 125 ABC 620000', '03-05 T 126 ABC 930000', '03-06 T 125 ABC 465000'],
    ],
  ],
  [
    'its dollars in shillings, too',
    {
      March: [
        ['Date', 'Truck', 'Charge', 'USD'],
        ['04/03/2026', 'T123ABC', 'Toll', 160],
        ['05/03/2026', 'T124ABC', 'Permit', 40],
        ['', '', 'Rate', 2600],
        ['', '', 'In shillings', 520_000],
      ],
    },
    ['03-04 T 123 ABC USD160', '03-05 T 124 ABC USD40'],
  ],
  [
    'a sheet of what the others come to',
    {
      Tunduma: [HEADS, ...march.slice(0, 2)],
      Isaka: [HEADS, fill('05/03/2026', 'T124ABC', 100)],
      'Wk 10': [
        ['Station', 'TZS'],
        ['Tunduma', 900_000],
        ['Isaka', 300_000],
        ['Both', 1_200_000],
      ],
    },
    once,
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
      Changed: [
        ['Date', 'Truck', 'Item', 'Currency', 'Amount', 'In TZS'],
        ['04/03/2026', 'T126ABC', 'Toll', 'ZMW', 450, 44_100],
      ],
      'Heading and column differ': [
        ['Date', 'Truck', 'Item', 'Currency', 'Amount (TZS)'],
        ['04/03/2026', 'T128ABC', 'Border', 'USD', 3000],
      ],
      Signed: [
        ['Date', 'Truck', 'Item', 'TZS', 'Sahihi'],
        ['04/03/2026', 'T127ABC', 'Parking', 20_000, 'FC'],
      ],
      'By the price above': [
        ['Price per litre', 'USD', 1.15],
        ['Date', 'Truck', 'Litres', 'Value'],
        ['04/03/2026', 'T129ABC', 200, 230],
      ],
    },
    [
      ...['03-04 T 123 ABC USD500', '03-04 T 124 ABC USD500', '03-04 T 125 ABC 1250000'],
      ...['03-04 T 126 ABC 44100', '03-04 T 128 ABC USD3000', '03-04 T 127 ABC 20000', '03-04 T 129 ABC USD230'],
    ],
  ],
  [
    'other currencies by heading, cell, section, column and narration',
    {
      Lake: [['Currency: ZMW (K)'], HEADS, ['04/03/2026', 'T123ABC', 350, 24, 8400]],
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
      // Only the last total tells that the line before it is a sum.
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
      Stations: [
        ['Station', ...HEADS],
        ['Lake', ...fill('04/03/2026', 'T130ABC', 100)],
        ['Lake', ...fill('04/03/2026', 'T131ABC', 200)],
        ['', '', '', 300, '', 900_000],
        ['Hill', ...fill('05/03/2026', 'T132ABC', 50)],
        ['', '', '', 50, '', 150_000],
        ['Grand', '', '', 350, '', 1_050_000],
      ],
      // Two that sum up several rows tell it of the third.
      Parts: [
        ['Date', 'Truck', 'Item', 'Amount'],
        ['04/03/2026', 'T127ABC', 'Belt', 58_000],
        ['04/03/2026', 'T127ABC', 'Pads', 96_000],
        ['', '', 'sub', 154_000],
        ['05/03/2026', 'T128ABC', 'Hose', 20_000],
        ['05/03/2026', 'T128ABC', 'Bulb', 10_000],
        ['', '', 'sub', 30_000],
        ['06/03/2026', 'T129ABC', 'Clutch', 320_000],
        ['', '', 'sub', 320_000],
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
      ...['03-04 T 130 ABC 300000', '03-04 T 131 ABC 600000', '03-05 T 132 ABC 150000'],
      ...['03-04 T 127 ABC 58000', '03-04 T 127 ABC 96000', '03-05 T 128 ABC 20000', '03-05 T 128 ABC 10000'],
      '03-06 T 129 ABC 320000',
      ...['03-04 T 125 ABC 50000', '03-04 T 125 ABC 50000', '03-05 T 126 ABC 70000', '03-05 T 126 ABC 70000'],
    ],
  ],
  [
    'sums of invoices, of which some have several items',
    Object.fromEntries(
      ['Sub-total 72', 'Total 72', 'Invoice 72'].map((name, at) => [
        name,
        [
          ['Invoice', 'Date', 'Truck', 'Item', 'Amount'],
          [71, '04/03/2026', `T12${at}ABC`, 'Air dryer', 525_000],
          [72, '05/03/2026', `T13${at}ABC`, 'Water pump', 310_000],
          ['', '', '', 'Hose', 50_000],
          ['', '', '', name, 360_000],
          [73, '06/03/2026', `T14${at}ABC`, 'Spring leaf', 615_000],
          ['', '', '', 'U-bolt', 100_000],
          ['', '', '', name.replace('72', '73'), 715_000],
          ['', '', '', 'GRAND TOTAL', 1_600_000],
        ],
      ]),
    ),
    [0, 1, 2].flatMap((at) => [
      `03-04 T 12${at} ABC 525000`,
      ...[310_000, 50_000].map((total) => `03-05 T 13${at} ABC ${total}`),
      ...[615_000, 100_000].map((total) => `03-06 T 14${at} ABC ${total}`),
    ]),
  ],
  [
    'the sum of a part that has a single line',
    {
      Posho: [
        ['Date', 'Truck', 'Item', 'Amount'],
        ['04/03/2026', 'T123ABC', 'Posho', 50_000],
        ['', '', 'Jumla A', 50_000],
        ['05/03/2026', 'T124ABC', 'Posho', 20_000],
        ['06/03/2026', 'T125ABC', 'Posho', 30_000],
        ['', '', 'Jumla B', 50_000],
        ['', '', 'JUMLA KUU', 100_000],
      ],
    },
    ['03-04 T 123 ABC 50000', '03-05 T 124 ABC 20000', '03-06 T 125 ABC 30000'],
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
    'what an insured truck is worth, beside the premium',
    {
      Note: [
        ['Sticker', 'Reg. No.', 'Cover start', 'Sum insured (TZS)', 'Net premium', 'VAT 18%', 'Gross premium'],
        [10_228_500, 'T 123 ABC', '04/03/2026', 60_000_000, 400_000, 72_000, 472_000],
        [10_228_501, 'T 124 ABC', '05/03/2026', 65_000_000, 350_000, 63_000, 413_000],
      ],
      Short: [
        ['Date', 'Reg', 'Vehicle value', 'Premium'],
        ['06/03/2026', 'T 125 ABC', 70_000_000, 480_000],
        ['06/03/2026', 'T 126 ABC', 75_000_000, 490_000],
      ],
    },
    ['03-04 T 123 ABC 472000', '03-05 T 124 ABC 413000', '03-06 T 125 ABC 480000', '03-06 T 126 ABC 490000'],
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
      // What stands behind the item is of that line alone.
      Office: [
        ['Date', 'Item', 'Truck', 'Expenses'],
        ['06/03/2026', 'Tyre', 'T125ABC', 700_000],
        ['07/03/2026', 'Paper', '', 15_000],
      ],
      // No truck pays the same toll twice a day.
      Tolls: [
        ['Date', 'Truck', 'Item', 'Amount'],
        ...['T126ABC', 'T127ABC', 'T128ABC', 'T129ABC', ''].map((truck) => ['08/03/2026', truck, 'Toll', 40_000]),
      ],
    },
    [
      ...['03-04 T 123 ABC 600000', '03-05 T 123 ABC 50000', '03-05 T 124 ABC 300000'],
      ...['03-06 T 125 ABC 700000', '03-07  15000'],
      ...[6, 7, 8, 9].map((truck) => `03-08 T 12${truck} ABC 40000`),
      '03-08  40000',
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
        ['TAX INVOICE'],
        ['Delivered to trucks', '11/03/2026'],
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
      Jobs: [
        ['Date', 'Truck', 'Item', 'Amount'],
        ['13/03/2026', 'T126ABC', 'Service', 230_000],
        ['14/03/2026', 'T127ABC', 'Injectors', 400_000],
        ['', '', 'Less discount', -20_000],
        ['', '', 'Job total', 380_000],
        ['15/03/2026', 'T128ABC', 'Brakes', 100_000],
        ['', '', 'Less discount', -10_000],
        ['16/03/2026', 'T129ABC', 'Lamp', 50_000],
        ['', '', 'Total due', 750_000],
      ],
      Border: [
        ['Date', 'Truck', 'Item', 'Amount'],
        ['17/03/2026', 'T126ABC', 'Bond', 210_000],
        ['17/03/2026', 'T127ABC', 'Agency fee', 120_000],
        ['', '', 'Total', 330_000],
        ['', '', 'VAT on agency fee only', 21_600],
        ['', '', 'Payable', 351_600],
      ],
    },
    [
      ...['03-11 T 123 ABC 472000', '03-11 T 124 ABC 354000', '03-12 T 125 ABC 475000'],
      ...['03-13 T 126 ABC 230000', '03-14 T 127 ABC 380000', '03-15 T 128 ABC 90000', '03-16 T 129 ABC 50000'],
      ...['03-17 T 126 ABC 210000', '03-17 T 127 ABC 141600'],
    ],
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
      Desk: [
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
        ['04/03/2026', 'T123ABC', 'Clearance', 'USD', '95.50', 'Success'],
        ['05/03/2026', 'T123ABC', 'Parking', 'TZS', '20,000', 'Success'],
        ['', '', 'TOTAL SPENT', 'TZS', '20,000', ''],
        ['', '', 'BALANCE TO RETURN', 'TZS', '690,000', ''],
      ],
    },
    ['03-04 T 123 ABC USD95.5', '03-05 T 123 ABC 20000'],
  ],
  [
    'what left a card, beside what it was elsewhere',
    {
      Card: [
        ['Date', 'Merchant', 'Country', 'Original', 'Cur', 'Billed USD'],
        ['04/03/2026', 'Parking T123ABC', 'CD', 112_000, 'CDF', 40],
        ['05/03/2026', 'Diesel T124ABC', 'ZM', 8400, 'ZMW', 300],
        ['05/03/2026', 'Txn fee', 'TZ', '', '', 6],
      ],
    },
    ['03-04 T 123 ABC USD40', '03-05 T 124 ABC USD300', '03-05  USD6'],
  ],
  [
    "sides in a column of their own, on a bank's paper or in a cash book",
    {
      Bank: [
        ['Date', 'Details', 'Amount', 'DR/CR'],
        ['04/03/2026', 'Diesel T123ABC', 600_000, 'DR'],
        ['05/03/2026', 'TRF operations', 4_000_000, 'CR'],
      ],
      Book: [
        ['Date', 'Details', 'Amount', 'Side'],
        ['06/03/2026', 'From the bank', 900_000, 'Debit'],
        ['07/03/2026', 'Toll T124ABC', 45_000, 'Credit'],
      ],
    },
    ['03-04 T 123 ABC 600000', '03-07 T 124 ABC 45000'],
  ],
  [
    'what was spent below zero, and what the till has received',
    {
      Till: [
        ['Date', 'Details', 'Amount'],
        ['04/03/2026', 'From the office', '+500,000'],
        ['05/03/2026', 'Posho T123ABC', '-150,000'],
        ['05/03/2026', 'Parking T124ABC', '-10,000'],
      ],
    },
    ['03-05 T 123 ABC 150000', '03-05 T 124 ABC 10000'],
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
  [
    'a sheet that sums up each day',
    {
      '4 March': [
        ['Matumizi 04/03/2026'],
        ['Gari', 'Kifaa', 'Kiasi'],
        ['T 123 ABC', 'Parking', 20_000],
        ['T 124 ABC', 'Toll', 25_000],
      ],
      '5 March': [
        ['Matumizi 05/03/2026'],
        ['Gari', 'Kifaa', 'Kiasi'],
        ['T 123 ABC', 'Parking', 15_000],
        ['T 124 ABC', 'Toll', 35_000],
      ],
      Jumla: [
        ['Siku', 'Jumla'],
        ['04/03/2026', 45_000],
        ['05/03/2026', 50_000],
        ['Jumla kuu', 95_000],
      ],
    },
    ['03-04 T 123 ABC 20000', '03-04 T 124 ABC 25000', '03-05 T 123 ABC 15000', '03-05 T 124 ABC 35000'],
  ],
])('a workbook with %s has each cost once', (_, sheets, costs) => {
  const rows = parseWorkbookExpenseRows(
    Object.entries(sheets).map(([name, grid]) => ({ name, rows: grid })),
    'Diesel.xlsx',
  );
  const own = rows.filter(({ repeatedIn }) => repeatedIn === undefined);
  const shown = own.map((row) => `${row.expenseDate.slice(5)} ${row.truckHint} ${row.currency ?? ''}${row.total}`);
  expect(shown).toEqual(costs);
});

test('a wallet tells what it paid for, which payment failed and which came back, and nothing of the books', () => {
  const rows = read([
    ['Completed on', 'Type', 'Party', 'Reason', 'Sent', 'Received', 'Result'],
    ['04/03/2026 08:10', 'B2C', 'Juma Ali', 'Allowance T123ABC', 90_000, '', 'Success'],
    ['04/03/2026 09:00', 'B2C', 'Juma Ali', 'Parking T123ABC', 15_000, '', 'Failed'],
    ['05/03/2026 07:30', 'Reversal', 'Juma Ali', 'Allowance T123ABC', '', 90_000, 'Success'],
    ['05/03/2026 07:45', 'B2C', 'Juma Ali', 'Allowance T123ABC', 90_000, '', 'Success'],
  ]);
  expect(rows.map((row) => [row.expenseTypeName, row.doubt ?? row.isReversed, row.fileMarkedPosted])).toEqual([
    ['Allowance T123ABC', true, undefined],
    ['Parking T123ABC', 'refused', undefined],
    ['Allowance T123ABC', undefined, undefined],
  ]);
});

test.each([
  ['Majibu', ['Imetumwa', 'Imegoma', 'Imetumwa'], 'refused', undefined],
  ['Result', ['Paid', 'Insufficient funds', 'Paid'], 'refused', undefined],
  ['Approved?', ['Yes', 'No', 'Yes'], 'refused', undefined],
  // Of the work, or of the books, where the clerk has ticked some lines.
  ['Status', ['done', 'quotation', 'done'], 'planned', undefined],
  ['Status', ['done', '', 'done'], undefined, true],
])('under "%s", %j tells what came of each line', (heading, said, doubt, isPosted) => {
  const rows = read([
    ['Date', 'Truck', 'Item', 'Amount', heading],
    ...said.map((each, at) => ['04/03/2026', `T12${at}ABC`, 'Parking', 15_000 + at, each]),
    ['', '', 'Total', 45_003, 45_003],
  ]);
  expect(rows.map((row) => [row.doubt, row.fileMarkedPosted])).toEqual([
    [undefined, isPosted],
    [doubt, undefined],
    [undefined, isPosted],
  ]);
});

test('below lines with a truck each, an old debt that the total counts, too, is no cost', () => {
  const rows = read([
    ['Date', 'Truck', 'Item', 'Total'],
    ['04/03/2026', 'T123ABC', 'Diesel', 600_000],
    ['05/03/2026', 'T124ABC', 'Diesel', 700_000],
    ['', '', 'Deni la mafuta Februari', 400_000],
    ['', '', 'Total due', 1_700_000],
  ]);
  expect(rows.map(({ doubt }) => doubt)).toEqual([undefined, undefined, 'sum']);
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
    'another amount than the balance beside it tells',
    [
      ['Date', 'Truck', 'What', 'Out', 'Balance'],
      ['04/03/2026', '', 'Received', '', 500_000],
      ['04/03/2026', 'T123ABC', 'Parking', 20_000, 480_000],
      ['05/03/2026', 'T123ABC', 'Toll', 15_000, 330_000],
      ['05/03/2026', 'T123ABC', 'Tyre repair', 30_000, 300_000],
    ],
    [
      [20_000, undefined],
      [15_000, 'balance'],
      [30_000, undefined],
    ],
  ],
  [
    'as much as the lines above it, in a file whose total is off',
    [
      ['Date', 'Truck', 'Item', 'Amount'],
      ['04/03/2026', 'T123ABC', 'Toll', 90_000],
      ['05/03/2026', 'T124ABC', 'Pump', 310_000],
      ['', '', 'Hose', 50_000],
      ['', '', 'Invoice 72', 360_000],
      ['', '', 'TOTAL', 460_000],
    ],
    [
      [90_000, 'total'],
      [310_000, 'total'],
      [50_000, 'sum'],
      [360_000, 'sum'],
    ],
  ],
  [
    'a row without day, truck or number, below lines that have them',
    [
      ['Date', 'Truck', 'Item', 'Amount'],
      ['04/03/2026', 'T123ABC', 'Toll', 90_000],
      ['05/03/2026', 'T124ABC', 'Pump', 310_000],
      ['', '', 'Owed from February', 150_000],
      ['', '', 'Please pay', 550_000],
    ],
    [
      [90_000, undefined],
      [310_000, undefined],
      [150_000, 'sum'],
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
    'amounts that are no shillings',
    [
      ['Date', 'Truck', 'Amount'],
      ['04/03/2026', 'T123ABC', 350],
    ],
    [[350, 'too small']],
  ],
  [
    'what we have with them, beside sound dollars',
    [
      ['Date', 'Camion', 'Prestation', 'Montant USD'],
      ['04/03/2026', 'T123ABC', 'Frais de transit', 180],
      ['05/03/2026', 'T124ABC', 'Stationnement', 45],
      ['', '', 'Votre depot', 12_000],
    ],
    [
      [180, undefined],
      [45, undefined],
      [12_000, 'sum'],
    ],
  ],
  [
    'an amount that no such thing costs',
    [
      ['Date', 'Truck', 'Item', 'Amount', 'USD'],
      ['04/03/2026', 'T123ABC', 'Parking', 10, ''],
      ['05/03/2026', 'T123ABC', 'Toll', 33_000, ''],
      ['05/03/2026', 'T123ABC', 'Agent', '', 49_500],
      ['06/03/2026', 'T123ABC', 'Parking', '', 9000],
    ],
    [
      [10, 'too small'],
      [33_000, undefined],
      [49_500, 'too large'],
      [9000, 'too large'],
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
  [
    'where each line has its own day and truck, one that lacks them, or its amount',
    [
      ['Date', 'Truck', 'Item', 'Amount'],
      ['04/03/2026', 'T123ABC', 'Escort', 420_000],
      ['04/03/2026', 'T124ABC', 'Escort', 'bado'],
      ['05/03/2026', 'T125ABC', 'Toll', 40_000],
      ['', 'T126ABC', 'Toll', 55_000],
      ['06/03/2026', 'T127ABC', 'Toll', 45_000],
      ['06/03/2026', 'T128ABC', 'Toll', 0],
      ['Jumla', '', '', 560_000],
    ],
    [
      [420_000, undefined],
      [0, 'amount'],
      [40_000, undefined],
      [55_000, 'no day'],
      [45_000, undefined],
    ],
  ],
  [
    'a cost of its own day lacks its amount, and a trip above its costs does not',
    [
      ['Date', 'Item', 'Amount'],
      ['04/03/2026', 'To Mbeya', ''],
      ['04/03/2026', 'Toll', 40_000],
      ['05/03/2026', 'Parking', 15_000],
      ['05/03/2026', 'Ropes', ''],
      ['06/03/2026', 'Toll', 45_000],
      ['06/03/2026', 'Escort', 55_000],
    ],
    [
      [40_000, undefined],
      [15_000, undefined],
      [0, 'amount'],
      [45_000, undefined],
      [55_000, undefined],
    ],
  ],
  [
    'what lacks only its shillings has the amount that was paid elsewhere',
    [
      ['Date', 'Truck', 'Item', 'Currency', 'Amount', 'Rate', 'TZS'],
      ['04/03/2026', 'T123ABC', 'Toll', 'ZMW', 450, 96, 43_200],
      ['04/03/2026', 'T124ABC', 'Parking', 'USD', 60, 2600, 156_000],
      ['05/03/2026', 'T125ABC', 'Toll', 'CDF', 50_000, '', ''],
    ],
    [
      [43_200, undefined],
      [156_000, undefined],
      [50_000, undefined],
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
    'dollars that only the words of a cost name',
    {
      Oct: [
        ['Date', 'Truck', 'Expense', 'Amount'],
        ['04/03/2026', 'T123ABC', 'Parking in USD', 26_000],
        ['05/03/2026', 'T123ABC', 'Agent fee USD', 150],
      ],
    },
    ['03-04 T 123 ABC Parking in USD 26000', '03-05 T 123 ABC Agent fee USD 150 USD'],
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
    'only what was spent summed up, beside what was given',
    {
      Trips: [
        ['Date', 'Truck', 'Item', 'Kiasi', 'Imetumika'],
        ['04/03/2026', 'T123ABC', 'Toll', 500_000, 45_000],
        ['05/03/2026', 'T124ABC', 'Escort', 500_000, 350_000],
        ['Jumla', '', '', '', 395_000],
      ],
    },
    ['03-04 T 123 ABC Toll 45000', '03-05 T 124 ABC Escort 350000'],
  ],
  [
    'the numbers of jobs under "Amount", and below each what it comes to',
    {
      Jobs: [
        ['Tarehe 2026', 'Truck', 'Work', 'Amount'],
        ['Mar 4', 'T123ABC', 'Brake pads', 4471],
        ['', '', 'Job total', 180_000],
        ['Mar 5', 'T124ABC', 'Clutch plate', 4472],
        ['', '', 'Job total', 500_000],
      ],
    },
    ['03-04 T 123 ABC Brake pads 180000', '03-05 T 124 ABC Clutch plate 500000'],
  ],
  [
    'litres and their cost summed up by a last row that is dated as the others, and has no truck',
    {
      Fuel: [
        ['Date', 'Truck', 'Product', 'Litres', 'Price', 'Amount'],
        ['04/03/2026', 'T123ABC', 'AGO', 300, 3100, 930_000],
        ['04/03/2026', 'T124ABC', 'AGO', 200, 3100, 620_000],
        ['04/03/2026', '', 'AGO', 500, '', 1_550_000],
      ],
    },
    ['03-04 T 123 ABC AGO 930000', '03-04 T 124 ABC AGO 620000'],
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
    'days of work that are marked below each weekday, and counted behind them',
    {
      Yard: [
        ['Vibarua', 'Tarehe: 07/03/2026'],
        ['Jina', 'Mon', 'Tue', 'Wed', 'Siku', 'Kwa siku', 'Jumla'],
        ['Shabani', 1, 1, 1, 3, 12_000, 36_000],
        ['Musa', 1, '', 1, 2, 12_000, 24_000],
      ],
    },
    ['03-07  Shabani 36000', '03-07  Musa 24000'],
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
      Pump: [
        ['Plate', 'Filled on', 'Qty L', 'Unit', 'Cost TZS'],
        ['T123ABC', '2026.03.04', 100, 3040, 304_000],
        ['T124ABC', '2026.03.05', 200, 3040, 608_000],
        ['', 'SUM', 300, '', 912_000],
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
      '03-04 T 123 ABC Diesel 304000',
      '03-05 T 124 ABC Diesel 608000',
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
    ['05-20 T 123 ABC Expense row 1 75000', '05-20 T 124 ABC Ali 90000'],
  ],
  [
    'days that were waited, at the same rate for all, added up or in no order, and whether there is a receipt',
    {
      Boda: [
        ['Posho za mpakani 04/03/2026'],
        ['Dereva', 'Gari', 'Siku', 'Kiasi'],
        ['Ali', 'T123ABC', 3, 90_000],
        ['Juma', 'T124ABC', 2, 60_000],
      ],
      Safari: [
        ['Posho za safari 05/03/2026'],
        ['Dereva', 'Gari', 'Siku', 'Kiasi'],
        ['Ali', 'T123ABC', 6, 250_000],
        ['Juma', 'T124ABC', 4, 180_000],
        ['', 'JUMLA', 10, 430_000],
      ],
      Foleni: [
        ['Waliokaa boda, 30/04/2026'],
        ['Gari', 'Boda', 'Siku', 'Posho'],
        ['T123ABC', 'Tunduma', 5, 120_000],
        ['T124ABC', 'Rusumo', 2, 60_000],
        ['T123ABC', 'Kabanga', 3, 80_000],
      ],
      Njiani: [
        ['Gari', 'T123ABC'],
        ['Tarehe', 'Matumizi njiani', 'Risiti', 'Kiasi'],
        ['04/03/2026', 'Parking Iringa', 'ndio', 10_000],
        ['05/03/2026', 'Pancha', 'no', 30_000],
        ['05/03/2026', 'Mzani', 'ndio', 40_000],
      ],
    },
    [
      '03-04 T 123 ABC Ali 90000',
      '03-04 T 124 ABC Juma 60000',
      '03-05 T 123 ABC Ali 250000',
      '03-05 T 124 ABC Juma 180000',
      '04-30 T 123 ABC Tunduma 120000',
      '04-30 T 124 ABC Rusumo 60000',
      '04-30 T 123 ABC Kabanga 80000',
      '03-04 T 123 ABC Parking Iringa 10000',
      '03-05 T 123 ABC Pancha 30000',
      '03-05 T 123 ABC Mzani 40000',
    ],
  ],
  [
    'what stands between its sums, by their litres or because all lines stand above them, and what the store got',
    {
      Station: [
        ['Date', 'Truck', 'Litres', 'Rate', 'Amount'],
        ['04/03/2026', 'T123ABC', 300, 3110, 933_000],
        ['04/03/2026', 'T124ABC', 200, 3110, 622_000],
        ['04/03/2026', '', 500, '', 1_555_000],
        ['05/03/2026', 'T123ABC', 100, 3110, 311_000],
        ['05/03/2026', '', 100, '', 311_000],
        ['', '', 600, '', 1_866_000],
      ],
      Yard: [
        ['Tarehe', 'Gari', 'Aina', 'Kiasi'],
        ...[4, 5].flatMap((day) => [
          [`0${day}/03/2026`, 'T123ABC', 'Parking', 20_000],
          [`0${day}/03/2026`, 'T124ABC', 'Parking', 15_000],
          [`0${day}/03/2026`, 'Siku nzima', '', 35_000],
        ]),
      ],
      Shop: [
        ['Item', 'Vehicle', 'Qty', 'Unit price', 'Amount'],
        ['Fan belt', 'T123ABC', 2, 85_000, 170_000],
        ['Engine oil', 'STORE', 4, 105_000, 420_000],
        ['', '', '', 'Total before VAT', 500_000],
        ['', '', 'VAT 18%', '', 90_000],
        ['', '', 'TOTAL', '', 590_000],
      ],
      Tyres: [
        ['Code', 'Tyre', 'Truck', 'Pcs', 'Unit excl', 'Unit incl', 'Total incl'],
        ['T-22', 'Tube 20', 'T123ABC', 2, 50_000, 59_000, 118_000],
        ['T-31', 'Flap', 'T124ABC', 1, 10_000, 11_800, 11_800],
        ['', '', '', '', '', '', 129_800],
        ['', '', '', '', 'VAT in total', '', 19_800],
      ],
      Garage: [
        ['Work', 'Truck', 'Amount'],
        ['Wheel bearing', 'T123ABC', 100_000],
        ['Brake lining', 'T124ABC', 200_000],
        ['Sum excl. VAT', '', 300_000],
        ['VAT 18%', '', 54_000],
        ['To pay', '', 354_000],
      ],
    },
    [
      '03-04 T 123 ABC Diesel 933000',
      '03-04 T 124 ABC Diesel 622000',
      '03-05 T 123 ABC Diesel 311000',
      ...['03-04', '03-05'].flatMap((day) => [`${day} T 123 ABC Parking 20000`, `${day} T 124 ABC Parking 15000`]),
      '05-20 T 123 ABC Fan belt 170000',
      '05-20 STORE Engine oil 420000',
      '05-20 T 123 ABC Tube 20 118000',
      '05-20 T 124 ABC Flap 11800',
      '05-20 T 123 ABC Wheel bearing 118000',
      '05-20 T 124 ABC Brake lining 236000',
    ],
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
  const rows = parseWorkbookExpenseRows(workbook, 'Costs.xlsx').filter(
    (row) => !row.repeatedIn && !row.fileMarkedPosted,
  );
  const told = rows.map(({ expenseDate, truckHint, description, total, currency = '' }) =>
    `${expenseDate.slice(5)} ${truckHint} ${description} ${total} ${currency}`.trim(),
  );
  expect(told).toEqual(lines);
});

test('a cashier counts his notes below what he has paid, and money that came in has a title of its own', () => {
  const rows = read([
    ['CASHIER 19/05/2026'],
    ['Opening cash', 1_540_000],
    ['ADD: received'],
    ['Posho iliyobaki, T504DWS', 45_000],
    ['LESS: paid out'],
    ['Posho T636DEX', 60_000],
    ['Taa T506DAK', 18_000],
    ['Total paid', 78_000],
    ['Closing cash', 1_507_000],
    [],
    ['Note', 'Pcs', 'Value'],
    [10_000, 150, 1_500_000],
    [1000, 7, 7000],
    ['Total counted', '', 1_507_000],
  ]);
  expect(rows.map(({ truckHint, total }) => `${truckHint} ${total}`)).toEqual(['T 636 DEX 60000', 'T 506 DAK 18000']);
  expect(rows[0]?.credits).toMatchObject([{ total: 45_000 }]);
});

test('the truck of each fill may stand alone below it, on an account with a balance', () => {
  const line = (...cells: readonly string[]) => cells.map((cell) => cell.padEnd(24)).join('  ');
  const text = [
    line('Date', 'Doc No', 'Description', 'Debit', 'Credit', 'Balance'),
    line('', '', 'Balance b/f', '', '', '1,000,000'),
    ...['10', '11', '12'].flatMap((day, at) => [
      line(`${day}/05/2026`, `INV 20${day}`, 'AGO 100 L x 3,000', '300,000', '', `${1300 + at * 300},000`),
      line('', '', `T ${day}4 DSY`),
    ]),
  ].join('\n');
  pdfs.set('account.pdf', text);
  const file = { uri: 'account.pdf', name: 'account.pdf' };
  return expect(readExpenseRowsFromFileAsset(file)).resolves.toMatchObject([
    { expenseDate: '2026-05-10', truckHint: 'T 104 DSY', qty: 100, total: 300_000 },
    { expenseDate: '2026-05-11', truckHint: 'T 114 DSY', qty: 100, total: 300_000 },
    { expenseDate: '2026-05-12', truckHint: 'T 124 DSY', qty: 100, total: 300_000 },
  ]);
});

test('the second half of a line may name its truck, and is no title of the next one', async () => {
  const line = (...cells: readonly string[]) => cells.map((cell) => cell.padEnd(36)).join('  ');
  const text = [
    line('Date', 'Description', 'Amount'),
    line('10/05/2026', 'Clutch plate and pressure', '890,000'),
    line('', 'bearing, T 104 DSY'),
    line('10/05/2026', 'Shock absorber, T 114 DSY', '340,000'),
    line('11/05/2026', 'Brake chamber and slack', '500,000'),
    line('', 'adjuster, T 124 DSY (by driver)'),
    line('12/05/2026', 'Alternator, T 134 DSY', '715,000'),
    line('12/05/2026', 'Engine oil 20 l, your order', '220,000'),
    line('12/05/2026', 'Air dryer, T 144 DSY', '165,000'),
  ].join('\n');
  pdfs.set('invoice.pdf', text);
  const rows = await readExpenseRowsFromFileAsset({ uri: 'invoice.pdf', name: 'invoice.pdf' });
  const trucks = ['T 104 DSY', 'T 114 DSY', 'T 124 DSY', 'T 134 DSY', '', 'T 144 DSY'];
  expect(rows.map(({ truckHint }) => truckHint)).toEqual(trucks);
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

test('what stands above lines holds for them: whose they are, and on which truck a job was done', () => {
  const jobs = parseExpenseRowsFromPlainText(
    [
      'Balance at 28/02 8,400,000',
      '04/03/2026 JC 1402 T 123 ABC',
      'Oil seal 150,000',
      'Labour 320,000',
      'Total of job 470,000 balance 8,870,000',
      '05/03/2026 JC 1409 T 124 ABC',
      'Bulbs 55,000',
      'Total of job 55,000 balance 8,925,000',
      '06/03/2026 JC 1412 T 125 ABC',
      'Wipers 20,000',
      'Interest 2% per month',
    ].join('\n'),
  );
  expect(jobs.map(({ truckHint, expenseDate, total }) => [truckHint, expenseDate, total])).toEqual([
    ['T 123 ABC', '2026-03-04', 470_000],
    ['T 124 ABC', '2026-03-05', 55_000],
    ['T 125 ABC', '2026-03-06', 20_000],
  ]);
  // A truck right above the total is none of a job.
  const inDollars = parseExpenseRowsFromPlainText(
    '1. 18.04.2026 T 123 ABC 200 1.20 240.00\n2. 19.04.2026 T 124 ABC 150 1.20 180.00\nTotal 350 1,420.00',
  );
  expect(inDollars.map(({ total }) => total)).toEqual([240, 180]);
  const fills = parseExpenseRowsFromPlainText(
    [
      'Date Truck Litres Price Amount',
      'LAKE STATION',
      '04/03/2026 T 123 ABC 200 3,080 616,000',
      '05/03/2026 T 124 ABC 220 3,080 677,600',
      'Sub-total 2 trucks 420 1,293,600',
      'HILL STATION',
      '05/03/2026 T 125 ABC 150 3,100 465,000',
    ].join('\n'),
  );
  expect(fills.map(({ section, total }) => [section, total])).toEqual([
    ['LAKE STATION', 616_000],
    ['LAKE STATION', 677_600],
    ['HILL STATION', 465_000],
  ]);
});

test.each([
  [
    [
      ['LAKE STATION'],
      ['Date', 'Truck', 'Litres', 'Price', 'Amount'],
      ['04/03/2026', 'T 123 ABC', 200, 3080, 616_000],
      ['HILL GARAGE'],
      ['Date', 'Truck', 'Work', 'Amount'],
      ['05/03/2026', 'T 124 ABC', 'Brakes', 95_000],
    ],
    ['LAKE STATION', 'HILL GARAGE'],
  ],
  [
    [
      ['DENI WIKI 42'],
      ['LAKE STATION'],
      ['04/03/2026', 'T 123 ABC', 'Diesel', 616_000],
      ['', '', 'Jumla', 616_000],
      ['HILL GARAGE'],
      ['05/03/2026', 'T 124 ABC', 'Brakes', 95_000],
      ['', '', 'Jumla', 95_000],
    ],
    ['LAKE STATION', 'HILL GARAGE'],
  ],
  [
    [
      ['Date', 'Truck', 'Work', 'Amount'],
      ['LAKE GARAGE'],
      ['04/03/2026', 'T 123 ABC', 'Belt', 58_000],
      ['Day total', '', '', 58_000],
      ['HILL GARAGE'],
      ['05/03/2026', 'T 124 ABC', 'Brakes', 95_000],
      ['Day total', '', '', 95_000],
    ],
    ['LAKE GARAGE', 'HILL GARAGE'],
  ],
  [
    [
      ['Date', 'Work', 'Amount'],
      ['04/03/2026', 'Diesel T 123 ABC', 620_000],
      ['05/03/2026', 'Diesel T 124 ABC', 310_000],
      ['', 'Jumla Lake Station', 930_000],
      ['05/03/2026', 'Diesel T 125 ABC', 457_500],
      ['', 'Jumla Hill Station', 457_500],
      ['', 'Jumla kuu', 1_387_500],
    ],
    ['Lake Station', 'Lake Station', 'Hill Station'],
  ],
  [
    [
      ['ZIWA FUEL LTD'],
      ['Station', 'Lake'],
      ['Date', 'Truck', 'Litres', 'Price', 'Amount'],
      ['04/03/2026', 'T 123 ABC', 200, 3080, 616_000],
      ['Station', 'Hill'],
      ['05/03/2026', 'T 124 ABC', 150, 3100, 465_000],
    ],
    ['Station Lake', 'Station Hill'],
  ],
])('who has sold what stands above his own table, or beside its sum', (rows, sections) => {
  expect(parseWorkbookExpenseRows([{ name: 'Sheet1', rows }], '').map(({ section }) => section)).toEqual(sections);
});

test.each([
  ['TZS/litre', 'Value'],
  ['Lita', 'Value'],
  ['Rate', 'Value'],
  ['USD', 'USD'],
])('what a litre costs is neither litres nor a total, under "%s" beside "%s"', (heading, total) => {
  const rows = [
    ['Date', 'Truck', 'Litres', heading, total],
    ['04/03/2026', 'T 123 ABC', 150, 3050, 457_500],
    ['05/03/2026', 'T 124 ABC', 220, 3050, 671_000],
  ];
  expect(parseWorkbookExpenseRows([{ name: 'Sheet1', rows }], '')).toMatchObject([
    { qty: 150, unitPrice: 3050, total: 457_500 },
    { qty: 220, unitPrice: 3050, total: 671_000 },
  ]);
});

test.each<[string, SheetGrid]>([
  [
    'in a row each',
    [
      ['USD', '', 'USD 78'],
      ['TZS', '', 'TZS 62,000'],
    ],
  ],
  ['in one cell', [['Jumla', '', 'USD 78 + TZS 62,000']]],
])('what costs in two currencies come to, %s', (_, sums) => {
  const rows = read([
    ['Date', 'Truck', 'Amount'],
    ['04/03/2026', 'T123ABC', 'USD 30'],
    ['05/03/2026', 'T124ABC', 'USD 48'],
    ['06/03/2026', 'T125ABC', 'TZS 62,000'],
    ...sums,
  ]);
  expect(rows.map(({ total, totalBelow }) => [total, totalBelow?.stated])).toEqual([
    [30, undefined],
    [48, undefined],
    [62_000, 62_000],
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
  const [cost] = parseExpenseRowsFromPlainText(`${text}\nRefund out of: Petty cash Tunduma`);
  expect(cost?.letterhead).toMatch(/^MOROGORO DIESEL CLINIC.*Petty cash Tunduma$/);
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

test.each([
  'Imelipwa na petty cash Tunduma',
  'Amelipwa: petty cash Tunduma',
  'Fedha: petty cash Tunduma',
  'Fedha zote zimetoka petty cash Tunduma',
])("a trip's number in a title and a can's size cost nothing, and the foot tells who has paid: %s", (foot) => {
  const rows = parseExpenseRowsFromPlainText(
    [
      'Matumizi ya safari 1267 - T 123 ABC',
      '04/03/2026 Parking 5,000',
      '05/03/2026 Engine oil 5L 1 85,000 85,000',
      'JUMLA 90,000',
      foot,
    ].join('\n'),
  );
  expect(rows.map(({ truckHint, qty, total }) => [truckHint, qty, total])).toEqual([
    ['T 123 ABC', 1, 5_000],
    ['T 123 ABC', 1, 85_000],
  ]);
  expect(rows[0]?.letterhead).toContain('petty cash Tunduma');
});

test.each([
  ['Debit', 'Credit'],
  ['Invoice', 'Credit'],
  ['Amount', 'Returns'],
])('%s and %s: a credit note lowers the cost that it names, or of which things came back', (...sides) => {
  const rows = read([
    ['Date', 'Doc', 'Truck', 'Particulars', ...sides],
    [46_130, 'INV 9101', 'T 123 ABC', 'water pump', 380_000, ''],
    ['', '', '', 'Sub total 18/04', 380_000, ''],
    [46_131, 'INV 9102', 'T 124 ABC', 'hub bearing 4 pcs @60000', 240_000, ''],
    [46_131, 'CN 31', 'T 123 ABC', 'Price put right, INV 9101', '', 30_000],
    [46_132, 'CN 32', 'T 124 ABC', '1 bearing faulty', '', 60_000],
    [46_132, 'CN 33', 'T 124 ABC', '1 bearing faulty', '', 60_000],
    [46_132, 'RCT 5', '', 'Payment received', '', 100_000],
  ]);
  expect(rows.map(({ expenseDate, doubt, takenBack }) => [expenseDate, doubt, takenBack])).toEqual([
    ['2026-04-18', undefined, { qty: 0, total: 30_000 }],
    ['2026-04-19', undefined, { qty: 2, total: 120_000 }],
  ]);
  expect(rows[0]?.credits?.map(({ total }) => total)).toEqual([100_000]);
});

test.each([
  ['Invoice TZS', 'Paid TZS', undefined],
  ['Ankara (Tsh)', 'Tumelipwa (Tsh)', undefined],
  ['Facture USD', 'Payé USD', 'USD'],
])('%s heads what was billed, and %s what the supplier has received', (billed, paid, currency) => {
  const rows = read([
    ['Date', 'Ref', 'Details', billed, paid],
    ['04/03/2026', 'INV 881', 'Tyre T 123 ABC', 720_000, ''],
    ['05/03/2026', 'INV 884', 'Tube T 124 ABC', 35_000, ''],
    ['06/03/2026', 'RCT 410', 'On account', '', 400_000],
    ['', '', 'NOW DUE', 355_000, ''],
  ]);
  expect(rows.map(({ total, currency }) => [total, currency])).toEqual([
    [720_000, currency],
    [35_000, currency],
  ]);
  expect(rows[0]?.credits).toMatchObject([{ total: 400_000, currency: currency ?? 'TZS' }]);
});

test.each([
  ['what was spent of what somebody was given', ['Alichukua', 'Alitumia', 'Alirudisha'], [60_000, 54_000, 6000]],
  ['what was spent of an advance', ['Avance TZS', 'Dépensé TZS', 'Reste TZS'], [60_000, 54_000, 6000]],
  ['what was owed before some was paid', ['Bei', 'Mmelipa', 'Deni'], [54_000, 14_000, 40_000]],
  ['what is paid after a discount', ['Nb', 'Prix', 'Remise', 'Net à payer'], [2, 30_000, 6000, 54_000]],
])('of several columns, the cost is %s', (_case, headings, figures) => {
  const rows = read([
    ['Date', 'Truck', 'Details', ...headings],
    ['04/03/2026', 'T 123 ABC', 'Air hose', ...figures],
    ['05/03/2026', 'T 124 ABC', 'Air hose', ...figures.map((figure) => (figure < 10 ? figure : figure / 2))],
  ]);
  expect(rows.map(({ total, doubt }) => [total, doubt])).toEqual([
    [54_000, undefined],
    [27_000, undefined],
  ]);
});

test('a cost stands in the column of cash, or in that of what was bought on account', () => {
  const rows = read([
    ['Date', 'Truck', 'Details', 'Taslimu', 'Mkopo'],
    ['04/03/2026', 'T 123 ABC', 'Parking', 40_000, ''],
    ['05/03/2026', 'T 124 ABC', 'Weighbridge', '', 15_000],
    ['', '', 'JUMLA', 40_000, 15_000],
  ]);
  expect(rows.map(({ total }) => total)).toEqual([40_000, 15_000]);
});

test.each([
  ['Credit note air hose, wrong size', 95_000, [undefined, true, undefined], undefined],
  ['Credit note', 95_000, [undefined, true, undefined], undefined],
  ['Punguzo la clutch', 50_000, [undefined, undefined, 50_000], undefined],
  // Nobody knows of which of the two.
  ['Price difference, hose and clutch', 20_000, [undefined, undefined, undefined], 20_000],
  ['Paid air hose', 95_000, [undefined, undefined, undefined], 95_000],
])('"%s" without a truck is taken off the cost that it names', (words, credit, costs, left) => {
  const rows = read([
    ['Date', 'Doc', 'Particulars', 'Truck', 'Debit', 'Credit'],
    ['04/03/2026', 'INV 1', 'Brake pads', 'T 123 ABC', 380_000, ''],
    ['05/03/2026', 'INV 2', 'Air hose', 'T 124 ABC', 95_000, ''],
    ['05/03/2026', 'INV 3', 'Clutch plate', 'T 124 ABC', 700_000, ''],
    ['07/03/2026', 'C 4', words, '', '', credit],
  ]);
  expect(rows.map(({ isReversed, takenBack }) => isReversed ?? takenBack?.total)).toEqual(costs);
  expect(rows[0]?.credits?.[0]?.total).toBe(left);
});

test('litres among the words of a card are counted where they cost what fuel does, and a failed try is no cost', () => {
  const rows = read([
    ['Date', 'Details', 'Amount', 'Hali'],
    ['04/03/2026', 'POS NURU TUNDUMA T123ABC 400L', 1_236_000, 'imekamilika'],
    ['04/03/2026', 'POS NURU TUNDUMA T124ABC 60L', 1_200_000, 'imekamilika'],
    ['05/03/2026', 'Posho T124ABC (failed)', 130_000, ''],
    ['05/03/2026', 'Gearbox T124ABC', 1_900_000, 'makadirio'],
  ]);
  expect(rows.map(({ qty, doubt }) => [qty, doubt])).toEqual([
    [400, undefined],
    [1, undefined],
    [1, 'refused'],
    [1, 'planned'],
  ]);
});

test.each([
  ['Budget', 'Actual'],
  ['Makadirio', 'Halisi'],
  ['Estimated cost', 'Spent'],
])('of what stands under "%s" and "%s", the second is the cost', (planned, spent) => {
  const rows = read([
    ['Date', 'Truck', 'Item', planned, spent],
    ['04/03/2026', 'T123ABC', 'Posho', 200_000, 150_000],
    ['05/03/2026', 'T124ABC', 'Toll', 50_000, 65_000],
  ]);
  expect(rows.map(({ total }) => total)).toEqual([150_000, 65_000]);
});

test('money of elsewhere at its rate is no count of litres', () => {
  const [fuel] = read([
    ['Date', 'Truck', 'Item', 'Amount', 'Cur', 'Rate', 'TZS'],
    ['04/03/2026', 'T123ABC', 'Fuel', 8400, 'ZMW', 95, 798_000],
    ['05/03/2026', 'T124ABC', 'Clearance', 180, 'USD', 2600, 468_000],
  ]);
  expect(fuel).toMatchObject({ qty: 1, total: 798_000 });
});

test('the cash with which somebody set out is none of his costs', () => {
  const rows = read([
    ['Date', 'Truck', 'Details', 'Amount'],
    ['04/03/2026', '', 'Nilipewa ofisini (cash)', 500_000],
    ['05/03/2026', 'T123ABC', 'Parking', 20_000],
    ['06/03/2026', 'T123ABC', 'Toll', 35_000],
  ]);
  expect(rows.map(({ total }) => total)).toEqual([20_000, 35_000]);
});

test('litres in a column are taken back, and what a credit note is for is no cost', () => {
  const text = [
    'Date        Truck      Ltrs  @      Total',
    '27-12-2026  T 919 DBP  260   3,095  804,700',
    '28-12-2026  CREDIT NOTE 118 - T 919 DBP  -154,750',
    '            short delivery 50 ltrs @ 3,095',
  ].join('\n');
  const rows = parseExpenseRowsFromPlainText(text);
  expect(rows.map(({ total, takenBack }) => [total, takenBack])).toEqual([[804_700, { qty: 50, total: 154_750 }]]);
});

test('a credit note may name a job by its bare number, and what comes off all costs lowers none of them', () => {
  const rows = read([
    ['Date', 'Job', 'Truck', 'Work', 'Amount'],
    ['20260418 07:13', '1192', 'T 123 ABC', 'Welding', 85_000],
    ['20260418 09:40', '1193', 'T 123 ABC', 'Wiring', 60_000],
    ['20260419 11:05', 'CN-17', 'T 123 ABC', 'Overcharged, job 1192', -15_000],
    ['20260419 11:10', 'CN-18', '', 'Discount 10%', -13_000],
  ]);
  expect(rows.map(({ expenseDate, takenBack, credits }) => [expenseDate, takenBack, credits])).toEqual([
    ['2026-04-18', { qty: 0, total: 15_000 }, [{ text: '2026-04-19 Discount 10%', total: 13_000 }]],
    ['2026-04-18', undefined, undefined],
  ]);
});

test.each(['18 na 19/05/2026', '18 - 19 May 2026', '18 May to 19 May 2026'])(
  'each numbered line has its own day, and "%s" in the title costs nothing',
  (days) => {
    const rows = parseExpenseRowsFromPlainText(
      `Matumizi (${days})\n1.  18/05  t632dfu  posho  80k\n2.  19/05  t105dyl  toll  30000`,
    );
    expect(rows.map((row) => [row.expenseDate, row.total, row.credits])).toEqual([
      ['2026-05-18', 80_000, undefined],
      ['2026-05-19', 30_000, undefined],
    ]);
  },
);

test('what stands between two numbers of a list is one cost, whichever of its lines has the truck', () => {
  const text = `MATUMIZI 18/05/2026
    1. Iringa Roadside Garage
       T 103 DNG clutch  350,000/=
    2. Parking T 104 DNG
       (petty cash)  10,000/=
    JUMLA  360,000`;
  const rows = costsOfReceipts(text, parseExpenseRowsFromPlainText(text));
  expect(rows.map((row) => [row.truckHint, row.expenseTypeName, row.description, row.total])).toEqual([
    ['T 103 DNG', 'clutch', 'clutch (Iringa Roadside Garage)', 350_000],
    ['T 104 DNG', 'Parking', 'Parking (petty cash)', 10_000],
  ]);
});

test.each([
  ['1 18/05 T 816 DQV Clearance 310,000\n2 19/05 T 202 DMW Parking 45,000', ['05-18', '05-19']],
  ['T 816 DQV 18-May Clearance 310,000\nT 202 DMW 19-May Parking 45,000', ['05-18', '05-19']],
  ['18th May T 816 DQV Clearance 310,000\n19th May T 202 DMW Parking 45,000', ['05-18', '05-19']],
  ['18|O5 T 816 DQV Clearance 310,000\n19|O5 T 202 DMW Parking 45,000', ['no day', 'no day']],
])('days without a year, wherever they stand: %s', (lines, days) => {
  const rows = parseExpenseRowsFromPlainText(`BORDER DESK\nCosts, 18-20 May 2026\nDate Truck Service Amount\n${lines}`);
  expect(rows.map(({ doubt, expenseDate }) => doubt ?? expenseDate.slice(5))).toEqual(days);
});

test('kinds of cost beside each other that make the total have a line each, also beside remarks', () => {
  const grid = [
    ['Truck', 'Date', 'Parking', 'Posho', 'Total', 'Remarks'],
    ['T 816 DQV', '16/05/2026', 20_000, 60_000, 80_000, ''],
    ['T 810 DVD', '17/05/2026', 15_000, 60_000, 75_000, 'driver signed'],
  ];
  const rows = parseWorkbookExpenseRows([{ name: '', rows: grid }], 'spend.xlsx');
  expect(rows.map((row) => `${row.expenseTypeName} ${row.total}`)).toEqual([
    ...['Parking 20000', 'Posho 60000', 'Parking 15000', 'Posho 60000'],
  ]);
});

test.each([
  ['Total TZS 690,000 + USD 120', 690_000],
  ['Total USD 120\nTotal TZS 690,000', 690_000],
  ['Total USD 120', undefined],
  ['Total USD 120, total CDF 766,667', undefined],
])('"%s", below lines in two currencies, is held against those in shillings', (foot, stated) => {
  const lines = ['1 17/05 T 123 ABC Clearance TZS 690,000', '2 18/05 T 124 ABC Clearance USD 120'];
  const costs = parseExpenseRowsFromPlainText([...lines, foot].join('\n'));
  expect(costs.map(({ total, doubt }) => [total, doubt])).toEqual([
    [690_000, undefined],
    [120, undefined],
  ]);
  expect(costs.flatMap(({ totalBelow }) => totalBelow ?? [])).toEqual(stated ? [{ stated, read: stated }] : []);
});

test("a depot's days without a year, what is left of a float, and dollars that were exchanged", () => {
  const facts = (text: string) =>
    parseExpenseRowsFromPlainText(text).map((row) => [
      row.truckHint,
      row.expenseDate,
      row.qty,
      row.total,
      row.documentNumber,
    ]);
  const statement = [
    '15 May 2026 - 19 May 2026',
    'Date    Invoice  Reg No      Ltrs    @       Value        Balance due',
    '15/05   88120    T938DBQ      330   3,087   1,018,710.00     1,018,710.00',
    '16/05   88123    T103DNG    1,050   3,103   3,258,150.00     4,276,860.00',
  ];
  expect(facts(statement.join('\n'))).toEqual([
    ['T 938 DBQ', '2026-05-15', 330, 1_018_710, '88120'],
    ['T 103 DNG', '2026-05-16', 1050, 3_258_150, '88123'],
  ]);
  const form = [
    'Cash in hand before                   800,000',
    'Date    Truck       Paid for          Amount',
    '16/05   T 810 DVD   Parking            40,000',
    '17/05   T 876 DGX   Bridge toll        90,000',
    '                    GRAND TOTAL       130,000',
    'Cash in hand after                    670,000',
  ];
  expect(facts(form.join('\n')).map(([, , , total]) => total)).toEqual([40_000, 90_000]);
  const [fee] = read([
    ['Date', 'Truck', 'Service', 'Charged'],
    ['16/05/2026', 'T 103 DQC', 'T1 amendment (USD 60 @ 2600)', '156,000'],
  ]);
  expect([fee?.qty, fee?.total]).toEqual([1, 156_000]);
});

test('notes and chats: the day above the lines or behind them, and a figure that only answers a question', () => {
  const rows = parseExpenseRowsFromPlainText(
    [
      'Jumatatu 18',
      'stempu 15,000',
      '[19/05, 18:03] Saidi: na winchi ya T 355 DNJ 120,000',
      '[19/05, 18:10] Saidi: 665,000',
      '[19/05, 18:12] Saidi: posho Joyce DVG 321 200k',
      '[19/05, 18:14] Saidi: T 355 DNJ parking 10,000',
      '[19/05, 18:15] Saidi: na mzani 20,000',
      '[19/05, 18:16] Neema: na posho 30,000',
      'T 112 DFH - air hose 3 x 22000 = 66000 (17/05)',
      '16/05 T810DVD pancha 30,000 na parking elfu 15',
    ].join('\n'),
  );
  expect(rows.map((row) => [row.expenseDate, row.truckHint, row.description, row.total])).toEqual([
    ['2026-05-18', '', 'stempu', 15_000],
    ['2026-05-19', 'T 355 DNJ', 'winchi ya', 120_000],
    ['2026-05-19', 'T 321 DVG', 'posho Joyce', 200_000],
    ['2026-05-19', 'T 355 DNJ', 'parking', 10_000],
    ['2026-05-19', 'T 355 DNJ', 'mzani', 20_000],
    ['2026-05-19', '', 'posho', 30_000],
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
  ['May 19 T 476 DMU diesel 2,325,080', '2026-05-19'],
  ['T 476 DMU tarehe 25 aprili diesel 2,325,080', '2026-04-25'],
  ['Jumatatu 18 T 476 DMU diesel 2,325,080', '2026-05-18'],
])('a line has its day without a year: %s', (line, expenseDate) => {
  const [, cost] = parseExpenseRowsFromPlainText(`01/05/2026 T 123 ABC parking 10,000\n${line}`);
  expect(cost).toMatchObject({ expenseDate, truckHint: 'T 476 DMU', description: 'diesel', total: 2_325_080 });
});

test.each([
  ['ZMW    TZS', '350   35,000', [35_000, undefined]],
  ['TZS    USD', '35,000   13.50', [35_000, undefined]],
  ['ZMW    USD', '350   13.50', [13.5, 'USD']],
  ['Currency   Amount   In TZS', 'ZMW   450   44,100', [44_100, undefined]],
  ['ZMW TZS', '- 15,000', [15_000, undefined]],
  ['TZS ZMW', '- 450', [450, 'ZMW']],
])('a cost in %s counts once', (heading, amounts, cost) => {
  const rows = parseExpenseRowsFromPlainText(
    `Truck T 249 DGQ\nDate   Item   ${heading}\n15/05/2026   Toll   ${amounts}`,
  );
  expect(rows.map(({ total, currency }) => [total, currency])).toEqual([cost]);
});

test.each([
  ['parking USD 10 26,000', [26_000, undefined]],
  ['parking 10 USD 26,000', [26_000, undefined]],
  ['bond USD 120.00', [120, 'USD']],
  ['MK5512 1050 2,994 3,143,700', [3_143_700, undefined]],
  ['toll 2 K4500 9,000.00', [9000, 'ZMW']],
])('"%s" costs as much', (words, cost) => {
  const rows = parseExpenseRowsFromPlainText(`19/05/2026 T 123 ABC ${words}`);
  expect(rows.map(({ total, currency }) => [total, currency])).toEqual([cost]);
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

test('a note, truck by truck: sums in brackets cost nothing, and its last sentence tells what has paid', async () => {
  const note = `Jumatatu 18/05/2026
T 379 DMG - Thomas
  - posho = 50,000/=
  - mzani = 20,000/=
    (70,000/=)
T 506 DAK: parking 10,000, pancha 15,000.
T 742 DZG, lita 100, 310,000
Jumla 405,000. Imelipwa na petty cash Dar.`;
  const rows = await readExpenseRowsFromFileAsset({ uri: '', name: 'note.txt', file: new File([note], 'note.txt') });
  expect(rows.map(({ truckHint, description, qty, total }) => [truckHint, description, qty, total])).toEqual([
    ['T 379 DMG', 'posho', 1, 50_000],
    ['T 379 DMG', 'mzani', 1, 20_000],
    ['T 506 DAK', 'parking', 1, 10_000],
    ['T 506 DAK', 'pancha', 1, 15_000],
    ['T 742 DZG', 'Diesel', 100, 310_000],
  ]);
  expect(rows[0]).toMatchObject({ letterhead: expect.stringMatching(/petty cash dar/i) });
  expect(rows.flatMap(({ credits = [] }) => credits)).toEqual([]);
});

test('a line of a PDF finds its truck', async () => {
  pdfs.set('march.pdf', 'PUMA ENERGY\n04/03/2026 T 123 ABC Diesel 200 L 2,500 500,000');
  expect(await readExpenseRowsFromFileAsset({ uri: 'march.pdf' })).toMatchObject([
    { truckHint: 'T 123 ABC', expenseDate: '2026-03-04', total: 500_000 },
  ]);
});

test('what stands alone above some lines of a PDF tells which money they are in', async () => {
  const lines = [
    'Charged in USD',
    '04/03/2026   T 123 ABC   Import entry        140.00',
    '05/03/2026   T 124 ABC   Parking              60.00',
    'Charged in TZS',
    '05/03/2026   T 125 ABC   Export papers      280,000',
  ];
  pdfs.set('border.pdf', lines.join('\n'));
  const rows = await readExpenseRowsFromFileAsset({ uri: 'border.pdf' });
  expect(rows.map(({ total, currency = 'TZS' }) => `${currency} ${total}`)).toEqual([
    'USD 140',
    'USD 60',
    'TZS 280000',
  ]);
});

test('what stands beside each other above the headings is none of them', async () => {
  const lines = [
    'RELEVE DE COMPTE CLIENT        Client : HARBO        Devise : USD',
    'Date          Libellé                  Camion        Débit    Crédit     Solde',
    '              Solde antérieur                                             0,00',
    '23/12/2025    Frais de scanner         T 123 ABC     60,00               60,00',
    '27/12/2025    Stationnement 3 jours    T 124 ABC     45,00              105,00',
    '28/12/2025    Acompte reçu                                    500,00   -395,00',
  ];
  pdfs.set('releve.pdf', lines.join('\n'));
  const rows = await readExpenseRowsFromFileAsset({ uri: 'releve.pdf' });
  expect(rows.map(({ truckHint, total, currency }) => [truckHint, total, currency])).toEqual([
    ['T 123 ABC', 60, 'USD'],
    ['T 124 ABC', 45, 'USD'],
  ]);
});

test('a PDF tells what was paid of its lines, and its payment is none of them', async () => {
  const lines = ['Escort T 379 DMG Mbeya      700,000', 'Paid today      300,000', 'Balance      400,000'];
  pdfs.set('escort.pdf', ['ULINZI ESCORT', 'Receipt 77', 'Date 04/03/2026', ...lines].join('\n'));
  const rows = await readExpenseRowsFromFileAsset({ uri: 'escort.pdf' });
  expect(rows.map(({ total, partPaid }) => [total, partPaid])).toEqual([[700_000, 300_000]]);
});

test('a PDF without headings has its days, its trucks above them, and no cost in the words of its foot', async () => {
  const lines = [
    'T 123 ABC',
    '  04/03/26   2 tyres                   1,120,000',
    '  06/03/26   Tube                         48,000',
    '             Gari hili                 1,168,000',
    'T 124 ABC',
    '  05/03/26   Retread                     240,000',
    '  07/03/26   Fitting                      50,000',
    '             Gari hili                   290,000',
    '             Magari yote               1,458,000',
    '             Mlilipa 07/03 (NMB)         900,000',
    '             Mnadaiwa                    558,000',
    'Laki tano hamsini na nane elfu tu',
  ];
  pdfs.set('tyres.pdf', lines.join('\n'));
  const rows = await readExpenseRowsFromFileAsset({ uri: 'tyres.pdf' });
  expect(rows.map((row) => [row.expenseDate, row.truckHint, row.total])).toEqual([
    ['2026-03-04', 'T 123 ABC', 1_120_000],
    ['2026-03-06', 'T 123 ABC', 48_000],
    ['2026-03-05', 'T 124 ABC', 240_000],
    ['2026-03-07', 'T 124 ABC', 50_000],
  ]);
});

test('words that went on below their cost are a part of it, whatever figures they have', async () => {
  const lines = [
    'Date       Job      Vehicle     Work                                Charge      Balance',
    '18 May 26  JC791    T 938 DBQ   Repair as per job card              50,000    9,050,000',
    '19 May 26  JC795    T 103 DNG   Clutch adjustment: labour          160,000    8,890,000',
    '                                60,000 clutch fork 100,000',
  ];
  pdfs.set('clinic.pdf', lines.join('\n'));
  const rows = await readExpenseRowsFromFileAsset({ uri: 'clinic.pdf' });
  expect(rows.map((row) => [row.truckHint, row.total])).toEqual([
    ['T 938 DBQ', 50_000],
    ['T 103 DNG', 160_000],
  ]);
});

test.each([
  ['', ['T 202 DMW', 'T 748 DUG']],
  ['16/05/2026    Office tea                 15,000', ['', '', '']],
])('a truck below each cost is its own, unless another cost comes last: "%s"', async (last, trucks) => {
  const lines = [
    'Date          Service                    TZS',
    '13/05/2026    Border clearance and      370,000',
    '              fee, truck T 202 DMW',
    '14/05/2026    Border clearance and      530,000',
    '              fee, truck T 748 DUG',
    last,
    `Services                                ${last ? '915,000' : '900,000'}`,
  ];
  pdfs.set('border.pdf', lines.join('\n'));
  const table = await readExpenseRowsFromFileAsset({ uri: 'border.pdf' });
  for (const rows of [table, parseExpenseRowsFromPlainText(lines.join('\n'))])
    expect(rows.map(({ truckHint }) => truckHint)).toEqual(trucks);
});

test('where the words of a PDF have lost their places, its lines have as many cells as the headings', async () => {
  const lines = [
    'TRIP FORM   Truck: T 810 DVD   Rate: 1 ZMW = 110 TZS',
    'Date   Place   Item   ZMW   TZS',
    '11/05   Mbeya   Parking   -   15,000',
    '13/05   Nakonde   Toll   450   49,500',
    'Total spent   64,500',
    'Cash received 09/05   250,000',
  ];
  pdfs.set('form.pdf', lines.join('\n'));
  const rows = await readExpenseRowsFromFileAsset({ uri: 'form.pdf', name: 'form.pdf' });
  expect(rows.map(({ description, total, currency }) => [description, total, currency])).toEqual([
    ['Parking', 15_000, undefined],
    ['Toll', 49_500, undefined],
  ]);
});

test.each([
  ['below its heading', (line: string) => line],
  ['in no place', (line: string) => line.replace(/ +/g, ' ')],
])('an amount in dollars, %s, is none in shillings', async (_, printed) => {
  const lines = [
    'Date     Horse      Description                      TZS         USD',
    '28 Dec   T 876 DGX  Parking at the yard               80,000',
    '29 Dec   T 202 DMW  Border clearance: re-weighing     55,000',
    '29 Dec   T 816 DQV  DRC road tax                                   120',
    'TOTAL                                            135,000         120',
  ];
  pdfs.set('border.pdf', lines.map(printed).join('\n'));
  const rows = await readExpenseRowsFromFileAsset({ uri: 'border.pdf', name: 'border.pdf' });
  expect(rows.map(({ total, currency, doubt }) => [total, currency, doubt])).toEqual([
    [80_000, undefined, undefined],
    [55_000, undefined, undefined],
    [120, 'USD', undefined],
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

test.each([
  [
    '                        Total             860,000\nThe above is drawn on your deposit with us',
    'drawn on your deposit',
  ],
  ['Jumla kuu 860,000     Imelipwa: Petty cash Tunduma', 'Petty cash Tunduma'],
])('the foot of a PDF tells what has paid its lines, and not what they are: %s', async (foot, payer) => {
  const lines = [
    'TRANSIT DESK',
    'Ln   Day     Truck      Service               TZS',
    '1    16/04   T 123 ABC  Transit papers    320,000',
    '2    17/04   T 124 ABC  Scanner           540,000',
    foot,
  ];
  pdfs.set('border.pdf', lines.join('\n'));
  const rows = await readExpenseRowsFromFileAsset({ uri: 'border.pdf', name: 'border.pdf' });
  expect(rows.map(({ description, total }) => [description, total])).toEqual([
    ['Transit papers', 320_000],
    ['Scanner', 540_000],
  ]);
  expect(rows[0]?.letterhead).toContain(payer);
});

test.each([
  ['its columns', (line: string) => line],
  ['one blank between its columns', (line: string) => line.replace(/ {2,}/g, ' ')],
])('blanks part the thousands of a French PDF with %s', async (_, printed) => {
  const lines = [
    'Date         Libellé                    Débit      Crédit       Solde',
    '27/04/2026   Dépôt agent                           600 000    600 000',
    '27/04/2026   Péage T 123 ABC           80 000                 520 000',
    '28/04/2026   Réparation T 123 ABC      30 500                 489 500',
  ];
  pdfs.set('releve.pdf', lines.map(printed).join('\n'));
  const rows = await readExpenseRowsFromFileAsset({ uri: 'releve.pdf', name: 'releve.pdf' });
  expect(rows.map(({ expenseTypeName, total }) => [costKindIn(expenseTypeName), total])).toEqual([
    ['toll', 80_000],
    ['repair', 30_500],
  ]);
});

test('the trucks of a PDF without blanks between its columns', async () => {
  const lines = ['TareheGariMaelezoKiasi', 'FUNDI', '25 APRT 790 DAWMIZANI 45,000', '7 MEIT 229 DFCAIR HOSE 60,000'];
  pdfs.set('glued.pdf', [...lines, 'Jumla 105,000'].join('\n'));
  const rows = await readExpenseRowsFromFileAsset({ uri: 'glued.pdf', name: 'glued.pdf' });
  expect(rows.map((row) => [row.expenseDate, row.truckHint, row.description, row.total])).toEqual([
    ['2026-04-25', 'T 790 DAW', 'MIZANI', 45_000],
    ['2026-05-07', 'T 229 DFC', 'AIR HOSE', 60_000],
  ]);
});

test('the year of a month above the lines is no cost', () => {
  const text = 'Litres drawn, April 2026\nTruck T 123 ABC\nDiesel 300,000\nTruck T 124 ABC\nDiesel 450,000';
  expect(parseExpenseRowsFromPlainText(text).map(({ total }) => total)).toEqual([300_000, 450_000]);
});

test.each<[string, SheetGrid, readonly (readonly [day: string, truck: string, total: number])[]]>([
  [
    'days such as "130326", and what was bought with a minus, as the deposit shows',
    [
      ['Line', 'Date (ddmmyy)', 'Details', 'Amount', 'Deposit left'],
      ['', '010326', 'B/F', '', 11_335_000],
      [1, '020326', 'TISS received, thank you', 6_000_000, 17_335_000],
      [2, '040326', 'T632DFU alternator belt', -345_000, 16_990_000],
      [3, '130326', 'T636DEX shock absorbers', -455_000, 16_535_000],
    ],
    [
      ['2026-03-04', 'T 632 DFU', 345_000],
      ['2026-03-13', 'T 636 DEX', 455_000],
    ],
  ],
  [
    'litres by days, above what they cost',
    [
      ['Litres of diesel taken'],
      ['Truck', '15 Apr', '16 Apr', 'Litres'],
      ['Price per litre', 2988, 3082],
      ['T 123 ABC', 1050, 150, 1200],
      ['T 124 ABC', '', 200, 200],
      ['Litres', 1050, 350, 1400],
      ['Amount TZS', 3_137_400, 1_078_700, 4_216_100],
    ],
    [
      ['2026-04-15', 'T 123 ABC', 3_137_400],
      ['2026-04-16', 'T 123 ABC', 462_300],
      ['2026-04-16', 'T 124 ABC', 616_400],
    ],
  ],
  [
    'litres by trucks, beside the price of the day',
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
    'litres by trucks and days, above what they come to',
    [
      ['Baobab Timber', 'Litres at our pump, April 2026', 'TZS 3,080 per litre'],
      ['Day', 'T 123 ABC', 'T 124 ABC'],
      [18, 150, 200],
      [19, '', 100],
      ['Litres', 150, 300],
      ['TZS', 462_000, 924_000],
    ],
    [
      ['2026-04-18', 'T 123 ABC', 462_000],
      ['2026-04-18', 'T 124 ABC', 616_000],
      ['2026-04-19', 'T 124 ABC', 308_000],
    ],
  ],
  [
    'days of the month above them, each below its truck, with litres and price in one cell',
    [
      ['Litres drawn by truck, April 2026'],
      ['Truck', 'T 123 ABC'],
      [16, '1,050 L @ 3,103', 3_258_150],
      [19, '100 L @ 3,000', 300_000],
      ['Truck', 'T 124 ABC'],
      [17, '420 L @ 3,103', 1_303_260],
      ['Total', '', 4_861_410],
    ],
    [
      ['2026-04-16', 'T 123 ABC', 3_258_150],
      ['2026-04-19', 'T 123 ABC', 300_000],
      ['2026-04-17', 'T 124 ABC', 1_303_260],
    ],
  ],
  [
    'what trucks have cost by days, above its sum',
    [
      ['Day', 'T 123 ABC', 'T 124 ABC'],
      [18, 462_000, 616_000],
      [19, '', 308_000],
      ['TZS', 462_000, 924_000],
    ],
    [
      ['2026-05-18', 'T 123 ABC', 462_000],
      ['2026-05-18', 'T 124 ABC', 616_000],
      ['2026-05-19', 'T 124 ABC', 308_000],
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
    'trucks may be those of the lines above or below them',
    [
      ['Date', 'Cost', 'Amount'],
      ['18/04/2026', 'Parking', 20_000],
      ['', 'T 123 ABC'],
      ['18/04/2026', 'Brake adjustment', 60_000],
      ['19/04/2026', 'Toll', 10_000],
      ['', 'T 124 ABC'],
    ],
    [
      ['2026-04-18', '', 20_000],
      ['2026-04-18', '', 60_000],
      ['2026-04-19', '', 10_000],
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
    'days and words have no heading, and what is owed sums up all lines',
    [
      ['', '', 'Debit', 'Credit'],
      ['13 Apr', 'File 8812 T 123 ABC clearance', 445_000, ''],
      ['16 Apr', 'File 8830 T 124 ABC clearance', 280_000, ''],
      ['', 'Tunadai', 725_000, ''],
    ],
    [
      ['2026-04-13', 'T 123 ABC', 445_000],
      ['2026-04-16', 'T 124 ABC', 280_000],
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
    'a trailer beside each truck is no column of its costs',
    [
      ['#', 'Date', 'Truck', 'Trailer', 'Voucher', 'Litres', 'Price', 'TZS'],
      ['1', '18/04/2026', 'T 123 ABC', 'T 882 ENP', '40321', '250', '3,000', '750,000'],
      ['2', '19/04/2026', 'T 124 ABC', 'T 536 ENR', '40332', '150', '3,000', '450,000'],
    ],
    [
      ['2026-04-18', 'T 123 ABC', 750_000],
      ['2026-04-19', 'T 124 ABC', 450_000],
    ],
  ],
  [
    'what was paid of the total stands below it, whatever it is called',
    [
      ['Inv', 'Date', 'Truck', 'Item', 'Amount'],
      ['4401', '18/04/2026', 'T 123 ABC', 'Tyre', 620_000],
      ['4402', '19/04/2026', 'T 124 ABC', 'Tyre', 590_000],
      ['', '', '', 'Total', 1_210_000],
      ['Kwa benki 19/04', '', '', '', 1_000_000],
      ['Balance', '', '', '', 210_000],
    ],
    [
      ['2026-04-18', 'T 123 ABC', 620_000],
      ['2026-04-19', 'T 124 ABC', 590_000],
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
  [
    'the days of a month have only its name above them, and a foot signs the list',
    [
      ['MACHI 2026'],
      ['T 123 ABC kwenda Mwanza'],
      ['Trh', 'Nimetumia', 'Sh'],
      [15, 'Kula Singida', 20_000],
      [17, 'Balbu', 22_000],
      ['', '', 42_000],
      ['Naomba kurudishiwa, Omary'],
    ],
    [
      ['2026-03-15', 'T 123 ABC', 20_000],
      ['2026-03-17', 'T 123 ABC', 22_000],
    ],
  ],
  [
    'a title names costs, and days stand above the lines',
    [
      ['Gharama za barabarani'],
      ['Jumatatu 18/05/2026'],
      ['', 'T 123 ABC', 'posho', 55_000],
      ['', 'T 124 ABC', 'parking', 15_000],
      ['', '', 'jumla ya siku', 70_000],
      ['Jumanne 19/05/2026'],
      ['', 'T 124 ABC', 'pancha', 18_000],
      ['', '', 'JUMLA YOTE', 88_000],
    ],
    [
      ['2026-05-18', 'T 123 ABC', 55_000],
      ['2026-05-18', 'T 124 ABC', 15_000],
      ['2026-05-19', 'T 124 ABC', 18_000],
    ],
  ],
  [
    'a total counts the costs, and not what was paid',
    [
      ['tarehe', 'aina', 'gari', 'lita', 'bei', 'kiasi'],
      ['16/04/2026', 'MALIPO', '', '', '', -17_600_000],
      ['18/04/2026', 'DIZELI', 'T 123 ABC', 70, 3060, 214_200],
      ['18/04/2026', 'DIZELI', 'T 124 ABC', 110, 3060, 336_600],
      ['', 'JUMLA DIZELI', '', 180, '', 550_800],
    ],
    [
      ['2026-04-18', 'T 123 ABC', 214_200],
      ['2026-04-18', 'T 124 ABC', 336_600],
    ],
  ],
  [
    'trucks above their litres, of which only some have a sum',
    [
      ['T 123 ABC'],
      ['14.05.26', '420 Lt @ 2,978', 1_250_760],
      ['T 124 ABC'],
      ['16.05.26', '1,050 Lt @ 3,082', 3_236_100],
      ['18.05.26', '150 Lt @ 3,070', 460_500],
      ['', 'Jumla T 124 ABC', 3_696_600],
      ['T 125 ABC'],
      ['17.05.26', '560 Lt @ 3,134', 1_755_040],
      ['JUMLA KUU', '2,180 Lt', 6_702_400],
    ],
    [
      ['2026-05-14', 'T 123 ABC', 1_250_760],
      ['2026-05-16', 'T 124 ABC', 3_236_100],
      ['2026-05-18', 'T 124 ABC', 460_500],
      ['2026-05-17', 'T 125 ABC', 1_755_040],
    ],
  ],
  [
    'bare days, below the name of their month or a day of it',
    [
      ['Date', 'What', 'Truck', 'TZS'],
      ['Machi'],
      [25, 'Toll', 'T 123 ABC', 30_000],
      ['29/03', 'Toll', 'T 123 ABC', 31_000],
      ['Aprili'],
      [5, 'Toll', 'T 123 ABC', 32_000],
      ['28 Apr', 'Toll', 'T 123 ABC', 33_000],
      [29, 'Toll', 'T 123 ABC', 34_000],
    ],
    [
      ['2026-03-25', 'T 123 ABC', 30_000],
      ['2026-03-29', 'T 123 ABC', 31_000],
      ['2026-04-05', 'T 123 ABC', 32_000],
      ['2026-04-28', 'T 123 ABC', 33_000],
      ['2026-04-29', 'T 123 ABC', 34_000],
    ],
  ],
  [
    'the month before its day, without a year',
    [
      ['Date', 'What', 'Truck', 'TZS'],
      ['May 19', 'Toll', 'T 123 ABC', 40_000],
      ['Dec 30', 'Toll', 'T 123 ABC', 35_000],
    ],
    [
      ['2026-05-19', 'T 123 ABC', 40_000],
      ['2025-12-30', 'T 123 ABC', 35_000],
    ],
  ],
  [
    'the day of the sheet, which some lines are older than',
    [
      ['Matumizi ofisi, 19 mei'],
      ['Na', 'Maelezo', 'Tsh'],
      [1, 'posho T 123 ABC (17/5)', 285_000],
      [2, 'parking T 124 ABC', 10_000],
    ],
    [
      ['2026-05-17', 'T 123 ABC', 285_000],
      ['2026-05-19', 'T 124 ABC', 10_000],
    ],
  ],
])('%s', (_, grid, lines) => {
  const found = read(grid, 'costs.xlsx').map(({ expenseDate, truckHint, total }) => [expenseDate, truckHint, total]);
  expect(found).toEqual(lines);
});

test('codes are read as the sheet explains them', () => {
  const rows = read(
    [
      ['Date', 'Truck', 'Code', 'TZS'],
      ['18/04/2026', 'T 123 ABC', 'A', 60_000],
      ['18/04/2026', 'T 124 ABC', 'P', 24_000],
      ['19/04/2026', 'T 124 ABC', 'A', 60_000],
      ['A', 'driver allowance'],
      ['P', 'parking'],
    ],
    'claim.xlsx',
  );
  expect(rows.map(({ expenseTypeName }) => expenseTypeName)).toEqual([
    'driver allowance',
    'parking',
    'driver allowance',
  ]);
});

test.each([
  ['its voucher', 'Ref', 'MCA/77'],
  ['its own number', 'S/N', ''],
])('where each line has its truck and %s, one without a truck is of none', (_, heading, prefix) => {
  const line = (number: number, truck: string, service = 'Border clearance') => [
    ...[`${prefix}${number}`, '18 Oct 2026', truck, service, 410_000],
  ];
  const rows = read([
    [heading, 'Date', 'Truck', 'Service', 'TZS'],
    ...['T 617 DAR', 'T 952 DZX', 'T 103 DQC', 'T 919 DBP'].map((truck, at) => line(1 + at, truck)),
    line(5, '', 'Deposit paid over'),
  ]);
  expect(rows.map(({ truckHint }) => truckHint)).toEqual(['T 617 DAR', 'T 952 DZX', 'T 103 DQC', 'T 919 DBP', '']);
});

test('litres of a meter have the price above them, and lines that do not come to their total wait', () => {
  const log = read([
    ['Price this month: TZS 3,100 per litre'],
    ['Date', 'Truck', 'Meter before', 'Meter after', 'Litres'],
    ['06/04/2026', 'T 123 ABC', 418_260, 418_580, 320],
    ['08/04/2026', 'T 124 ABC', 418_580, 418_830, 250],
    ['13/04/2026', 'T 125 ABC', 418_830, 419_010, 180],
  ]);
  expect(log.map(({ qty, total }) => [qty, total])).toEqual([
    [320, 992_000],
    [250, 775_000],
    [180, 558_000],
  ]);
  const notes = (parking: string) =>
    parseExpenseRowsFromPlainText(
      `T 123 ABC\n16/04/26 Moro, parking ${parking}\n17/04/26 Mafinga, tozo 15,000/=\njumla 25,000/=`,
    ).map(({ total, doubt }) => [total, doubt]);
  expect(notes('10 elfu')).toEqual([
    [10_000, undefined],
    [15_000, undefined],
  ]);
  expect(notes('1,000')).toEqual([
    [1000, 'total'],
    [15_000, 'total'],
  ]);
});

test('a truck that stands above its lines has a sum of its own, and all of them come to the last one', () => {
  const rows = read([
    ['Mafuta kwa gari, Aprili 2026'],
    ['T 321 DVG'],
    ['14.04.26', '420 Lt @ 3,000', 1_260_000],
    ['T 619 DKW'],
    ['16.04.26', '100 Lt @ 3,000', 300_000],
    ['18.04.26', '150 Lt @ 3,000', 450_000],
    ['', 'Jumla T 619 DKW', 750_000],
    ['JUMLA KUU', '670 Lt', 2_010_000],
  ]);
  expect(rows.map(({ truckHint, qty, doubt, totalBelow }) => [truckHint, qty, doubt, totalBelow?.read])).toEqual([
    ['T 321 DVG', 420, undefined, undefined],
    ['T 619 DKW', 100, undefined, undefined],
    ['T 619 DKW', 150, undefined, 2_010_000],
  ]);
});

test('litres and their price are known by what they come to, in columns without headings', () => {
  const rows = read([
    ['Vehicle: T 321 DVG'],
    ['14.04.26', 'AGO', '420.00 L', '@ 3,000', 1_260_000],
    ['16.04.26', 'AGO', '100.00 L', '@ 3,100', 310_000],
  ]);
  expect(rows.map(({ qty, unitPrice }) => [qty, unitPrice])).toEqual([
    [420, 3000],
    [100, 3100],
  ]);
});

test('what a driver paid abroad costs what it became in shillings, out of the till that refunds him', () => {
  const rows = read([
    ['Date', 'Truck', 'Particulars', 'Cur', 'Amount', 'Rate', 'TZS'],
    ['11/04/2026', 'T 123 ABC', 'Parking', 'TZS', 15_000, 1, 15_000],
    ['13/04/2026', 'T 123 ABC', 'Toll gate', 'ZMW', 300, 115, 34_500],
    ['14/04/2026', 'T 123 ABC', 'Tyre repair', 'ZMW', 250, 115, 28_750],
    ['Refund to driver from: Petty cash Dar'],
  ]);
  expect(rows.map(({ qty, total, currency }) => [qty, total, currency])).toEqual([
    [1, 15_000, undefined],
    [1, 34_500, undefined],
    [1, 28_750, undefined],
  ]);
  expect(rows[0]?.letterhead).toContain('Petty cash Dar');
});

test('days without a year are of that which the paper names, words that wrapped are no title, and a count below is no cost', () => {
  const grid = [
    ['Gari: T 928 DVC', '', 'Imeondoka: 30.12.2024'],
    ['Tarehe', 'Maelezo', 'Shilingi'],
    ['30.12.', 'Kuchomelea bomba la exhaust hapo', '65,000/='],
    ['', 'Ilula, fundi wa barabarani', ''],
    ['02.01.', 'Chombo', '15,000/='],
    ['', 'JUMLA', '80,000/='],
    ['Sahihi ya dereva: J. Mwakalinga', '', 'Risiti zimeambatishwa: 1'],
  ];
  const rows = parseWorkbookExpenseRows([{ name: '', rows: grid }], 'safari.pdf');
  expect(
    rows.map(({ expenseDate, description, section, total }) => [expenseDate, description, section, total]),
  ).toEqual([
    ['2024-12-30', 'Kuchomelea bomba la exhaust hapo Ilula, fundi wa barabarani', undefined, 65_000],
    ['2025-01-02', 'Chombo', undefined, 15_000],
  ]);
});

test.each([
  [
    'trucks without their "T", and dashes that make no credits',
    `Posho ya sikukuu madereva 12/05/2026
1. 636 DEX Magreth - 120,000/=
2. 506 DAK Frank Mbilinyi - 95,000/=
3. 617 DAR Salum Kapinga - 110,000/=
Jumla 325,000/=
Zimetolewa petty cash Dar`,
    ['T 636 DEX Magreth 120000', 'T 506 DAK Frank Mbilinyi 95000', 'T 617 DAR Salum Kapinga 110000'],
  ],
  [
    'bold trucks of a chat, each with several costs',
    `Matumizi 12/05
*T 636 DEX*: parking 10k, mzani 20k
*T 506 DAK*: pancha 45k
jumla 75k
zote petty cash Dar`,
    ['T 636 DEX parking 10000', 'T 636 DEX mzani 20000', 'T 506 DAK pancha 45000'],
  ],
  [
    'a tax that is typed below its columns, out of line',
    `ULINZI ESCORT, paid petty cash Dar 12/05/2026
Escort Tunduma    T 726 DLK   350,000
Escort Chalinze   T 919 DBP   350,000
Night guard       T 726 DLK    40,000
VAT 18% 133,200
Total 873,200`,
    ['T 726 DLK Escort Tunduma 413000', 'T 919 DBP Escort Chalinze 413000', 'T 726 DLK Night guard 47200'],
  ],
  [
    'a title with the day of all drivers',
    'Posho 12/05/2026, petty cash Dar\nJackson Shirima 60,000\nFrank Makame 80,000\nJumla 140,000',
    [' Jackson Shirima 60000', ' Frank Makame 80000'],
  ],
])('a note may have %s', async (_, note, costs) => {
  const rows = await readExpenseRowsFromFileAsset({ uri: '', name: 'posho.txt', file: new File([note], 'posho.txt') });
  expect(rows.map(({ truckHint, description, total }) => `${truckHint} ${description} ${total}`)).toEqual(costs);
  expect(rows[0]?.letterhead).toContain('petty cash Dar');
});

test.each([
  ['its price', [['NURU, kituo cha Tunduma. Bei 3,060 kwa lita']], 3060],
  ['no price', [['NURU, kituo cha Tunduma']], 0],
])("a station's form with %s has the litres that each truck got", (_, top, price) => {
  const rows = read([
    ...top,
    ['Na', 'Gari', 'Lita ziliombwa', 'Lita zilizotolewa', 'Sahihi'],
    [1, 'T 160 DXJ', 400, 380, 'K. Nyerenda'],
    [2, 'T 742 DZG', 250, '---', 'HAKUCHUKUA'],
    [3, 'T 977 DCF', 350, 350, 'R. Sabuni'],
  ]);
  expect(rows.map(({ truckHint, qty, unitPrice, total, doubt }) => [truckHint, qty, unitPrice, total, doubt])).toEqual([
    ['T 160 DXJ', 380, price, 380 * price, price ? undefined : 'amount'],
    ['T 977 DCF', 350, price, 350 * price, price ? undefined : 'amount'],
  ]);
});

test('a line without its litres or its amount waits among the others, below sums of any name', () => {
  const inShort = (rows: ReturnType<typeof read>) =>
    rows.map(({ truckHint, description, total, doubt }) => [truckHint, description, total, doubt].join(' ').trim());
  const fills = read([
    ['Na', 'Gari', 'Dereva', 'Lita', 'Bei'],
    [1, 'T 977 DCF', 'Rashid', 200, 3050],
    [2, 'T 742 DZG', 'Omary', 150, 3050],
    [3, 'T 671 DXT', 'Juma', '', 3050],
  ]);
  expect(inShort(fills)).toEqual(['T 977 DCF Diesel 610000', 'T 742 DZG Diesel 457500', 'T 671 DXT Diesel 0 amount']);
  const costs = read([
    ['Date', 'Item', 'Amount', 'Currency'],
    ['21/12/2026', 'Toner', 185_000, 'TZS'],
    ['21/12/2026', 'Water', 30_000, 'TZS'],
    ['Subtotal Mon', '', 215_000],
    ['22/12/2026', 'Sodas', '', 'TZS'],
    ['22/12/2026', 'Toll', 28_500, 'FC'],
    ['', 'Total FC', 28_500],
  ]);
  expect(inShort(costs)).toEqual(['Toner 185000', 'Water 30000', 'Sodas 0 amount', 'Toll 28500']);
});

test('money of elsewhere counts at the rate that its own paper tells, and the rate is no cost', async () => {
  const costsIn = async (name: string, text: string) => {
    const rows = await readExpenseRowsFromFileAsset({ uri: '', name, file: new File([text], name) });
    return rows.map(({ description, total, currency, doubt }) =>
      [description, total, currency, doubt].join(' ').trim(),
    );
  };
  const francs = `Frais de route T 249 DGQ;;;
Taux: 1 USD = 2 850 FC;;;
Date;Libellé;FC;USD
26/12/2026;Péage;;80
26/12/2026;Parking;28 500;
27/12/2026;Escorte;;50
;Total en USD;;140`;
  expect(await costsIn('frais.csv', francs)).toEqual(['Péage 80 USD', 'Parking (CDF 28,500) 10 USD', 'Escorte 50 USD']);
  const ofRwanda = `Gari T 315 DXS,,,
Tarehe,Matumizi,RWF,Maelezo
27/12/2026,Parking Rusumo,5000,
27/12/2026,Road toll,110000,risiti 4471
28/12/2026,Chakula,15000,
,JUMLA,130000,
Rate 1 RWF = TSH 1.80,,,`;
  expect(await costsIn('rusumo.csv', ofRwanda)).toEqual([
    'Parking Rusumo (RWF 5,000) 9000',
    'Road toll (RWF 110,000) 198000',
    'Chakula (RWF 15,000) 27000',
  ]);
  const ofDriver = `Truck,T 744 DBK,,
Date,Item,ZMW,TZS
24/12/2026,Parking Tunduma,,20000
26/12/2026,Toll Zambia,600,
,Total ZMW / TZS,600,20000
,Rate,110,`;
  expect(await costsIn('form.csv', ofDriver)).toEqual(['Parking Tunduma 20000', 'Toll Zambia (ZMW 600) 66000']);
  const ofLines = `date,truck,item,amount,cur,rate to tzs
27/12/2026,T 381 DZB,toll Kapiri,950,ZMW,95
28/12/2026,T 381 DZB,parking Lilongwe,20000,MWK,1.5
28/12/2026,T 876 DPT,parking Chalinze,5000,TZS,
29/12/2026,T 402 DAB,brake pads,90,USD,2600`;
  expect(await costsIn('road.csv', ofLines)).toEqual([
    'toll Kapiri (ZMW 950) 90250',
    'parking Lilongwe (MWK 20,000) 30000',
    'parking Chalinze 5000',
    'brake pads 90 USD',
  ]);
});

test.each([
  [
    'Of what was invoiced, paid and is due, the first is the cost; a row with its own day is another one',
    [
      ['Inv date', 'Your order', 'Description', 'Invoiced', 'Paid', 'Due'],
      ['12/05/2026', 'SO-0118', 'Tyres', 3_500_000, 1_750_000, 1_750_000],
      ['13/05/2026', 'SO-0120', 'Filters', 192_000, 0, 192_000],
      ['14/05/2026', '-', 'Tyre fitted roadside T 938 DBQ', 740_000, 0, 740_000],
    ],
    [3_500_000, 192_000, 740_000],
  ],
  [
    'A line without its shillings is worth what the others were exchanged at',
    [
      ['Date', 'Truck', 'Item', 'ZMW', 'Rate', 'TZS'],
      ['12/05/2026', 'T 744 DBK', 'Toll gates', 600, 100, 60_000],
      ['13/05/2026', 'T 402 DAB', 'Parking', 250, 100, 25_000],
      ['14/05/2026', 'T 744 DBK', 'Council levy', 150, 100, ''],
      ['', '', 'Total', 1000, '', 100_000],
    ],
    [60_000, 25_000, 15_000],
  ],
  [
    'What a driver set out with and brought back is no cost, and takes none back',
    [
      ['Date', 'Item', 'TZS'],
      ['12/05/2026', 'Advance received from Petty cash Tunduma', 300_000],
      ['13/05/2026', 'Toll T 744 DBK', 180_000],
      ['14/05/2026', 'Tyre repair T 744 DBK', 60_000],
      ['', 'Total spent', 240_000],
      ['15/05/2026', 'Balance returned to office', 60_000],
    ],
    [180_000, 60_000],
  ],
  [
    'Litres are those that a truck got, and not what was asked for',
    [
      ['Tarehe', 'Gari', 'Lita omba', 'Lita jaza', 'Bei'],
      ['12/05/2026', 'T 977 DCF', 300, 300, 3000],
      ['12/05/2026', 'T 617 DAR', 200, 180, 3000],
    ],
    [900_000, 540_000],
  ],
  [
    'A total proves its own column, whatever stands beside it as credit',
    [
      ['Date', 'Delivery', 'Vehicle', 'Ltrs', 'Rate', 'Debit', 'Credit'],
      ['12/05/2026', 'DN 5510', 'T 103 DNG', 1000, 3100, 3_100_000, ''],
      ['13/05/2026', 'RCT 901', 'Deposit received', '', '', '', 4_450_000],
      ['14/05/2026', 'DN 5550', 'T 726 DLK', 300, 3100, 930_000, ''],
      ['14/05/2026', 'DN 5552', 'T 491 DFG', 250, 3100, '', 775_000],
      ['', '', 'TOTAL', '', '', 4_030_000, 5_225_000],
    ],
    [3_100_000, 930_000, 775_000],
  ],
])('%s', (_, rows, totals) => {
  const costs = read(rows, 'costs.xlsx');
  expect(costs.map(({ total }) => total)).toEqual(totals);
  expect(costs.filter(({ doubt, isReversed }) => doubt ?? isReversed)).toEqual([]);
});

test('a numbered list without headings says of each line what it was for, and none of them sums up others', async () => {
  pdfs.set(
    'till.pdf',
    'PETTY CASH 04/03/2026\n1. T 123 ABC  posho Rashid          230,000\n2. T 124 ABC  maegesho               10,000\n' +
      '3. Posho Kassim                     240,000\n4. Vocha za ofisi                    20,000\n   Jumla                            500,000',
  );
  const rows = await readExpenseRowsFromFileAsset({ uri: 'till.pdf', name: 'till.pdf' });
  expect(rows.map(({ description, total, doubt }) => [description, total, doubt])).toEqual([
    ['posho Rashid', 230_000, undefined],
    ['maegesho', 10_000, undefined],
    ['Posho Kassim', 240_000, undefined],
    ['Vocha za ofisi', 20_000, undefined],
  ]);
});

test('a bill that says that it was paid does so as a PDF, too, and a statement of several does not', async () => {
  const lines = ['T 379 DMG', 'Injector nozzle   2   90,000   180,000', 'Total   180,000', 'PAID'];
  const read = async (title: string) => {
    pdfs.set('garage.pdf', [title, '04/03/2026', ...lines].join('\n'));
    return (await readExpenseRowsFromFileAsset({ uri: 'garage.pdf' }))[0]?.isPaid;
  };
  expect([await read('Tax invoice 5512'), await read('Statement of account')]).toEqual([true, undefined]);
});

test('a list with the letters of its plates first, and only one day below it, has both', async () => {
  const lines = ['NDOLA YARD (ZAMBIAN KWACHA)', 'DZB 381   council levy   K350', 'DAB 402   tyre repair   K600'];
  pdfs.set('yard.pdf', [...lines, 'Signed by Omary, 04/03/2026'].join('\n'));
  const rows = await readExpenseRowsFromFileAsset({ uri: 'yard.pdf', name: 'yard.pdf' });
  expect(rows.map(({ truckHint, expenseDate, total, doubt }) => [truckHint, expenseDate, total, doubt])).toEqual([
    ['T 381 DZB', '2026-03-04', 350, undefined],
    ['T 402 DAB', '2026-03-04', 600, undefined],
  ]);
});

const withSumBelow = (label: string, sum: number) => [
  ['Name', 'Truck', 'Amount', 'Result'],
  ['Juma', 'T123ABC', 80_000, 'Success'],
  ['Asha', 'T124ABC', 45_000, 'Failed'],
  ['Musa', 'T125ABC', 75_000, 'Success'],
  [label, '', sum, ''],
];

test.each([
  ['what was paid', withSumBelow('Total paid', 155_000)],
  ['all of them', withSumBelow('Total', 200_000)],
  [
    'what was sent and what is under way, by words under their numbers',
    [
      ['Receipt', 'Name', 'Amount', 'Status'],
      ['TLU2P41', 'Juma', 80_000, 'Success'],
      ['', 'Asha', 45_000, 'Queued'],
      ['TLU2P48', 'Musa', 75_000, 'Success'],
      ['Success 2', '', 155_000, ''],
      ['Queued 1', '', 45_000, ''],
    ],
  ],
])('payments that have failed or wait are told apart above a sum of %s', (_, rows) => {
  expect(read(rows).map(({ total, doubt }) => [total, doubt])).toEqual([
    [80_000, undefined],
    [45_000, 'refused'],
    [75_000, undefined],
  ]);
});

test('a total of what is paid is none of the lines, whatever the others wait for', () => {
  const rows = read([
    ['Date', 'Truck', 'Amount', 'Status'],
    ['04/03/2026', 'T123ABC', 80_000, 'PAID'],
    ['04/03/2026', 'T124ABC', 45_000, 'Next week'],
    ['05/03/2026', 'T125ABC', 75_000, 'PAID'],
    ['', '', 155_000, 'Total paid'],
  ]);
  expect(rows.map(({ total, fileMarkedPosted }) => [total, fileMarkedPosted])).toEqual([
    [80_000, undefined],
    [45_000, undefined],
    [75_000, undefined],
  ]);
});

test('who has not got his money yet is owed it, where a column says so beside those who were paid', () => {
  const rows = read([
    ['Truck', 'Dereva', 'Kiasi', 'Hali'],
    ['T123ABC', 'Rashid', 100_000, 'Amelipwa'],
    ['T124ABC', 'Hamisi', 96_000, 'Bado'],
  ]);
  expect(rows.map(({ description, paidFrom }) => [description, paidFrom])).toEqual([
    ['Rashid', undefined],
    ['Hamisi', 'unpaid'],
  ]);
});

test('lines that are counted in front of their days keep them', async () => {
  const lines = ['1. 02.03  T 123 ABC  Air leak      70,000', '2. 03.03  T 124 ABC  Greasing      95,000'];
  pdfs.set('garage.pdf', ['BILL NO 672      04.03.2026', ...lines].join('\n'));
  const rows = await readExpenseRowsFromFileAsset({ uri: 'garage.pdf', name: 'garage.pdf' });
  expect(rows.map(({ expenseDate, total }) => [expenseDate, total])).toEqual([
    ['2026-03-02', 70_000],
    ['2026-03-03', 95_000],
  ]);
});

test('a bill keeps its name and its day, whatever is remarked beside another one', () => {
  const rows = read([
    ['No', 'Bill', 'Amount', 'Remarks'],
    [1, 'Rent yard', 2_400_000, ''],
    [2, 'Internet', 280_000, 'Paid 1 Mar'],
    [3, 'Cleaning', 350_000, ''],
  ]);
  expect(rows.map(({ description, expenseDate, isUndated }) => [description, isUndated ? '' : expenseDate])).toEqual([
    ['Rent yard', ''],
    ['Internet', '2026-03-01'],
    ['Cleaning', ''],
  ]);
  const paid = read([
    ['Bill', 'Amount', 'Date paid'],
    ['Rent yard', 2_400_000, '2 Mar'],
    ['Water', 420_000, 'not yet'],
    ['Guards', 900_000, '3 Mar'],
  ]);
  expect(paid.map(({ doubt }) => doubt)).toEqual([undefined, 'no day', undefined]);
});

test('the column of the amounts says what all of them were for', () => {
  const rows = read([
    ['date', 'vehicle', 'weighbridge', 'toll_tzs'],
    ['2026-03-04', 'T 123 ABC', 'Kibaha', 35_000],
    ['2026-03-05', 'T 124 ABC', 'Mikese', 60_000],
  ]);
  expect(rows.map(({ section = '' }) => costKindIn(section))).toEqual(['toll', 'toll']);
});

test('what an account has received between its invoices has paid none of them', async () => {
  const lines = [
    'KIBAHA TYRE CENTRE',
    'Statement: HARBO LOGISTICS',
    'Date     Doc         Details                        Invoiced         Paid      Balance',
    '                     Balance from last statement                             8,750,000',
    '04/03    INV 2071    T 904 DSY 1 tyre retread        510,000               9,260,000',
    '05/03    RCPT 640    Bank transfer, thank you                   5,000,000  4,260,000',
    '06/03    INV 2088    T 977 DCF 1 x Tyre              640,000               4,900,000',
    '                     PLEASE PAY                                            4,900,000',
  ];
  pdfs.set('statement.pdf', lines.join('\n'));
  const rows = await readExpenseRowsFromFileAsset({ uri: 'statement.pdf' });
  expect(rows.map(({ total, isPaid }) => [total, isPaid])).toEqual([
    [510_000, undefined],
    [640_000, undefined],
  ]);
});
