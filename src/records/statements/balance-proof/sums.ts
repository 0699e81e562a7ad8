import type { Figure } from '@/records/statements/figureLine';

/** What some rows come to, of a statement as of a list of costs. */
export interface Sum {
  /** What came in, or was paid for something. */
  readonly into: number;
  /** What went out, or came back. */
  readonly out: number;
  readonly qty: number;
  readonly ins: number;
  readonly outs: number;
}

export const NO_SUM: Sum = { into: 0, out: 0, qty: 0, ins: 0, outs: 0 };
const CENT = 0.011;

export function added(sum: Sum, amount: number, qty = 0): Sum {
  return amount > 0
    ? { ...sum, into: sum.into + amount, ins: sum.ins + 1, qty: sum.qty + qty }
    : { ...sum, out: sum.out - amount, outs: sum.outs + 1, qty: sum.qty + qty };
}

export const countOf = ({ ins, outs }: Sum) => ins + outs;

/** Is the figure as much as all of these rows, or as those of one side? */
export function isSumOf({ into, out }: Sum, size: number, tolerance = CENT): boolean {
  return [into, out, into + out, into - out, out - into].some((sum) => Math.abs(sum - size) < tolerance);
}

const LEAST_LINES = 3;
const isSame = (one: number, other: number) => Math.abs(one - other) < CENT;

/** What a figure may sum up: all lines above it, those since the last sum, or those of its day. */
export function sumsAbove() {
  let [all, sinceSum, ofDay, lastDay] = [NO_SUM, NO_SUM, NO_SUM, ''];
  return {
    startDay(day: string): void {
      if (day !== lastDay) ofDay = NO_SUM;
      lastDay = day;
    },
    add(amount: number): void {
      [all, sinceSum, ofDay] = [added(all, amount), added(sinceSum, amount), added(ofDay, amount)];
    },
    startAnew(): void {
      sinceSum = NO_SUM;
    },
    /** Where the balance proves that nothing moved: any sum, also of a single line. */
    includes: (size: number) => [all, sinceSum, ofDay].some((sum) => isSumOf(sum, size)),
    /** "Day total" below the only line of its day. */
    includesOfDay: (size: number) => isSumOf(ofDay, size),
    /** Of so many lines since the last sum that it is hardly a chance. */
    sumsUpSection: ({ size, side }: Figure) =>
      (side === 1 && sinceSum.ins >= LEAST_LINES && isSame(sinceSum.into, size)) ||
      (side === -1 && sinceSum.outs >= LEAST_LINES && isSame(sinceSum.out, size)),
    /** Of several lines, in the column of their sum. */
    includesOfMany: ({ size, side }: Figure) =>
      [all, sinceSum, ofDay].some(
        ({ into, out, ins, outs }) =>
          (side !== -1 && ins > 1 && isSame(into, size)) || (side !== 1 && outs > 1 && isSame(out, size)),
      ),
  };
}

/** What sums up the whole file stands at one of its ends, with the newest line first also above the others. */
export function sumsOfAll(amounts: readonly number[]) {
  const sum = amounts.reduce<Sum>((all, amount) => added(all, amount), NO_SUM);
  const isHalf = (whole: number, count: number, size: number) => count > LEAST_LINES && isSame(whole, 2 * size);
  return {
    includes: (size: number) => isSumOf(sum, size),
    /** Of all others: it is itself among the amounts. */
    includesOfOthers: ({ size, side }: Figure) =>
      (side === 1 && isHalf(sum.into, sum.ins, size)) || (side === -1 && isHalf(sum.out, sum.outs, size)),
  };
}
