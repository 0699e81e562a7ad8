/*
 * Checks that one month of nine movements is read back the same from many layouts of sheets and
 * printed texts. monthFrom turns MONTH into LINES with a running balance, and the two large tables
 * of layouts arrange these anew. What readStatementAccounts or readStatementText makes of them
 * goes through movedIn and must equal ALL. A layout may change order, signs, headings or balances,
 * but no day or amount, or ALL no longer fits it. The later tests bring small tables of their own,
 * in which the balances, totals or days decide between several readings.
 */
import { readStatementText } from './readStatement';
import { readStatementAccounts } from './statementAccounts';
import type { ParsedStatement } from './statementLine';

/** A month with equal amounts, figures in the narration, a reversal, and a day on which the amounts cancel out. */
const MONTH = [
  ['2026-03-02', 'TISS TWIGA TILES', 4_500_000],
  ['2026-03-02', 'CHQ 000871 NURU', -2_000_000],
  ['2026-03-03', 'LEDGER FEE', -12_000],
  ['2026-03-03', 'VAT (18%)', -2_160],
  ['2026-03-05', 'PUMA 500L @ 3,200.00', -1_600_000],
  ['2026-03-09', 'REVERSAL LEDGER FEE', 12_000],
  ['2026-03-11', 'CASH DEPOSIT', 1_000_000],
  ['2026-03-11', 'CASH CHEQUE', -1_000_000],
  ['2026-03-30', 'SALARIES', -3_100_500],
] as const;
/**
 * The balance before the first line. With it the month runs from 7,734,000 after the first line to
 * 1,031,340 after the last; layouts that leave it out make the reader work it out.
 */
const OPENING = 3_234_000;

type Cell = string | number;
type Rows = readonly (readonly Cell[])[];

/**
 * One movement in all the forms that the layouts need, so that they pick fields and calculate
 * little themselves.
 */
interface Line {
  readonly day: string;
  readonly text: string;
  /**
   * Without a sign, as "2,000,000.00": a layout that prints it must tell the direction otherwise,
   * by a column, a word, a mark or the balance.
   */
  readonly size: string;
  readonly amount: number;
  /**
   * Without a sign, and an empty text rather than 0 where the money came in. Layouts also use this
   * as a condition, since '' is falsy.
   */
  readonly out: Cell;
  readonly into: Cell;
  /**
   * After this line, not before it; the balance before is balance - amount.
   */
  readonly balance: number;
  /** True for the first line of its day. */
  readonly isFirst: boolean;
  /**
   * True for the last line of its day, the one that carries the balance where a layout prints one
   * a day.
   */
  readonly isLast: boolean;
}

/**
 * Drops the sign, so an overdrawn balance would look like one in credit.
 */
const printed = (amount: number) => Math.abs(amount).toLocaleString('en-US', { minimumFractionDigits: 2 });
/**
 * "2026-03-02" becomes "02/03/2026", the day first.
 */
const written = (day: string) => day.split('-').reverse().join('/');

/**
 * The same movements from another opening: -9,500,000 keeps every balance below zero, and 0 makes
 * the first deposit equal to the first balance.
 */
function monthFrom(opening: number): readonly Line[] {
  let balance = opening;
  return MONTH.map(([day, text, amount], at) => {
    // Must come before the object is built, as each line shows the balance that it leaves behind.
    balance += amount;
    return {
      ...{ day: written(day), text, amount, size: printed(amount), balance },
      ...{ out: amount < 0 ? -amount : '', into: amount > 0 ? amount : '' },
      ...{ isFirst: MONTH[at - 1]?.[0] !== day, isLast: MONTH[at + 1]?.[0] !== day },
    };
  });
}

const LINES = monthFrom(OPENING);
/**
 * 1,031,340, which is the opening 3,234,000 plus 5,512,000 in, less 7,714,660 out.
 */
const CLOSING = LINES.at(-1)?.balance ?? 0;
const HEADINGS = ['Date', 'Details', 'Debit', 'Credit', 'Balance'];
/**
 * Multiplying by the side makes the wanted amounts positive, and Math.max drops the others: for
 * -1, the amount -12,000 counts as 12,000 and 4,500,000 as 0. This gives 7,714,660 out and
 * 5,512,000 in.
 */
const [OUT, INTO] = [-1, 1].map((side) => MONTH.reduce((sum, [, , amount]) => sum + Math.max(0, side * amount), 0));
/**
 * The cells stand in the order of HEADINGS; a layout that cuts one to four columns loses the
 * balance in both.
 */
const row = ({ day, text, out, into, balance }: Line) => [day, text, out, into, balance];
/**
 * Makes a copy, so the rows passed in keep their order.
 */
const newestFirst = (rows: Rows) => rows.toReversed();
/**
 * What the last line of the same day leaves: both lines of 2 March get 5,734,000, though the first
 * one leaves 7,734,000.
 */
const balanceOfDay = ({ day }: Line) => LINES.findLast((line) => line.day === day)?.balance ?? 0;

/**
 * The amount has no sign here. The direction stands in the words, "imetolewa" for what left and
 * "imepokea" for what came in, and a second figure, the balance, follows in the same sentence.
 */
const MESSAGES = LINES.map(
  ({ day, text, size, amount, balance }) =>
    `Ndugu mteja, ${amount < 0 ? `TZS ${size} imetolewa akaunti 0661****980` : `akaunti 0661****980 imepokea TZS ${size}`} tarehe ${day} saa 08:00. ${text}. Salio TZS ${printed(balance)}. Benki ya Pwani`,
);

/**
 * Sorted, so that a layout may list its lines in any order. A line whose direction stayed open
 * becomes "? size", which never equals an entry of ALL, so an undecided line fails the test too.
 */
const movedIn = (read: ParsedStatement | undefined) =>
  read?.lines
    .map(({ day, movement }) => `${day} ${movement.is === 'moved' ? movement.amount : `? ${movement.size}`}`)
    .toSorted();
/**
 * In the same form and order as movedIn gives. The sorting is by text, so both sides must use it
 * alike: "2026-03-02 -2000000" comes before "2026-03-02 4500000".
 */
const ALL = MONTH.map(([day, , amount]) => `${day} ${amount}`).toSorted();

// Layouts of banks and mobile wallets in East Africa.
it.each<[string, Rows]>([
  [
    'cash in hand, which begins with the opening',
    [
      ['Date', 'Details', 'Receipts', 'Payments', 'Cash in hand'],
      ['', 'Opening', '', '', OPENING],
      ...LINES.map(({ day, text, out, into, balance }) => [day, text, into, out, balance]),
    ],
  ],
  [
    'sums and balances under any name',
    [
      ['Opening Balance', 'Total Debits', 'Total Credits'],
      [OPENING, OUT ?? 0, INTO ?? 0],
      HEADINGS,
      ['01/03/2026', 'BALANCE B/FWD', '', OPENING, OPENING],
      ...LINES.map(row),
      ['31/03/2026', 'Turnover', OUT ?? 0, '', CLOSING],
      ['31/03/2026', 'Mwisho wa mwezi', '', CLOSING, CLOSING],
      ['', 'Idadi 9', OUT ?? 0, INTO ?? 0, ''],
    ],
  ],
  [
    'amounts without a sign, the newest line first',
    [
      ['Date', 'Details', 'Amount', 'Balance'],
      ...newestFirst([
        ['', 'B/F', '', printed(OPENING)],
        ...LINES.map(({ day, text, size, balance }) => [day, text, size, printed(balance)]),
      ]),
    ],
  ],
  [
    'headings beside their columns',
    [
      ['Date', '', 'Particulars', '', 'Withdrawals', '', 'Deposits', '', 'Balance', ''],
      ...LINES.map(({ day, text, out, into, balance }) => ['', day, '', text, '', out, '', into, '', balance]),
    ],
  ],
  ['headings that nobody knows', [['Leo', 'Habari', 'Lipa', 'Pokea', 'Bakaa'], ...LINES.map(row)]],
  [
    'an overdraft without its sign',
    [HEADINGS, ...monthFrom(-9_500_000).map((line) => [...row(line).slice(0, 4), Math.abs(line.balance)])],
  ],
  [
    'one balance a day',
    [
      HEADINGS,
      ['', 'B/F', '', '', OPENING],
      ...LINES.map((line) => [...row(line).slice(0, 4), line.isLast ? line.balance : '']),
    ],
  ],
  [
    'the balance of the day on each line',
    [HEADINGS, ['', 'B/F', '', '', OPENING], ...LINES.map((line) => [...row(line).slice(0, 4), balanceOfDay(line)])],
  ],
  [
    'the lines of a day out of order',
    [HEADINGS, ...LINES.toSorted((a, b) => a.day.localeCompare(b.day) || a.text.localeCompare(b.text)).map(row)],
  ],
  ['its lines sorted by amount', [HEADINGS, ...LINES.toSorted((a, b) => a.amount - b.amount).map(row)]],
  [
    'pages, a line on two of them, and one that is only held',
    [
      HEADINGS,
      ...LINES.slice(0, 4).map(row),
      ['', 'Page total', 2_014_160, 4_500_000, ''],
      HEADINGS,
      ...LINES.slice(3).map(row),
      ['30/03/2026', 'POS HOLD', 77_000, '', ''],
    ],
  ],
  [
    'days that stand above their lines, and no balances',
    [
      HEADINGS.slice(0, 4),
      ...LINES.flatMap(({ day, text, out, into, isFirst }) => [...(isFirst ? [[day]] : []), ['', text, out, into]]),
      ['', 'JUMLA', OUT ?? 0, INTO ?? 0],
    ],
  ],
  [
    'a total below each day, and its balance',
    [
      HEADINGS,
      ['01/03/2026', 'B/F', '', '', OPENING],
      ...LINES.flatMap((line) => {
        // The sums of this line's day alone: 3 March has 14,160 out and 0 in.
        const [out, into] = [-1, 1].map((side) =>
          LINES.reduce((sum, { day, amount }) => sum + (day === line.day ? Math.max(0, side * amount) : 0), 0),
        );
        // The sum row has a day, amounts and a balance just as a movement has. On 3 March it
        // repeats the balance 5,719,840 of the line above, so it moved nothing. A sum of 0 is left
        // empty.
        return [row(line), ...(line.isLast ? [[line.day, 'Movement', out || '', into || '', line.balance]] : [])];
      }),
    ],
  ],
  [
    'deposits and withdrawals below each other, and no balances',
    [
      ['Date', 'Details', 'Amount'],
      ['', 'Deposits and other credits', ''],
      ...LINES.flatMap(({ day, text, into }) => (into ? [[day, text, into]] : [])),
      ['', 'Total deposits', INTO ?? 0],
      ['', 'Withdrawals', ''],
      ...LINES.flatMap(({ day, text, out }) => (out ? [[day, text, out]] : [])),
      ['', 'Total withdrawals', OUT ?? 0],
    ],
  ],
  [
    'payments received and made, and no balances',
    [
      ['Date', 'Details', 'Payments received', 'Payments made'],
      ...LINES.map(({ day, text, out, into }) => [day, text, into, out]),
    ],
  ],
  [
    'days without their year, the month in front',
    [
      ['Statement from 01/03/2026 to 31/03/2026'],
      HEADINGS,
      ...LINES.map((line) => [line.day.replace(/(\d+)\/(\d+)\/\d+/, '$2 $1'), ...row(line).slice(1)]),
    ],
  ],
  [
    'the balance before and after each line under names that nobody knows, the newest first',
    [
      ['Leo', 'Muamala', 'Kiasi', 'Kabla', 'Baada'],
      ...newestFirst(LINES.map(({ day, text, size, amount, balance }) => [day, text, size, balance - amount, balance])),
    ],
  ],
  ["the bank's messages, one below the other", MESSAGES.map((message) => [message])],
  [
    'alerts that begin with their day, with a balance without its currency',
    LINES.map(({ day, text, size, amount, balance }) => [
      `${day} 08:00 KSB Alert: TZS ${size} ${amount < 0 ? 'debited from' : 'credited to'} A/C ***5371. ${text}. Avail bal ${printed(balance)}`,
    ]),
  ],
  ['the first deposit of a new account', [HEADINGS, ...monthFrom(0).map(row)]],
  [
    'another balance, serial numbers and a rate beside the amount',
    [
      ['No', 'Date', 'Details', 'Rate', 'Amount', 'Available balance', 'Ledger balance'],
      ...LINES.map(({ day, text, amount, balance }, at) => [at + 1, day, text, 2500, amount, balance + 9, balance]),
    ],
  ],
])('reads a sheet with %s', (_, rows) => {
  const [first, ...others] = readStatementAccounts(rows);
  expect(movedIn(first)).toEqual(ALL);
  // Repeated headings, page totals and sections must not open a second account.
  expect(others).toEqual([]);
});

// Here the columns are set apart by single spaces, so the place of a figure in its line doesn't
// tell its column; the order of the figures, their signs and the balances have to.
it.each<[string, readonly string[]]>([
  [
    'a first line of "B/F", pages, and its period',
    [
      '28 February 2026 - 31 March 2026',
      `B/F ${printed(OPENING)}`,
      ...LINES.flatMap(({ day, text, size, balance }) => [
        `${day} ${text} ${size} ${printed(balance)}`,
        ...(size === '12,000.00'
          ? [`Page total 1,000.00 ${size}`, 'Page 1 of 3', `Balance brought forward ${printed(balance)}`]
          : []),
      ]),
    ],
  ],
  [
    'a receipt before the day, and all columns filled',
    [
      'Receipt Time Details Status Paid In Withdrawn Balance',
      ...LINES.map(({ day, text, size, amount, balance }, at) => {
        // What came in stands first, as in the heading, and the zero fills the other side.
        const columns = amount > 0 ? `${size} 0.00` : `0.00 -${size}`;
        return `CC${at}4K8XYZ1 ${day} 10:22:11 ${text} Completed ${columns} ${printed(balance)}`;
      }).toReversed(),
    ],
  ],
  [
    'what came in before what went out, the newest line first',
    [
      'Completion Time Details Paid In Withdrawn Balance',
      ...LINES.map(({ day, text, size, into, balance }) => {
        // As above but without the minus, so only the place of the zero and the balance tell the
        // direction.
        return `${day} ${text} ${into ? `${size} 0.00` : `0.00 ${size}`} ${printed(balance)}`;
      }).toReversed(),
    ],
  ],
  [
    'a first line that only its totals tell',
    [
      'Date Details Debit Credit Balance',
      ...LINES.map(({ day, text, size, balance }) => `${day} ${text} ${size} ${printed(balance)}`),
      `Total ${printed(OUT ?? 0)} ${printed(INTO ?? 0)}`,
    ],
  ],
  [
    'marks at its balances, and a minus before what left',
    [
      'Date Details Amount Balance',
      ...LINES.map(
        ({ day, text, size, amount, balance }) =>
          `${day} ${text} ${amount < 0 ? '-' : ''}${size} ${printed(balance)}CR`,
      ),
    ],
  ],
  [
    'a zero on the empty side, and no balances',
    [
      'Date Details Debit Credit',
      ...LINES.map(({ day, text, size, out }) => `${day} ${text} ${out ? `${size} 0.00` : `0.00 ${size}`}`),
    ],
  ],
  [
    'a balance for each day, zeros on the empty side, and figures at the end of each narration',
    [
      'Date Details Debit Credit Balance',
      `01/03/2026 B/F ${printed(OPENING)}`,
      ...LINES.map(({ day, text, size, out, balance, isLast }) => {
        // Debit stands first here, the other way round from the two layouts before that begin with
        // "Paid In".
        const columns = out ? `${size} 0.00` : `0.00 ${size}`;
        // The 3,200.00 belongs to the narration. A line ends with three figures, or with four if
        // it is the last of its day, so counting from the left or the right alone goes wrong.
        return `${day} ${text} 3,200.00 ${columns}${isLast ? ` ${printed(balance)}` : ''}`;
      }),
    ],
  ],
  [
    'plain numbers, and a branch behind them',
    [`01/03/2026 B/F ${printed(OPENING)} DSM`].concat(
      LINES.map(({ day, text, size, balance }) => `${day} ${text} ${size} ${printed(balance)} DSM`),
    ),
  ],
])('reads a text with %s', (_, texts) => {
  expect(movedIn(readStatementText(texts))).toEqual(ALL);
});

it('knows the sides of lines from the totals of both, which are no lines themselves', () => {
  // "TRF 9 250.00" could also be 9,250. Only 800 + 250 comes to the 1,050 of the withdrawals,
  // which settles both the amount and the sides.
  const texts = ['12/03/2026 RENT 800.00', '13/03/2026 DEPOSIT 400.00', '14/03/2026 TRF 9 250.00'];
  const read = readStatementText([...texts, 'Total withdrawals 1,050.00', 'Total deposits 400.00']);
  expect(movedIn(read)).toEqual(['2026-03-12 -800', '2026-03-13 400', '2026-03-14 -250']);
});

it('knows by the columns of a page without balance what came in', () => {
  const read = readStatementText([
    'Date     Details             Money out     Money in',
    '12 Mar   KOPEL                              500,000',
    '13 Mar   Cheque 412            200,000',
    '         H. Omari office',
    '14 Mar   Cheque book fee        25,000',
  ]);
  // A line that is not settled gives false here. The office line below the cheque has no amount
  // and must not count as a fourth movement.
  expect(read.lines.map(({ movement }) => movement.is === 'moved' && movement.amount)).toEqual([
    500_000, -200_000, -25_000,
  ]);
});

it('reads narrations that go on below their amounts', () => {
  // The narrations differ only in what stands below the amounts, so a line given to the wrong
  // payment shows at once.
  const texts = LINES.flatMap(({ day, size, balance }, at) => [
    `${day} IB FT ${size} ${printed(balance)}`,
    `FROM K${at}`,
  ]);
  // The last payment has two lines below it, the others one: the end mark must not join its
  // narration.
  const { lines } = readStatementText([`B/F ${printed(OPENING)}`, ...texts, '*** END ***']);
  expect(lines.map(({ narration }) => narration)).toEqual(LINES.map((_, at) => `IB FT FROM K${at}`));
});

it('takes the day above the lines where they have none', () => {
  const [read] = readStatementAccounts([
    ['Benki ya Pwani | 06619236980 | 20.10.2026'],
    ['REF', 'DETAILS', 'AMOUNT', 'DR/CR', 'BALANCE'],
    ['FT1', 'TRF NURU', 4_000_000, 'DR', 6_000_000],
    ['FT2', 'KOPEL', 2_700_000, 'CR', 8_700_000],
  ]);
  expect(read?.lines.map(({ day }) => day)).toEqual(['2026-10-20', '2026-10-20']);
});

it('keeps accounts apart that only their balances tell', () => {
  const other = [
    ['03/03/2026', 'KOPEL', '', 500, 1500],
    ['04/03/2026', 'FEE', 25, '', 1475],
  ];
  // The second table starts from 1,000, far from the 1,031,340 at which the first ends, and its
  // days go back to 3 March.
  const read = readStatementAccounts([['SHILLINGS'], HEADINGS, ...LINES.map(row), ['DOLLARS'], HEADINGS, ...other]);
  expect(read.map(movedIn)).toEqual([ALL, ['2026-03-03 500', '2026-03-04 -25']]);
});

// "03/09/2026" is 9 March or 3 September, and only the first lies within the period, though
// "25/03/2026" beside it has the day first. Without a period, 4, 5 and 7 March lie closer together
// than 3 April, 3 May and 3 July. A single day with no other hint is read day first.
it.each([
  ['the period', 'Period: 01/03/2026 to 31/03/2026', ['25/03/2026', '03/09/2026'], ['2026-03-25', '2026-03-09']],
  ['the lines beside it', '', ['03/04/2026', '03/05/2026', '03/07/2026'], ['2026-03-04', '2026-03-05', '2026-03-07']],
  ['nothing else', '', ['03/04/2026'], ['2026-04-03']],
])('puts the month first or the day by %s', (_, head, days, read) => {
  const rows = days.map((day) => [day, 'FEE', 1000, '']);
  const [statement] = readStatementAccounts([[head], HEADINGS.slice(0, 4), ...rows]);
  expect(statement?.lines.map(({ day }) => day)).toEqual(read);
});

// 9,500 - 100 - 1 = 9,399 proves that the charge leaves with the amount. No balance stands before
// the first line, so its 1,025 follows from what the others prove.
it('knows a fee beside the amount from proven lines', () => {
  const [read] = readStatementAccounts([
    ['Date', 'Details', 'Debit', 'Credit', 'Charges', 'Balance'],
    ['02/03/2026', 'TT', 1000, '', 25, 9000],
    ['03/03/2026', 'KOPEL', '', 500, '', 9500],
    ['04/03/2026', 'CASH', 100, '', 1, 9399],
  ]);
  expect(movedIn(read)).toEqual(['2026-03-02 -1025', '2026-03-03 500', '2026-03-04 -101']);
});

it('says where the balance does not close, and what nothing tells', () => {
  const rows = [
    ['02/03/2026', 'CHQ 12', 500, 9500],
    ['03/03/2026', 'KOPEL', 1000, 10_500],
    ['04/03/2026', 'ATM', 200, 9000],
    ['05/03/2026', 'FEE', 10, 8990],
  ];
  // The default lets the checks below fail plainly if no account was found, instead of the
  // destructuring throwing.
  const [{ lines, proof } = { lines: [], proof: null }] = readStatementAccounts([
    ['Date', 'Details', 'Amount', 'Balance'],
    ...rows,
  ]);
  // No balance stands before the first line, so 500 may be either side. 9,500 + 1,000 gives
  // 10,500, but neither adding nor taking 200 leads from there to 9,000. The last line closes
  // again from 9,000.
  expect(lines.map(({ movement }) => movement.is)).toEqual(['open', 'moved', 'open', 'moved']);
  // The break is the index of its line, counted from 0.
  expect(proof).toMatchObject({ proven: 2, breaks: [2], closing: 8990 });
});

// The head gives the year, but its 7 March must not become the day of each line. The opening,
// dated before the span of the report, is no movement.
it('reads days without a year below a head that names one day', () => {
  const [read] = readStatementAccounts([
    ['Cash report 2-7 March 2026'],
    ['Date', 'Spent on', 'TZS', 'Cash left'],
    ['Sun 1 Mar', 'OPENING', '', 1000],
    ['Mon 2 Mar', 'PAPER', 100, 900],
    ['Sat 7 Mar', 'LOCK', 200, 700],
  ]);
  expect(movedIn(read)).toEqual(['2026-03-02 -100', '2026-03-07 -200']);
});

// A day holds for the lines below it until the next one, so RENT is of 7 October as well.
it('reads days that stand alone above their lines', () => {
  const [read] = readStatementAccounts([
    ['Date', 'Details', 'Ref', 'Debit', 'Credit', 'Balance'],
    ['Wednesday 7 October 2026'],
    ['', 'CASH', 'C11', 100, '', 900],
    ['', 'RENT', 'C12', 200, '', 700],
    ['Thursday 8 October 2026'],
    ['', 'KOPEL', 'E9', '', 500, 1200],
  ]);
  expect(movedIn(read)).toEqual(['2026-10-07 -100', '2026-10-07 -200', '2026-10-08 500']);
});

// Each pair must come to the same movements, 10,000 - 1,000 + 500. Of two days in a line the first
// counts, and the 10 before TYRES is neither a year nor an amount.
it.each([
  ['two days without a year', '02 Mar  02 Mar  FEE  1,000.00-  9,000.00', '03 Mar  04 Mar  KOPEL  500.00+  9,500.00'],
  ['a count behind the day', '02 Mar 10 TYRES  1,000.00  9,000.00', '03 Mar KOPEL  500.00  9,500.00'],
  ['a name for the balance', '02/03/26  FEE  1,000.00 DR  BAL 9,000.00', '03/03/26  KOPEL  500.00 CR  BAL 9,500.00'],
  ['any name for it', '02/03/26  CASH OUT 1,000.00 Avail 9,000.00', '03/03/26  KOPEL 500.00 Avail 9,500.00'],
])('reads a PDF with %s', (_, ...lines) => {
  // The period supplies the year for days printed without one, and the balance brought forward
  // gives the first line something to be proved against.
  const read = readStatementText([
    'Statement 2 March 2026 to 4 March 2026',
    'Balance brought forward 10,000.00',
    ...lines,
  ]);
  expect(movedIn(read)).toEqual(['2026-03-02 -1000', '2026-03-03 500']);
});

// 9,000 + 500 = 9,500 leaves no room for the 700 of the hold.
it('names a dated line that moved nothing, and takes no foot for the rest of a narration', () => {
  const [read] = readStatementAccounts([
    ['Date', 'Details', 'Amount', 'Balance'],
    ['02/03/2026', 'FEE', -1000, 9000],
    ['02/03/2026', 'KOPEL HOLD', -700, ''],
    ['03/03/2026', 'KOPEL', 500, 9500],
    ['', 'Number of entries: 3', '', ''],
  ]);
  expect(movedIn(read)).toEqual(['2026-03-02 -1000', '2026-03-03 500']);
  expect(read?.lines.at(-1)?.narration).toBe('KOPEL');
  // The line is kept as text, its filled cells joined by spaces, so that a reader can see what was
  // left out.
  expect(read?.ignoredLines).toEqual(['02/03/2026 KOPEL HOLD -700']);
});
