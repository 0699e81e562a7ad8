import { readNamedAmounts } from '@/assistant/reading/amounts-days/namedAmounts';
import { dayPlacesIn } from '@/assistant/reading/amounts-days/readReplyDate';
import { withoutDenied } from '@/assistant/reading/left-out/withoutDenied';
import { platesIn } from '@/assistant/reading/names/readReplyPlate';
import { LEAVES } from '@/assistant/uploads/told/putOff';
import { asksOfLines } from '@/assistant/uploads/which-line/eachClause';
import { namesLineNumber, withLineNumbers } from '@/assistant/uploads/which-line/lineOrdinals';
import { isLitrePrice } from '@/records/documents/fuelWords';
import { numberOfPlate } from '@/records/trucks/plates';
import type { CustomerExpenseDraft } from './expenseDraft';

interface PriceOfLine {
  readonly line: number;
  readonly price: number;
}

interface Fill {
  readonly line: number;
  readonly truck?: string;
  readonly litres?: number;
  readonly price: number;
  readonly total?: number;
  /** Of its voucher. */
  readonly number: number;
}

function fillsOf(draft: CustomerExpenseDraft): readonly Fill[] {
  const { place = 1, truckPlate: truck, quantity: litres, unitPrice: price = 0, totalAmount: total } = draft;
  const later = (draft.next ?? []).map((fill, at) => ({
    line: fill.place ?? place + at + 1,
    truck: fill.truck_plate,
    litres: fill.quantity,
    price: fill.unit_price ?? 0,
    total: fill.total_amount,
    number: Number(fill.document_number),
  }));
  return [{ line: place, truck, litres, price, total, number: Number(draft.documentNumber) }, ...later];
}

/** No two prices of a litre lie further apart. */
const MOST_APART = 1.6;

/** "@3,200", "3400 to 3200": figures that no sentence makes an amount */
const EACH_FIGURE = /(?<![\w.,/-])\d{1,3}(?:,\d{3})+(?!\w|[.,]\d)|(?<![\w.,/-])\d+(?:\.\d+)?(?![\w/-]|[.,]\d)/g;

function figuresSaid(words: string): readonly number[] {
  const plain = (words.match(EACH_FIGURE) ?? []).map((figure) => Number(figure.replaceAll(',', '')));
  return [...plain, ...readNamedAmounts(words).flatMap(({ value }) => value ?? [])];
}

/** "Bei ya gari hili irekebishwe" */
const CORRECTS = /(?<!\p{L})\p{L}{0,3}(?:rekebish|badilish)[aew]\p{L}*(?!\p{L})/iu;

/** "…, that's what their accountant told me" asks nothing of the figure before it. */
export function asksOf(words: string, figure = ''): boolean {
  const asks = (clause: string) => clause.includes(figure) && asksOfLines(clause) && !CORRECTS.test(clause);
  return words.includes('?') || words.split(/[,.;]\s+/).some(asks);
}

/** Whatever else has such a number, such as a voucher, isn't spoken of so. */
const OF_PRICES = /@|(?<!\p{L})(?:bei|prices?|lita|lit(?:re|er)s?|yote|zote|all|every)(?!\p{L})/iu;

const PLACES = [
  ['kwanza', 'first', '1st'],
  ['pili', 'second', '2nd'],
  ['tatu', 'third', '3rd'],
  ['nne', 'fourth', '4th'],
  ['tano', 'fifth', '5th'],
];
const placed = (at: 0 | 1 | 2) => PLACES.map((names) => names[at]).join('|');
/** "Gari la pili", "the second truck", "1st line" */
const IN_PLACE = new RegExp(
  String.raw`(?<!\p{L})(?:(?:gari|lori) la (${placed(0)})|(?:the )?(${placed(1)}|${placed(2)}) (?:truck|line|one))(?!\p{L})`,
  'giu',
);
const withPlaces = (words: string) =>
  words.replace(IN_PLACE, (_, swahili = '', english = '') => {
    const place = `${swahili}${english}`.toLowerCase();
    return `mstari ${PLACES.findIndex((names) => names.includes(place)) + 1}`;
  });

/** Those that go by their truck, by their place or by their litres: "381", "gari la kwanza", "those 400 litres". */
function fillsNamed(words: string, fills: readonly Fill[]): readonly Fill[] {
  const figures = figuresSaid(words);
  const numbers = [...words.matchAll(/\bmstari\s+(\d+)\b/gi)].map(([, number]) => Number(number));
  const isNamed = ({ line, truck, litres = 0 }: Fill) =>
    numbers.includes(line) || figures.includes(Number(numberOfPlate(truck))) || figures.includes(litres);
  return fills.filter(isNamed);
}

/** "3,500 iwe 3,050": of two prices that the list has, fewer fills have the wrong one, and it is said first. */
function correctedIn([wrong = 0, right = 0, another]: readonly number[], fills: readonly Fill[]): number | undefined {
  const having = (sum: number) => fills.filter(({ price }) => price === sum).length;
  return another === undefined && having(wrong) > 0 && having(wrong) < having(right) ? right : undefined;
}

/** The only price that a text has for a litre, and those that it calls wrong; null where it has none, or several. */
function priceIn(words: string, fills: readonly Fill[]) {
  const known = fills.flatMap(({ price }) => (price > 0 ? [price] : []));
  const all = [...new Set(figuresSaid(words))];
  // A list may only have its litres: beside their price, nothing else is said then.
  const isFirst = known.length === 0 && all.length === 1;
  const isPrice = (sum: number) =>
    fills.every(({ number }) => number !== sum) &&
    (isFirst ? isLitrePrice(sum) : known.every((price) => sum < price * MOST_APART && price < sum * MOST_APART));
  const isOfPrice = OF_PRICES.test(words) || all.some((sum) => known.includes(sum));
  if ((known.length === 0 && !isFirst) || !isOfPrice) return null;
  const said = [...new Set(figuresSaid(withoutDenied(words)))].filter(isPrice);
  const [fresh, another] = said.filter((sum) => !known.includes(sum));
  const price = fresh ?? (said.length === 1 ? said[0] : correctedIn(said, fills));
  const wrong = all.filter((sum) => sum !== price && isPrice(sum));
  const others = all.filter((sum) => !isPrice(sum));
  return price && !another ? { price, isNew: fresh !== undefined, wrong, others } : null;
}

/**
 * "Tulikubaliana 3,200 kwa lita", "change 3400 to 3200", "381 bei ni 3,050": what a litre costs after all, for the fills that are
 * named or have the price that was wrong, else for all. What says more of a fill is left to others.
 */
export function pricesSaid(typed: string, draft: CustomerExpenseDraft): readonly PriceOfLine[] {
  const words = withLineNumbers(withPlaces(typed));
  const fills = fillsOf(draft);
  const said = priceIn(words, fills);
  if (!said || dayPlacesIn(words).length > 0 || LEAVES.test(words)) return [];
  const { price, isNew, wrong, others } = said;
  const written = typed.match(EACH_FIGURE)?.find((figure) => Number(figure.replaceAll(',', '')) === price);
  if (asksOf(typed, written)) return [];
  const named = fillsNamed(words, fills);
  const isOfNamed = (sum: number) =>
    named.some(({ line, truck, litres = 0, total }) =>
      [line, Number(numberOfPlate(truck)), litres, total, litres * price].includes(sum),
    );
  const isOfOthers = named.length === 0 && (namesLineNumber(words) || platesIn(words).length > 0);
  if (isOfOthers || (named.length > 0 && !others.every(isOfNamed))) return [];
  const meant = named.length > 0 ? named : fills;
  const having = meant.filter((fill) => wrong.length === 0 || wrong.includes(fill.price));
  const isClear = named.length === 0 ? isNew || wrong.length > 0 : having.length === named.length;
  return isClear ? having.flatMap((fill) => (fill.price === price ? [] : { line: fill.line, price })) : [];
}
