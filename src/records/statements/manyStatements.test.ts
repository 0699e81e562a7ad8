import { readStatementRows } from './readStatementRows';

/** The same numbers for the same statement. */
function dice(seed: number) {
  let state = seed * 7919 + 17;
  return (sides: number) => {
    state = (state * 48_271) % 2_147_483_647;
    return state % sides;
  };
}

interface Line {
  readonly day: string;
  readonly amount: number;
  readonly balance: number;
}

const AMOUNTS = [1000, 1000, 2000, 500_000, 1_000_000, 12_345.67];

/** A month with many equal amounts, and days that come to nothing. */
function month(roll: (sides: number) => number): readonly Line[] {
  let [balance, date] = [5_000_000 + 1000 * roll(900), 1];
  return Array.from({ length: 4 + roll(30) }, () => {
    date = Math.min(28, date + Math.max(0, roll(5) - 2));
    const size = AMOUNTS[roll(AMOUNTS.length)] ?? 1000 * roll(900);
    const amount = balance > 2_000_000 && roll(10) < 6 ? -size : size;
    balance = Math.round((balance + amount) * 100) / 100;
    return { day: `2026-03-${String(date).padStart(2, '0')}`, amount, balance };
  });
}

test('whatever a month was like, and however its bank prints it, each line is read as it was', () => {
  for (let seed = 1; seed <= 300; seed += 1) {
    const roll = dice(seed);
    const lines = month(roll);
    const [isUnsigned, ofDay, isNewestFirst] = [roll(3) === 0, roll(3), roll(2) === 1];
    const lastOf = (day: string) => lines.findLast((line) => line.day === day);
    const balanceAt = (line: Line) => {
      if (isUnsigned || ofDay === 0) return line.balance;
      return ofDay === 1 || line === lastOf(line.day) ? (lastOf(line.day)?.balance ?? '') : '';
    };
    const rows = lines.map((line) => {
      const [out, into] = [Math.max(0, -line.amount), Math.max(0, line.amount)];
      const amounts = isUnsigned ? [out + into] : [out || '', into || ''];
      return [line.day, 'PAYMENT', ...amounts, balanceAt(line)];
    });
    const first = lines[0] ?? { amount: 0, balance: 0 };
    const opening = ['2026-02-28', 'B/F', ...(isUnsigned ? [''] : ['', '']), first.balance - first.amount];
    const headings = ['Date', 'Details', ...(isUnsigned ? ['Amount'] : ['Debit', 'Credit']), 'Balance'];
    const inOrder = [opening, ...rows];
    const read = readStatementRows([headings, ...(isNewestFirst ? inOrder.reverse() : inOrder)]);
    const moved = read.lines.map(({ day, movement }) => `${day} ${movement.is === 'moved' ? movement.amount : '?'}`);
    const asPrinted = isNewestFirst ? moved.reverse() : moved;
    expect([seed, ...asPrinted]).toEqual([seed, ...lines.map(({ day, amount }) => `${day} ${amount}`)]);
  }
});

const money = (amount: number) => Math.abs(amount).toLocaleString('en-US', { minimumFractionDigits: 2 });
const mark = (amount: number) => (amount < 0 ? 'DR' : 'CR');
const inSides = (out: string, into: string) => out.padStart(18) + into.padStart(18);

type Ways<Way> = readonly [Way, ...Way[]];

/** How banks print what a line moved. */
const AMOUNTS_IN_PRINT: Ways<(amount: number) => string> = [
  (amount) => `${money(amount)} ${mark(amount)}`.padStart(24),
  (amount) => `${mark(amount)} ${money(amount)}`.padStart(24),
  (amount) => `${amount < 0 ? '-' : ''}${money(amount)}`.padStart(24),
  (amount) => (amount < 0 ? inSides(money(amount), '') : inSides('', money(amount))),
  (amount) => (amount < 0 ? inSides(money(amount), '0.00') : inSides('0.00', money(amount))),
];
const DAYS_IN_PRINT: Ways<(day: string) => string> = [
  (day) => `${day}/03/2026`,
  (day) => `${day}.03.26`,
  (day) => `Mar ${day}`,
  (day) => `${day} MAR`,
];
const FEET: Ways<(out: string, into: string) => readonly string[]> = [
  () => [],
  (out, into) => [`Total   ${out}   ${into}`],
  (out, into) => [`Jumla iliyotoka  ${out}`, `Jumla iliyoingia  ${into}`],
  (out, into) => [`Debits (5)  ${out}`, `Credits (3)  ${into}`],
];

test('a printed statement is read as it was, whatever stands in its columns, above and below them', () => {
  for (let seed = 1; seed <= 300; seed += 1) {
    const roll = dice(seed);
    const lines = month(roll);
    const pick = <Way>(ways: Ways<Way>) => ways[roll(ways.length)] ?? ways[0];
    const [printAmount, printDay, foot] = [pick(AMOUNTS_IN_PRINT), pick(DAYS_IN_PRINT), pick(FEET)];
    const [isNewestFirst, isMarked, hasOpening] = [roll(2) === 1, roll(2) === 1, roll(3) > 0];
    const sides = printAmount(1).length > 24 ? inSides('Debit', 'Credit') : 'Amount'.padStart(24);
    const row = (day: string, words: string, amount: string, balance: number) =>
      `${day.padEnd(14)}${words.padEnd(30)}${amount}${`${money(balance)}${isMarked ? ' CR' : ''}`.padStart(22)}`;
    const rows = lines.map(({ day, amount, balance }) =>
      row(printDay(day.slice(-2)), 'PUMA 500L @ 3,200', printAmount(amount), balance),
    );
    const first = lines[0] ?? { amount: 0, balance: 0 };
    const opening = row('', 'Balance b/f', ' '.repeat(sides.length), first.balance - first.amount);
    const inOrder = hasOpening ? [opening, ...rows] : rows;
    const sumOf = (side: number) =>
      money(lines.reduce((sum, { amount }) => (amount * side > 0 ? sum + amount : sum), 0));
    const read = readStatementRows(
      [
        'Statement period 01/03/2026 to 31/03/2026',
        `${'Date'.padEnd(14)}${'Details'.padEnd(30)}${sides}${'Balance'.padStart(22)}`,
        ...(isNewestFirst ? inOrder.reverse() : inOrder),
        ...foot(sumOf(-1), sumOf(1)),
        'Thank you for banking with us',
      ].map((line) => [line]),
    );
    const moved = read.lines.map(({ day, movement }) => `${day} ${movement.is === 'moved' ? movement.amount : '?'}`);
    const asPrinted = isNewestFirst ? moved.reverse() : moved;
    expect([seed, ...asPrinted]).toEqual([seed, ...lines.map(({ day, amount }) => `${day} ${amount}`)]);
  }
});

/** Where the words stand that tell what a line was: in lines of their own, or behind the balance. */
const PLACES: Ways<(words: string, figures: string) => readonly string[]> = [
  (words, figures) => [words, figures],
  (words, figures) => [figures, words],
  (words, figures) => [`${figures}  ${words}`],
];

test('the words of a printed line stay with its figures, wherever they stand', () => {
  for (let seed = 1; seed <= 150; seed += 1) {
    const roll = dice(seed);
    const lines = month(roll);
    const at = roll(PLACES.length);
    const wordsOf = (amount: number) => (amount < 0 ? 'CASH WITHDRAWAL OFFICE' : 'CASH DEPOSIT SALES');
    const printed = lines.flatMap(({ day, amount, balance }) => {
      const sides = amount < 0 ? inSides(money(amount), '') : inSides('', money(amount));
      const figures = `${day.slice(-2)}/03/2026${sides}${money(balance).padStart(20)}`;
      return (PLACES[at] ?? PLACES[0])(wordsOf(amount), figures);
    });
    const headings = `Date      ${inSides('Withdrawals', 'Deposits')}${'Balance'.padStart(20)}  Particulars`;
    const first = lines[0] ?? { amount: 0, balance: 0 };
    const opening = `${''.padEnd(46)}${money(first.balance - first.amount).padStart(20)}  Brought forward`;
    const read = readStatementRows(
      ['BANK STATEMENT MARCH', ...(at === 2 ? [headings, opening] : []), ...printed].map((line) => [line]),
    );
    const told = read.lines.map(({ narration, movement }) => [movement.is === 'moved' && movement.amount, narration]);
    expect([seed, ...told]).toEqual([seed, ...lines.map(({ amount }) => [amount, wordsOf(amount)])]);
  }
});
