/*
 * Makes up 300 months from seeds, prints each in one of several bank styles and expects
 * readStatementRows to give back the same days and signed amounts. The dice decide both the month
 * and its style, so a seed repeats its case exactly as long as the order of the rolls stays the
 * same.
 */
import { readStatementRows } from './readStatement';

/** Random numbers that are the same for the same seed. */
function dice(seed: number) {
  let state = seed * 7919 + 17;
  return (sides: number) => {
    // The product stays below 2^53, so it is exact and the numbers are the same on every machine.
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

/** A month with many equal amounts, and days on which they cancel out. */
function month(roll: (sides: number) => number): readonly Line[] {
  let [balance, date] = [5_000_000 + 1000 * roll(900), 1];
  return Array.from({ length: 4 + roll(30) }, () => {
    // The roll adds 0, 0, 0, 1 or 2 days, so several lines often share a day, and the days never
    // run backwards.
    date = Math.min(28, date + Math.max(0, roll(5) - 2));
    const size = AMOUNTS[roll(AMOUNTS.length)] ?? 1000 * roll(900);
    // Money goes out only above 2,000,000 and by 1,000,000 at most, so the account is never
    // overdrawn.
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
      // Without separate debit and credit columns only the balance tells the direction, so each
      // line keeps its own.
      if (isUnsigned || ofDay === 0) return line.balance;
      // With 1, each line shows the closing balance of its day; with 2, only the last line of the
      // day does.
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
    // The seed stands in both lists so that a failure shows which month to repeat.
    expect([seed, ...asPrinted]).toEqual([seed, ...lines.map(({ day, amount }) => `${day} ${amount}`)]);
  }
});
