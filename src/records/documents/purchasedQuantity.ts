import { parseGroupedNumber } from '@/core/money/groupedMoney';
import { TANZANIAN_PLATE } from './fleetPlates';
import { extractLitersFromText, extractUnitPrice } from './fuelWords';
import { readPrintedFigures } from './printedFigures';
import { DATE_IN_TEXT_PATTERN } from './sheetDates';

/** Range of diesel prices on the company's routes, in shillings per litre. */
const [CHEAPEST, DEAREST] = [1500, 6000];
/** A quantity and its price have at most one other number between them. */
const MOST_APART = 2;
const TIME = /\b\d{1,2}:\d\d(?::\d\d)?\b/g;

interface Counted {
  readonly count: number;
  readonly price: number;
}

const isAbout = (one: number, other: number) => Math.abs(one - other) <= other * 0.001;
const mayBeLitre = (price: number) => price >= CHEAPEST && price <= DEAREST;

/** Pairs of nearby numbers that may be a quantity and its price. */
function pairsIn(text: string, mostApart = MOST_APART): readonly Counted[] {
  const plain = [DATE_IN_TEXT_PATTERN, TIME, TANZANIAN_PLATE].reduce((left, other) => left.replace(other, ' ; '), text);
  // Finds both numbers in "400L @3128", but no digits inside a code.
  const numbers = (plain.match(/(?<![\w/.-])\d[\d,]*(?:\.\d+)?(?!\d|[/-]\d|[a-km-z])/gi) ?? []).map(parseGroupedNumber);
  return numbers.flatMap((first, at) =>
    numbers.slice(at + 1, at + 1 + mostApart).flatMap((second) => {
      if (first <= 1 || second <= 1) return [];
      // The price may come first, as in "3,110 x 250".
      return mayBeLitre(first) && !mayBeLitre(second)
        ? { count: second, price: first }
        : { count: first, price: second };
    }),
  );
}

/** How many litres the total paid for. 1 if the text doesn't say. */
export function readPurchasedLitres(text: string, total: number): number {
  const pair = pairsIn(text).find(({ count, price }) => isAbout(count * price, total));
  if (pair) return pair.count;
  const litres = extractLitersFromText(text) ?? 0;
  if (litres > 1 && mayBeLitre(total / litres)) return litres;
  const price = extractUnitPrice(text) ?? 0;
  const count = mayBeLitre(price) ? Math.round(total / price) : 0;
  return count > 1 && Math.abs(count * price - total) < 1 ? count : 1;
}

/** The number of pieces, such as 2 in "2 … 720,000 … 1,440,000". 1 unless number and price are printed. */
export function readPurchasedPieces(text: string, total: number): number {
  const others = readPrintedFigures(text).filter(
    ({ amount, role }) => amount !== total && (!role || role === 'beside'),
  );
  const [price, another] = others.map(({ amount }) => amount);
  const count = price && !another ? total / price : 1;
  if (!Number.isInteger(count)) return 1;
  return new RegExp(String.raw`(?<![\w.,/-])${count}(?:\.0+)?(?![\w,/-]|\.\d)`).test(text) ? count : 1;
}

const MOST_LITRES = 5000;

/** Litres times price, for a receipt whose total is unreadable. */
export function calculateFuelTotal(text: string): number | undefined {
  const [pair] = pairsIn(text, 1).filter(({ count, price }) => mayBeLitre(price) && count > 10 && count < MOST_LITRES);
  return pair && Math.round(pair.count * pair.price);
}
