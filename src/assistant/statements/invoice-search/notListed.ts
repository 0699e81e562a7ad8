import { loadUnpaidInvoices } from '@/assistant/answers/reading/companyLists';
import type { JsonRecord } from '@/core/json/jsonRecord';
import type { CustomerStatementLine } from '@/records/invoices/customer-statements/customerStatementLines';
import { readInvoiceRowCurrency, readInvoiceRowUnpaidNumbers } from '@/records/invoices/invoiceBalance';
import { readInvoiceDate, readInvoiceNumber } from '@/records/invoices/invoiceParties';
import { normalizeInvoiceNumberKey } from '@/records/invoices/numbers/invoiceNumberMatch';

/** An invoice that its customer still owes, and has left out of the list. */
export type NotListed = {
  readonly number: string;
  readonly day: string;
  readonly owed: number;
  readonly currency: 'USD' | 'TZS';
};

export async function invoicesNotListed(
  lines: readonly CustomerStatementLine[],
  isOwn: (invoice: JsonRecord) => boolean,
  token: string,
  /** The numbers on the other sheets of its file. */
  others: readonly string[] = [],
): Promise<readonly NotListed[]> {
  if (lines.every(({ paid }) => paid)) return [];
  const listed = new Set(
    [...lines.map(({ invoiceNumber }) => invoiceNumber), ...others].map(normalizeInvoiceNumberKey),
  );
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
