import { pdfs } from '../../../test/platform/pdfText';
import { parseDate } from './expenseDates';
import { parseExpenseRowsFromPlainText, readExpenseRowsFromFileAsset } from './expenseFiles';
import { parseWorkbookExpenseRows } from './expenseSheet';
import type { SheetGrid } from './workbookRows';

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

test.each([
  ['2026-03-04 T123ABC Diesel 200 L 2,500 500,000', '2026-03-04', 'T 123 ABC', 'Diesel L', 200, 2500, 500_000],
  ['05/03/2026 Rent 250,000', '2026-03-05', '', 'Rent', 1, 250_000, 250_000],
  ['T 123 ABC 05/03/2026 Rent TZS 250000.00', '2026-03-05', 'T 123 ABC', 'Rent', 1, 250_000, 250_000],
  ['05.03.2026 T123ABC Diesel 1,200 L 2,500 3,000,000', '2026-03-05', 'T 123 ABC', 'Diesel L', 1200, 2500, 3_000_000],
  ['T123ABC 5-Mar-26 Diesel 200 L 2,500 500,000', '2026-03-05', 'T 123 ABC', 'Diesel L', 200, 2500, 500_000],
  ['04/03/2026 05/03/2026 T123ABC Diesel 200 2,500 500,000', '2026-03-04', 'T 123 ABC', 'Diesel', 200, 2500, 500_000],
  ['5 March 2026 Rent 250,000', '2026-03-05', '', 'Rent', 1, 250_000, 250_000],
  ['Oil 20 ltr 45,000', TODAY, '', 'Oil ltr', 1, 20, 45_000],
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
