import type { FigureRole } from './figureRoles';
import { figuresIn, type PrintedFigure } from './printedFigures';

const PAID_ROLES: readonly (FigureRole | undefined)[] = ['moved', 'advance', 'handed'];
const LEFT_ROLES: readonly (FigureRole | undefined)[] = ['due', 'balance'];
/** Anything else may be the price: "Escort fee", "Agreed price", "Bei", "To pay". */
const NO_PRICE: readonly (FigureRole | undefined)[] = [...PAID_ROLES, 'balance', 'off', 'tax'];

/** "Jumla 485,000", "Amelipa (advance) 200,000", "Baki 285,000" below each other: whatever the middle one is called, it was paid. */
const isBetween = (whole: PrintedFigure, part: PrintedFigure, left: PrintedFigure) =>
  whole.role === 'total' && !part.role && whole.line < part.line && part.line < left.line;

/** "Agreed price 310,000, paid now 100,000, balance 210,000": what was paid of the whole, where the three agree. */
export function paidOfTotal(text: string): { readonly whole: number; readonly part: number } | undefined {
  const figures = figuresIn(text).filter(({ amount }) => amount > 0);
  const left = figures.filter(({ role }) => LEFT_ROLES.includes(role));
  return figures
    .filter(({ role }) => !NO_PRICE.includes(role))
    .flatMap((whole) => figures.map((part) => ({ whole, part })))
    .filter(({ whole, part }) =>
      left.some(
        (rest) =>
          rest.amount === whole.amount - part.amount &&
          (PAID_ROLES.includes(part.role) || isBetween(whole, part, rest)),
      ),
    )
    .map(({ whole, part }) => ({ whole: whole.amount, part: part.amount }))[0];
}
