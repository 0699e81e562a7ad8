/*
 * Works out how many shillings and dollars one invoice line states, from the cells of a table row
 * or from a line of text. Both readers keep amounts with a named currency apart from those without
 * one, deal with other currencies and missing ones first, and leave the remaining pairs to
 * amountsOf, which judges whether two figures can be the same money. All figures pass through
 * parseMoney, so they are whole and above zero. A line marked lacksCurrency can still get its
 * currency from a total further down, through applyTotalCurrency.
 */
import { type Currency, findCurrencies } from '@/core/money/currencyMentions';
import { type Cell, cellAmount, cellText, findOnlyCurrency } from '@/records/documents/sheetCells';
import { INVOICE_EXPORT_VAT_RATE } from '@/records/invoices/invoiceMoney';
import { CURRENCY_AFTER_NUMBER, PLAIN_AMOUNT_COLUMNS, type StatementColumn } from './customerStatementColumns';
import { type CustomerStatementLine, STATEMENT_TOTAL_LABEL } from './customerStatementLines';

/**
 * Zero, a minus and what rounds to zero (0.4) give undefined, so callers can fall back to another
 * figure with `??`.
 */
export function parseMoney(cell: Cell): number | undefined {
  const amount = Math.round(cellAmount(cell));
  return amount > 0 ? amount : undefined;
}

export interface StatementLineAmounts {
  readonly amount?: number;
  readonly amountUsd?: number;
  /**
   * Stands without a figure: the size of such an amount isn't kept.
   */
  readonly otherCurrency?: Currency;
  /**
   * Set only beside `amount`, whose currency is then a guess that applyTotalCurrency may correct.
   */
  readonly lacksCurrency?: true;
}

/** An amount, and whether its currency is named. */
interface Stated {
  readonly value?: number;
  readonly isNamed: boolean;
}

/** A dollar always costs more shillings than this. If not, one of two figures is a price, a tax or a balance. */
const LEAST_RATE = 500;

/** Drops one of the amounts if they can't be the same money in two currencies. */
function amountsOf(shillings: Stated, dollars: Stated): StatementLineAmounts {
  const [amount, amountUsd] = [shillings.value, dollars.value];
  // Where a currency is missing, 2,700,000 beside 3,900 passes (3,900 × 500 = 1,950,000), but
  // 2,700,000 beside 350,000 doesn't.
  const leastRate = shillings.isNamed && dollars.isNamed ? 1 : LEAST_RATE;
  if (amount === undefined || amountUsd === undefined || amount > amountUsd * leastRate) return { amount, amountUsd };
  // A named amount wins over an unnamed one. If both or neither are named, the shillings stay.
  return dollars.isNamed && !shillings.isNamed ? { amountUsd } : { amount };
}

export const hasNoAmounts = ({ amount, amountUsd, otherCurrency }: StatementLineAmounts) =>
  !amount && !amountUsd && !otherCurrency;

export function readStatementRowAmounts(
  cell: (column: StatementColumn) => Cell,
  currencyOf: (column: StatementColumn) => Currency | null,
): StatementLineAmounts {
  const [tzs, usd] = [parseMoney(cell('tzs')), parseMoney(cell('usd'))];
  // The order of the columns decides, but one with an empty or zero cell is passed over.
  const column = PLAIN_AMOUNT_COLUMNS.find((each) => parseMoney(cell(each)) !== undefined);
  const plain = column && parseMoney(cell(column));
  const besideNumber = CURRENCY_AFTER_NUMBER.exec(cellText(cell('invoice')))?.[0] ?? '';
  const own = findOnlyCurrency(`${cellText(cell(column ?? 'tzs'))} ${cellText(cell('currency'))} ${besideNumber}`);
  // What the row itself says comes before the currency of the heading.
  const named = own ?? (column && currencyOf(column)) ?? null;
  const currency = named ?? 'TZS';
  const isNamed = tzs !== undefined || usd !== undefined;
  const foreign = parseMoney(cell('foreign')) === undefined ? null : currencyOf('foreign');
  if (!isNamed && foreign && (plain === undefined || currency !== 'TZS')) return { otherCurrency: foreign };
  if (currency !== 'TZS' && currency !== 'USD') return { otherCurrency: currency };
  if (currency === 'USD' && !isNamed) return { amountUsd: plain };
  // Has to come before the last return, which would take the figure for shillings without marking
  // it.
  if (!named && !isNamed && plain !== undefined) return { amount: plain, lacksCurrency: true };
  // A plain 4,900 beside 4,900 in the dollar column is below 2,450,000, so only the dollars are
  // left.
  return amountsOf({ value: tzs ?? plain, isNamed: tzs !== undefined }, { value: usd, isNamed: true });
}

/**
 * The lookahead refuses a part of a longer number: "USD 1,5000" gives nothing rather than 1,500.
 */
const AMOUNT = String.raw`(?:\d{1,3}(?:,\d{3})+|\d+)(?:\.\d{1,2})?(?![\d,]*\d)`;
const CURRENCY = String.raw`(?:\b(?:usd?|tzs|tshs?)(?![a-z])|\$)`;
const CURRENCY_FIRST = new RegExp(String.raw`(${CURRENCY})[\s.]*(${AMOUNT})`, 'gi');
/**
 * The amount has to start a word, or the digits of "HC-0302 USD" would be read as money.
 */
const AMOUNT_FIRST = new RegExp(String.raw`(?<!\S)(${AMOUNT})\s*(${CURRENCY})`, 'gi');
/** Finds lines with the currency before the amount: "USD 1,500". */
const ENDS_IN_AMOUNT = new RegExp(String.raw`${CURRENCY}[\s.]*\d(?!.*${CURRENCY})`, 'i');
/** Amounts without a currency, such as "3,750,000/=". */
const PLAIN_AMOUNT = /(?<!\S)(?:\d{1,3}(?:[.,]\d{3})+(?:[.,]\d{1,2})?|\d{2,6}\.\d{2})(?=(?:\/[=-]?)?(?:\s|$))/g;

export function findPlainAmounts(line: string): readonly number[] {
  return (line.match(PLAIN_AMOUNT) ?? []).flatMap((amount) => parseMoney(amount) ?? []);
}

/**
 * Math.max of an empty list would be -Infinity.
 */
const largest = (amounts: readonly number[]) => (amounts.length > 0 ? Math.max(...amounts) : undefined);

/**
 * Invoices in shillings are recorded without VAT. If a line has the net amount, the VAT and the total, this is the net
 * amount.
 */
export function findAmountBeforeVat(amounts: readonly number[]): number | undefined {
  // VAT and total may be rounded, so each may be off by one.
  const hasBeside = (sought: number) => amounts.some((amount) => Math.abs(amount - sought) <= 1);
  return amounts.find(
    (net) => net > 1000 && hasBeside(net * INVOICE_EXPORT_VAT_RATE) && hasBeside(net * (1 + INVOICE_EXPORT_VAT_RATE)),
  );
}

/** If the line has the invoice amount and the unpaid balance, the larger one is the invoice. */
export function readTextLineAmounts(
  line: string,
  endsInBalance: boolean,
  documentCurrency: Currency | null,
): StatementLineAmounts {
  // One side is chosen for the whole line. In "1,500 USD 2,700,000 TZS", no number follows the
  // last currency, so the amounts come first and 2,700,000 isn't taken for dollars.
  const isFirst = ENDS_IN_AMOUNT.test(line);
  const form = isFirst ? CURRENCY_FIRST : AMOUNT_FIRST;
  const named = [...line.matchAll(form)].map(([, first = '', second = '']) => ({
    isDollar: /^(?:us|\$)/i.test(isFirst ? first : second),
    value: parseMoney(isFirst ? second : first),
  }));
  // Named amounts are cut out first, or they would be found again as plain ones.
  const found = findPlainAmounts(line.replace(form, ' '));
  const plain = endsInBalance && found.length > 1 ? found.slice(0, -1) : found;
  const dollars = largest(named.flatMap(({ isDollar, value }) => (isDollar && value) || []));
  const namedShillings = named.flatMap(({ isDollar, value }) => (!isDollar && value) || []);
  const shillings = findAmountBeforeVat(namedShillings) ?? largest(namedShillings);
  const isBare = dollars === undefined && shillings === undefined;
  // The currency of the document counts only if the line names no amount in shillings or dollars.
  const other = [...findCurrencies(line), ...(isBare && documentCurrency ? [documentCurrency] : [])].find(
    (currency) => currency !== 'TZS' && currency !== 'USD',
  );
  if (other) return isBare ? { otherCurrency: other } : { amount: shillings, amountUsd: dollars };
  if (isBare && documentCurrency === 'USD') return { amountUsd: largest(plain) };
  const inShillings = plain.filter((amount) => amount >= 10_000);
  if (isBare && inShillings.length === 0 && plain.length > 0) return { amount: largest(plain), lacksCurrency: true };
  // A possible dollar amount beside the shillings. It's only a candidate: amountsOf drops it if
  // the rate is too low.
  const small = inShillings.length > 0 ? plain.find((amount) => amount < 1_000_000) : largest(plain);
  return amountsOf(
    { value: shillings ?? findAmountBeforeVat(plain) ?? largest(inShillings), isNamed: shillings !== undefined },
    { value: dollars ?? small, isNamed: dollars !== undefined },
  );
}

/** Uses the currency of the total ("Total USD") if no other place names one. */
export function applyTotalCurrency(
  lines: readonly CustomerStatementLine[],
  rows: readonly (readonly Cell[])[],
): readonly CustomerStatementLine[] {
  // Starts at the last invoice, so that a subtotal above it isn't used.
  const last = lines.at(-1)?.rowIndex ?? 0;
  const total = rows.slice(last).find((row) => row.some((cell) => STATEMENT_TOTAL_LABEL.test(cellText(cell))));
  const currency = total && findOnlyCurrency(total.map(cellText).join(' '));
  if (currency !== 'USD' && currency !== 'TZS') return lines;
  return lines.map(({ lacksCurrency, ...line }) => {
    // Under "Total USD", an unmarked 3,900 moves from `amount` to `amountUsd`. Under "Total TZS",
    // it stays and only loses its mark.
    if (!lacksCurrency || currency === 'TZS') return line;
    return { ...line, amount: undefined, amountUsd: line.amount };
  });
}
