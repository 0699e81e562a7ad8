import { type LineMovement, readTotalDirection } from './determineLineMovements';
import type { FigureLine } from './figureLine';

const CENT = 0.011;

const sumOf = (movements: readonly LineMovement[], side: 1 | -1) =>
  movements.reduce((sum, movement) => {
    const amount = movement.is === 'moved' ? movement.amount * side : 0;
    return amount > 0 ? sum + amount : sum;
  }, 0);

/** The direction of an amount, if only one direction fits the printed totals of money in and money out. Otherwise 0. */
function sideIn(figures: readonly number[], [into, out]: readonly [number, number], size: number): number {
  const has = (amount: number) => figures.some((figure) => Math.abs(figure - amount) < CENT);
  const cameIn = has(into + size) && has(out);
  const wentOut = has(out + size) && has(into);
  return cameIn === wentOut ? 0 : cameIn ? 1 : -1;
}

/** If a single line is still open, often the first, the printed totals may tell its direction. */
export function resolveUnclearLineByTotals(
  lines: readonly FigureLine[],
  movements: readonly LineMovement[],
  head: readonly number[],
): readonly LineMovement[] {
  const [at = -1, another] = movements.flatMap(({ is }, place) => (is === 'open' ? place : []));
  const open = movements[at];
  if (open?.is !== 'open' || open.fee || another !== undefined) return movements;
  const sides = new Set<number>();
  const look = (figures: readonly number[], part: readonly LineMovement[]) =>
    sides.add(sideIn(figures, [sumOf(part, 1), sumOf(part, -1)], open.size));
  look(head, movements);
  // A total may be for a page or for all lines.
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

/** With more lines than this, some combination fits any total. */
const MOST_OPEN = 14;

/** Finds the direction of lines by "Total withdrawals" or "Total deposits", if only one combination fits. */
export function resolveDirectionsByTotals(
  lines: readonly FigureLine[],
  movements: readonly LineMovement[],
): readonly LineMovement[] {
  const open = movements.flatMap((movement, at) =>
    movement.is === 'open' && movement.lacksSide ? { ...movement, at } : [],
  );
  const totals = lines.flatMap((line) => {
    const side = readTotalDirection(line);
    return side === 0 ? [] : { side, size: line.figures[0]?.size ?? 0 };
  });
  if (open.length === 0 || open.length > MOST_OPEN || totals.length === 0) return movements;
  const [into, out] = [sumOf(movements, 1), sumOf(movements, -1)];
  const all = open.reduce((sum, { size }) => sum + size, 0);
  const found: number[] = [];
  for (let choice = 0; choice < 2 ** open.length && found.length < 2; choice += 1) {
    const cameIn = open.reduce((sum, { size }, place) => (choice & (1 << place) ? sum + size : sum), 0);
    const fits = ({ side, size }: (typeof totals)[number]) =>
      Math.abs(size - (side === 1 ? into + cameIn : out + all - cameIn)) < CENT;
    if (totals.every(fits)) found.push(choice);
  }
  const [choice, another] = found;
  if (choice === undefined || another !== undefined) return movements;
  return open.reduce<readonly LineMovement[]>(
    (told, { at, size }, place) =>
      told.with(at, { is: 'moved', amount: choice & (1 << place) ? size : -size, by: 'columns' }),
    movements,
  );
}
