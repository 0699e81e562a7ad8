/*
 * Checks that statements in many layouts, as sheets of cells or as lines of text, come out as the
 * same days and signed amounts. One month of payments, with running balances worked out from an
 * opening figure, is printed in each layout of the two big tables and read back. Both the result
 * and the expected month become sorted strings of day and amount, so the order of lines in a
 * layout doesn't matter there. The tests after the tables use small statements of their own, whose
 * figures add up or fail to on purpose, and look at narrations, proof, leftover lines or how
 * accounts are split.
 */
import { readStatementRows, readStatementText } from './readStatementRows';
import { readAccounts } from './statementAccounts';
import type { ReadStatement } from './statementLine';

/** A month with equal amounts, figures among the words, a reversal, and a day that comes to nothing. */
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
 * With this opening the balances run from 7,734,000 after the first line down to 1,031,340 after
 * the last, and none falls below zero. The overdraft case needs its own start for that reason.
 */
const OPENING = 3_234_000;

/**
 * Amounts go in both as numbers and as printed text such as "12,000.00", and an empty string
 * stands for a blank cell.
 */
type Cell = string | number;
type Rows = readonly (readonly Cell[])[];

/**
 * One payment of the month in the forms that the layouts need, so that each case only picks and
 * arranges fields.
 */
interface Line {
  readonly day: string;
  readonly text: string;
  /**
   * Has no sign. A layout that prints only this leaves the direction to be found from balances,
   * totals or words.
   */
  readonly size: string;
  readonly amount: number;
  /**
   * Exactly one of this and `into` holds a positive number; the other is an empty string. Cases
   * test them for truth to choose a side, which works because no amount in the month is zero.
   */
  readonly out: Cell;
  readonly into: Cell;
  /**
   * What the account holds after this line, so the balance before it is `balance - amount`.
   */
  readonly balance: number;
  /** Of its day. */
  readonly isFirst: boolean;
  /**
   * Depends on equal days standing next to each other in the month, since only the following entry
   * is compared.
   */
  readonly isLast: boolean;
}

/**
 * Drops the sign and gives at least two decimals: -12,000 becomes "12,000.00". A layout that shows
 * direction must add its own mark.
 */
const printed = (amount: number) => Math.abs(amount).toLocaleString('en-US', { minimumFractionDigits: 2 });
/**
 * Turns "2026-03-02" into "02/03/2026". Layouts show this form, while the expected results keep
 * the year in front.
 */
const written = (day: string) => day.split('-').reverse().join('/');

/**
 * Builds the month again from another opening, so the amounts stay equal and only the balances
 * shift. From -9,500,000 each balance stays negative, ending at -11,702,660, which lets a case
 * print them all without their sign.
 */
function monthFrom(opening: number): readonly Line[] {
  let balance = opening;
  // The callback adds to a balance outside itself, so it relies on `map` going through the month
  // in order.
  return MONTH.map(([day, text, amount], at) => {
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
 * Comes to 1,031,340, which is 3,234,000 + 5,512,000 - 7,714,660. The fallback of 0 is only
 * reached if the month is empty.
 */
const CLOSING = LINES.at(-1)?.balance ?? 0;
/**
 * Must stay in the order in which `row` lists its cells. Cases cut the last heading off to get a
 * table without balances.
 */
const HEADINGS = ['Date', 'Details', 'Debit', 'Credit', 'Balance'];
/**
 * For side -1, `Math.max(0, -amount)` keeps only what left, giving 7,714,660. For side 1 it keeps
 * what came in, 5,512,000. Both are positive, as a totals row prints them.
 */
const [OUT, INTO] = [-1, 1].map((side) => MONTH.reduce((sum, [, , amount]) => sum + Math.max(0, side * amount), 0));
const row = ({ day, text, out, into, balance }: Line) => [day, text, out, into, balance];
/**
 * Returns a copy, so the shared rows aren't turned round for the cases after it.
 */
const newestFirst = (rows: Rows) => rows.toReversed();
/**
 * Takes the last line of the same day: both lines of 2 March get 5,734,000, though the first one
 * alone left 7,734,000.
 */
const balanceOfDay = ({ day }: Line) => LINES.findLast((line) => line.day === day)?.balance ?? 0;

/**
 * The figures carry no sign. Direction shows only in the wording and its order: the amount comes
 * before the account when money leaves, and after it when money arrives.
 */
const MESSAGES = LINES.map(
  ({ day, text, size, amount, balance }) =>
    `Ndugu mteja, ${amount < 0 ? `TZS ${size} imetolewa akaunti 0661****980` : `akaunti 0661****980 imepokea TZS ${size}`} tarehe ${day} saa 08:00. ${text}. Salio TZS ${printed(balance)}. Benki ya Pwani`,
);

/**
 * A line whose side stayed open becomes "? size" instead of being dropped, so it makes a
 * comparison fail visibly. Sorting hides the order of lines, which means that a test about order
 * has to look at `lines` itself.
 */
const movedIn = (read: ReadStatement | undefined) =>
  read?.lines
    .map(({ day, movement }) => `${day} ${movement.is === 'moved' ? movement.amount : `? ${movement.size}`}`)
    .toSorted();
/**
 * Must have the same form as the strings of `movedIn`, such as "2026-03-03 -12000", and the same
 * sorting as text.
 */
const ALL = MONTH.map(([day, , amount]) => `${day} ${amount}`).toSorted();

// As banks and mobile wallets of East Africa lay them out.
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
        // Sums only the lines of the current day. For 3 March that is 14,160 out and 0 in, and the
        // zero is later printed as a blank cell.
        const [out, into] = [-1, 1].map((side) =>
          LINES.reduce((sum, { day, amount }) => sum + (day === line.day ? Math.max(0, side * amount) : 0), 0),
        );
        // The sum follows the last line of its day and repeats that line's balance. Read as a
        // payment, it would count the day twice.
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
  [
    'days such as "19.10", and signs behind its amounts',
    [
      ['Day    Text    Amount    Balance'],
      ...LINES.map(({ day, text, size, amount, balance }) => {
        // The year is split off and not used, so "02/03/2026" becomes "02.03", which looks much
        // like a decimal number.
        const [ofMonth, month] = day.split('/');
        // The whole line is one cell with two spaces between its columns, for example "02.03  CHQ
        // 000871 NURU  2,000,000.00-  5,734,000.00".
        return [`${ofMonth}.${month}  ${text}  ${size}${amount < 0 ? '-' : '+'}  ${printed(balance)}`];
      }),
    ],
  ],
])('reads a sheet with %s', (_, rows) => {
  // Each of these sheets belongs to one account. An empty rest proves that repeated headings, page
  // totals and sums in the middle didn't start a second one.
  const [first, ...others] = readAccounts(rows);
  expect(movedIn(first)).toEqual(ALL);
  expect(others).toEqual([]);
});

// These cases go straight to the reader of text, with no cells to separate the columns. Where a
// line has figures in its narration or zeros on its empty side, the reader must tell which of them
// is the amount.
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
        // What came in stands first here, and what left has a minus in the second column:
        // "4,500,000.00 0.00" against "0.00 -2,000,000.00".
        const columns = amount > 0 ? `${size} 0.00` : `0.00 -${size}`;
        return `CC${at}4K8XYZ1 ${day} 10:22:11 ${text} Completed ${columns} ${printed(balance)}`;
      }).toReversed(),
    ],
  ],
  [
    'a number before the day, and a word in its place beside fees',
    [
      'Trans Date Details Debit Credit Balance',
      `Opening balance ${printed(OPENING)}`,
      ...LINES.map(({ day, text, size, balance }, at) => {
        // The fee and its reversal get "SYS", the others a number from 99,120 up. The thing before
        // the day therefore has no fixed form, and its digits must not be taken for money.
        return `${text.includes('LEDGER') ? 'SYS' : 99_120 + at} ${day} ${text} ${size} ${printed(balance)}`;
      }),
    ],
  ],
  [
    'the newest line first, and what the account held at both ends beside each other below',
    [
      'BENKI YA PWANI MINI STATEMENT',
      'Date Details Amount Balance',
      ...LINES.map(({ day, text, size, amount, balance }) => {
        // The minus tells the side even though the lines run backwards, and the two balances in
        // the last row must not become payments.
        return `${day} ${text} ${amount < 0 ? '-' : ''}${size} ${printed(balance)}`;
      }).toReversed(),
      `Opening balance ${printed(OPENING)}   Available balance ${printed(CLOSING)}`,
    ],
  ],
  [
    'what came in before what went out, the newest line first',
    [
      'Completion Time Details Paid In Withdrawn Balance',
      ...LINES.map(({ day, text, size, into, balance }) => {
        // Neither figure has a sign, and the incoming column comes first, the reverse of the usual
        // debit and credit. The side has to follow from the place of the zero or from the
        // balances.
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
        // The zero marks the empty side, with what left in the first column.
        const columns = out ? `${size} 0.00` : `0.00 ${size}`;
        // The 3,200.00 belongs to the narration. A line ends with a balance only if it is the last
        // of its day, so lines have three or four figures: the first of 2 March ends in "3,200.00
        // 0.00 4,500,000.00", the second in "3,200.00 2,000,000.00 0.00 5,734,000.00". The reader
        // tries each format a second time with one balance a day for such texts.
        return `${day} ${text} 3,200.00 ${columns}${isLast ? ` ${printed(balance)}` : ''}`;
      }),
    ],
  ],
  [
    'what went out and came in before the narration, and the balance behind it',
    [
      `Opening balance ${printed(OPENING)}`,
      'Day Out In Details Balance',
      ...LINES.map(
        ({ day, text, size, out, balance }) => `${day} ${out ? `${size} -` : `- ${size}`} ${text} ${printed(balance)}`,
      ),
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

// The ten digits above the table look like a large figure, but the table has no column of
// balances. The closing balance must then be null rather than a number picked from the head.
it('takes no number of an account for its balance', () => {
  const lines = LINES.map(({ day, text, out, into }) => [day, text, out, into]);
  const read = readStatementRows([['Account', '6619236980'], HEADINGS.slice(0, -1), ...lines]);
  expect(read.proof.closing).toBeNull();
});

// No line has a sign or balance. Only one split fits both totals: 800 + 250 = 1,050 out and 400
// in. The 9 in "TRF 9" must stay in the narration, or the sums no longer fit.
it('knows the sides of lines from the totals of both, which are no lines themselves', () => {
  const texts = ['12/03/2026 RENT 800.00', '13/03/2026 DEPOSIT 400.00', '14/03/2026 TRF 9 250.00'];
  const read = readStatementText([...texts, 'Total withdrawals 1,050.00', 'Total deposits 400.00']);
  expect(movedIn(read)).toEqual(['2026-03-12 -800', '2026-03-13 400', '2026-03-14 -250']);
});

// The sums agree with the lines, 400 + 500 = 900 and 300 + 20 = 320, so they could pass for
// payments of the same size. Sides come from the section a line stands in: the "Incoming wire fee"
// is money out because it stands below the withdrawals.
it.each(['above', 'between'])('takes neither sums %s the lines nor daily balances for money that moved', (place) => {
  const sums = ['ACCOUNT SUMMARY', '2 deposits and other credits 900.00', '2 withdrawals and other debits 320.00'];
  const { lines } = readStatementText([
    ...['2 March 2026 through 5 March 2026', ...(place === 'above' ? sums : [])],
    ...['DEPOSITS', 'Mar 2 Incoming wire KOPEL 400.00', 'Mar 4 Incoming wire MLIMA 500.00'],
    ...(place === 'between' ? sums : []),
    ...['WITHDRAWALS', 'Mar 3 Cash withdrawal 300.00', 'Mar 4 Incoming wire fee 20.00'],
    ...['DAILY BALANCES', 'Mar 2 1,400.00  Mar 3 1,100.00', 'Mar 4 1,580.00'],
  ]);
  // A line that didn't move gives `false` here, so an unsure side can't slip through as a number.
  expect(lines.map(({ movement }) => movement.is === 'moved' && movement.amount)).toEqual([400, 500, -300, -20]);
});

// Each line has a single amount, and nothing but its position under one of the two headings tells
// the side. The spaces inside these strings are part of the test.
it('knows by the columns of a page without balance what came in', () => {
  const read = readStatementText([
    'Date     Details             Money out     Money in',
    '12 Mar   KOPEL                              500,000',
    '13 Mar   Cheque 412            200,000',
    '         H. Omari office',
    '14 Mar   Cheque book fee        25,000',
  ]);
  expect(read.lines.map(({ movement }) => movement.is === 'moved' && movement.amount)).toEqual([
    500_000, -200_000, -25_000,
  ]);
});

// Just one of the six payments runs on below its first row, so its two extra rows can't be judged
// by what is usual on the page. The closing words of thanks must not join the last fee. Fees go
// down by 10 from 9,000, so each balance proves its line.
it('takes what stands below a narration for its end, also where few of them are that long', () => {
  const { lines } = readStatementText([
    'DATE        DETAILS                    OUT          BALANCE',
    '02MAR2026   OPENING BALANCE                       10,000.00',
    '02MAR2026   TRF MLIMA STEEL INV   1,000.00         9,000.00',
    '            HC-0193 DSM',
    '            MWANZA',
    ...['03', '04', '05', '06', '07'].map(
      (day, at) => `${day}MAR2026   FEE                      10.00         ${8990 - at * 10}.00`,
    ),
    'Thank you for banking with us',
  ]);
  expect([lines[0], lines.at(-1)].map((line) => line?.narration)).toEqual([
    'TRF MLIMA STEEL INV HC-0193 DSM MWANZA',
    'FEE',
  ]);
});

// Here each payment runs on, and the extra row has no figures. The mark at the end of the text has
// the same shape as such a row but must not be added to the ninth narration.
it('reads narrations that go on below their amounts', () => {
  const texts = LINES.flatMap(({ day, size, balance }, at) => [
    `${day} IB FT ${size} ${printed(balance)}`,
    `FROM K${at}`,
  ]);
  const { lines } = readStatementText([`B/F ${printed(OPENING)}`, ...texts, '*** END ***']);
  expect(lines.map(({ narration }) => narration)).toEqual(LINES.map((_, at) => `IB FT FROM K${at}`));
});

it.each(['a sheet', 'a text'])(
  'keeps all that %s says between two payments, and neither head nor foot of a page',
  (form) => {
    // The balances link across the page break: 10,000 - 5,000 = 5,000, then 4,990, 5,090 and
    // 5,000. One payment has its day on one row and its amount on the next, so both rows must
    // become one line.
    const rows = [
      ['KOPA BANK'],
      ['Date', 'Details', 'Amount', 'Balance'],
      ['02/03/2026', 'OPENING BALANCE', '', '10,000.00'],
      ['02/03/2026', 'MT103 OUT 0117', '-5,000.00', '5,000.00'],
      ['', 'BEN RUSUMO BORDER SERVICES', '', ''],
      ['', '/RFB/20260302-01 BONDS', '', ''],
      ['Page 1 of 2'],
      ['KOPA BANK'],
      ['Date', 'Details', 'Amount', 'Balance'],
      ['03/03/2026', 'FEE', '-10.00', '4,990.00'],
      ['04/03/2026', 'MT103 IN 0118', '', ''],
      ['', 'ORD KOPEL HC-0290', '100.00', '5,090.00'],
      ['05/03/2026', 'MT103 OUT 0119', '-90.00', '5,000.00'],
      ['', 'BEN FUNDI', '', ''],
      ['Page 2 of 2'],
    ];
    // Joining with two spaces keeps a gap between cells, and trimming removes what blank cells
    // leave at the ends. Both readers thus see the same words and must give the same narrations.
    const { lines } =
      form === 'a sheet' ? readStatementRows(rows) : readStatementText(rows.map((row) => row.join('  ').trim()));
    expect(lines.map(({ narration }) => narration)).toEqual([
      'MT103 OUT 0117 BEN RUSUMO BORDER SERVICES /RFB/20260302-01 BONDS',
      'FEE',
      'MT103 IN 0118 ORD KOPEL HC-0290',
      'MT103 OUT 0119 BEN FUNDI',
    ]);
  },
);

// Two rows have balances that follow on, 1,000 to 990 to 970, but "D1" is no readable day. Only
// the last row can become a dated line, and its 970 before the fee doesn't meet the opening of
// 1,000.
it('says that lines are missing where some with a day that nobody can read lead on from one balance to the next', () => {
  const texts = ['B/F 1,000.00', 'D1 FEE 10.00 990.00', 'D1 FEE 20.00 970.00', '03/03/2026 FEE 10.00 960.00'];
  expect(readStatementText(texts).proof.lacksLines).toBe(true);
});

// The second page opens with the 90 that closed the first, so 100 - 10 - 20 = 70 is the only
// closing that fits. With 60 both lines are still proven, and just the gap at the end sets
// `lacksLines`.
it.each([
  ['70.00', false],
  ['60.00', true],
])('holds the lines of two pages, each with an opening balance, against a closing one of %s', (closing, lacksLines) => {
  const heading = 'Date  Details  Debit  Balance';
  const texts = [
    ...[heading, '07 DEC 26  BALANCE B/F  100.00', '07 DEC 26  FEE  10.00  90.00', 'BALANCE C/F  90.00'],
    ...[heading, 'BALANCE B/F  90.00', '08 DEC 26  FEE  20.00  70.00', `CLOSING BALANCE  ${closing}`],
  ];
  expect(readStatementText(texts).proof).toMatchObject({ proven: 2, lacksLines });
});

// The reader must start from 3,880,000: less 290,000 and 215,000 it gives 3,590,000 and 3,375,000.
// Starting from the closing figure, which stands nearer to the lines, would break the first one.
it('begins with the opening balance where a summary above the lines has the closing one, too', () => {
  const texts = [
    ...['Opening balance   3,880,000.00', 'Total withdrawn   505,000.00', 'Closing balance   3,375,000.00', 'DETAILS'],
    'Completed            Details       Status       Withdrawn       Balance',
    '2026-12-25 08:06:13  RASHID        Completed  -290,000.00  3,590,000.00',
    '2026-12-25 09:23:42  CHARLES       Completed  -215,000.00  3,375,000.00',
  ];
  expect(readStatementText(texts).proof).toMatchObject({ proven: 2, breaks: [] });
});

// If the reader stopped at the first space or dot, the opening would be 95 and prove nothing. Read
// whole, 95,847,000 - 1,500,000 = 94,347,000, which also is the closing balance.
it.each(['95 847 000', '95.847.000', '95,847,000.00'])('reads an opening balance of "%s" to its end', (opening) => {
  const [out, left] = ['-1 500 000', '94 347 000'];
  const rows = [
    ['Tarehe', 'Maelezo', 'Kiasi', 'Salio'],
    ['', 'Salio la kuanzia', '', opening],
    ['19.12.2026', 'MKUKI', out, left],
    ['', 'Salio la mwisho', '', left],
  ];
  expect(readStatementRows(rows).proof).toMatchObject({ proven: 1, lacksLines: false });
});

// The row with the rate has words and stays in the narration, while the bare 2,600,000.00 under it
// is dropped. The day's total repeats the 10.00 of the fee above it, so it must become neither a
// payment nor words of that fee.
it('keeps the rate below an exchange, and no total below a line', () => {
  const { lines } = readStatementText([
    'B/F 10,000.00',
    '02/03/2026 SOLD USD TO 0189 QIM 1,000.00 9,000.00',
    'TRANSPORT RATE 2,600.00 TZS',
    '2,600,000.00',
    '03/03/2026 FEE 10.00 8,990.00',
    'Day total 03/03/26 10.00',
    '04/03/2026 FEE 10.00 8,980.00',
    'Fees and others 1,010.00',
  ]);
  expect(lines.map(({ narration }) => narration)).toEqual([
    'SOLD USD TO 0189 QIM TRANSPORT RATE 2,600.00 TZS',
    'FEE',
    'FEE',
  ]);
});

// The payment begins two rows above its amount, and its first row has figures of its own. The
// balances decide: 10,000 - 1,000 = 9,000, so 2,600,000.00 is part of the narration.
it('keeps what was begun above the line with its amount, and no hold', () => {
  const { lines, left } = readStatementText([
    'B/F 10,010.00',
    '01/03/2026 FEE 10.00 10,000.00',
    '02/03/2026 FX SALE USD 1,000.00 AT 2,600',
    'CR TZS A/C 0189 QIM',
    'TRANSPORT 2,600,000.00 1,000.00 9,000.00',
    '03/03/2026 HOLD ATM 40.00',
    '03/03/2026 FEE 10.00 8,990.00',
    '04/03/2026 FEE 10.00 8,980.00',
  ]);
  expect(lines.map(({ narration }) => narration)).toEqual([
    'FEE',
    'FX SALE USD 1,000.00 AT 2,600 CR TZS A/C 0189 QIM TRANSPORT 2,600,000.00',
    'FEE',
    'FEE',
  ]);
  // The next fee goes from 9,000 to 8,990, which leaves no room for the 40.00 on hold. The row is
  // reported as left over instead of being lost in silence.
  expect(left).toEqual(['03/03/2026 HOLD ATM 40.00']);
});

// The table has no column for days, so the one day in the head goes to each line. The head also
// has a long number in the same cell, which must not get in the way of finding it.
it('takes the day above the lines where they have none', () => {
  const [read] = readAccounts([
    ['Benki ya Pwani | 06619236980 | 20.10.2026'],
    ['REF', 'DETAILS', 'AMOUNT', 'DR/CR', 'BALANCE'],
    ['FT1', 'TRF NURU', 4_000_000, 'DR', 6_000_000],
    ['FT2', 'KOPEL', 2_700_000, 'CR', 8_700_000],
  ]);
  expect(read?.lines.map(({ day }) => day)).toEqual(['2026-10-20', '2026-10-20']);
});

// "25 DR" means -25, and -25 + 500 = 475 bears that out. Read as plus 25, the second balance would
// have to be 525.
it('takes a fee that leaves an empty account overdrawn', () => {
  const [read] = readAccounts([
    HEADINGS,
    ['02/03/2026', 'FEE', 25, '', '25 DR'],
    ['03/03/2026', 'KOPEL', '', 500, 475],
  ]);
  expect(read && movedIn(read)).toEqual(['2026-03-02 -25', '2026-03-03 500']);
});

// The number under the incoming payment names where money came from. The heading of the next page
// follows soon after, so a reader that trusted any account number would begin a second account
// there. One list in the result shows that it didn't.
it('takes the account that a payment names for no other one, also at the end of a page', () => {
  const page = [
    'Account 08206021411',
    'DATE        PARTICULARS           OUT           IN        BALANCE',
    '02/03/2026  Opening balance                              1,000.00',
    '02/03/2026  TISS IN                         500.00       1,500.00',
    '            A/C 01891625371 FLOAT',
    '03/03/2026  TRANSFER            200.00                   1,300.00',
    'DATE        PARTICULARS           OUT           IN        BALANCE',
    '            Brought forward                              1,300.00',
    '04/03/2026  FEE                 100.00                   1,200.00',
  ];
  expect(readAccounts(page.map((line) => [line])).map(movedIn)).toEqual([
    ['2026-03-02 500', '2026-03-03 -200', '2026-03-04 -100'],
  ]);
});

// Without balances, only the status column can tell that the third row hasn't moved any money.
it('takes what is on hold beside payments that were sent for none of them', () => {
  const { lines } = readStatementRows([
    ['Date', 'Supplier', 'Amount', 'Status'],
    ['02/03/2026', 'GURUDUMU', 1800, 'SENT'],
    ['03/03/2026', 'MPAKA', 1200, 'SENT'],
    ['03/03/2026', 'KASUMBALESA', 3500, 'ON HOLD'],
  ]);
  expect(lines.map(({ narration }) => narration)).toEqual(['GURUDUMU', 'MPAKA']);
});

// The total is 1,800 + 1,200 = 3,000 and its label stands in the column of days. It must be
// recognised even though the lines themselves have no known side.
it('takes the total of payments whose side nobody knows for none of them', () => {
  const { lines } = readStatementRows([
    ['Date', 'Recipient', 'Amount', 'Fee'],
    ['02/03/2026', 'GURUDUMU', 1800, 15],
    ['03/03/2026', 'MPAKA', 1200, 15],
    ['TOTAL PAID', '', 3000, 30],
  ]);
  expect(lines.map(({ narration }) => narration)).toEqual(['GURUDUMU', 'MPAKA']);
});

// Neither part names an account number. The first ends at 1,031,340, while the second must have
// begun at 1,000 to reach 1,500 with 500 in, so the two can't be one run of balances.
it('keeps accounts apart that only their balances tell', () => {
  const other = [
    ['03/03/2026', 'KOPEL', '', 500, 1500],
    ['04/03/2026', 'FEE', 25, '', 1475],
  ];
  const read = readAccounts([['SHILLINGS'], HEADINGS, ...LINES.map(row), ['DOLLARS'], HEADINGS, ...other]);
  expect(read.map(movedIn)).toEqual([ALL, ['2026-03-03 500', '2026-03-04 -25']]);
});

// "25/03/2026" can only have its day first, yet "03/09/2026" beside it is read month first to stay
// within the period. Without a period, three dates close together in March are preferred to ones
// spread from April to July. A single date with nothing to compare it to has its day first.
it.each([
  ['the period', 'Period: 01/03/2026 to 31/03/2026', ['25/03/2026', '03/09/2026'], ['2026-03-25', '2026-03-09']],
  ['the lines beside it', '', ['03/04/2026', '03/05/2026', '03/07/2026'], ['2026-03-04', '2026-03-05', '2026-03-07']],
  ['nothing else', '', ['03/04/2026'], ['2026-04-03']],
])('puts the month first or the day by %s', (_, head, days, read) => {
  const rows = days.map((day) => [day, 'FEE', 1000, '']);
  const [statement] = readAccounts([[head], HEADINGS.slice(0, 4), ...rows]);
  expect(statement?.lines.map(({ day }) => day)).toEqual(read);
});

// The last line shows the rule: 9,500 - 100 - 1 = 9,399, so charges are taken on top of the debit.
// The first line has no balance before it to check against, but must still become 1,000 + 25.
it('knows a fee beside the amount from proven lines', () => {
  const [read] = readAccounts([
    ['Date', 'Details', 'Debit', 'Credit', 'Charges', 'Balance'],
    ['02/03/2026', 'TT', 1000, '', 25, 9000],
    ['03/03/2026', 'KOPEL', '', 500, '', 9500],
    ['04/03/2026', 'CASH', 100, '', 1, 9399],
  ]);
  expect(movedIn(read)).toEqual(['2026-03-02 -1025', '2026-03-03 500', '2026-03-04 -101']);
});

// 9,500 + 1,000 = 10,500 proves the second line, and 9,000 - 10 = 8,990 the fourth. The third fits
// neither way, as 10,500 less or plus 200 isn't 9,000. The first has no balance before it and no
// sign, so it's open without counting as a break.
it('says where the balance does not close, and what nothing tells', () => {
  const rows = [
    ['02/03/2026', 'CHQ 12', 500, 9500],
    ['03/03/2026', 'KOPEL', 1000, 10_500],
    ['04/03/2026', 'ATM', 200, 9000],
    ['05/03/2026', 'FEE', 10, 8990],
  ];
  const [{ lines, proof } = { lines: [], proof: null }] = readAccounts([
    ['Date', 'Details', 'Amount', 'Balance'],
    ...rows,
  ]);
  expect(lines.map(({ movement }) => movement.is)).toEqual(['open', 'moved', 'open', 'moved']);
  expect(proof).toMatchObject({ proven: 2, breaks: [2], closing: 8990 });
});

// The rows give a weekday, day and month, and only the head has the year. The opening falls before
// the span in the head but must still serve as the start: 1,000 - 100 = 900.
it('reads days without a year below a head that names one day', () => {
  const [read] = readAccounts([
    ['Cash report 2-7 March 2026'],
    ['Date', 'Spent on', 'TZS', 'Cash left'],
    ['Sun 1 Mar', 'OPENING', '', 1000],
    ['Mon 2 Mar', 'PAPER', 100, 900],
    ['Sat 7 Mar', 'LOCK', 200, 700],
  ]);
  expect(movedIn(read)).toEqual(['2026-03-02 -100', '2026-03-07 -200']);
});

it.each([
  ['02.Mar.2026', '03.Mar.2026'],
  ['02/Mar/26', '03/Mar/26'],
  ['Mar-02-2026', 'Mar-03-2026'],
  ['2026-Mar-02', '2026-Mar-03'],
  ['2026-03-02T07:12:00Z', '2026-03-03T17:30:52Z'],
  ['2nd Mar 2026', '3rd Mar 2026'],
  ['20260302', '20260303'],
])('reads days like %s in a sheet and in a PDF', (first, second) => {
  // The sheet has no opening balance and relies on the signs. The text gets one of 10,000, which
  // the first fee brings to 9,000.
  const rows = [
    [first, 'FEE', '-1,000.00', '9,000.00'],
    [second, 'KOPEL', '500.00', '9,500.00'],
  ];
  const [read] = readAccounts([['Date', 'Transaction', 'Amount', 'Balance after'], ...rows]);
  // This name hides the formatting function of the same name for the rest of the test.
  const printed = readStatementText(['B/F 10,000.00', ...rows.map((cells) => cells.join(' '))]);
  const all = ['2026-03-02 -1000', '2026-03-03 500'];
  expect([read, printed].map(movedIn)).toEqual([all, all]);
});

// The cells hold bare numbers from 17 to 19, which become days only with the month and year from
// the title. They must not be taken for serial numbers or amounts.
it('reads the days of a month that stands above them', () => {
  const [read] = readAccounts([
    ['PETTY CASH - OCTOBER 2026'],
    ['Day', 'Description', 'In', 'Out', 'Bal'],
    [17, 'Opening', '', '', 1000],
    [18, 'Airtime', '', 100, 900],
    [19, 'Top up', 500, '', 1400],
  ]);
  expect(movedIn(read)).toEqual(['2026-10-18 -100', '2026-10-19 500']);
});

// Text from further columns is added behind the main narration in the order of the columns, so a
// payee, a purpose or a truck isn't lost.
it('tells what a payment was for, also below "Reference", and of which truck', () => {
  const [read] = readAccounts([
    ['Date', 'From / To', 'Reference', 'In', 'Out', 'Balance'],
    ['02/03/2026', '0712000111 HAMZA SALUM', 'old tyres 3', 180, '', 180],
    ['03/03/2026', 'TILL', 'Merchant fee', '', 10, 170],
  ]);
  expect(read?.lines.map(({ narration }) => narration)).toEqual([
    '0712000111 HAMZA SALUM old tyres 3',
    'TILL Merchant fee',
  ]);
  const [ofTill] = readAccounts([
    ['Tarehe', 'Maelezo', 'Gari', 'Ingia', 'Toka', 'Salio'],
    ['02/03/2026', 'Parking', 'T619DKW', '', 10, 90],
    ['03/03/2026', 'Posho', 'T103', '', 20, 70],
  ]);
  expect(ofTill?.lines.map(({ narration }) => narration)).toEqual(['Parking T619DKW', 'Posho T103']);
});

it('takes no month that only a narration names', () => {
  // Keeps only month and day, such as "12-04", and passes each line as a sheet row with a single
  // cell.
  const days = (lines: readonly string[]) => {
    const head = ['Period: 01/12/2025 to 29/12/2025', 'Date   Details   Debit   Credit   Balance'];
    const [read] = readAccounts([...head, ...lines].map((line) => [line]));
    return read?.lines.map(({ day }) => day.slice(5));
  };
  // The month named in a tax payment is the one it was paid for. If it took over, these days would
  // move to November, outside the period in the head.
  const withMonth = [
    '04 DEC  PAYE NOV 2025  100.00  900.00',
    '07 DEC  NSSF NOV 2025  100.00  800.00',
    '23 DEC  FEE  50.00  750.00',
  ];
  expect(days(withMonth)).toEqual(['12-04', '12-07', '12-23']);
  // Here the days are bare numbers and "December 2025" alone sets their month. The indented row
  // between two payments also names a month, but belongs to the narration above it.
  const below = [
    'December 2025',
    '04  RENT  100.00  900.00',
    '    FOR NOV 2025',
    '07  VAT  100.00  800.00',
    '23  FEE  50.00  750.00',
  ];
  expect(days(below)).toEqual(['12-04', '12-07', '12-23']);
});

// The second line of the first day has no date near it, so a day holds until the next one stands
// alone.
it('reads days that stand alone above their lines', () => {
  const [read] = readAccounts([
    ['Date', 'Details', 'Ref', 'Debit', 'Credit', 'Balance'],
    ['Wednesday 7 October 2026'],
    ['', 'CASH', 'C11', 100, '', 900],
    ['', 'RENT', 'C12', 200, '', 700],
    ['Thursday 8 October 2026'],
    ['', 'KOPEL', 'E9', '', 500, 1200],
  ]);
  expect(movedIn(read)).toEqual(['2026-10-07 -100', '2026-10-07 -200', '2026-10-08 500']);
});

// In these pairs something next to the figures could mislead: a second date, whose first one
// counts, a 10 that isn't a year but a number of tyres, and words in front of the balance. The
// opening of 10,000 lets the balances confirm each reading.
it.each([
  ['two days without a year', '02 Mar  02 Mar  FEE  1,000.00-  9,000.00', '03 Mar  04 Mar  KOPEL  500.00+  9,500.00'],
  ['a count behind the day', '02 Mar 10 TYRES  1,000.00  9,000.00', '03 Mar KOPEL  500.00  9,500.00'],
  ['a name for the balance', '02/03/26  FEE  1,000.00 DR  BAL 9,000.00', '03/03/26  KOPEL  500.00 CR  BAL 9,500.00'],
  ['any name for it', '02/03/26  CASH OUT 1,000.00 Avail 9,000.00', '03/03/26  KOPEL 500.00 Avail 9,500.00'],
])('reads a PDF with %s', (_, ...lines) => {
  const read = readStatementText([
    'Statement 2 March 2026 to 4 March 2026',
    'Balance brought forward 10,000.00',
    ...lines,
  ]);
  expect(movedIn(read)).toEqual(['2026-03-02 -1000', '2026-03-03 500']);
});

// 9,000 + 500 = 9,500 shows that the 700 on hold never moved. The day's sum of -1,000 has an
// amount but no date in its own column, and must become neither a payment nor part of a narration.
it('names a dated line that moved nothing, and takes no foot for the rest of a narration', () => {
  const [read] = readAccounts([
    ['Date', 'Details', 'Amount', 'Balance'],
    ['02/03/2026', 'FEE', -1000, 9000],
    ['02/03/2026', 'KOPEL HOLD', -700, ''],
    ['', 'Day 02/03/26', -1000, ''],
    ['03/03/2026', 'KOPEL', 500, 9500],
    ['', 'Number of entries: 3', '', ''],
  ]);
  expect(movedIn(read)).toEqual(['2026-03-02 -1000', '2026-03-03 500']);
  expect(read?.lines.map(({ narration }) => narration)).toEqual(['FEE', 'KOPEL']);
  // The row that was left out is given back as text, its cells joined with single spaces and the
  // blank one dropped.
  expect(read?.left).toEqual(['02/03/2026 KOPEL HOLD -700']);
});

// 200,000 + 30,000 + 4,000 = 234,000, so the fourth row may be a weekly sum or a real payment.
// With no balance to settle it, the line is kept but marked open for a person to decide.
it('asks whether a dated line as large as all since the last sum moved anything, where no balance tells', () => {
  const lines = ['Puma 200,000', 'Luku 30,000', 'Chai 4,000', 'Wiki ya kwanza 234,000', 'Posho 10,000'];
  // Cuts each string into a narration and its last word: "Wiki ya kwanza 234,000" gives "Wiki ya
  // kwanza" and "234,000".
  const rows = lines.map((line) => ['02/10/2026', line.replace(/ [\d,]+$/, ''), line.split(' ').at(-1)]);
  const [read] = readAccounts([['Tarehe', 'Maelezo', 'Zilizotoka'], ...rows]);
  expect(read?.lines.map(({ movement }) => movement.is)).toEqual(['moved', 'moved', 'moved', 'open', 'moved']);
});

it.each([
  ['Inward credits', 'Name', 500],
  ['Report', 'Remitter', 500],
  ['Executed standing orders', 'Name', -500],
  ['Credit advice', 'Beneficiary', -500],
  ['Fuel deposits', 'Receiver', -500],
  // Both, or none: a person tells.
  ['Credits and debits', 'Name', null],
])('takes the side of a list without balances from "%s" and "%s" above it', (title, heading, amount) => {
  const [read] = readAccounts([
    [title],
    ['Date', heading, 'Sum'],
    ['02/03/2026', 'KOPEL', 500],
    ['03/03/2026', 'JENGO', 700],
  ]);
  // A null amount in the table stands for a side that can't be known. The line must then be open
  // and still carry its size of 500.
  expect(read?.lines[0]?.movement).toMatchObject(amount ? { is: 'moved', amount } : { is: 'open', size: 500 });
});

// The failed row is dropped although its column is headed "State". The side follows from the other
// heading, out for a payee and in for a depositor. Words behind an amount, even ones with digits,
// must not make the reader miss that amount.
it('leaves out what has failed, whatever heads its column, and loses no line with words behind its amount', () => {
  const [read] = readAccounts([
    ['Executed', 'Payee', 'Sum', 'State'],
    ['02/03/2026', 'KOPEL', 500, 'DONE'],
    ['03/03/2026', 'JENGO', 700, 'FAILED'],
  ]);
  const lines = ['Date         Depositor   TZS       Remarks', '02/03/2026   KOPEL       500,000   QT-0352'];
  const [printed] = readAccounts([...lines, '03/03/2026   JENGO       180,000   tyre money'].map((line) => [line]));
  expect([read, printed].map(movedIn)).toEqual([['2026-03-02 -500'], ['2026-03-02 500000', '2026-03-03 180000']]);
});

// Nothing stands before the words that could date them. The day after each balance belongs to its
// own message, not to the one below, and 540,000 - 30,000 = 510,000 confirms the second.
it('reads messages whose day stands behind the balance', () => {
  const lines = [
    'Umepokea TZS 500,000 kutoka HARBO. Salio 540,000. 02/03/2026 08:01',
    'Umelipa TZS 30,000 kwa PARKING. Salio 510,000. 03/03/2026 09:12',
  ];
  const [read] = readAccounts(lines.map((line) => [line]));
  expect(movedIn(read)).toEqual(['2026-03-02 500000', '2026-03-03 -30000']);
});

// The row with the period begins with a date and ends with a number, just like a payment of 51.
// Two lines in the result show that it was passed over, while 10,000,000 - 5,000,000 + 2,700,000 =
// 7,700,000 accounts for the rest.
it('takes the number beside the period of a statement for no payment', () => {
  const { lines } = readStatementText([
    'HARBO LOGISTICS LTD                06619236980  TZS',
    '19.12.2026 - 23.12.2026            Statement no. 51',
    'Date      Details                    Money out        Money in          Balance',
    '19.12.26  Balance brought forward                                 10,000,000.00',
    '19.12.26  TRF KIBAHA TYRE CENTRE  5,000,000.00                     5,000,000.00',
    '21.12.26  TWIGA TILES INV HL-0271                 2,700,000.00     7,700,000.00',
  ]);
  expect(lines.map(({ narration }) => narration)).toEqual(['TRF KIBAHA TYRE CENTRE', 'TWIGA TILES INV HL-0271']);
});

// 200 litres at 3,100 make the 620,000 above them, and 100 at 3,080 make 308,000. The row explains
// a payment already read, so it joins that narration. Nothing may remain in `left`, or the user
// would be asked about rows that are accounted for.
it('takes litres and their price, below what they come to, for words about that payment', () => {
  const { lines, left } = readStatementText([
    'Transaction                      Debit        Balance',
    'Opening balance                          2,000,000.00',
    '28-Dec-2026',
    'POS NURU PETROLEUM          620,000.00   1,380,000.00',
    '     T 876 DGX  DIESEL 200 L @ 3,100',
    'CARD FEE                      2,500.00   1,377,500.00',
    '29-Dec-2026',
    'POS MKUKI ENERGIES          308,000.00   1,069,500.00',
    '     T 103 DNG  DIESEL 100 L @ 3,080',
  ]);
  expect(lines.map(({ narration }) => narration)).toEqual([
    'POS NURU PETROLEUM T 876 DGX DIESEL 200 L @ 3,100',
    'CARD FEE',
    'POS MKUKI ENERGIES T 103 DNG DIESEL 100 L @ 3,080',
  ]);
  expect(left).toEqual([]);
});
