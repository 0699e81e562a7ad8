import { areWorthAlike } from '@/core/money/aboutWorth';

import { amountInWords } from '@/records/documents/amounts/amountInWords';
import type { PaidAmount } from '@/records/documents/amounts/paidAmount';
import { figuresIn, type PrintedFigure } from '@/records/documents/amounts/printedFigures';
import { stemsOf } from './wordsOnPaper';

/** One of the amounts on a paper, and what may speak for or against its being the one that the paper is about. */
export interface SignedAmount {
  readonly amount: number;
  readonly signs: ReadonlySet<string>;
  /** The same money in another currency. */
  readonly worth: readonly number[];
  /** Two lines have it: no photo spoils both in the same way. */
  readonly isRepeated?: true;
}

/** A list with more figures is no paper of a single payment. */
const MOST_AMOUNTS = 60;
/** "72,033.90" is printed as 72,034, too. */
const isSame = (one: number, other: number) => Math.abs(one - other) < 1;

/** How an amount adds up with others, and what these are called: "total = net + tax". */
function sumsWith(amount: number, figures: readonly PrintedFigure[]): readonly string[] {
  const called = new Map(figures.map((figure) => [figure.amount, figure.role ?? 'unnamed']));
  const others = [...called.keys()].filter((other) => !isSame(other, amount));
  return others.flatMap((one) => {
    const rest = others.find((other) => other !== one && isSame(one + other, amount));
    const whole = one < amount ? undefined : others.find((other) => isSame(amount + one, other));
    const smaller = others.find((other) => other !== one && isSame(amount + other, one));
    return [
      ...(rest ? ['adds up', `is ${[called.get(one), called.get(rest)].toSorted().join(' and ')}`] : []),
      ...(whole || smaller ? ['is part'] : []),
      ...(smaller ? [`with ${called.get(smaller)} is ${called.get(one)}`] : []),
    ];
  });
}

export const OPINION = 'rules: ';

/** What the reader by rules makes of the paper. */
function opinionOn(amount: number, { paid, isGuessed, isProven, oneOf = [] }: PaidAmount): string {
  if (paid !== undefined)
    return `${OPINION}${isSame(paid, amount) ? (isGuessed ? 'perhaps' : isProven ? 'proven' : 'paid') : 'another'}`;
  const place = oneOf.findIndex((each) => isSame(each, amount));
  return `${OPINION}${place < 0 ? (oneOf.length > 0 ? 'none of those' : 'nothing') : `${place === 0 ? 'first ' : ''}of several`}`;
}

function signsOfPlace(figure: PrintedFigure, lines: readonly string[]): readonly string[] {
  const { role = 'nothing', currency, line, isNamed, isItem, isTakenOff, isHardlySeen } = figure;
  const beside = new Set(stemsOf(lines[line]));
  const isAlone = beside.size === 0;
  const [above, below] = [line - 1, line + 1].map((each) => [...new Set(stemsOf(lines[each]))]);
  return [
    `called ${role}`,
    currency === undefined ? 'no currency' : currency === 'TZS' ? 'shillings' : 'other money',
    ...(isNamed ? ['named'] : []),
    ...(isItem ? ['item'] : []),
    ...(isTakenOff ? ['taken off'] : []),
    ...(isHardlySeen ? ['hardly seen'] : []),
    ...(isAlone ? ['alone'] : []),
    ...[...beside].map((word) => `beside ${word}`),
    ...(above ?? []).map((word) => `${isAlone ? 'right ' : ''}below ${word}`),
    ...(below ?? []).map((word) => `${isAlone ? 'right ' : ''}above ${word}`),
  ];
}

/** The amounts of a paper, each with all that may tell whether it is the one that was paid. */
export function signsOfAmounts(text: string, read: PaidAmount): readonly SignedAmount[] {
  const lines = text.split(/[\n\f]/);
  const figures = figuresIn(text).filter(({ amount }) => amount > 0);
  const amounts = [...new Set(figures.map(({ amount }) => amount))];
  if (amounts.length > MOST_AMOUNTS) return [];
  const bySize = amounts.toSorted((one, other) => other - one);
  const spelt = amountInWords(text, amounts).amount;
  const worthOf = ({ amount, currency }: PrintedFigure) =>
    figures.flatMap((other) =>
      currency &&
      other.currency &&
      other.currency !== currency &&
      areWorthAlike({ amount, currency }, { amount: other.amount, currency: other.currency })
        ? other.amount
        : [],
    );
  return amounts.map((amount) => {
    const same = figures.filter((figure) => figure.amount === amount);
    const worth = [...new Set(same.flatMap(worthOf))];
    return {
      amount,
      worth,
      ...(new Set(same.map(({ line }) => line)).size > 1 && { isRepeated: true as const }),
      signs: new Set([
        'any',
        `${Math.floor(Math.log10(amount))} digits`,
        `${Math.min(4, bySize.indexOf(amount))} are larger`,
        `${Math.min(3, same.length)} times`,
        amount % 1000 === 0 ? 'thousands' : amount % 100 === 0 ? 'hundreds' : 'odd',
        ...(figures[0]?.amount === amount ? ['first'] : []),
        ...(figures.at(-1)?.amount === amount ? ['last'] : []),
        ...(spelt === null ? [] : [isSame(spelt, Math.floor(amount)) ? 'spelt out' : 'other spelt out']),
        ...(worth.length > 0 ? ['worth another'] : []),
        ...(amounts.some((other) => isSame(other * 1.18, amount)) ? ['with tax'] : []),
        ...(amounts.some((other) => isSame(amount * 1.18, other)) ? ['without tax'] : []),
        ...sumsWith(amount, figures),
        ...same.flatMap((figure) => signsOfPlace(figure, lines)),
        opinionOn(amount, read),
        ...same.map(({ role = 'nothing' }) => `${opinionOn(amount, read)}, called ${role}`),
      ]),
    };
  });
}
