/** Rows from `start` up to, but not including, `end`. */
export interface RowRange {
  readonly start: number;
  readonly end: number;
}

/** What a row is taken to measure before it was drawn. */
const FIRST_GUESS = 96;

/**
 * Where each row of a long list stands, although only those in sight are ever drawn. The guess for rows that
 * were never drawn is made once: were it to change, everything below them would jump.
 */
export interface RowPlaces {
  /** Gives back by how much the row is higher than it was taken to be. */
  measure(key: string, height: number): number;
  /** The upper edge of each row, and behind the last one the height of all. */
  tops(keys: readonly string[]): readonly number[];
}

export function createRowPlaces(): RowPlaces {
  const heights = new Map<string, number>();
  let guess: number | null = null;
  const heightOf = (key: string) => heights.get(key) ?? guess ?? FIRST_GUESS;
  let known: { readonly keys: readonly string[]; readonly tops: readonly number[] } | null = null;
  return {
    measure(key, height) {
      const growth = height - heightOf(key);
      if (heights.get(key) !== height) known = null;
      heights.set(key, height);
      return growth;
    },
    tops(keys) {
      if (known?.keys === keys) return known.tops;
      if (heights.size > 0) guess ??= average([...heights.values()]);
      const tops = [0];
      for (const [index, key] of keys.entries()) {
        tops.push((tops[index] ?? 0) + heightOf(key));
      }
      known = { keys, tops };
      return tops;
    },
  };
}

function average(numbers: readonly number[]): number {
  return numbers.reduce((sum, number) => sum + number, 0) / numbers.length;
}

/** The rows that touch the stretch between two heights. */
export function rowsBetween(tops: readonly number[], from: number, to: number): RowRange {
  const count = tops.length - 1;
  const start = Math.min(lastAtOrAbove(tops, from), Math.max(0, count - 1));
  return { start, end: Math.min(count, lastAtOrAbove(tops, Math.max(from, to)) + 1) };
}

function lastAtOrAbove(tops: readonly number[], height: number): number {
  let low = 0;
  let high = tops.length - 1;
  while (low < high) {
    const middle = Math.ceil((low + high) / 2);
    if ((tops[middle] ?? 0) <= height) low = middle;
    else high = middle - 1;
  }
  return low;
}

export function holdsRange(outer: RowRange, inner: RowRange): boolean {
  return outer.start <= inner.start && outer.end >= inner.end;
}
