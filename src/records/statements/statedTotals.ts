import type { FigureLine } from './figureLine';
import type { Movement } from './settleLines';

const CENT = 0.011;

const sumOf = (movements: readonly Movement[], side: 1 | -1) =>
  movements.reduce((sum, movement) => {
    const amount = movement.is === 'moved' ? movement.amount * side : 0;
    return amount > 0 ? sum + amount : sum;
  }, 0);

/** Which way the money went, when the figures have what came in and what went out in all; 0 where both ways fit, or none. */
function sideIn(figures: readonly number[], [into, out]: readonly [number, number], size: number): number {
  const has = (amount: number) => figures.some((figure) => Math.abs(figure - amount) < CENT);
  const cameIn = has(into + size) && has(out);
  const wentOut = has(out + size) && has(into);
  return cameIn === wentOut ? 0 : cameIn ? 1 : -1;
}

/** The one line that neither balance nor columns tell, often the first of the file: its totals of both sides may. */
export function toldByTotals(
  lines: readonly FigureLine[],
  movements: readonly Movement[],
  head: readonly number[],
): readonly Movement[] {
  const [at = -1, another] = movements.flatMap(({ is }, place) => (is === 'open' ? place : []));
  const open = movements[at];
  if (open?.is !== 'open' || open.fee || another !== undefined) return movements;
  const sides = new Set<number>();
  const look = (figures: readonly number[], part: readonly Movement[]) =>
    sides.add(sideIn(figures, [sumOf(part, 1), sumOf(part, -1)], open.size));
  look(head, movements);
  // Of the page, or of all.
  let start = 0;
  for (const [place, { hasOwnDay, figures, balance }] of lines.entries()) {
    const sizes = [...figures.map(({ size }) => size), ...(balance === null ? [] : [Math.abs(balance)])];
    if (hasOwnDay || sizes.length !== 2) continue;
    for (const from of new Set([0, start])) {
      if (from <= at && at < place) look(sizes, movements.slice(from, place));
    }
    start = place + 1;
  }
  sides.delete(0);
  const [side, other] = sides;
  if (side === undefined || other !== undefined) return movements;
  return movements.with(at, { is: 'moved', amount: side * open.size, by: 'columns' });
}
