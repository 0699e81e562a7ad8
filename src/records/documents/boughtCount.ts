import { groupedNumber } from '@/core/money/groupedMoney';
import { TANZANIAN } from './fleetPlates';
import { extractLitersFromText, extractUnitPrice } from './fuelWords';
import { figuresIn } from './printedFigures';
import { DAY_IN_LINE } from './sheetDays';

/** Shillings for a litre, anywhere on the company's roads. */
const [CHEAPEST, DEAREST] = [1500, 6000];
/** "250.00 @ 3,110", "LITA: 500, BEI: 3,190": between how many and their price stands at most one other figure. */
const MOST_APART = 2;
const TIME = /\b\d{1,2}:\d\d(?::\d\d)?\b/g;

interface Counted {
  readonly count: number;
  readonly price: number;
}

const isAbout = (one: number, other: number) => Math.abs(one - other) <= other * 0.001;
const mayBeLitre = (price: number) => price >= CHEAPEST && price <= DEAREST;

/** Figures beside each other which may be how many, and what one of them costs. */
function pairsIn(text: string, mostApart = MOST_APART): readonly Counted[] {
  const plain = [DAY_IN_LINE, TIME, TANZANIAN].reduce((left, other) => left.replace(other, ' ; '), text);
  // "400L @3128", but no part of a code.
  const numbers = (plain.match(/(?<![\w/.-])\d[\d,]*(?:\.\d+)?(?!\d|[/-]\d|[a-km-z])/gi) ?? []).map(groupedNumber);
  return numbers.flatMap((first, at) =>
    numbers.slice(at + 1, at + 1 + mostApart).flatMap((second) => {
      if (first <= 1 || second <= 1) return [];
      // "3,110 x 250"
      return mayBeLitre(first) && !mayBeLitre(second)
        ? { count: second, price: first }
        : { count: first, price: second };
    }),
  );
}

/** How many litres make the total; 1 where nothing on the paper tells. */
export function litresOf(text: string, total: number): number {
  const pair = pairsIn(text).find(({ count, price }) => isAbout(count * price, total));
  if (pair) return pair.count;
  const litres = extractLitersFromText(text) ?? 0;
  if (litres > 1 && mayBeLitre(total / litres)) return litres;
  const price = extractUnitPrice(text) ?? 0;
  const count = mayBeLitre(price) ? Math.round(total / price) : 0;
  return count > 1 && Math.abs(count * price - total) < 1 ? count : 1;
}

/** "2 … 720,000 … 1,440,000": pieces of the only thing that was bought, where their number and price are printed. */
export function piecesOf(text: string, total: number): number {
  const others = figuresIn(text).filter(({ amount, role }) => amount !== total && (!role || role === 'beside'));
  const [price, another] = others.map(({ amount }) => amount);
  const count = price && !another ? total / price : 1;
  if (!Number.isInteger(count)) return 1;
  return new RegExp(String.raw`(?<![\w.,/-])${count}(?:\.0+)?(?![\w,/-]|\.\d)`).test(text) ? count : 1;
}

/** No truck takes more at once. */
const MOST_LITRES = 5000;

/** What the litres of a receipt come to, for one whose total can't be read. */
export function sumOfLitres(text: string): number | undefined {
  const [pair] = pairsIn(text, 1).filter(({ count, price }) => mayBeLitre(price) && count > 10 && count < MOST_LITRES);
  return pair && Math.round(pair.count * pair.price);
}
