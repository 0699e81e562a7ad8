import type { FigureRole } from './figureRoles';
import { figuresIn } from './printedFigures';

const PAID_ROLES: readonly (FigureRole | undefined)[] = ['moved', 'advance', 'handed'];
const LEFT_ROLES: readonly (FigureRole | undefined)[] = ['due', 'balance'];

const WHOLE_ROLES: readonly (FigureRole | undefined)[] = ['total', 'net'];

/** "Total 310,000, advance paid 100,000, balance due 210,000": what was paid of the whole, where the three agree. */
export function paidOfTotal(text: string): { readonly whole: number; readonly part: number } | undefined {
  const figures = figuresIn(text);
  const amountsOf = (roles: readonly (FigureRole | undefined)[]) =>
    figures.flatMap(({ role, amount }) => (roles.includes(role) && amount > 0 ? amount : []));
  const [left, paid] = [LEFT_ROLES, PAID_ROLES].map(amountsOf);
  return amountsOf(WHOLE_ROLES)
    .flatMap((whole) => (paid ?? []).map((part) => ({ whole, part })))
    .find(({ whole, part }) => left?.includes(whole - part));
}
