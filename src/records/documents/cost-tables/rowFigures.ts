import type { Currency } from '@/core/money/namedCurrency';
import {
  amountOf,
  countedInWords,
  currencyInWords,
  isNear,
  withoutDiscount,
  wordsOf,
} from '@/records/documents/columns/rowWords';
import { extractUnitPrice } from '@/records/documents/fuelWords';
import { cellQuantity, cellText, currencyIn } from '@/records/documents/sheets/sheetCells';
import { costKindIn } from '@/records/expenses/costKind';
import { cellIn, currencyHeaded, foreignIn, type Row, type TableFacts } from './tableFacts';

const LITRES = /\b(?:lita|lit(?:re|er)s?|lts?|ltrs?)\b|\d ?l\b/i;
const isOfLitres = (words: string) => LITRES.test(words) || costKindIn(words) === 'fuel';

/** What a row costs, as far as its own cells tell. */
export interface RowFigures {
  readonly qty: number;
  readonly price: number;
  /** In the currency of the table; 0 where that isn't stated. */
  readonly stated: number;
  /** The column of another currency in which it stands. */
  readonly foreign: ReturnType<typeof foreignIn>;
  readonly inForeign: number;
  readonly gross: number;
  /** The same without its discount. */
  readonly before: number;
}

/** "Lita 200 @ 3,100", in words */
function countedIn(row: Row, facts: TableFacts) {
  const { columns } = facts.table;
  const total = amountOf(cellIn(facts, row, 'total'));
  const named = countedInWords(
    cellText(cellIn(facts, row, 'description')) || cellText(cellIn(facts, row, 'type')),
    total,
  );
  // "Lita 200" and "@ 3,100", each in a column of its own.
  const currency = currencyIn(cellText(cellIn(facts, row, 'currency'))) ?? 'TZS';
  // "8,400 ZMW, 95" was changed at that rate.
  const isBare = named.qty === 0 && columns.qty === undefined && columns.unitPrice === undefined && currency === 'TZS';
  const words = wordsOf(row);
  return isBare && isOfLitres(words) ? countedInWords(words, total) : named;
}

/** Without a total, a line costs what stands under its kinds. */
function sumOfKinds(row: Row, { kinds, table: { headings } }: TableFacts): number {
  const inShillings = kinds.filter((at) => (currencyIn(cellText(headings[at])) ?? 'TZS') === 'TZS');
  const [own, all] = [inShillings, kinds].map((each) => each.reduce((sum, at) => sum + amountOf(row[at]), 0));
  return own || all || 0;
}

/** A price above the table, where its lines only tell how many litres. */
function priceOfAll({ kinds, pricing, table: { columns } }: TableFacts): number {
  const isOfLitresOnly = columns.unitPrice === undefined && columns.total === undefined && kinds.length === 0;
  return isOfLitresOnly ? (extractUnitPrice(pricing) ?? 0) : 0;
}

export function figuresOf(row: Row, facts: TableFacts): RowFigures {
  const { kinds, received, areBelowZero, runsInForeign, least, table, exchange } = facts;
  const amountIn = (column: 'total' | 'unitPrice' | 'discount') => amountOf(cellIn(facts, row, column));
  const inWords = countedIn(row, facts);
  const price = amountIn('unitPrice') || inWords.price || priceOfAll(facts);
  // Left out, the litres follow from the others.
  const count = price > 1 && table.columns.qty !== undefined ? amountIn('total') / price : 0;
  const qty =
    cellQuantity(cellIn(facts, row, 'qty')) || inWords.qty || (count > 1 && Number.isInteger(count) ? count : 0);
  const foreign = foreignIn(facts.foreign, row);
  const exchanged =
    exchange && foreign?.at === exchange.at ? Math.round(amountOf(row[exchange.at]) * exchange.rate) : 0;
  const inOther = amountOf(row[facts.otherCosts ?? -1]);
  const inColumns = kinds.length > 0 ? sumOfKinds(row, facts) : amountIn('total') || inOther || exchanged;
  const stated = foreign && runsInForeign ? 0 : inColumns * (areBelowZero ? -1 : 1);
  const inForeign = foreign ? amountOf(row[foreign.at]) : 0;
  const gross = stated || inForeign || (qty || least) * price || -amountOf(row[received ?? -1]);
  const before = withoutDiscount(gross, amountIn('discount'), row);
  return { qty, price, stated, foreign, inForeign, gross, before };
}

/** Is the total what so many cost at this price? */
export const isOfPrice = ({ qty, price, before }: RowFigures) => isNear(before, (qty || 1) * price);

/** The currency of a row: what stands nearest to its amount tells it. */
export function currencyOfRow(
  row: Row,
  figures: RowFigures,
  facts: TableFacts,
  above: Currency | null,
): Currency | null {
  const { qty, stated, foreign, inForeign, before } = figures;
  const { pricing, haveOwnAmounts, received = -1, table } = facts;
  const isReceived = stated === 0 && inForeign === 0 && amountOf(row[received]) !== 0;
  const textIn = (column: 'total' | 'currency' | 'unitPrice') => cellText(cellIn(facts, row, column));
  const currency = textIn('currency');
  // "ZMW", of the amount beside that "in TZS"; and "FC" beside shillings has signed.
  const isOfOthers = currencyHeaded(facts, 'total') !== null && (haveOwnAmounts || /^[A-Z]{2}$/.test(currency));
  const priceAbove = extractUnitPrice(pricing) ?? 0;
  return (
    (foreign && (stated === 0 || stated === inForeign) ? foreign.currency : null) ??
    currencyIn(textIn('total')) ??
    (isReceived ? currencyIn(cellText(table.headings[received])) : null) ??
    (isOfOthers ? null : currencyIn(currency)) ??
    (isOfPrice(figures) ? (currencyIn(textIn('unitPrice')) ?? currencyHeaded(facts, 'unitPrice')) : null) ??
    currencyInWords(row.filter((_, at) => at !== table.columns.total).map(cellText), before) ??
    (qty > 1 && priceAbove > 0 && isNear(before, qty * priceAbove) ? currencyIn(pricing) : null) ??
    above
  );
}
