import { wrapped } from '@/core/text/wrapped';

import { costKindIn } from '@/records/expenses/costKind';
import type { FigureRole } from './figureRoles';
import { figuresIn, type PrintedFigure } from './printedFigures';

const PAID_ROLES: readonly (FigureRole | undefined)[] = ['moved', 'advance', 'handed'];
/** "Less: advance received from driver", but "less: discount for advance payment" */
const DISCOUNT = /\b(?:disc(?:ount)?|rebate|punguzo)\b/i;
const LEFT_ROLES: readonly (FigureRole | undefined)[] = ['due', 'balance'];
/** Anything else may be the price: "Escort fee", "Agreed price", "Bei", "To pay". */
const NO_PRICE: readonly (FigureRole | undefined)[] = [...PAID_ROLES, 'balance', 'off', 'tax'];
const MAY_BE_PAID: readonly (FigureRole | undefined)[] = [undefined, ...PAID_ROLES];
const PRICES: readonly (FigureRole | undefined)[] = ['total', 'product', 'fee'];
const PAID_OF_PRICE: readonly (FigureRole | undefined)[] = [...MAY_BE_PAID, 'amount', 'given', 'unclear'];

interface PartOfWhole {
  readonly whole: number;
  /** All that was paid of it so far. */
  readonly part: number;
  /** Of several payments, the one that the paper is written for. */
  readonly last?: number;
}

/** "Limit 3,000,000, umetuma 200,000, salio 2,800,000", "deposit 9,000,000, diesel 1,200,000, balance 7,800,000" */
const WAS_THERE = /\b(?:limit|kikomo|deposit|float|prepaid|amana|mwanzo)\b/i;

/** On its line, or above it in a narrow column */
export function labelOf({ line }: PrintedFigure, lines: readonly string[]): string {
  const own = lines[line - 1] ?? '';
  return /[a-z]{3}/i.test(own) ? own : (lines[line - 2] ?? '');
}

/**
 * "Bei ya kazi 650,000", "Amelipa (advance) 300,000", "Baki 350,000" below each other: one label is enough, whatever the others
 * are called. With the whole once more below them, they are the lines of a sum.
 */
function isSubtracted(
  figures: readonly PrintedFigure[],
  whole: PrintedFigure,
  part: PrintedFigure,
  left: PrintedFigure,
): boolean {
  const start = figures.indexOf(whole);
  const isBelow = Math.min(figures.indexOf(part), figures.indexOf(left)) > start;
  // "Value 500,000, levy 15,000, net pay 485,000": only below a total, whatever stands between them was paid.
  // "Balance b/f 9,430,000, total 9,430,000, this cheque 560,000, balance c/f 8,870,000": so much an account has had.
  const isPrice = PRICES.includes(whole.role) && figures.slice(0, start).every(({ role }) => role !== 'balance');
  const mayBePaid = isPrice ? PAID_OF_PRICE : MAY_BE_PAID;
  const isRest = left.role === 'balance' && !part.isTakenOff && mayBePaid.includes(part.role);
  const isLabelled =
    (whole.role === 'total' && LEFT_ROLES.includes(left.role) && !part.role && !part.isTakenOff) ||
    isRest ||
    (!left.role && (part.role === 'moved' || part.role === 'advance') && figures[start + 2] === left);
  const isSumBelow = figures.some(
    ({ amount, line }) => amount === whole.amount && line > Math.max(part.line, left.line),
  );
  return isBelow && isLabelled && !isSumBelow;
}

const TELLS_PAYMENT = new RegExp(
  wrapped`
    (?<!\p{L})(?:
      paid|payments?|advance|deposit|received|instal?lments?|malipo|kianzio|awamu|awali|(?:a|tu|wa|i|u|ni)(?:me|li)(?:yo)?lip\p{L}+
    )(?!\p{L})
  `,
  'iu',
);
/** "Balance: NIL", "Baki: hakuna", "PAID IN FULL" */
const NOTHING_LEFT =
  /\b(?:bal(?:ance)?|salio|baki|deni|due|outstanding)\b(?:\s+due)?[^\p{L}\d\n]*(?:nil|none|zero|hakuna|0(?:[.,]0+)?|-+)?(?:\s*\/=)?[^\p{L}\d\n]*$|\b(?:paid|settled) in full\b|\bfully paid\b|\b(?:ime)?lipwa (?:yote|kamili)\b/imu;

/** "350,000. Advance received 27/12: 100,000. Paid today: 250,000. Balance: NIL": however often it was paid for. */
function paidInParts(figures: readonly PrintedFigure[], lines: readonly string[]): PartOfWhole | undefined {
  const isPayment = (figure: PrintedFigure) =>
    !LEFT_ROLES.includes(figure.role) && figure.role !== 'total' && TELLS_PAYMENT.test(lines[figure.line - 1] ?? '');
  const start = figures.findIndex(isPayment);
  const end = figures.findIndex((figure, at) => at > start && !isPayment(figure));
  const payments = figures.slice(start, end < 0 ? undefined : end);
  const left = end < 0 ? undefined : figures[end];
  const last = payments.at(-1)?.amount;
  if (start < 1 || payments.length < 2 || !last) return undefined;
  const part = payments.reduce((sum, { amount }) => sum + amount, 0);
  const isLeft = left !== undefined && LEFT_ROLES.includes(left.role);
  const whole = part + (isLeft ? left.amount : 0);
  const isPrinted = figures.slice(0, start).some(({ amount, role }) => amount === whole && !NO_PRICE.includes(role));
  return isPrinted && (isLeft || NOTHING_LEFT.test(lines.join('\n'))) ? { whole, part, last } : undefined;
}

/** "Agreed price 310,000, paid now 100,000, balance 210,000": what was paid of the whole, where the three agree. */
export function paidOfTotal(text: string): PartOfWhole | undefined {
  const figures = figuresIn(text).filter(({ amount }) => amount > 0);
  const printed = new Set(figures.map(({ amount }) => amount));
  const lines = text.split(/[\n\f]/);
  const isBought = (part: PrintedFigure) => costKindIn(labelOf(part, lines)) !== null;
  const isPayment = (part: PrintedFigure) => {
    const label = labelOf(part, lines);
    return (
      PAID_ROLES.includes(part.role) || (part.role === 'off' && TELLS_PAYMENT.test(label) && !DISCOUNT.test(label))
    );
  };
  const isPaid = (whole: PrintedFigure, part: PrintedFigure, left: PrintedFigure) =>
    // "Balance due", below what came and went, is no price.
    !(whole.role === 'due' && figures.indexOf(whole) > figures.indexOf(part)) &&
    !WAS_THERE.test(labelOf(whole, lines)) &&
    ((isPayment(part) && LEFT_ROLES.includes(left.role)) ||
      (isSubtracted(figures, whole, part, left) && !isBought(part)));
  const inParts = paidInParts(figures, lines);
  if (inParts) return inParts;
  return figures
    .filter(({ role }) => !NO_PRICE.includes(role))
    .flatMap((whole) => figures.map((part) => ({ whole, part, rest: whole.amount - part.amount })))
    .filter(({ whole, part, rest }) => {
      // "Total 310, paid 200, balance 10": a photo has lost the first digit of what is left.
      const isRest = ({ amount, role }: PrintedFigure) =>
        amount === rest || (role === 'balance' && !printed.has(rest) && `${rest}`.slice(1) === `${amount}`);
      return figures.some((left) => isRest(left) && isPaid(whole, part, left));
    })
    .map(({ whole, part }) => ({ whole: whole.amount, part: part.amount }))[0];
}
