import type { FigureRole } from './figureRoles';
import { figuresIn } from './printedFigures';

const PAID_ROLES: readonly (FigureRole | undefined)[] = ['moved', 'advance', 'handed'];
const LEFT_ROLES: readonly (FigureRole | undefined)[] = ['due', 'balance'];
/** Anything else may be the price: "Escort fee", "Agreed price", "Bei", "To pay". */
const NO_PRICE: readonly (FigureRole | undefined)[] = [...PAID_ROLES, 'balance', 'off', 'tax'];

/** "Agreed price 310,000, paid now 100,000, balance 210,000": what was paid of the whole, where the three agree. */
export function paidOfTotal(text: string): { readonly whole: number; readonly part: number } | undefined {
  const figures = figuresIn(text).filter(({ amount }) => amount > 0);
  const amountsOf = (roles: readonly (FigureRole | undefined)[]) =>
    figures.flatMap(({ role, amount }) => (roles.includes(role) ? amount : []));
  const [left, paid] = [LEFT_ROLES, PAID_ROLES].map(amountsOf);
  return figures
    .filter(({ role }) => !NO_PRICE.includes(role))
    .flatMap(({ amount: whole }) => (paid ?? []).map((part) => ({ whole, part })))
    .find(({ whole, part }) => left?.includes(whole - part));
}
