/*
 * Feeds statements in unusual layouts to readUnusualStatement and compares what each returned line
 * moved with a list written by hand. The layouts are columns in reverse order, label and value
 * blocks, and sections under titles that give the direction. Some cases hold single-cell printed
 * lines, others separate cells with real numbers. The last two cases must be refused as a whole,
 * because a partial or summed reading would be wrong.
 */
import type { Row } from '@/records/statements/tableHeadings';
import { readUnusualStatement } from './unusualForms';

/**
 * Each line becomes a row with a single cell, blanks in front included, so the columns have to be
 * found in the text itself.
 */
const printed = (text: string): readonly Row[] => text.split('\n').map((line) => [line]);

/**
 * `moved` has signed amounts in the order of the returned lines, money out negative. 'open' stands
 * for a line that no balance bears out, and null for a refused statement: 125,951,000 + 1,350,000
 * - 800,000 gives 126,501,000, not the printed 126,500,400.
 */
const CASES: readonly (readonly [form: string, rows: readonly Row[], moved: readonly (number | 'open')[] | null])[] = [
  [
    'columns from the back, their marks stuck to the amounts',
    printed(`0150777 available 126,707,780.00 CR
Balance after | Amount | What | When
126,707,780.00CR 720.00DR VAT 20Oct26
126,708,500.00CR 2,000,000.00DR TO TYRES ADVANCE 20Oct26
128,708,500.00CR 3,900,000.00CR KOPA HC-0361 20Oct26
124,808,500.00CR balance before these entries`),
    [-720, -2_000_000, 3_900_000],
  ],
  [
    'labels and values below each other, a block for each entry',
    [
      ['Pwani Alerts', '03481764389 USD'],
      ['Balance at start', 71_834],
      [],
      ['Alert', 1],
      ['Date', '20 Oct 2026'],
      ['Credited', 1700],
      ['Reason', 'Safina HC-0364'],
      ['New balance', 73_534],
      [],
      ['Alert', 2],
      ['Date', '20 Oct 2026'],
      ['Debited', 40],
      ['Reason', 'Commission'],
      ['New balance', 73_494],
    ],
    [1700, -40],
  ],
  [
    'sections of the one day in the heading',
    printed(`DAY SUMMARY 20 October 2026
Opening 125,951,000
MONEY IN
  Kopa, QT-0378 1,350,000
  Jengo, QT-0373 1,100,000
  Sub-total in 2,450,000
MONEY OUT
  Ulinzi, advance 800,000
  Sub-total out 800,000
BANK'S OWN CHARGES
  Transfers 2 x 3,000 6,000
  Sub-total charges 6,000
Closing 127,595,000`),
    [1_350_000, 1_100_000, -800_000, -6000],
  ],
  [
    "a cashier's day, with the notes that were counted",
    [
      ['Date', '30/12/2026', 'Cashier', 'Halima'],
      ['Opening cash', 1_540_000],
      ['ADD: received'],
      ['J. Mwinyi amerudisha posho', 45_000],
      ['LESS: paid out'],
      ['Luku ofisi', 100_000],
      ['Closing cash', 1_485_000],
      ['CASH COUNT'],
      ['Note', 'Pcs', 'Value'],
      [10_000, 148, 1_480_000],
      [1000, 5, 5000],
      ['Difference', '', 0],
    ],
    [45_000, -100_000],
  ],
  [
    'sections with their amounts in front',
    printed(`DATE 20/10/2026
DEBITS
2,360.00  SERVICE FEE
CREDITS
1,350,000.00  KOPA RIDGE
OPENING BALANCE 103,062,500.00
CLOSING BALANCE 104,410,140.00`),
    [-2360, 1_350_000],
  ],
  [
    'the oldest line, which no balance before it bears out',
    printed(`Balance Amount Details Date
126,707,780.00CR 720.00DR VAT 20/10/2026
126,708,500.00CR 2,000,000.00DR TO TYRES 20/10/2026`),
    [-720, 'open'],
  ],
  [
    'sections that miss a line: none of them',
    printed(`Summary of 20/10/2026
Receipts
Kopa, QT-0378 1,350,000.00
Payments
Ulinzi, advance 800,000.00
Opening balance 125,951,000.00
Closing balance 126,500,400.00`),
    null,
  ],
  [
    'a summary that only counts them: none',
    printed(`Summary of 20/10/2026
Opening balance 100,000.00
Deposits
5 items 300,000.00
Closing balance 400,000.00`),
    null,
  ],
];

it.each(CASES)('reads %s', (_, rows, moved) => {
  const lines = readUnusualStatement(rows)?.lines;
  // A refusal gives undefined, which becomes null here, so an empty list of lines would not pass
  // for one. The size of an open movement isn't compared.
  expect(lines?.map(({ movement }) => (movement.is === 'moved' ? movement.amount : 'open')) ?? null).toEqual(moved);
});
