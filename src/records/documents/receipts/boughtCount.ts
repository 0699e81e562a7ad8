import { groupedNumber } from '@/core/money/groupedMoney';
import { isMisread } from '@/records/documents/amounts/figureRepairs';
import { figuresIn } from '@/records/documents/amounts/printedFigures';
import { extractLitersFromText, extractUnitPrice, NAMES_LITRES } from '@/records/documents/fuelWords';
import { DAY_IN_LINE } from '@/records/documents/sheets/sheetDays';
import { TANZANIAN } from '@/records/documents/truck-papers/fleetPlates';
import { costKindIn } from '@/records/expenses/costKind';

/** Shillings for a litre, anywhere on the company's roads. */
const [CHEAPEST, DEAREST] = [1500, 6000];
/** "250.00 @ 3,110", "LITA: 500, BEI: 3,190": between how many and their price stands at most one other figure. */
const MOST_APART = 2;
/** No truck takes more at once, and nobody stops for fewer. */
const [LEAST_LITRES, MOST_LITRES] = [10, 5000];
const TIME = /\b\d{1,2}:\d\d(?::\d\d)?\b/g;
/** "220.00 L @ K28.40" */
const KWACHA = /\bK(?=\d)/g;

interface Counted {
  readonly count: number;
  readonly price: number;
}

const isAbout = (one: number, other: number) => Math.abs(one - other) <= other * 0.001;
const mayBeLitre = (price: number) => price >= CHEAPEST && price <= DEAREST;

/** Figures beside each other which may be how many, and what one of them costs. */
function pairsIn(text: string, mostApart = MOST_APART): readonly Counted[] {
  const plain = [DAY_IN_LINE, TIME, TANZANIAN, KWACHA].reduce((left, other) => left.replace(other, ' ; '), text);
  // "400L @3128", but no part of a code.
  const printed = plain.match(/(?<![\w/.-])\d[\d,]*(?:\.\d+)?(?!\d|[/-]\d|[a-km-z])/gi) ?? [];
  const numbers = printed.map(groupedNumber);
  // A pump counts "400.000" litres.
  const readingsOf = (at: number) => new Set([numbers[at] ?? 0, Number(printed[at]?.replaceAll(',', ''))]);
  const firsts = numbers.flatMap((_, at) => [...readingsOf(at)].map((first) => ({ first, at })));
  return firsts.flatMap(({ first, at }) =>
    numbers.slice(at + 1, at + 1 + mostApart).flatMap((second) => {
      if (first <= 1 || second <= 1) return [];
      // "3,110 x 250"
      return mayBeLitre(first) && !mayBeLitre(second)
        ? { count: second, price: first }
        : { count: first, price: second };
    }),
  );
}

const LEAST_CENT = 0.005;
const inHundredths = (count: number) => Math.round(count * 100);

/** How many litres make the total; 1 where nothing on the paper tells. What no camera has read has no misread digits. */
export function litresOf(text: string, total: number, mayBeMisread = true): number {
  const pairs = pairsIn(text);
  const pair = pairs.find(({ count, price }) => isAbout(count * price, total));
  if (pair) return pair.count;
  const isPrinted = (sum: number) => figuresIn(text).some(({ amount }) => isAbout(amount, sum));
  // "350 x 3,110 1,088,500", with a discount below: the price follows from what was paid.
  const billed = pairs.find(
    ({ count, price }) =>
      mayBeLitre(price) && count * price > total && mayBeLitre(total / count) && isPrinted(count * price),
  );
  if (billed) return billed.count;
  // "156 x 3,160" comes to 474,000, and "200.80 L @ K29.85" to 5,970, where a digit was misread.
  const [read] = pairs.flatMap(({ count, price }) => {
    const likely = Math.round(total / price);
    const isExact = Math.abs(likely * price - total) < LEAST_CENT;
    const isPrice = mayBeLitre(price) || !Number.isInteger(price);
    return mayBeMisread && isPrice && isExact && isMisread(inHundredths(count), inHundredths(likely)) ? likely : [];
  });
  if (read) return read;
  const litres = extractLitersFromText(text) ?? 0;
  if (litres > 1 && mayBeLitre(total / litres)) return litres;
  const price = extractUnitPrice(text) ?? 0;
  const count = mayBeLitre(price) ? Math.round(total / price) : 0;
  return count > 1 && Math.abs(count * price - total) < 1 ? count : 1;
}

/** "3,120 x 250", where nothing tells that it was diesel: so many at the price of a litre were sold all the same. */
export function soldAtLitrePrice(text: string, total: number): number {
  const sold = pairsIn(text, 1).find(
    ({ count, price }) =>
      count > LEAST_LITRES && count < MOST_LITRES && mayBeLitre(price) && isAbout(count * price, total),
  );
  return sold?.count ?? 1;
}

/** "2 … 720,000 … 1,440,000": pieces of the only thing that was bought, where their number and price are printed. */
export function piecesOf(text: string, total: number): number {
  const others = figuresIn(text).filter(({ amount, role }) => amount !== total && (!role || role === 'beside'));
  const [price, another] = others.map(({ amount }) => amount);
  const count = price && !another ? total / price : 1;
  if (!Number.isInteger(count)) return 1;
  return new RegExp(String.raw`(?<![\w.,/-])${count}(?:\.0+)?(?![\w,/-]|\.\d)`).test(text) ? count : 1;
}

/** "Litres delivered", with how many below */
const TAKEN =
  /^\W*(?:(?:total )?lit(?:re|er)s|lita|ltrs?|qty|quantity|idadi)\b[^\d\n]{0,24}\n?\D{0,3}(\d{2,4}(?:\.\d+)?)(?![\d,])/im;

/** What a truck took at a station: "Litres delivered 350.0, price as per contract" */
export function litresTaken(text: string): number | undefined {
  const litres = Math.round(Number(TAKEN.exec(text)?.[1] ?? extractLitersFromText(text) ?? 0));
  return litres > LEAST_LITRES && litres < MOST_LITRES ? litres : undefined;
}

/** "T103DQC 350L @3120" says that diesel was paid, whatever the paper calls it: litres at their price are all of it. */
export function isOfLitres(text: string, total: number): boolean {
  const litres = extractLitersFromText(text) ?? 0;
  return (
    litres > 10 &&
    pairsIn(text).some(
      ({ count, price }) => Math.round(count) === litres && mayBeLitre(price) && isAbout(count * price, total),
    )
  );
}

/** What the litres of a receipt come to, for one whose total can't be read: its number may look like a price, too. */
export function sumOfLitres(text: string): number | undefined {
  const pairs = pairsIn(text, 1).filter(
    ({ count, price }) => mayBeLitre(price) && count > LEAST_LITRES && count < MOST_LITRES,
  );
  const pair =
    pairs.find(({ count, price }) => figuresIn(text).some(({ amount }) => isAbout(amount, count * price))) ?? pairs[0];
  return pair && Math.round(pair.count * pair.price);
}

/**
 * "Litres 560, price 2,880, amount 1,728,000", where somebody has corrected only the litres: what they come to. A digit that a
 * photo has spoiled contradicts nothing, and of a sum that is printed, less may have been paid.
 */
export function otherSumOfLitres(text: string, total: number): number | undefined {
  const unitPrice = (NAMES_LITRES.test(text) && extractUnitPrice(text)) || 0;
  const counts = pairsIn(text, 1).flatMap(({ count, price }) =>
    price === unitPrice && mayBeLitre(price) && count > LEAST_LITRES && count < MOST_LITRES ? count : [],
  );
  const [sum = total] = counts.map((count) => Math.round(count * unitPrice));
  const isPart = total < sum && figuresIn(text).some(({ amount }) => amount === sum);
  const isMade = pairsIn(text, text.length).some(({ count, price }) => isAbout(count * price, total));
  const isSpoiled = counts.some(
    (count) => isMisread(Math.round(count), Math.round(total / unitPrice)) || isMisread(count * unitPrice, total),
  );
  return isMade || isSpoiled || isPart || sum === total ? undefined : sum;
}

const OF_PIECES = [
  /(?<![\w.,/-])[x×]\s?(\d{1,2})(?![\w,/-]|\.\d)/gi,
  /(?<![\w.,/-])(\d{1,2})(?:\s?[x×](?= )|\s?(?:pcs?|pieces?|sets?|nos?|units?)\b)/gi,
  /\b(?:qty|quantity|idadi|pcs|pieces)\b\W*(\d{1,2})(?![\w,/-]|\.\d)/gi,
];

/** "Fitted: 3 tyres" */
const OF_THINGS = /(?<![\w.,/-])(\d{1,2})\s+(\p{L}{4,})/gu;

/** "Brake pads set x 4", "Qty 2": how many of one thing a paper without prices has; undefined where that are several, or none. */
export function piecesTaken(text: string): number | undefined {
  const plain = [DAY_IN_LINE, TIME, TANZANIAN].reduce((left, other) => left.replace(other, ' ; '), text);
  const named = [...plain.matchAll(OF_THINGS)].flatMap(([, count, thing]) =>
    costKindIn(thing ?? '') ? Number(count) : [],
  );
  const counts = [
    ...OF_PIECES.flatMap((pieces) => [...plain.matchAll(pieces)].map(([, count]) => Number(count))),
    ...named,
  ];
  const [count, another] = new Set(counts);
  return count && !another ? count : undefined;
}
