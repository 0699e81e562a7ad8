import type { StatedTotal } from '@/records/documents/expenseFileRow';
import { hasLostDigit, isMisread } from './figureRepairs';
import { partsOf } from './figureSums';
import { paidOfTotal } from './paidOfTotal';
import { figuresIn, LEAST_USUAL, type PrintedFigure } from './printedFigures';

const LEAST_ITEMS = 2;

/** The last figure of a line is what it comes to, behind count and price. */
export const lastOfLines = (figures: readonly PrintedFigure[]) =>
  figures.filter(({ line }, at) => line !== figures[at + 1]?.line);

/** "500", at the end of a line of dollars, looks like no money, and is a part of their total. */
function smallAmounts(text: string, figures: readonly PrintedFigure[]): number {
  const own = new Set(figures.map(({ line }) => line));
  const [first = 0, last = 0] = [figures[0]?.line, figures.at(-1)?.line];
  return text
    .split(/[\n\f]/)
    .filter((_, at) => at + 1 > first && at + 1 < last && !own.has(at + 1))
    .reduce((sum, line) => sum + Number(/\s(\d{1,3})\s*$/.exec(line)?.[1] ?? 0), 0);
}

/** Shops add up by hand: what stands above the total may come to something else. */
export function itemsAbove(printed: string, total: number): StatedTotal | undefined {
  // "T 379 DMG and T 575 DRU 30,000 + 30,000"
  const text = printed.replace(/(?<=\d)[^\S\n]*\+[^\S\n]*(?=\d)/g, '\n');
  const figures = lastOfLines(figuresIn(text));
  const end = figures.findIndex(({ amount, role }) => amount === total && role === 'total');
  const isItem = ({ role }: PrintedFigure) => !role || role === 'fee' || role === 'product';
  const first = figures.slice(0, Math.max(0, end)).findLastIndex((figure) => !isItem(figure)) + 1;
  const items = figures.slice(first, Math.max(0, end));
  const read = items.reduce((sum, { amount }) => sum + amount, 0);
  // A photo also sees figures beside the paper, or above its lines.
  const isWhole = read === total || read + smallAmounts(text, figures.slice(first, end + 1)) === total;
  const isProven = isWhole || partsOf(total, items).length > 0;
  const sums = { stated: total, read };
  // A digit of the only line, or of what it comes to, may have been written over.
  const areEnough = items.length >= LEAST_ITEMS || (items.length > 0 && isAddedWrongly(sums));
  return areEnough && !isProven ? sums : undefined;
}

const digitsOf = (amount: number) => [...String(amount)].sort().join('');

/** Whoever writes mixes the order of digits up, and no photo does. */
export const isReordered = (one: number, other: number) => one !== other && digitsOf(one) === digitsOf(other);

/**
 * "95,000 + 63,000 = 185,000": two figures have changed places, one of them is another, or the total lacks one. Where a photo
 * has lost a whole line, the sums have less in common.
 */
export function isAddedWrongly({ stated, read }: StatedTotal): boolean {
  return isReordered(stated, read) || isMisread(stated, read) || hasLostDigit(stated, read);
}

const EACH_NUMBER = /(?<![\w.,/-])\d[\d,]*(?:\.\d+)?(?![\w/-])/g;

/** "600 L at 3,190: 1,941,000": two digits have changed places, or one is another. */
function productMeant(text: string, total: number): number | undefined {
  const numbers = (text.match(EACH_NUMBER) ?? []).map((digits) => Number(digits.replaceAll(',', '')));
  const products = numbers.flatMap((stated, at) =>
    stated === total && at > 1 ? Math.round((numbers[at - 2] ?? 0) * (numbers[at - 1] ?? 0)) : [],
  );
  return products.includes(total) ? undefined : products.find((read) => isAddedWrongly({ stated: total, read }));
}

/** Another figure below a total says once more that so much was paid: a bank's print, or the cash. */
function isSaidAgain(text: string, total: number): boolean {
  const figures = figuresIn(text);
  const at = figures.findIndex(({ amount, role }) => amount === total && role === 'total');
  return at >= 0 && figures.slice(at + 1).some(({ amount, currency }) => amount === total && currency !== undefined);
}

/**
 * What the lines of a paper come to, or its count and price, where whoever has worked it out may have been paid that in place of its
 * total.
 */
export function sumOfLines(text: string, total: number): number | undefined {
  // What was paid and what is left come to it, whatever a photo has made of its items.
  if (paidOfTotal(text)?.whole === total || isSaidAgain(text, total)) return undefined;
  const sums = itemsAbove(text, total);
  if (sums && isAddedWrongly(sums)) return sums.read;
  const isProven = partsOf(total, figuresIn(text).slice(0, -1)).length > 0;
  return total < LEAST_USUAL || isProven ? undefined : productMeant(text, total);
}
