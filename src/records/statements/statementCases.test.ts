/*
 * Checks how single statement rows are read, first as cells of a sheet and then as plain printed
 * text. Each case stands alone: a heading, an opening balance where one is given, and the row
 * under test make up a tiny statement. The amounts read from it are compared with the one movement
 * expected, or with an empty list where the row is a total or a balance. Since no case sees the
 * rows of another, a new one must bring its own balance before the row.
 */
import { readStatementRows, readStatementText } from './readStatement';
import type { ParsedStatement } from './statementLine';

/**
 * Prints a balance as a bank would: the sign is dropped and a debt is marked behind the figure, so
 * -500000 becomes "500,000.00 DR" and 200000 becomes "200,000.00".
 */
const money = (amount: number) =>
  Math.abs(amount).toLocaleString('en-US', { minimumFractionDigits: 2 }) + (amount < 0 ? ' DR' : '');

/**
 * A line whose direction wasn't found gives the word 'open' instead of a number. It can't equal an
 * expected amount, so a case fails when the line is found but its side stays unclear.
 */
const movedIn = ({ lines }: ParsedStatement) =>
  lines.map(({ movement }) => (movement.is === 'moved' ? movement.amount : 'open'));

/** The balance before a row, the row, and what it moved: 0 for totals and balances. */
type Case<Row> = readonly [before: number | null, row: Row, moved: number];

/**
 * Money in is positive, money out negative, and the balance before plus the movement must give the
 * balance in the row: 8,000,000 + 1,750,000 = 9,750,000. Under a single "Amount" column only that
 * sum tells the side: from 4,000,000 to 3,650,000 is -350,000. Rows such as "TOTAL TRADERS LTD
 * DIESEL" did move money, though they start like a total. Where a balance before is given, the
 * last heading must be the balance column, because the opening row puts its figure there; the
 * table that ends in "Deposits" therefore has null throughout.
 */
const ROWS: readonly (readonly [headings: readonly string[], readonly Case<readonly string[]>[]])[] = [
  [
    ['Date', 'Description', 'Debit', 'Credit', 'Balance'],
    [
      [null, ['01/04/2026', 'Balance brought forward', '', '8,000,000.00', '8,000,000.00'], 0],
      [8_000_000, ['02/04/2026', 'TISS FROM TWIGA TILES', '', '1,750,000.00', '9,750,000.00'], 1_750_000],
      [9_750_000, ['02/04/2026', 'CHQ 000871 NURU PETROLEUM', '2,250,000.00', '', '7,500,000.00'], -2_250_000],
      [7_500_000, ['03/04/2026', 'LEDGER FEE', '12,000.00', '', '7,488,000.00'], -12_000],
      [7_488_000, ['03/04/2026', 'VAT ON LEDGER FEE', '2,160.00', '', '7,485,840.00'], -2160],
      [7_485_840, ['04/04/2026', 'REVERSAL LEDGER FEE', '', '12,000.00', '7,497,840.00'], 12_000],
      [7_497_840, ['', 'TOTALS', '2,264,160.00', '1,762,000.00', ''], 0],
      [7_497_840, ['', 'Closing Balance', '', '7,497,840.00', '7,497,840.00'], 0],
    ],
  ],
  [
    ['Date', 'Particulars', 'Withdrawals', 'Deposits', 'Balance'],
    [
      [null, ['01/04/2026', 'Previous Balance', '', '3,100,000', '3,100,000'], 0],
      [null, ['01/04/2026', 'Bal b/f', '', '3,100,000', '3,100,000'], 0],
      [null, ['01/04/2026', 'Beginning balance', '', '', '3,100,000'], 0],
      [null, ['01/04/2026', 'Salio la mwanzo', '', '3,100,000', '3,100,000'], 0],
      [null, ['', 'Opening book balance', '3,100,000', '', '3,100,000'], 0],
      [3_100_000, ['30/04/2026', 'Balance c/d', '', '', '3,100,000'], 0],
      [3_100_000, ['30/04/2026', 'Salio la mwisho', '', '3,100,000', '3,100,000'], 0],
      [3_100_000, ['30/04/2026', 'Ending balance', '3,100,000', '', '3,100,000'], 0],
      [3_100_000, ['30/04/2026', 'Available balance', '', '3,100,000', '3,100,000'], 0],
      [2_600_000, ['', 'TOTAL DR', '400,000', '', ''], 0],
      [2_600_000, ['', 'TOTAL CR', '', '2,000,000', ''], 0],
      [2_600_000, ['30/04/2026', 'Period total', '400,000', '2,000,000', ''], 0],
      [2_600_000, ['30/04/2026', 'Statement total', '400,000', '2,000,000', '2,600,000'], 0],
      [2_600_000, ['', 'Debit count: 1', '400,000', '', ''], 0],
      [2_600_000, ['', 'Jumla kuu', '400,000', '2,000,000', ''], 0],
      [2_600_000, ['', 'Grand Total', '400,000', '2,000,000', '2,600,000'], 0],
      [2_600_000, ['06/04/2026', 'TOTAL TRADERS LTD DIESEL', '600,000', '', '2,000,000'], -600_000],
      [2_000_000, ['06/04/2026', 'JUMLA TRADERS', '', '500,000', '2,500,000'], 500_000],
      [2_500_000, ['07/04/2026', 'OPENING ACCOUNT FEE', '5,000', '', '2,495,000'], -5000],
      [2_495_000, ['07/04/2026', 'CLOSING STOCK PAYMENT MTO COPPER', '', '905,000', '3,400,000'], 905_000],
    ],
  ],
  [
    ['Date', 'Type', 'Description', 'Amount', 'Balance'],
    [
      [4_000_000, ['08/04/2026', 'Transfer', 'IRINGA GARAGE', '350,000', '3,650,000'], -350_000],
      [3_650_000, ['08/04/2026', 'Transfer', 'PWANI CLEARING', '900,000', '4,550,000'], 900_000],
      [4_550_000, ['09/04/2026', 'Cheque', 'PWANI CLEARING', '550,000', '4,000,000'], -550_000],
      [4_000_000, ['09/04/2026', 'Charge', 'SMS FEE', '1,000', '3,999,000'], -1000],
    ],
  ],
  [
    ['Date', 'Description', 'Debit', 'Credit', 'Balance'],
    [
      [200_000, ['10/04/2026', 'FUNDI TRUCK SPARES', '700,000', '', '500,000 DR'], -700_000],
      [-500_000, ['11/04/2026', 'INTEREST', '6,000', '', '506,000 DR'], -6000],
      [-506_000, ['12/04/2026', 'JENGO CEMENT', '', '1,506,000', '1,000,000 CR'], 1_506_000],
      [1_000_000, ['13/04/2026', 'GARAGE', '1,400,000', '', '(400,000)'], -1_400_000],
    ],
  ],
  [
    ['Tarehe', 'Maelezo', 'Kutoa', 'Kuweka', 'Salio'],
    [
      [null, ['01/04/2026', 'Salio lililopita', '', '1,900,000', '1,900,000'], 0],
      [1_900_000, ['02/04/2026', 'Malipo ya mafuta', '640,000', '', '1,260,000'], -640_000],
      [1_260_000, ['03/04/2026', 'Kutoka kwa mteja', '', '2,740,000', '4,000,000'], 2_740_000],
      [4_000_000, ['', 'Jumla ya kuweka', '', '2,740,000', ''], 0],
      [4_000_000, ['30/04/2026', 'Salio la kufunga', '', '4,000,000', '4,000,000'], 0],
    ],
  ],
  [
    ['Date', 'Particulars', 'Withdrawals', 'Deposits'],
    [
      [null, ['01/04/2026', 'Balance brought down', '', '3,100,000'], 0],
      [null, ['01/04/2026', 'B/Forward', '', '3,100,000'], 0],
      [null, ['01/04/2026', 'OP BAL', '', '3,100,000'], 0],
      [null, ['01/04/2026', 'Salio anzia', '', '3,100,000'], 0],
      [null, ['01/04/2026', 'Salio kifungu', '', '3,100,000'], 0],
      [null, ['30/04/2026', 'Balance carried down', '3,100,000', ''], 0],
      [null, ['30/04/2026', 'Salio ishia', '3,100,000', ''], 0],
      [null, ['30/04/2026', 'Salio jipya', '', '3,100,000'], 0],
      [null, ['30/04/2026', 'BALANCE MOTORS', '3,100,000', ''], -3_100_000],
    ],
  ],
  [
    ['Date', 'Description', 'Paid out', 'Paid in', 'Balance'],
    [
      [5_200_000, ['09/04/2026', 'ULINZI ESCORT', '200,000', '', '5,000,000'], -200_000],
      [4_700_000, ['08/04/2026', 'KARANGA OILS', '', '500,000', '5,200,000'], 500_000],
      [5_300_000, ['07/04/2026', 'MIZANI', '600,000', '', '4,700,000'], -600_000],
    ],
  ],
];

// Spreads the tables into one test per row, each with the headings of its own table, so a failure
// names the row itself.
it.each(ROWS.flatMap(([headings, cases]) => cases.map(([before, row, moved]) => ({ headings, before, row, moved }))))(
  'reads $row as $moved',
  ({ headings, before, row, moved }) => {
    // The opening row has a date in its first cell, the balance in its last and blanks between.
    // The 0 for null only satisfies formatting, as that row is then left out of the sheet.
    const first = headings.map((_, at) =>
      at === 0 ? '01/04/2026' : at === headings.length - 1 ? money(before ?? 0) : '',
    );
    // With null, the row stands directly below its headings, with no earlier balance to compare it
    // with.
    const sheet = [headings, ...(before === null ? [] : [first]), row];
    // For 0 no line at all may come back, not even an open one. The opening row must not show up
    // as a line either, or the list would be too long. The comparison is exact, without a
    // tolerance for cents, which works as the amounts here are whole.
    expect(movedIn(readStatementRows(sheet))).toEqual(moved === 0 ? [] : [moved]);
  },
);

// Without cells, a line may hold more amounts than its movement and balance, and the balance
// before tells which one moved. In "NURU 450L @ 3,100.00 1,395,000.00 4,605,000.00", 6,000,000 -
// 1,395,000 = 4,605,000, so 3,100.00 belongs to the narration. Likewise 10,000,000 - 2,880,000 =
// 7,120,000 leaves the 720,000.00 behind "4 TYRES" as words. The total of 900,000.00 and
// 400,000.00 after 500,000 is a close call: 500,000 - 900,000 is -400,000, which differs from the
// second figure only in its sign, yet no line is expected.
it.each<Case<string>>([
  [null, '01/04/2026 Opening Balance 6,000,000.00', 0],
  [6_000_000, '02/04/2026 NURU 450L @ 3,100.00 1,395,000.00 4,605,000.00', -1_395_000],
  [4_605_000, '03/04/2026 SWIFT USD 2,000.00 AT 2,550.00 5,100,000.00 9,705,000.00', 5_100_000],
  [9_705_000, '04/04/2026 TWIGA INV 3,540.00 295,000.00 10,000,000.00', 295_000],
  [10_000_000, '05/04/2026 CHQ 000872 1,000,000.00 9,000,000.00', -1_000_000],
  [9_000_000, '05/04/2026 05/04/2026 CHARGES 3,500.00 8,996,500.00', -3500],
  [8_996_500, '06/04/2026 FT26096XK12 UMOJA RELIEF 1,003,500.00 10,000,000.00', 1_003_500],
  [10_000_000, '07/04/2026 KIBAHA 4 TYRES 720,000.00 2,880,000.00 7,120,000.00', -2_880_000],
  [7_120_000, '08/04/2026 KIBAHA 4 TYRES 720,000.00 2,880,000.00 4,240,000.00 CR', -2_880_000],
  [4_240_000, 'Total 8,158,500.00 6,398,500.00', 0],
  [500_000, 'Total 900,000.00 400,000.00', 0],
  [4_240_000, '30/04/2026 Totals 8,158,500.00 6,398,500.00 4,240,000.00', 0],
  [4_240_000, '30/04/2026 Balance 4,240,000.00', 0],
])('after a balance of %p, reads "%s" as %d', (before, row, moved) => {
  // Here the opening balance needs its words in the line, since there is no column to show what
  // the figure is.
  const first = before === null ? [] : [`01/04/2026 Opening Balance ${money(before)}`];
  const read = readStatementText(['Date Details Debit Credit Balance', ...first, row]);
  expect(movedIn(read)).toEqual(moved === 0 ? [] : [moved]);
});
