import type { StatementFigure } from './figureLine';

interface Sum {
  into: number;
  out: number;
  deposits: number;
  withdrawals: number;
}

const newSum = (): Sum => ({ into: 0, out: 0, deposits: 0, withdrawals: 0 });
const isSame = (one: number, other: number) => Math.abs(one - other) < 0.011;

function add(sum: Sum, amount: number): void {
  sum[amount > 0 ? 'into' : 'out'] += Math.abs(amount);
  sum[amount > 0 ? 'deposits' : 'withdrawals'] += 1;
}

/** The totals that a figure may state: of all lines above it, of those since the last total, or of its day. */
export function createRunningTotals() {
  const sums = [newSum(), newSum(), newSum()];
  const [sinceSum, ofDay] = [1, 2];
  let lastDay = '';
  return {
    startDay(day: string): void {
      if (day !== lastDay) sums[ofDay] = newSum();
      lastDay = day;
    },
    add(amount: number): void {
      for (const sum of sums) add(sum, amount);
    },
    startAnew(): void {
      sums[sinceSum] = newSum();
    },
    /** True for any total, even of a single line. */
    includes: (size: number) => sums.some((sum) => isSumOf(sum, size)),
    /** True for a "Day total", even below the only line of its day. */
    includesOfDay: (size: number) => isSumOf(sums[ofDay] ?? newSum(), size),
    /** True for the total of several lines in the same column. */
    includesOfMany: ({ size, side }: StatementFigure) =>
      sums.some(
        ({ into, out, deposits, withdrawals }) =>
          (side !== -1 && deposits > 1 && isSame(into, size)) || (side !== 1 && withdrawals > 1 && isSame(out, size)),
      ),
  };
}

function isSumOf({ into, out }: Sum, size: number): boolean {
  return [into, out, into + out, into - out, out - into].some((sum) => isSame(sum, size));
}

const LEAST_LINES = 3;

/** Totals of the whole file, which may be above or below its lines. */
export function createFileTotals(amounts: readonly number[]) {
  const sum = newSum();
  for (const amount of amounts) add(sum, amount);
  const isHalf = (whole: number, count: number, size: number) => count > LEAST_LINES && isSame(whole, 2 * size);
  return {
    includes: (size: number) => isSumOf(sum, size),
    /** True for the total of all other amounts. It is itself among them, so their sum is twice as much. */
    includesOfOthers: ({ size, side }: StatementFigure) =>
      (side === 1 && isHalf(sum.into, sum.deposits, size)) || (side === -1 && isHalf(sum.out, sum.withdrawals, size)),
  };
}
