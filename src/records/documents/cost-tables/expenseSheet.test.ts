/*
 * Checks how workbook sheets become expense rows, mainly through parseWorkbookExpenseRows on plain
 * arrays, and once through a real xlsx file. The first test builds many random sheets and compares
 * what is read with the lines they were built from. The others each take one layout, such as sums
 * over several sheets, a price list beside jobs, or paid and owed columns. Most expectations
 * compare whole lists, so an extra row, a lost one or a changed order fails as well.
 */
import { utils, write } from '@e965/xlsx';

import { readExpenseRowsFromFileAsset } from '@/records/documents/expenseFiles';
import { parseWorkbookExpenseRows } from './expenseSheet';

/** The same numbers for the same sheet. */
function dice(seed: number) {
  // Must not start at zero, since multiplying would keep it there. Seeds 1 to 500 start from 7,936
  // to 3,959,517.
  let state = seed * 7919 + 17;
  return (sides: number) => {
    // The product stays below about 1.04e14, well under 2^53, so the arithmetic is exact and a
    // seed gives the same sheet on every machine.
    state = (state * 48_271) % 2_147_483_647;
    return state % sides;
  };
}

/**
 * 50,000 stands here twice, so that lines of equal amounts come up more often. The length has to
 * match the roll(7) below, and so has that of ITEMS.
 */
const AMOUNTS = [10_000, 20_000, 50_000, 50_000, 100_000, 150_000, 300_000];
const ITEMS = ['Diesel', 'Toll', 'Posho', 'Parking', 'Tyre', 'Repair', 'Water'];

test('however an office writes days, trucks and totals, no cost is lost among equal amounts, and no sum becomes one', () => {
  for (let seed = 1; seed <= 500; seed += 1) {
    const roll = dice(seed);
    // Days: 0 writes the day in each line, 1 only where it changes, 2 never. Trucks: 0 writes the
    // truck in each line, 1 only where it changes. Foot: 0 has no sums, 1 a grand total, 2 also a
    // total for each truck, 3 also a subtotal for each day. The order of the rolls decides what a
    // seed stands for.
    const [days, trucks, foot] = [roll(3), roll(2), roll(4)];
    let [day, truck] = [1, 100];
    const lines = Array.from({ length: 3 + roll(14) }, () => {
      // Day and truck go up by 0 or 1 and never back, so the lines of one truck, or of one day,
      // stand together and their sum can follow the last of them.
      [day, truck] = [Math.min(28, day + roll(2)), truck + roll(2)];
      const facts = { item: ITEMS[roll(7)] ?? '', amount: AMOUNTS[roll(7)] ?? 0 };
      return { day: `2026-03-${String(day).padStart(2, '0')}`, truck: `T ${truck} ABC`, ...facts };
    });
    const rows = lines.flatMap((line, at) => {
      const above = lines[at - 1];
      const hasDay = days === 0 || (days === 1 && above?.day !== line.day);
      const hasTruck = trucks === 0 || above?.truck !== line.truck;
      const ofTruck = lines.filter((other) => other.truck === line.truck).reduce((sum, { amount }) => sum + amount, 0);
      const isLast = lines[at + 1]?.truck !== line.truck;
      const ofDay = lines.filter((other) => other.day === line.day).reduce((sum, { amount }) => sum + amount, 0);
      const isLastOfDay = lines[at + 1]?.day !== line.day;
      // The total of a truck has its words in the item column, the subtotal of a day in the date
      // column, so a sum has to be known in either place. With a single line for a truck, the sum
      // equals the cost above it.
      return [
        [hasDay ? line.day : '', hasTruck ? line.truck : '', line.item, line.amount],
        ...(foot === 2 && isLast ? [['', '', `Total ${line.truck}`, ofTruck]] : []),
        ...(foot === 3 && isLastOfDay ? [[`Subtotal ${line.day}`, '', '', ofDay]] : []),
      ];
    });
    const total = ['', '', 'Total', lines.reduce((sum, { amount }) => sum + amount, 0)];
    const sheet = [['Date', 'Truck', 'Item', 'Amount'], ...rows, ...(foot > 0 ? [total] : [])];
    const read = parseWorkbookExpenseRows([{ name: 'March', rows: sheet }], 'March.xlsx');
    // Days are left out of the comparison, because a sheet may have been written without them.
    const costs = read.map(({ truckHint, description, total: cost }) => `${truckHint} ${description} ${cost}`);
    const written = lines.map((line) => `${line.truck} ${line.item} ${line.amount}`);
    // The seed stands first on both sides, so a failure shows which sheet to build again.
    expect([seed, ...costs]).toEqual([seed, ...written]);
  }
});

test('a sheet for each truck, with a day for each of its costs, and one that sums them up', async () => {
  // A number that is formatted as a date, as spreadsheets keep their days: 46085 is 2026-03-04.
  const day = { t: 'n', v: 46085, z: 'yyyy-mm-dd' };
  const headings = ['Tarehe', 'Kifaa', 'Idadi', 'Bei', 'Jumla'];
  const book = utils.book_new();
  const add = (name: string, rows: unknown[][]) => utils.book_append_sheet(book, utils.aoa_to_sheet(rows), name);
  const lamp = [day, 'Taa ya nyuma', 2, 35_000, 70_000];
  const labour = [day, 'Fundi umeme (labour)', 1, 25_000, 25_000];
  // The truck stands only above the headings. The sum, 70,000 + 25,000 = 95,000, has its words
  // under "Bei", not in the first column.
  add('T 105 DYL', [['Gari:', 'T 105 DYL'], headings, lamp, labour, ['', '', '', 'Jumla ya gari', 95_000]]);
  const belt = [day, 'Fan belt', 2, 48_000, 96_000];
  // With one cost in the sheet, the sum is the same 96,000 as the line above it and still must not
  // become a second cost.
  add('T 379 DMG', [['Gari:', 'T 379 DMG'], headings, belt, ['', '', '', 'Jumla ya gari', 96_000]]);
  add('JUMLA', [
    ['Gari', 'Jumla TZS'],
    ['T 105 DYL', 95_000],
    ['T 379 DMG', 96_000],
    ['Jumla kuu', 191_000],
  ]);
  const file = new File([write(book, { type: 'array', bookType: 'xlsx' })], 'spares.xlsx');
  const rows = await readExpenseRowsFromFileAsset({ uri: '', name: 'spares.xlsx', file });
  // Rows that repeat others may still be returned, marked with repeatedIn, so whoever adds up
  // costs has to leave those out as is done here.
  const costs = rows.filter(({ repeatedIn }) => !repeatedIn);
  expect(costs.map(({ expenseDate, truckHint, total }) => [expenseDate, truckHint, total])).toEqual([
    ['2026-03-04', 'T 105 DYL', 70_000],
    ['2026-03-04', 'T 105 DYL', 25_000],
    ['2026-03-04', 'T 379 DMG', 96_000],
  ]);
});

test('a sheet that is called by its day gives it to its costs', () => {
  const rows = (amount: number) => [
    ['Truck', 'Item', 'TZS'],
    ['T 105 DYL', 'Parking', amount],
  ];
  // The amounts, 28,000 and 29,000, follow the day. The sheets have no date column, so the name is
  // what dates their costs.
  const sheets = [28, 29].map((day) => ({ name: `${day} Mar 2026`, rows: rows(day * 1000) }));
  const read = parseWorkbookExpenseRows(sheets, 'Trip expenses.xlsx');
  expect(read.map(({ expenseDate, isUndated }) => [expenseDate, isUndated])).toEqual([
    ['2026-03-28', undefined],
    ['2026-03-29', undefined],
  ]);
});

test.each([
  ['PAYMENTS RECEIVED', 'Bank', true],
  ['Malipo ya Machi', 'Kutoka', true],
  // What the company itself has paid, or bought
  ['PAYMENTS MADE', 'To', false],
  ['PARTS RECEIVED', 'Part', false],
  ['Cash received 5,500,000', 'Item', false],
])(
  'beside deliveries, a sheet of "%s" with a column "%s" lists money that came in: %s',
  (title, heading, hasComeIn) => {
    const rows = parseWorkbookExpenseRows(
      [
        {
          name: 'A',
          rows: [
            ['Date', 'Truck', 'Item', 'Amount'],
            ['2026-03-04', 'T 105 DYL', 'Diesel', 900_000],
          ],
        },
        {
          name: 'B',
          rows: [
            [title, 'March 2026'],
            ['Date', heading, 'Amount'],
            ['2026-03-05', 'Kipepeo Haulage', 5_000_000],
          ],
        },
      ],
      'March.xlsx',
    );
    // Credits are carried by the rows of costs. Sheet A is there so that one such row exists.
    const received = rows.flatMap(({ credits = [] }) => credits.map(({ text, total }) => `${text} ${total}`));
    // Money that came in leaves one cost, with the credit on it. Otherwise both lines are costs
    // and no credit may appear.
    expect([rows.length, ...received]).toEqual(hasComeIn ? [1, '2026-03-05 Kipepeo Haulage 5000000'] : [2]);
  },
);

test.each([
  ['Rates', [380_000, 285_000]],
  ['Others', [380_000, 285_000, 25_000, 50_000]],
])('beside jobs that each have their day and truck, a sheet "%s" leaves costs of %j', (name, costs) => {
  const jobs = [
    ['Date', 'Truck', 'Work done', 'Total'],
    ['27/12/2026', 'T 977 DCF', 'Injectors', 380_000],
    ['28/12/2026', 'T 105 DYL', 'Fuel pump', 285_000],
  ];
  // No truck, day or quantity in either line. Only the name of the sheet tells whether these are
  // prices or costs.
  const others = [
    ['Labour per hour', 25_000],
    ['Call-out', 50_000],
  ];
  const sheets = [
    { name: 'Job cards', rows: jobs },
    { name, rows: others },
  ];
  expect(parseWorkbookExpenseRows(sheets, 'jobs.xlsx').map(({ total }) => total)).toEqual(costs);
});

test('what all sheets come to, below the last of them, is no cost', () => {
  const sheetOf = (name: string, ...rows: readonly (readonly (string | number)[])[]) => ({
    name,
    rows: [['Tarehe', 'Matumizi', 'Kiasi'], ...rows],
  });
  // 88,000 + 77,000 = 165,000: the last row sums up both sheets, though it stands in the second,
  // below that sheet's own sum.
  const sheets = [
    sheetOf('Magari', ['28/12/2026', 'Pancha', 50_000], ['29/12/2026', 'Balbu', 38_000], ['', 'Jumla magari', 88_000]),
    sheetOf(
      'Ofisi',
      ['28/12/2026', 'Chai', 32_000],
      ['29/12/2026', 'Karatasi', 45_000],
      ['', 'Jumla ofisi', 77_000],
      ['', 'JUMLA KUU', 165_000],
    ),
  ];
  expect(parseWorkbookExpenseRows(sheets, 'wiki.xlsx').map(({ total }) => total)).toEqual([
    50_000, 38_000, 32_000, 45_000,
  ]);
});

// Without "Balance", rows keep their first five cells, so what is owed has to come from the paid
// column: 180,000 - 100,000 = 80,000. A line of which nothing was paid is "unpaid"; one paid in
// part names no payer.
test.each([['Balance'], ['Remarks']])('what was paid of each line stands in its own column, beside "%s"', (heading) => {
  const rows = [
    ['Date', 'Truck', 'Work', 'Amount', 'Paid', heading],
    ['28/12/2026', 'T 103 DNG', 'Brake adjustment', 60_000, 60_000, 0],
    ['29/12/2026', 'T 726 DLK', 'Hub bearing', 120_000, 0, 120_000],
    ['29/12/2026', 'T 619 DKW', 'Engine mounting', 180_000, 100_000, 80_000],
    ['TOTAL', '', '', 360_000, 160_000, 200_000],
  ].map((row) => (heading === 'Balance' ? row : row.slice(0, 5)));
  const read = parseWorkbookExpenseRows([{ name: 'Bill', rows }], 'garage.xlsx');
  expect(read.map(({ total, owedOnPaper, paidFrom }) => [total, owedOnPaper, paidFrom])).toEqual([
    [60_000, 0, undefined],
    [120_000, 120_000, 'unpaid'],
    [180_000, 80_000, undefined],
  ]);
});
