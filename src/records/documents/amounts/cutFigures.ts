import { groupedNumber } from '@/core/money/groupedMoney';
import { groupThousands } from '@/core/money/moneyText';
import { HARDLY_SEEN } from '@/platform/bothReadings';

import type { FigureRole } from './figureRoles';
import { figuresIn } from './printedFigures';

/** "TZS ,200,000.00": a photo has lost what stood before the comma. */
const CUT_IN_FRONT = /(?<![\d.,]\s?),(\d{3}(?:,\d{3})*)(?![\d,])/g;
/** Nobody pays more in one go. */
const MOST = 1_000_000_000;

/**
 * An amount without its beginning is what lies between two balances, or between a total and its fee, where that ends alike.
 */
export function withBeginnings(text: string): string {
  if (text.search(CUT_IN_FRONT) < 0) return text;
  const figures = figuresIn(text.replace(CUT_IN_FRONT, ' '));
  const amountsOf = (...roles: readonly FigureRole[]) =>
    figures.flatMap(({ amount, role }) => (role && roles.includes(role) ? amount : []));
  const between = (wholes: readonly number[], parts: readonly number[]) =>
    wholes.flatMap((whole) => parts.map((part) => whole - part));
  const balances = amountsOf('balance');
  const rests = [...between(balances, balances), ...between(amountsOf('total', 'debited'), amountsOf('fee'))];
  return text.replace(CUT_IN_FRONT, (cut, end: string) => {
    const isWhole = (rest: number) =>
      rest > groupedNumber(end) && rest < MOST && groupThousands(`${rest}`).endsWith(cut);
    const [amount, another] = new Set(rests.filter(isWhole));
    return amount && !another ? groupThousands(`${amount}`) : cut;
  });
}

const WITHOUT_FIRST = /(?<![\d.,]\s?)0{0,3}(?:,\d{3})+(?![\d,])/;
const groupsIn = (figure: string) => figure.split(',').filter(Boolean).length;

/** ",900,000", "00,000/=": a thumb or a tear hides where the figure begins, and words that say no more may have lost as much. */
export function mayLackBeginning(spelt: number, text: string): boolean {
  const [cut] = WITHOUT_FIRST.exec(text) ?? [];
  return cut !== undefined && groupsIn(groupThousands(`${spelt}`)) <= groupsIn(cut);
}

/** ",200,000", and "18,000,", behind which nothing can be seen: whatever was paid, it wasn't what is left of the figure. */
export function isCutOff(amount: number, text: string): boolean {
  const figure = groupThousands(`${amount}`);
  const places = text.split(figure);
  const isCut = (before: string, at: number) =>
    /(?<![\d.,]\s?),$/.test(before) || places[at + 1]?.startsWith(`,${HARDLY_SEEN}`);
  return places.length > 1 && places.slice(0, -1).every(isCut);
}
