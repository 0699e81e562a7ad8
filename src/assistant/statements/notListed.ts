/*
 * Finds the unpaid invoices in the books that a customer's list leaves out, and words a warning
 * about them. The finding compares normalized numbers over the whole list and the other sheets of
 * its file. The wording then narrows the outcome to the days and currencies that the list covers,
 * so it may be silent although something was found.
 */
import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import type { CustomerStatementLine } from '@/records/invoices/customerStatementLines';
import { readInvoiceRowCurrency, readInvoiceRowUnpaidNumbers } from '@/records/invoices/invoiceBalance';
import { normalizeInvoiceNumberKey } from '@/records/invoices/invoiceNumberMatch';
import { readInvoiceDate, readInvoiceNumber } from '@/records/invoices/invoiceParties';

import { loadUnpaidInvoices } from '../answers/reading/companyLists';

/** An invoice that its customer still owes, and has left out of the list. */
export type NotListed = {
  readonly number: string;
  /**
   * Ten characters of the invoice's date, so that it compares as text with the dates of the lines.
   */
  readonly day: string;
  readonly owed: number;
  readonly currency: 'USD' | 'TZS';
};

/** Whoever lists payments leaves out all others: there it says nothing. */
export async function invoicesNotListed(
  lines: readonly CustomerStatementLine[],
  isOwn: (invoice: JsonRecord) => boolean,
  token: string,
  /** The numbers on the other sheets of its file. */
  others: readonly string[] = [],
): Promise<readonly NotListed[]> {
  // Goes on only if some line has an amount and no payment. A list without lines ends here too,
  // before the books are read.
  if (lines.every(({ paid, amount, amountUsd }) => paid || (amount ?? amountUsd) === undefined)) return [];
  const listed = new Set(
    [...lines.map(({ invoiceNumber }) => invoiceNumber), ...others].map(normalizeInvoiceNumberKey),
  );
  // If the books can't be read, there is just no warning; the check of the list itself doesn't
  // fail over it.
  const unpaid = await loadUnpaidInvoices(token).catch(() => []);
  return unpaid
    .filter((row) => isOwn(row) && !listed.has(normalizeInvoiceNumberKey(readInvoiceNumber(row))))
    .map((row) => {
      const inDollars = readInvoiceRowCurrency(row) === 'usd';
      const { usd, tzs } = readInvoiceRowUnpaidNumbers(row);
      return {
        number: readInvoiceNumber(row),
        day: readInvoiceDate(row).slice(0, 10),
        owed: inDollars ? usd : tzs,
        currency: inDollars ? ('USD' as const) : ('TZS' as const),
      };
    });
}

const MOST_NAMED = 10;

/** Those of the days and currencies that the list covers: others may stand on another. */
export function notListedText(lines: readonly CustomerStatementLine[], notListed: readonly NotListed[]): string {
  // Lines without a date drop out. Sorting as text gives the order of days because the year comes
  // first, then month and day.
  const days = lines.flatMap(({ date }) => date ?? []).toSorted();
  const [first = '', last = ''] = [days[0], days.at(-1)];
  const currencies = new Set(lines.map(({ amountUsd }) => (amountUsd === undefined ? 'TZS' : 'USD')));
  // Both ends count: for a list from 2024-03-02 to 2024-03-20, an invoice of the 20th is named and
  // one of the 21st isn't. A list in dollars only says nothing of shilling invoices.
  const missing = notListed.filter(({ day, currency }) => day >= first && day <= last && currencies.has(currency));
  if (missing.length === 0) return '';
  const named = missing
    .slice(0, MOST_NAMED)
    .map(({ number, day, owed, currency }) => `• ${number} · ${formatMoneyWithCents(owed, currency)} · ${day}`);
  // With 13 left out, 10 are named and this line counts the other 3.
  const more = missing.length > MOST_NAMED ? [`… na nyingine ${missing.length - MOST_NAMED}.`] : [];
  return ['\n\n⚠️ Hazijalipwa kwenye vitabu, na hazipo kwenye orodha yao:', ...named, ...more].join('\n');
}
