import type { LineBalanceFinding } from './checkRunningBalance';
import { columnFigures, type FigureLine, type MoneyDirection, type StatementFigure } from './figureLine';

/** How the lines that the balance has proven use a column. */
interface Uses {
  into: number;
  out: number;
  /** Another figure on the line was the amount. */
  beside: number;
  /** The figure was a fee, in addition to a larger amount. */
  fee: number;
  /** The money went in the direction that the column says, or (`turned`) in the opposite one. */
  asTold: number;
  turned: number;
}

const NONE: Uses = { into: 0, out: 0, beside: 0, fee: 0, asTold: 0, turned: 0 };

/** True for serial numbers and other balances. */
const isBeside = ({ into, out, beside, fee }: Uses) => into + out + fee === 0 && beside > 0;
const isFee = ({ into, out, fee }: Uses) => into + out === 0 && fee > 0;
const turned = (side: MoneyDirection): MoneyDirection => (side === 1 ? -1 : 1);
const directionOf = ({ into, out }: Uses): MoneyDirection => (into > 0 === out > 0 ? 0 : into > 0 ? 1 : -1);

function usesOf(lines: readonly FigureLine[], told: readonly LineBalanceFinding[]): ReadonlyMap<number, Uses> {
  const uses = new Map<number, Uses>();
  for (const [at, line] of lines.entries()) {
    const proven = told[at];
    if (proven?.is !== 'moved') continue;
    const figures = columnFigures(line);
    const hasMoved = (size: number) => Math.abs(size - Math.abs(proven.amount)) < 1;
    const isOne = figures.some(({ size }) => hasMoved(size));
    const most = Math.max(...figures.map(({ size }) => size));
    const hasFee = !isOne && hasMoved(figures.reduce((sum, { size }) => sum + size, 0));
    for (const { column, size, side } of figures) {
      const use = uses.get(column) ?? { ...NONE };
      if (hasFee && size < most) use.fee += 1;
      else if (hasFee || hasMoved(size)) {
        use[proven.amount > 0 ? 'into' : 'out'] += 1;
        if (side !== 0) use[side === Math.sign(proven.amount) ? 'asTold' : 'turned'] += 1;
      } else if (isOne) use.beside += 1;
      uses.set(column, use);
    }
  }
  return uses;
}

/** Learns from proven lines what the columns mean, even if their headings are unknown. */
export function inferColumnDirections(
  lines: readonly FigureLine[],
  told: readonly LineBalanceFinding[],
): readonly FigureLine[] {
  const uses = usesOf(lines, told);
  const usesIn = (column: number) => uses.get(column) ?? NONE;
  const columns = [...new Set(lines.flatMap((line) => columnFigures(line).map(({ column }) => column)))];
  const moving = columns.filter((column) => !isBeside(usesIn(column)) && !isFee(usesIn(column)));
  /** If each line fills only one of two columns, these are money in and money out. */
  const areApart =
    moving.length === 2 &&
    lines.every((line) => columnFigures(line).filter(({ column }) => moving.includes(column)).length < 2);

  const isTurned = ({ turned: against, asTold }: Uses) => against > 1 && asTold === 0;
  const headed = moving.filter((column) => usesIn(column).turned + usesIn(column).asTold > 0);
  const areTurned = headed.length > 0 && headed.every((column) => isTurned(usesIn(column)));

  function sideOf(column: number, told: MoneyDirection): MoneyDirection {
    const own = usesIn(column);
    const direction = directionOf(own);
    // In the company's own books, "Debit" is money in. "Credit" is then money out, unless a line proves otherwise.
    if (told !== 0) return isTurned(own) || (areTurned && !headed.includes(column)) ? turned(told) : told;
    const others = moving.filter((other) => other !== column).map((other) => directionOf(usesIn(other)));
    const against = others.find((other) => other !== 0 && other !== direction) ?? 0;
    // A single column has money in and money out, even if all lines so far went the same way.
    if (direction !== 0) return against !== 0 || areApart ? direction : 0;
    return areApart && own.into + own.out === 0 && against !== 0 ? turned(against) : 0;
  }

  const sides = new Map(columns.map((column) => [column, ([-1, 0, 1] as const).map((told) => sideOf(column, told))]));
  const timesMoved = ({ column }: StatementFigure) => usesIn(column).into + usesIn(column).out;
  return lines.map((line) => ({
    ...line,
    figures: line.figures
      .flatMap((figure) => {
        if (figure.isInText) return figure;
        const side = sides.get(figure.column)?.[figure.side + 1] ?? figure.side;
        const use = usesIn(figure.column);
        return isBeside(use) ? [] : { ...figure, side, ...(isFee(use) && { isFee: true }) };
      })
      // Puts the most likely amount first, such as "net" before "gross".
      .toSorted((a, b) => timesMoved(b) - timesMoved(a)),
  }));
}
