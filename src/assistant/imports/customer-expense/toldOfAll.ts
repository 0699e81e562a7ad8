import { readNamedAmounts } from '../../reading/namedAmounts';
import { invoiceRefsIn } from '../../reading/readInvoiceReference';
import { dayPlacesIn } from '../../reading/readReplyDate';
import { platesIn } from '../../reading/readReplyPlate';
import { withoutDenied } from '../../reading/withoutDenied';
import { asksOfLines } from '../../uploads/eachClause';
import { namesLineNumber } from '../../uploads/lineOrdinals';
import type { CustomerExpenseDraft } from './expenseDraft';

/** No two prices of a litre lie further apart. */
const MOST_APART = 1.6;

/** "@3,200", "3400 to 3200": figures that no sentence makes an amount */
const EACH_FIGURE = /(?<![\w.,/-])\d{1,3}(?:,\d{3})+(?![\w,]|\.\d)|(?<![\w.,/-])\d+(?:\.\d+)?(?![\w,/-]|\.\d)/g;

function figuresSaid(words: string): readonly number[] {
  const plain = (words.match(EACH_FIGURE) ?? []).map((figure) => Number(figure.replaceAll(',', '')));
  return [...plain, ...readNamedAmounts(words).flatMap(({ value }) => value ?? [])];
}

/** "…, that's what their accountant told me" asks nothing of the figure before it. */
const asksOf = (words: string, figure = '') =>
  words.includes('?') || words.split(/[,.;]\s+/).some((clause) => clause.includes(figure) && asksOfLines(clause));

/** Whatever else has such a number, such as a voucher, isn't spoken of so. */
const OF_PRICES = /@|(?<!\p{L})(?:bei|prices?|lita|lit(?:re|er)s?|yote|zote|all|every)(?!\p{L})/iu;

const namesOneLine = (words: string) =>
  namesLineNumber(words) || platesIn(words).length > 0 || dayPlacesIn(words).length > 0;

/**
 * "Tulikubaliana 3,200 kwa lita", "change 3400 to 3200": the only figure that is nearly what a litre has cost, and isn't that, is
 * its price. Null where a line is named, which alone has it then.
 */
export function priceSaid(
  words: string,
  { unitPrice = 0, documentNumber = '', next = [] }: CustomerExpenseDraft,
): number | null {
  const vouchers = [documentNumber, ...next.map(({ document_number = '' }) => document_number)].map(Number);
  const known = [unitPrice, ...next.map(({ unit_price = 0 }) => unit_price)].filter((price) => price > 0);
  const said = figuresSaid(words);
  const isOfPrice = OF_PRICES.test(words) || said.some((sum) => known.includes(sum));
  if (known.length === 0 || namesOneLine(words) || !isOfPrice) return null;
  const isPrice = (sum: number) =>
    !known.includes(sum) &&
    !vouchers.includes(sum) &&
    known.every((price) => sum < price * MOST_APART && price < sum * MOST_APART);
  const [price, another] = new Set(figuresSaid(withoutDenied(words)).filter(isPrice));
  return !price || another || asksOf(words) ? null : price;
}

const PAYS = /(?<!\p{L})(?:lipa|pay|(?:wa|a)me(?:sha)?lipa|paid)(?!\p{L})/iu;
/** "Wataikata kwenye …", "less it from …", "the fuel goes against …" */
const TAKES_OFF =
  /\p{L}*(?:kat[aew]|punguz)\p{L}*|(?<!\p{L})(?:deduct|less|against|off|mafuta|fuel|diesel|dizeli)(?!\p{L})/iu;

/** "Ikatwe HC-0282, sio HL-0376": the invoice that it comes off, where that isn't the one of its trip. */
export function invoiceSaid(words: string, { totalAmount, next = [] }: CustomerExpenseDraft): string | null {
  const said = withoutDenied(words);
  const [number, another] = invoiceRefsIn(said).filter((reference) => /^[a-z]+-\d/i.test(reference));
  const sums = readNamedAmounts(number ? said.replace(number, ' ') : said).filter(({ isDoubtful }) => !isDoubtful);
  const isOther = sums.some(({ value }) => value !== totalAmount) || (PAYS.test(said) && !TAKES_OFF.test(said));
  return !number || another || next.length > 0 || isOther || asksOf(words, number) ? null : number.toUpperCase();
}
