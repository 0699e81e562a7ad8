import type { Currency } from '@/core/money/namedCurrency';
import { mayBeRate } from '@/records/documents/amounts/exchangedMoney';
import { currencyPlacesInLine } from '@/records/documents/amounts/headCurrency';
import { type ExpenseFileRow, wholeFigures } from '@/records/documents/expenseFileRow';
import { isLitrePrice } from '@/records/documents/fuelWords';
import { cellAmount, saysSum } from '@/records/documents/sheets/sheetCells';
import { costKindIn } from '@/records/expenses/costKind';
import { formatSystemTruckPlate } from '@/records/trucks/plates';
import { SIZE_BEHIND, wordsIn } from './expenseText';
import type { TextLine } from './jobsInText';

const QUANTITY = /(\d{1,3}(?:,\d{3})+|\d+(?:\.\d+)?)\s*(?:l|litr|litre|liters|qty|x)\b/i;
/** Of nothing else than fuel: "Oil 20 ltr" is a can. */
const LITRES_BEHIND = /(\d{1,3}(?:,\d{3})+|\d+)\s*(?:lts?|ltrs?)\b/i;
const UNITS = /\b(?:l|lts?|ltrs?|lita|lit(?:re|er)s?|usd|tzs|tshs?)\b/gi;
/** "Lita 100", also before a comma */
const LITRES = /\b(?:lita|lit(?:re|er)s?|lts?|ltrs?)\s+(\d{1,3}(?:,\d{3})+|\d+)(?!\d|[,.]\d)/i;
const ONLY_LITRES = /^(?:l|lita|litr|litre|liters)$/i;

/** "Diesel 200 L" */
const quantityIn = (rest: string) => cellAmount(QUANTITY.exec(rest)?.[1]);

/** Before a total with its VAT stand the VAT, and what it is without: neither is its price. */
export function withoutVat(amounts: readonly number[]): readonly number[] {
  const [total = 0, vat = 0, price = 0, count = 0] = amounts.toReversed();
  const isNet = (net: number) => net > 0 && vat > 0 && vat < net && Math.abs(net + vat - total) < 1;
  if (isNet(price * count)) return [count, total / count, total];
  return isNet(price) ? [total] : amounts;
}

/** Two figures before a total that make it, such as litres and their price. */
function factorsOf(total: number, before: readonly number[]): readonly [count: number, price: number] | null {
  for (const [at, price] of [...before.entries()].reverse()) {
    const count = before.slice(0, at).findLast((each) => Math.abs(each * price - total) <= total * 0.01);
    if (count !== undefined && price > 0) return [count, price];
  }
  return null;
}

/** How many things a line counts, in words or in a column before their price. */
export const countIn = ({ rest, amounts }: Pick<TextLine, 'rest' | 'amounts'>) =>
  quantityIn(rest) || (factorsOf(amounts.at(-1) ?? 0, amounts.slice(0, -1))?.[0] ?? 0);

const BARE_NUMBER = new RegExp(String.raw`(?<![\w.,])\d{3,}(?![\w.,]|${SIZE_BEHIND})`, 'gi');

/** The number of a file that stands in a column of its own. */
function bareNumberIn(rest: string, figures: readonly number[]): string | undefined {
  return (rest.match(BARE_NUMBER) ?? []).find((digits) => !figures.includes(Number(digits)));
}

/** "R. Sabuni 300 927,000", below "Driver Litres TZS": what makes a whole price of a litre is how many there were. */
function litresInColumn({ rest, amounts }: Pick<TextLine, 'rest' | 'amounts'>, total: number): number {
  const bare = (rest.match(/(?<![\w.,])\d{2,4}(?![\w.,])/g) ?? []).map(Number);
  return [...bare, ...amounts].find((count) => Number.isInteger(total / count) && isLitrePrice(total / count)) ?? 0;
}

const WORDS_OF_TYPE = 4;

/**
 * The first words of a description; of a list, only whole things: "Wheel" alone is none of the "wheel studs". Behind what tells
 * the kind, brackets say who was paid: "clutch (Iringa Roadside Garage)".
 */
function typeWordsIn(description: string): string {
  const before = description.replace(/ \([^)]*\)/g, '');
  const words = (costKindIn(before) ? before : description).split(' ');
  const first = words.slice(0, WORDS_OF_TYPE).join(' ');
  const isCut = words.length > WORDS_OF_TYPE && first.includes(', ');
  return isCut ? first.slice(0, first.lastIndexOf(', ')) : first;
}

/** What stands above a line, and holds for it. */
interface Heading {
  readonly currency: Currency | null;
  /** "Currency  Amount  In TZS" */
  readonly ofLastColumn: Currency | undefined;
  readonly isOfLitres: boolean;
}

/**
 * "Parking USD 10 26,000" tells twice what it cost, at last in shillings; so does "Toll ZMW 450 44,100", where the last
 * heading says "In TZS".
 */
export function currencyOfLine(text: string, total: number, ofLastColumn: Currency | undefined): Currency | null {
  const places = currencyPlacesInLine(text);
  const [named, another] = places;
  if (ofLastColumn && named && !another && /^\W*\d[\d,.]*(?:\s+\d[\d,.]*){1,2}$/.test(text.slice(named.to)))
    return ofLastColumn;
  const isWorth = (dollars = '') => mayBeRate(total / cellAmount(dollars));
  const isChanged = places.some(
    ({ currency, from, to }) =>
      currency === 'USD' &&
      [/(\d[\d,.]*)\W{0,2}$/.exec(text.slice(0, from)), /^\W{0,2}(\d[\d,.]*)/.exec(text.slice(to))].some((beside) =>
        isWorth(beside?.[1]),
      ),
  );
  const isOne = places.every(({ currency }) => currency === named?.currency);
  return isChanged ? 'TZS' : named && isOne ? named.currency : null;
}

/** A line of text is a cost when it has an amount: the last one is its total, the one before it the price. */
export function costOf(
  { text, rowIndex, plate, rest, document, others, amounts }: TextLine,
  expenseDate: string,
  { currency: ofAll, ofLastColumn, isOfLitres }: Heading,
): readonly ExpenseFileRow[] {
  const last = amounts.at(-1);
  const description = wordsIn(rest);
  if (last === undefined || last < 0 || saysSum(description.replace(UNITS, ' ').trim())) return [];
  const currency = currencyOfLine(text, last, ofLastColumn) ?? ofAll;
  // Beside parking or a tyre, such a number is that of a receipt.
  const mayBeFuel = isOfLitres && (currency ?? 'TZS') === 'TZS' && (costKindIn(description) ?? 'fuel') === 'fuel';
  const litres = cellAmount(LITRES.exec(rest)?.[1]) || (mayBeFuel ? litresInColumn({ rest, amounts }, last) : 0);
  const ofLitres = litres > 1 && litres < last ? ([litres, last / litres] as const) : null;
  const factors = factorsOf(last, amounts.slice(0, -1)) ?? ofLitres;
  const [counted, price] = factors ?? [1, amounts.at(-2) ?? last];
  // "Engine oil 5L" beside 1 x 85,000 is one can.
  const inWords = QUANTITY.exec(rest) ?? (costKindIn(description) === null ? LITRES_BEHIND.exec(rest) : null);
  const qty = (factors ? counted : cellAmount(inWords?.[1] ?? counted)) || 1;
  // Of a single thing, another figure is the number of a paper, and no price. "200 L  240.00" tells none.
  const isPriced = price > 0 && (qty > 1 || Math.abs(price - last) <= last * 0.01);
  const unitPrice = price === qty ? last / qty : isPriced ? price : last;
  const total = last > 0 ? last : unitPrice * qty;
  if (total <= 0) return [];
  const isFuel = ONLY_LITRES.test(description) || (isOfLitres && qty > 1 && !description);
  const documentNumber = document ?? bareNumberIn(rest, [qty, unitPrice, total]);
  return [
    {
      rowIndex,
      expenseDate,
      description: isFuel ? 'Diesel' : description || `Statement line ${rowIndex + 1}`,
      expenseTypeName: isFuel ? 'Diesel' : typeWordsIn(description) || 'Expense',
      ...wholeFigures({ qty, unitPrice, total }, currency ?? 'TZS'),
      routeHint: '',
      truckHint: formatSystemTruckPlate(plate),
      supplierName: '',
      ...(currency && currency !== 'TZS' && { currency }),
      ...(documentNumber && { documentNumber }),
      ...(others.length > 0 && { beside: others.join(' ') }),
    },
  ];
}
