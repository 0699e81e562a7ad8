import { hasSameEntries } from '@/core/json/hasSameEntries';

/** Rows from `start` up to, but not including, `end`. */
export interface RowRange {
  readonly start: number;
  readonly end: number;
}

/** Assumed height of a row before any row has been drawn. */
const FIRST_GUESS = 96;

/**
 * Positions of all rows of a long list, although only some are drawn. The height of the others is estimated only once,
 * because a new estimate would move everything below them.
 */
export interface RowPositions {
  /** Returns the previous array if the keys are the same, so that a redraw doesn't count as a change. */
  steady(keys: readonly string[]): readonly string[];
  /** Returns how much higher the drawn row is than expected. */
  measure(keys: readonly string[], index: number, height: number): number;
  /** Position of each row's upper edge, followed by the height of the whole list. */
  tops(keys: readonly string[]): Float64Array;
}

export function createRowPositions(): RowPositions {
  const heights = new Map<string, number>();
  let guess: number | null = null;
  const heightOf = (key: string) => heights.get(key) ?? guess ?? FIRST_GUESS;
  let known: { readonly keys: readonly string[]; readonly tops: Float64Array } | null = null;
  return {
    steady: (keys) => (known && hasSameEntries(known.keys, keys) ? known.keys : keys),
    measure(keys, index, height) {
      const key = keys[index] ?? '';
      const growth = height - heightOf(key);
      heights.set(key, height);
      if (guess === null || known?.keys !== keys) known = null;
      else if (growth !== 0) shift(known.tops.subarray(index + 1), growth);
      return growth;
    },
    tops(keys) {
      if (known?.keys === keys) return known.tops;
      if (heights.size > 0) guess ??= average([...heights.values()]);
      const tops = new Float64Array(keys.length + 1);
      let top = 0;
      keys.forEach((key, index) => {
        top += heightOf(key);
        tops[index + 1] = top;
      });
      known = { keys, tops };
      return tops;
    },
  };
}

function shift(tops: Float64Array, by: number): void {
  for (let index = 0; index < tops.length; index += 1) tops[index] = (tops[index] ?? 0) + by;
}

function average(numbers: readonly number[]): number {
  return numbers.reduce((sum, number) => sum + number, 0) / numbers.length;
}

/** The rows that are at least partly between two positions. */
export function findRowsBetween(tops: ArrayLike<number>, from: number, to: number): RowRange {
  const count = tops.length - 1;
  const start = Math.min(lastAtOrAbove(tops, from), Math.max(0, count - 1));
  return { start, end: Math.min(count, lastAtOrAbove(tops, Math.max(from, to)) + 1) };
}

function lastAtOrAbove(tops: ArrayLike<number>, height: number): number {
  let low = 0;
  let high = tops.length - 1;
  while (low < high) {
    const middle = Math.ceil((low + high) / 2);
    if ((tops[middle] ?? 0) <= height) low = middle;
    else high = middle - 1;
  }
  return low;
}

export function containsRange(outer: RowRange, inner: RowRange): boolean {
  return outer.start <= inner.start && outer.end >= inner.end;
}

/** One range that covers both. Null if there are other rows between them. */
export function joinRanges(a: RowRange, b: RowRange): RowRange | null {
  if (a.start > b.end || b.start > a.end) return null;
  return { start: Math.min(a.start, b.start), end: Math.max(a.end, b.end) };
}
