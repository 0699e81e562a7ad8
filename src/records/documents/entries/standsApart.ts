interface Line {
  /** 0 for none. */
  readonly amount: number;
  readonly saysSum: boolean;
}

/** The places of the lines that cost something: what they come to is none of them, whatever it is called. */
export function placesOfCosts(lines: readonly Line[]): readonly number[] {
  const costs: number[] = [];
  let sum = 0;
  for (const [at, { amount, saysSum }] of lines.entries()) {
    if (amount === 0 || saysSum || (costs.length > 1 && Math.abs(amount - sum) < 1)) continue;
    sum += amount;
    costs.push(at);
  }
  return costs;
}

/**
 * "T 160 DXJ" or "19 Okt", in a row of its own, is said of the lines below it up to the next one, or of the one above it:
 * the same way in all of a file. Where such rows and the lines take turns, the first and the last of them show which. Tells
 * what is said of the line at a place, and nothing of any line where it may be either.
 */
export function heldApart<Value>(
  lines: readonly number[],
  apart: readonly (Value | undefined)[],
): (line: number) => Value | undefined {
  const own = new Set(lines);
  const places = apart.flatMap((value, at) => (value === undefined || own.has(at) ? [] : at));
  const [first = 0, last = 0] = [lines[0], lines.at(-1)];
  const [isFirst, isLast] = [places.some((at) => at < first), places.some((at) => at > last)];
  const takeTurns = lines.every(
    (line, at) => at === 0 || places.filter((place) => place < line && place > (lines[at - 1] ?? 0)).length === 1,
  );
  if (takeTurns ? isFirst === isLast : isLast && !isFirst) return () => undefined;
  return takeTurns && isLast
    ? (line) => apart[places.find((at) => at > line) ?? -1]
    : (line) => apart[places.findLast((at) => at < line) ?? -1];
}
