import type { JsonRecord } from '@/core/json/jsonRecord';
import { formatMoneyWithCents } from '@/core/money/moneyText';
import type { CustomerStatementLine } from '@/records/invoices/customer-statements/customerStatementLines';
import { readInvoiceRowCurrency, readInvoiceRowUnpaidNumbers } from '@/records/invoices/invoiceBalance';
import { readInvoiceDate, readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';

import { loadUnpaidInvoices } from '../answers/reading/companyLists';

/** An invoice that the customer still owes, but has left out of the list. */
export type UnlistedInvoice = {
  readonly number: string;
  readonly day: string;
  readonly owed: number;
  readonly currency: 'USD' | 'TZS';
};

/** Unpaid invoices that the customer's list doesn't have. A list of payments never has them, so it gives none. */
export async function loadUnlistedInvoices(
  lines: readonly CustomerStatementLine[],
  isOwn: (invoice: JsonRecord) => boolean,
  token: string,
): Promise<readonly UnlistedInvoice[]> {
  if (lines.every(({ paid }) => paid)) return [];
  const listed = new Set(lines.map(({ invoiceNumber }) => normalizeInvoiceNumberKey(invoiceNumber)));
  const unpaid = await loadUnpaidInvoices(token).catch(() => []);
  const currencies = new Set(lines.map(({ amountUsd }) => (amountUsd === undefined ? 'TZS' : 'USD')));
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
    })
    .filter(({ currency }) => currencies.has(currency));
}

const MOST_NAMED = 10;

/** Older and newer invoices may be on another list. */
export function unlistedInvoicesWarning(
  lines: readonly CustomerStatementLine[],
  notListed: readonly UnlistedInvoice[],
): string {
  const days = lines.flatMap(({ date }) => date ?? []).toSorted();
  const [first = '', last = ''] = [days[0], days.at(-1)];
  const missing = notListed.filter(({ day }) => day >= first && day <= last);
  if (missing.length === 0) return '';
  const named = missing
    .slice(0, MOST_NAMED)
    .map(({ number, day, owed, currency }) => `• ${number} · ${formatMoneyWithCents(owed, currency)} · ${day}`);
  const more = missing.length > MOST_NAMED ? [`… na nyingine ${missing.length - MOST_NAMED}.`] : [];
  return [
    '\n\n⚠️ Kwenye vitabu vyetu invoice hizi bado hazijalipwa, lakini hazipo kwenye orodha ya mteja:',
    ...named,
    ...more,
  ].join('\n');
}
