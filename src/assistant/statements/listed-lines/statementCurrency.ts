import type { JsonRecord } from '@/core/json/jsonRecord';
import { readableAmount } from '@/core/money/amounts';
import { type Currency, currencyPlacesIn } from '@/core/money/namedCurrency';
import type {
  CustomerStatementLine,
  UnnumberedTrip,
} from '@/records/invoices/customer-statements/customerStatementLines';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';

type Lines = readonly CustomerStatementLine[];

/** No trip is driven for fewer shillings. */
const LEAST_SHILLINGS = 100_000;

/** "…, sio shilingi", "not in dollars" */
const IS_DENIED = /\b(?:si|sio|siyo|wala|not|badala ya|instead of)\s+(?:(?:ya|za|kwa|ni|in|the)\s+)*$/i;

/** The currency of a statement, as its user names it: "ni dola", "zote ziko kwa USD", "iwe ya dola, sio shilingi". */
export function currencySaid(words: string): Currency | null {
  const named = currencyPlacesIn(words).filter(({ from }) => !IS_DENIED.test(words.slice(0, from)));
  const [currency, another] = new Set(named.map((each) => each.currency));
  return currency && !another && !/\d/.test(words) ? currency : null;
}

function inCurrency<Line extends UnnumberedTrip>(line: Line, currency: Currency): Line {
  if (!line.lacksCurrency) return line;
  const { amount } = line;
  const known = { ...line, lacksCurrency: undefined, amount: undefined };
  if (currency === 'TZS') return { ...known, amount };
  return currency === 'USD' ? { ...known, amountUsd: amount } : { ...known, otherCurrency: currency };
}

/** The trips without an invoice, which lie with a line, have their currency in the same way. */
function withTripsIn(line: CustomerStatementLine, currencyOf: (line: UnnumberedTrip) => Currency) {
  const unnumbered = line.unnumbered?.map((trip) => inCurrency(trip, currencyOf(trip)));
  return { ...inCurrency(line, currencyOf(line)), ...(unnumbered && { unnumbered }) };
}

function isAsMuch(row: JsonRecord, field: string, amount: number): boolean {
  return Math.abs(readableAmount(row[field]) - amount) < 1;
}

/** Nobody sends so few shillings for an invoice in dollars, nor so many dollars for one in shillings, whatever the list says. */
function inMoneyOfInvoice(line: CustomerStatementLine, invoices: readonly JsonRecord[]): CustomerStatementLine {
  const { invoiceNumber, amount, amountUsd, paid = 0 } = line;
  const size = Math.max(amountUsd ?? amount ?? 0, paid);
  const isOther = amountUsd === undefined ? size < LEAST_SHILLINGS : size >= LEAST_SHILLINGS;
  const [found] = isOther && size > 0 ? findInvoicesByNumberQueryStrict(invoices, invoiceNumber) : [];
  const isInDollars = readableAmount(found?.row.total_amount_usd) > 0;
  if (!found || line.otherCurrency || isInDollars !== (amountUsd === undefined)) return line;
  const stated = amountUsd ?? amount ?? paid;
  const known = { ...line, amount: undefined, amountUsd: undefined, lacksCurrency: undefined };
  return isInDollars ? { ...known, amountUsd: stated } : { ...known, amount: stated };
}

/**
 * Amounts beside which the file names no currency are in the one that its user names, else in that of the same invoices in
 * the books, else in shillings, if a trip may cost so little. Among invoices in shillings, 4,900 are dollars.
 */
export function withCurrencyTold(lines: Lines, invoices: readonly JsonRecord[], said: Currency | null): Lines {
  const bare = lines.filter(({ lacksCurrency }) => lacksCurrency);
  const booked = bare.flatMap(({ invoiceNumber, amount = 0 }) =>
    findInvoicesByNumberQueryStrict(invoices, invoiceNumber).map(({ row }) => ({ row, amount })),
  );
  const has = (field: string) => booked.some(({ row, amount }) => isAsMuch(row, field, amount));
  const ofBooks = has('total_amount') ? 'TZS' : has('total_amount_usd') ? 'USD' : null;
  const trips = lines.flatMap(({ unnumbered = [] }) => unnumbered.filter(({ lacksCurrency }) => lacksCurrency));
  const areShillings = [...bare, ...trips].every(({ amount = 0 }) => amount >= LEAST_SHILLINGS);
  const currency = said ?? ofBooks ?? (areShillings ? 'TZS' : null);
  const ofInvoice = (line: CustomerStatementLine) => inMoneyOfInvoice(line, invoices);
  if (!currency) return lines.map(ofInvoice);
  const isInDollars = ({ amount = 0 }: UnnumberedTrip) =>
    !said && currency === 'TZS' && amount > 0 && amount < LEAST_SHILLINGS;
  return lines.map((line) => ofInvoice(withTripsIn(line, (each) => (isInDollars(each) ? 'USD' : currency))));
}
