import type { FigureRole } from './figureRoles';
import type { PrintedFigure } from './printedFigures';

/** Whole shillings are rounded. */
export function agree(one: number, other: number): boolean {
  return Math.abs(one - other) <= (Math.max(one, other) >= 1000 ? 1 : 0.05);
}

export function sumOf(figures: readonly PrintedFigure[], ...roles: readonly FigureRole[]): number {
  const counted = figures.filter(({ role }) => roles.length === 0 || (role && roles.includes(role)));
  return counted.reduce((sum, { amount }) => sum + amount, 0);
}

/** What the lines above a total come to: a discount is off them. */
function sumOfLines(figures: readonly PrintedFigure[]): number {
  return figures.reduce((sum, { amount, role }) => (role === 'off' ? sum - amount : sum + amount), 0);
}

/** "1 valve 20,000 20,000": for a single piece, its price stands beside what it comes to. */
export function withoutPrices(figures: readonly PrintedFigure[]): readonly PrintedFigure[] {
  const isPrice = ({ role, amount }: PrintedFigure, next?: PrintedFigure) =>
    !role && next !== undefined && !next.role && next.amount === amount;
  return figures.filter((figure, place) => !isPrice(figure, figures[place + 1]));
}

/** The last figures of these that come to a sum. */
export function partsOf(whole: number, above: readonly PrintedFigure[]): readonly PrintedFigure[] {
  const counts = above.map((_, place) => place + 1).slice(1);
  const count = counts.find((each) => agree(sumOfLines(above.slice(-each)), whole));
  return count ? above.slice(-count) : [];
}

/** What stands above it comes to it, or it makes up another figure with one more: "net + tax", "cash - change". */
export function isBorneOut(figure: PrintedFigure, figures: readonly PrintedFigure[]): boolean {
  const { amount } = figure;
  const others = figures.filter((other) => other.amount !== amount);
  const isSum = (one: PrintedFigure, other: PrintedFigure) =>
    one !== other && (agree(one.amount + other.amount, amount) || agree(one.amount + amount, other.amount));
  return (
    partsOf(amount, figures.slice(0, figures.indexOf(figure))).length > 0 ||
    others.some((one) => others.some((other) => isSum(one, other)))
  );
}

const NO_SUM: readonly (FigureRole | undefined)[] = ['off', 'tax', 'name'];

/** Of what an amount is only one part: as long as nothing names it, all of it may have been paid. */
export function sumsAround(part: number, figures: readonly PrintedFigure[]): readonly number[] {
  const others = figures.filter(({ amount, role }) => amount !== part && !NO_SUM.includes(role));
  const isSum = (whole: number) => others.some(({ amount }) => agree(whole - amount, part));
  const wholes = others.filter(({ role }) => role !== 'balance' && role !== 'fee').map(({ amount }) => amount);
  return [...new Set(wholes.filter(isSum))];
}
