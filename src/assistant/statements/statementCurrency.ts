import type { JsonRecord } from '@/core/json/jsonRecord';
import { amountOrZero } from '@/core/money/amounts';
import { type Currency, findCurrencies } from '@/core/money/currencyMentions';
import type { CustomerStatementLine } from '@/records/invoices/customer-statements/customerStatementLines';
import { findInvoicesByNumberQueryStrict } from '@/records/invoices/numbers/invoiceNumberMatch';

type Lines = readonly CustomerStatementLine[];

/** No trip costs fewer shillings than this. */
const LEAST_SHILLINGS = 100_000;

/** The currency that the user names for the whole statement, as in "ni dola" (it's in dollars). */
export function readStatementCurrency(words: string): Currency | null {
  const [currency, another] = findCurrencies(words);
  return currency && !another && !/\d/.test(words) ? currency : null;
}

function inCurrency(line: CustomerStatementLine, currency: Currency): CustomerStatementLine {
  const { lacksCurrency, amount, ...known } = line;
  if (!lacksCurrency) return line;
  if (currency === 'TZS') return { ...known, amount };
  return currency === 'USD' ? { ...known, amountUsd: amount } : { ...known, otherCurrency: currency };
}

function isAsMuch(row: JsonRecord, field: string, amount: number): boolean {
  return Math.abs(amountOrZero(row[field]) - amount) < 1;
}

/**
 * If the file names no currency, the user's words decide, or else the same invoices in the books. If both say nothing,
 * amounts that are large enough for a trip are in shillings.
 */
export function withStatementCurrency(lines: Lines, invoices: readonly JsonRecord[], said: Currency | null): Lines {
  const bare = lines.filter(({ lacksCurrency }) => lacksCurrency);
  const booked = bare.flatMap(({ invoiceNumber, amount = 0 }) =>
    findInvoicesByNumberQueryStrict(invoices, invoiceNumber).map(({ row }) => ({ row, amount })),
  );
  const has = (field: string) => booked.some(({ row, amount }) => isAsMuch(row, field, amount));
  const ofBooks = has('total_amount') ? 'TZS' : has('total_amount_usd') ? 'USD' : null;
  const areShillings = bare.every(({ amount = 0 }) => amount >= LEAST_SHILLINGS);
  const currency = said ?? ofBooks ?? (areShillings ? 'TZS' : null);
  return currency ? lines.map((line) => inCurrency(line, currency)) : lines;
}
