import { type Currency, currenciesIn } from '@/core/money/namedCurrency';
import { type Cell, cellAmount, cellText, currencyIn } from '@/records/documents/sheets/sheetCells';
import { BESIDE_NUMBER, type Column, PLAIN } from './customerStatementColumns';

export function parseMoney(cell: Cell): number | undefined {
  const amount = Math.round(cellAmount(cell));
  return amount > 0 ? amount : undefined;
}

export interface Amounts {
  readonly amount?: number;
  readonly amountUsd?: number;
  readonly otherCurrency?: Currency;
  readonly lacksCurrency?: true;
}

/** An amount, and whether its currency stands beside it or above it. */
interface Stated {
  readonly value?: number;
  readonly isNamed: boolean;
}

/** No dollar is had for less: of two such figures one is a price, a tax or a balance. */
const LEAST_RATE = 500;

/** One figure may be read as both: an invoice is in dollars when its shillings are that many more. */
function amountsOf(shillings: Stated, dollars: Stated): Amounts {
  const [amount, amountUsd] = [shillings.value, dollars.value];
  const leastRate = shillings.isNamed && dollars.isNamed ? 1 : LEAST_RATE;
  if (amount === undefined || amountUsd === undefined || amount > amountUsd * leastRate) return { amount, amountUsd };
  return dollars.isNamed && !shillings.isNamed ? { amountUsd } : { amount };
}

export const isBare = ({ amount, amountUsd, otherCurrency }: Amounts) => !amount && !amountUsd && !otherCurrency;

/** "TZS 3,900,000", below "Invoice USD": what an amount says itself holds over its heading. */
function inOwnCurrency(cell: (column: Column) => Cell): (column: Column) => Cell {
  const [shillings, dollars] = (['tzs', 'usd'] as const).map((column) => currencyIn(cellText(cell(column))));
  const isTurned = (shillings === 'USD' && !cellText(cell('usd'))) || (dollars === 'TZS' && !cellText(cell('tzs')));
  return (column) => cell(!isTurned ? column : column === 'tzs' ? 'usd' : column === 'usd' ? 'tzs' : column);
}

export function amountsOfRow(read: (column: Column) => Cell, currencyOf: (column: Column) => Currency | null): Amounts {
  const cell = inOwnCurrency(read);
  const [tzs, usd] = [parseMoney(cell('tzs')), parseMoney(cell('usd'))];
  const column = PLAIN.find((each) => parseMoney(cell(each)) !== undefined);
  const plain = column && parseMoney(cell(column));
  const besideNumber = BESIDE_NUMBER.exec(cellText(cell('invoice')))?.[0] ?? '';
  const own = currencyIn(`${cellText(cell(column ?? 'tzs'))} ${cellText(cell('currency'))} ${besideNumber}`);
  const named = own ?? (column && currencyOf(column)) ?? null;
  const currency = named ?? 'TZS';
  const isNamed = tzs !== undefined || usd !== undefined;
  const foreign = parseMoney(cell('foreign')) === undefined ? null : currencyOf('foreign');
  if (!isNamed && foreign && (plain === undefined || currency !== 'TZS')) return { otherCurrency: foreign };
  if (currency !== 'TZS' && currency !== 'USD') return { otherCurrency: currency };
  if (currency === 'USD' && !isNamed) return { amountUsd: plain };
  if (!named && !isNamed && plain !== undefined) return { amount: plain, lacksCurrency: true };
  // "USD, 3,900, rate 2,600, 10,140,000": what the invoice was written for, and what that is worth.
  const dollars = usd ?? (currency === 'USD' ? plain : undefined);
  return amountsOf({ value: tzs ?? plain, isNamed: tzs !== undefined }, { value: dollars, isNamed: true });
}

const AMOUNT = String.raw`(?:\d{1,3}(?:,\d{3})+|\d+)(?:\.\d{1,2})?(?![\d,]*\d)`;
const CURRENCY = String.raw`(?:\b(?:usd?|tzs|tshs?)(?![a-z])|\$)`;
const CURRENCY_FIRST = new RegExp(String.raw`(${CURRENCY})[\s.]*(${AMOUNT})`, 'gi');
const AMOUNT_FIRST = new RegExp(String.raw`(?<!\S)(${AMOUNT})\s*(${CURRENCY})`, 'gi');
/** The last currency of a line has its amount behind it. */
const ENDS_IN_AMOUNT = new RegExp(String.raw`${CURRENCY}[\s.]*\d(?!.*${CURRENCY})`, 'i');
/** Also "3,750,000/=", and at the end of a sentence. */
const PLAIN_AMOUNT = /(?<!\S)(?:\d{1,3}(?:[.,]\d{3})+(?:[.,]\d{1,2})?|\d{2,6}\.\d{2})(?=(?:\/[=-]?)?[.,;]?(?:\s|$))/g;

export function plainAmounts(line: string): readonly number[] {
  return (line.match(PLAIN_AMOUNT) ?? []).flatMap((amount) => parseMoney(amount) ?? []);
}

const largest = (amounts: readonly number[]) => (amounts.length > 0 ? Math.max(...amounts) : undefined);

/**
 * Of an invoice and what is still owed for it, the invoice is the larger one. `moved` is what a running balance behind it
 * proves, which may look like no amount: "500 19,550".
 */
export function amountsIn(line: string, endsInBalance: boolean, ofAll: Currency | null, moved = 0): Amounts {
  const isFirst = ENDS_IN_AMOUNT.test(line);
  const form = isFirst ? CURRENCY_FIRST : AMOUNT_FIRST;
  const named = [...line.matchAll(form)].map(([, first = '', second = '']) => ({
    isDollar: /^(?:us|\$)/i.test(isFirst ? first : second),
    value: parseMoney(isFirst ? second : first),
  }));
  const found = plainAmounts(line.replace(form, ' '));
  const isProven = moved > 0 && found.length < 2 && !found.includes(moved);
  const plain = isProven ? [moved] : endsInBalance && found.length > 1 ? found.slice(0, -1) : found;
  const dollars = largest(named.flatMap(({ isDollar, value }) => (isDollar && value) || []));
  const shillings = largest(named.flatMap(({ isDollar, value }) => (!isDollar && value) || []));
  const isBare = dollars === undefined && shillings === undefined;
  const other = [...currenciesIn(line), ...(isBare && ofAll ? [ofAll] : [])].find(
    (currency) => currency !== 'TZS' && currency !== 'USD',
  );
  if (other) return isBare ? { otherCurrency: other } : { amount: shillings, amountUsd: dollars };
  if (isBare && ofAll === 'USD') return { amountUsd: largest(plain) };
  const inShillings = plain.filter((amount) => amount >= 10_000);
  if (isBare && inShillings.length === 0 && plain.length > 0)
    return { amount: largest(plain), ...(ofAll === null && { lacksCurrency: true }) };
  const small = inShillings.length > 0 ? plain.find((amount) => amount < 1_000_000) : largest(plain);
  return amountsOf(
    { value: shillings ?? largest(inShillings), isNamed: shillings !== undefined },
    { value: dollars ?? small, isNamed: dollars !== undefined },
  );
}
